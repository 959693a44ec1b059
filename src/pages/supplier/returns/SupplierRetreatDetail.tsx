import { StyleSheet, View } from 'react-native';
import { type Parcel, ParcelForm } from '@/components/returns/ParcelForm';
import { RetreatRecord } from '@/components/returns/RetreatRecord';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { RetreatPage } from '@/frame/RetreatPage';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { ListRow } from '@/kit/lists/ListRow';
import { ask } from '@/kit/overlays/ask';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { openTextSheet } from '@/kit/overlays/textSheet';
import { theme } from '@/kit/theme';
import { RetreatKind, RetreatState } from '@/models/returns/retreat';
import type { AreaAddress } from '@/services/places/address';
import type { Retreat, RetreatDetail } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';

type Send = Parameters<RetreatPage['step']>[0];

interface Step {
  text: string;
  /** The permission code that it needs. */
  right: string;
  press: () => void;
}

/** One return or exchange, with what staff may do about it. */
export default class SupplierRetreatDetail extends RetreatPage {
  /** Where the goods go, and where those come from that replace them; chosen by hand. */
  private depots: { in?: number; out?: number } = {};

  override _componentDidMount() {
    super._componentDidMount();
    this.withRights();
  }

  /** Goods that came in without their stock-in are not done with, though a colleague may have refunded them already. */
  private isReceiving = ({ Retreat: { Id, Status } }: RetreatDetail) =>
    Status === RetreatState.toReceive || (Status >= RetreatState.toSettle && RetreatService.mayLackStockIn(Id));

  protected override isDone(record: RetreatDetail, end?: number): boolean {
    return !this.isReceiving(record) && super.isDone(record, end);
  }

  private depot = (record: RetreatDetail) =>
    this.depots[this.isReceiving(record) ? 'in' : 'out'] ??
    record.ToStorage.find(({ checked }) => Number(checked) === 1)?.Id ??
    0;

  // ---- steps

  private accept = ({ Id: id, toFKId }: Retreat) =>
    NavigateHelper.navigate('AddressList', {
      setDefault: false,
      fkFlag: 2,
      fkId: toFKId,
      onCallBackEvent: (event: 'get' | 'set', address?: AreaAddress) => {
        if (event === 'get' || !address) return {};
        const addressId = [address.detail, address.name, address.mobile].join();
        this.step((done) => RetreatService.acceptApply({ id, addressId }, done));
        return undefined;
      },
    });

  /** A step that asks for words first. */
  private withWords = (title: string, placeholder: string, send: (remark: string) => Send, end?: number) => () => {
    this.closeSheet = openTextSheet({
      title,
      placeholder,
      buttons: [
        { text: '取消' },
        {
          text: '确定',
          main: true,
          press: (remark) => (remark ? this.step(send(remark), end) : Toast.message(placeholder)),
        },
      ],
    });
  };

  private receive = (record: RetreatDetail) => {
    const { Id: id, Status: status } = record.Retreat;
    const of = { id, status, items: record.RetreatItem, depotId: this.depot(record) };
    const send: Send = (done) => RetreatService.confirmReceipt(of, done);
    if (!RetreatService.isReceived(id, status)) return this.askFirst('您要确认收货吗', send);
    const isThere = () => {
      RetreatService.foundStockIn(id);
      this.redraw();
    };
    // No record names it: sent twice, the goods would be in stock twice. Where it is refused for good, the return goes on.
    ask({
      title: '温馨提示',
      text: '入库单可能未生成，请先核对入库记录。无法重新入库时，可另行入库后继续。',
      buttons: [
        { text: '取消' },
        { text: '已入库', press: isThere },
        { text: '重新入库', main: true, press: () => this.step(send, undefined, record) },
      ],
    });
  };

