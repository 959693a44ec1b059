import { StyleSheet } from 'react-native';
import { Refund, RetreatGoods, RetreatHistory, RetreatParcels } from '@/components/returns/RetreatRecord';
import { cancelDocument } from '@/components/stock/cancelDocument';
import { moveText } from '@/components/stock/ShippingRows';
import type { Done } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat } from '@/core/utils/numbers';
import { RetreatPage } from '@/frame/RetreatPage';
import { Button } from '@/kit/Button';
import { StatusBand } from '@/kit/bars/StatusBand';
import { Card } from '@/kit/Card';
import { Fact, Facts } from '@/kit/lists/Facts';
import { theme } from '@/kit/theme';
import { retreatTone } from '@/models/returns/retreat';
import type { RetreatDetail } from '@/services/returns/documents';
import { depotIdOf } from './recycleLines';
import { cancelRecycle, isOpen, recycleState } from './recycleState';

/** Goods that staff fetch from a customer; until they lie in their depot the document can change. */
export default class SupplierRecycleDetail extends RetreatPage {
  override state = { pageTitle: '回收单详情' };

  override readAgain() {
    this.refresh();
  }

  private cancel = ({ Retreat: retreat }: RetreatDetail) => {
    const send = (done: Done<unknown>) => cancelRecycle({ ...retreat }, done);
    this.commit(this.acting, (end) => cancelDocument({ send, end }), {
      isTold: true,
      next: () => this.later(() => this.goToBack(), 2000),
    });
  };

  private modify = () =>
    NavigateHelper.navigate('SupplierRecycleApply', { oddNumber: this.oddNumber, refresh: this.refreshAll });

  protected override renderBand({ Retreat: { Status, RetreatStatus } }: RetreatDetail) {
    return <StatusBand tone={retreatTone(Status)} text={recycleState(RetreatStatus)} />;
  }

  protected override renderRecord(record: RetreatDetail) {
    const { Retreat: retreat, RetreatItem: items, ToStorage: depots } = record;
    const depot = depots.find(({ Id }) => Id === depotIdOf(record));
    const { ShipProvince = '', ShipCity = '', ShipArea = '', ShipAddress = '', Reason = '', Remark } = retreat;
    return (
      <>
        <Card style={styles.facts}>
          <Facts>
            <Fact name="客户名称" value={retreat.from_name} />
            <Fact name="入库仓库" value={depot?.depotName ?? '默认仓库'} />
            <Fact name="退款金额" value={<Refund of={retreat} />} />
            <Fact name="回收总数" value={formatFloat(retreat.Quantity ?? 0, wholesale.coreConfig.QuantityDigits)} />
            <Fact name="运送方式" value={moveText(retreat.MoveMode === 'ZT' ? 'ZT' : 'DELIVERY')} />
            <Fact wide name="收货地址" value={ShipProvince + ShipCity + ShipArea + ShipAddress} />
          </Facts>
        </Card>
        <RetreatGoods
          party={retreat.to_name}
          type={retreat.Type}
          items={items}
          open={({ productId }) => NavigateHelper.navigate('SupplierProductDetail', { productId })}
        />
        <Card style={styles.facts}>
          <Facts>
            <Fact name="回收单号" value={retreat.OddNumber} />
            <Fact name="回收时间" value={retreat.AddTime} />
            <Fact wide name="回收备注" value={Remark ? `${Reason}（${Remark}）` : Reason} />
          </Facts>
        </Card>
        <RetreatParcels parcels={record.RetreatLogistics} />
        <RetreatHistory log={record.RetreatLog} />
      </>
    );
  }

  protected override renderSteps(record: RetreatDetail) {
    if (!isOpen(record.Retreat.Status)) return [];
    const { busy } = this.acting;
    return [
      <Button key="cancel" size="lg" title="取消" disabled={busy} onPress={() => this.cancel(record)} />,
      <Button key="modify" size="lg" type="primary" title="修改" disabled={busy} onPress={this.modify} />,
    ];
  }
}

const styles = StyleSheet.create({ facts: { paddingTop: theme.cardPadding } });
