import { useState } from 'react';
import { RateRing } from '@/components/figures/RateRing';
import { SharePie } from '@/components/figures/SharePie';
import { TrendChart } from '@/components/figures/TrendChart';
import { StatusBand } from '@/kit/bars/StatusBand';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { InputRow, TextRow } from '@/kit/fields/InputRow';
import { SwitchBtn } from '@/kit/fields/SwitchBtn';
import { Fact, Facts } from '@/kit/lists/Facts';
import { ListRow } from '@/kit/lists/ListRow';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { Card as Samples } from '../Card';

/** What whole screens are put together from. */
export function Screens() {
  const [name, setName] = useState('无糖乌龙茶 500ml×15瓶');
  const [note, setNote] = useState('');
  const [chosen, setChosen] = useState(true);
  // A page that seems to load for ever counts as broken.
  const [state, setState] = useState(1);
  return (
    <>
      <Samples title="状态" flush>
        <StatusBand text="待审核" note="请在24小时内处理" />
        <StatusBand tone="success" text="已完成" />
        <StatusBand tone="gray" text="已关闭" />
      </Samples>
      <Samples title="标签与数字" row>
        <Tag text="满减" />
        <Tag text="2箱起订" tone="gray" />
        <Tag text="待发货" tone="warning" />
        <Tag text="已完成" tone="success" />
        <Tag text="可用券" tone="link" />
        <Figure text="¥12480.50" />
        <Figure text="1286" unit="家" />
        <Figure text="¥1591.80" type="danger" size="hero" />
      </Samples>
      <Card title="基本信息" more="全部" onMore={() => {}}>
        <Facts>
          <Fact name="客户编号" value="KH20240318" />
          <Fact name="客户等级" value="金牌客户" />
          <Fact name="最近跟进" />
          <Fact name="创建时间" value="2024-03-18 10:26" />
          <Fact wide name="地址" value="浙江省杭州市余杭区五常大道168号1幢底商" />
        </Facts>
      </Card>
      <Card title="商品资料" side={<SwitchBtn array={['今日', '本周', '本月']} />}>
        <InputRow required title="商品名称" value={name} onChangeText={setName} placeholder="请输入商品名称" />
        <ListRow required title="商品目录" detail="饮料 / 茶饮料" onPress={() => {}} />
        <ListRow title="商品品牌" placeholder="请选择品牌" onPress={() => {}} />
        <ListRow title="多规格" detail={<SwitchBar aria-label="多规格" value />} />
        <TextRow
          isLast
          title="商品说明"
          value={note}
          onChangeText={setNote}
          placeholder="请输入商品说明（500字以内）"
        />
      </Card>
      <Card title="订单量&交易金额">
        <TrendChart
          steps={['12-17', '12-18', '12-19', '12-20', '12-21', '12-22', '12-23']}
          lines={[
            {
              name: '销售额',
              unit: '销售额(元)',
              isMoney: true,
              values: [7800, 9200, 8100, 10100, 8700, 11900, 12480],
            },
            { name: '订单数', unit: '订单量(条)', values: [41, 44, 38, 52, 46, 55, 44] },
          ]}
        />
      </Card>
      <Card title="新增客户数">
        <TrendChart steps={['12-17', '12-18', '12-19']} lines={[{ name: '新增客户', values: [6, 9, 4] }]} />
      </Card>
      <Card title="历史下单趋势">
        <TrendChart
          bars
          steps={['10月', '11月', '12月']}
          lines={[
            { name: '成交金额', isMoney: true, suffix: '万', values: [1.2, 1.86, 0.97] },
            { name: '订单数量', suffix: '单', values: [12, 17, 9] },
          ]}
        />
      </Card>
      <Card title="销售完成率">
        <RateRing rate={66.67} caption="销售完成率" />
      </Card>
      <Card title="回款渠道">
        <SharePie
          total="12480.50"
          caption="回款金额"
          percent
          shares={[
            { name: '微信支付', value: 6200 },
            { name: '支付宝', value: 3180.5 },
            { name: '转账汇款', value: 2400 },
            { name: '货到付款', value: 700 },
          ]}
        />
      </Card>
      <ChosenFrame chosen={chosen}>
        <Touch role="checkbox" aria-checked={chosen} onPress={() => setChosen(!chosen)}>
          <ListRow title="无糖乌龙茶" detail="库存：186" bottomSeparator="none" />
        </Touch>
      </ChosenFrame>
      <Card side={<SwitchBtn wide array={['加载中', '空', '失败']} activeIndex={state} onSwitch={setState} />}>
        <Placeholder
          state={(['loading', 'empty', 'failed'] as const)[state]}
          shape="goods"
          again={state === 2 ? () => setState(0) : undefined}
        />
      </Card>
    </>
  );
}
