import { NO_ADDRESS, type Parcel, ParcelForm } from '@/components/returns/ParcelForm';
import { RetreatRecord } from '@/components/returns/RetreatRecord';
import { NavigateHelper } from '@/core/navigation/navigate';
import { RetreatPage } from '@/frame/RetreatPage';
import { Button } from '@/kit/Button';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { RetreatKind, RetreatState } from '@/models/returns/retreat';
import type { AreaAddress } from '@/services/places/address';
import type { Retreat, RetreatDetail as RetreatRecordData } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';

const isExchange = ({ ReType }: Retreat) => [RetreatKind.exchange, RetreatKind.repair].includes(Number(ReType));

/** One return or exchange of the store, with its next step. */
export default class RetreatDetail extends RetreatPage {
  private parcel: Parcel = { courier: '', number: '' };

  // ---- sending the goods back

  private openSend = (retreat: Retreat) => {
    this.closeSheet();
    this.closeSheet = openSheet({
      title: '确认发货',
      render: () => (
        <ParcelForm
          start={this.parcel}
          onChange={(parcel) => {
            this.parcel = parcel;
          }}
          chooseAddress={
            isExchange(retreat)
              ? () => NavigateHelper.navigate('AddressList', { onCallBackEvent: this.onSelectAddressEvent })
              : undefined
          }
        />
      ),
      buttons: [{ text: '取消' }, { text: '确定', main: true, press: this.onSendEvent }],
    });
  };

  onSelectAddressEvent = (event: 'get' | 'set', address?: AreaAddress): Partial<AreaAddress> | undefined => {
    if (event === 'get') {
      this.closeSheet();
      return this.parcel.address;
    }
    const { record } = this.state;
    if (!address || !record || !this.alive) return undefined;
    this.parcel = { ...this.parcel, address };
    this.openSend(record.Retreat);
    return undefined;
  };

  onSendEvent = () => {
    const { record } = this.state;
    if (!record) return;
    const { courier, index: Index, number, address } = this.parcel;
    if (!courier) return Toast.message('请选择快递公司');
    if (!number) return Toast.message('请填写快递单号');
    if (!address && isExchange(record.Retreat)) return Toast.message(NO_ADDRESS);
    const { province = '', city = '', area = '', address: street = '', name = '', mobile = '' } = address ?? {};
    const parcel = {
      RetreatId: record.Retreat.Id,
      Id: record.RetreatLogistics.find(({ IsTaken }) => Number(IsTaken) === 1)?.Id ?? 0,
      LogisticsName: courier,
      OddNumber: number,
      Index,
      TakeAddress: [province + city + area + street, name, mobile].join(),
    };
    this.step((done) => RetreatService.sendRetreat(parcel, record.RetreatItem, done));
  };

  // ---- the page

  private nextStep(retreat: Retreat): [text: string, press: () => void] | undefined {
    const { Id, Status } = retreat;
    if (Status === RetreatState.toAudit)
      return [
        '取消申请',
        () =>
          this.askFirst('您确定要取消此申请吗', (done) => RetreatService.cancelApply(Id, done), RetreatState.cancelled),
      ];
    if (Status === RetreatState.accepted) return ['确认发货', () => this.openSend(retreat)];
    if (Status !== RetreatState.settled || !isExchange(retreat)) return undefined;
    return [
      '确认收货',
      () => this.askFirst('您确定已收到换货了吗', (done) => RetreatService.onConfirmReceive(Id, done)),
    ];
  }

  protected override renderSteps({ Retreat: retreat }: RetreatRecordData) {
    const next = this.nextStep(retreat);
    if (!next) return [];
    const type = retreat.Status === RetreatState.toAudit ? 'default' : 'primary';
    const [text, press] = next;
    return [<Button key={text} size="lg" type={type} title={text} disabled={this.acting.busy} onPress={press} />];
  }

  protected override renderRecord(record: RetreatRecordData) {
    return <RetreatRecord record={record} open={(goods) => NavigateHelper.navigate('ProductDetail', goods)} />;
  }
}
