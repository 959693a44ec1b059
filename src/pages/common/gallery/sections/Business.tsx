import { useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { SettingView } from '@/components/account/SettingView';
import { ApprovalProcess } from '@/components/office/ApprovalProcess';
import { SwitchTimeChoose } from '@/components/office/SwitchTimeChoose';
import { CancelOrder, type CancelOrderHandle } from '@/components/orders/CancelOrder';
import { Delivery } from '@/components/orders/Delivery';
import { AreaMultiSelector } from '@/components/places/AreaMultiSelector';
import { AreaSelect } from '@/components/places/AreaSelect';
import { FuncSec, type MenuEntry } from '@/components/site/FuncSec';
import { ServiceButton } from '@/components/site/ServiceButton';
import { type ListState, pagedList } from '@/core/flow/pagedList';
import { Button } from '@/kit/Button';
import { Footer } from '@/kit/bars/Footer';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { Card } from '../Card';

const entries: MenuEntry[] = [
  { title: '待付款', icon: 'icon_yizhifu', dot: 3 },
  { title: '待收货', icon: 'icon_shortage' },
  { title: '已完成', icon: 'icon_yiwancheng', dot: 0 },
  { title: '退换货', icon: 'icon_tuihuan', dot: 120 },
  { title: '我的订单', icon: 'calendar' },
  { title: '隐藏', icon: 'calendar', show: 0 },
];

function PagedSample() {
  const [state, setState] = useState<ListState<number>>();
  const [list] = useState(() =>
    pagedList<number, string>({
      query: '',
      load: (_query, page, size, answer) => {
        const rows = Array.from({ length: size }, (_, at) => (page - 1) * size + at + 1);
        setTimeout(() => answer(true, { rows, total: 3 * size }), 400);
      },
      changed: setState,
    }),
  );
  useEffect(() => list.refresh(), [list]);
  return (
    <View style={{ height: 260 }}>
      <RefreshListView
        data={state?.rows}
        refreshStatus={state?.refreshStatus}
        loadPage={list.loadPage}
        keyExtractor={String}
        renderItem={({ item }) => <Label text={`第 ${item} 行`} style={{ padding: 12 }} />}
      />
    </View>
  );
}

/** What pages share. */
export function Business() {
  const cancel = useRef<CancelOrderHandle>(null);
  const askReason = () =>
    openSheet({
      title: '取消订单',
      render: () => (
        <View style={{ padding: 16 }}>
          <CancelOrder ref={cancel} />
        </View>
      ),
      buttons: [
        { text: '取消' },
        {
          text: '确定',
          main: true,
          press: (close) => {
            const { cause, otherCause } = cancel.current?.getSubmitForm() ?? {};
            Toast.message(`${cause} ${otherCause ?? '（未填写）'}`);
            close();
          },
        },
      ],
    });
  const askAddress = () => openSheet({ title: '配送至', height: '60%', render: () => <Delivery fkId={1} /> });

  return (
    <>
      <Card flush>
        <FuncSec title="我的订单" hasRefresh moreText="查看全部" itemSource={entries} />
      </Card>
      <Card flush>
        <FuncSec
          type="tab"
          tabs={['销售', '库存', '空']}
          itemSource={[entries, entries.slice(0, 2)]}
          columns={5}
          style={{ height: 180 }}
        />
      </Card>
      <Card title="统计周期">
        <SwitchTimeChoose
          type="month"
          beginTime="2024-08"
          onChanged={(kind, period) => Toast.message(`${kind} ${period}`)}
        />
        <SwitchTimeChoose noDay />
      </Card>
      <Card title="面板与地区" row>
        <Button title="取消订单" onPress={askReason} />
        <Button title="配送至" onPress={askAddress} />
        <AreaSelect title="选择地区" />
        <AreaSelect selectType="text" item={{ province: '浙江省', city: '杭州市', area: '余杭区' }} />
      </Card>
      <Card>
        <AreaMultiSelector title="所在地区" item={{ province: '浙江省', city: '杭州市', area: '西湖区' }} />
      </Card>
      <Card title="分页列表" flush>
        <PagedSample />
      </Card>
      <Card title="审批流程">
        <ApprovalProcess />
        <ApprovalProcess type="view" />
      </Card>
      <Card flush>
        <SettingView />
      </Card>
      <View style={{ height: 130 }}>
        <ServiceButton isShowServer isShowPhone />
        <ServiceButton isShowPhone style={{ right: 80 }} />
      </View>
      <Footer />
    </>
  );
}