  private send = (record: RetreatDetail) => {
    let parcel: Parcel = { courier: '', number: '' };
    const change = (next: Parcel) => {
      parcel = next;
    };
    const press = () => {
      const { courier: LogisticsName, number: OddNumber } = parcel;
      const sent = { id: record.Retreat.Id, DepotId: this.depot(record), LogisticsName, OddNumber };
      this.step((done) => RetreatService.sendToBuyer(sent, record.RetreatItem, done));
    };
    this.closeSheet = openSheet({
      title: '设置快递信息',
      render: () => <ParcelForm takesFirst start={parcel} onChange={change} />,
      buttons: [{ text: '取消' }, { text: '确定', main: true, press }],
      isUnsent: () => parcel.number !== '',
    });
  };

  /** The main step comes last. */
  private stepsOf(record: RetreatDetail): Step[] {
    const { Retreat: retreat } = record;
    const { Id: id, Status, ReType, Type, Amount = 0, Integral = 0 } = retreat;
    if (Status === RetreatState.toAudit) {
      const reject =
        (remark: string): Send =>
        (done) =>
          RetreatService.rejectApply({ id, remark }, done);
      return [
        {
          text: `拒绝${Type || '申请'}`,
          right: 'XS_TH_A',
          press: this.withWords('拒绝申请', '请输入拒绝理由', reject, RetreatState.refused),
        },
        { text: '审核通过', right: 'XS_TH_A', press: () => this.accept(retreat) },
      ];
    }
    // The server's codes are named the other way round: FH is 收货, SH is 发货.
    if (this.isReceiving(record)) {
      return [{ text: '确认收货', right: 'XS_TH_FH', press: () => this.receive(record) }];
    }
    if (Status !== RetreatState.toSettle) return [];
    if (ReType === RetreatKind.exchange)
      return [{ text: '确认发货', right: 'XS_TH_SH', press: () => this.send(record) }];
    if (ReType !== RetreatKind.refund || (Amount < 0 && Integral <= 0)) return [];
    const refund =
      (remark: string): Send =>
      (done) =>
        RetreatService.confirmRefund({ id, remark }, done);
    return [{ text: '确认退款', right: 'XS_TH_TK', press: this.withWords('退款备注', '请输入确认退款备注', refund) }];
  }

  // ---- the page

  private renderDepots(record: RetreatDetail) {
    const { Status, ReType } = record.Retreat;
    const isReceiving = this.isReceiving(record);
    const isSending = Status === RetreatState.toSettle && ReType === RetreatKind.exchange && !isReceiving;
    if (!isReceiving && !isSending) return null;
    return (
      <Card title={`选择${isSending ? '发货' : '收货'}仓库`} inside>
        <View role="radiogroup" style={styles.depots} pointerEvents={this.acting.busy ? 'none' : 'auto'}>
          {record.ToStorage.map(({ Id, depotName }) => (
            <ChoseItem
              key={Id}
              text={depotName}
              checked={Id === this.depot(record)}
              onPress={() => {
                this.depots[isReceiving ? 'in' : 'out'] = Id;
                this.redraw();
              }}
            />
          ))}
        </View>
      </Card>
    );
  }

  protected override renderRecord(record: RetreatDetail) {
    const { from_name: customer } = record.Retreat;
    return (
      <RetreatRecord
        record={record}
        open={({ productId }) => NavigateHelper.navigate('SupplierProductDetail', { productId })}
      >
        {/* The goods stand under the name of who takes them back. */}
        {customer ? (
          <Card>
            <ListRow title="客户" detail={customer} bottomSeparator="none" />
          </Card>
        ) : null}
        {this.renderDepots(record)}
      </RetreatRecord>
    );
  }

  protected override renderSteps(record: RetreatDetail) {
    const steps = this.stepsOf(record).filter(({ right }) => wholesale.canOperate(right));
    return steps.map(({ text, press }, at) => (
      <Button
        key={text}
        size="lg"
        type={at === steps.length - 1 ? 'primary' : 'default'}
        title={text}
        disabled={this.acting.busy}
        onPress={press}
      />
    ));
  }
}

const styles = StyleSheet.create({
  depots: { flexDirection: 'row', flexWrap: 'wrap', margin: -4, gap: theme.cardGap - 8 },
});
