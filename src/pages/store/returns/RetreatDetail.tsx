import { ScrollView, StyleSheet } from 'react-native';
import { RetreatBand, RetreatRecord } from '@/components/returns/RetreatRecord';
import { type Done, NO_REPLY_TEXT } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Setting } from '@/core/site/settings';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { BasePage, type FrameState, type PageProps } from '@/pages/BasePage';
import { AccountAddress, type AreaAddress, toAreaAddress } from '@/services/places/address';
import type { Retreat, RetreatDetail as RetreatRecordData } from '@/services/returns/documents';
import { RetreatService } from '@/services/returns/retreat';
import { type Parcel, SendForm } from './SendForm';

interface State extends FrameState {
  record?: RetreatRecordData;
}

const isExchange = ({ ReType }: Retreat) => [2, 3].includes(Number(ReType));

/** One return or exchange of the store, with its next step. */
export default class RetreatDetail extends BasePage<State> {
  private oddNumber = String(this.getNavigationParams<{ oddNumber: string }>().oddNumber ?? '');
  private acting = this.writeAction();
  private parcel: Parcel = { courier: '', number: '' };
  private closeSheet = () => {};

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '退换货详情' };
  }

  override _componentDidMount() {
    this.refresh();
  }

  override _componentWillUnmount() {
    this.closeSheet();
  }

  override refresh() {
    const ask = (done: Done<RetreatRecordData>) =>
      RetreatService.getDetail(this.oddNumber, (...answer) => {
        this.acting.reset();
        done(...answer);
      });
    this.load<RetreatRecordData>(
      (done) => Setting.Wholesale.loadConfig(() => ask(done)),
      (record) => {
        this.setState({ record });
        const { Status } = record.Retreat;
        if (Status !== 10) this.closeSheet();
        else if (isExchange(record.Retreat) && !this.parcel.address) this.getDefaultAddress();
      },
    );
  }

  private getDefaultAddress = () =>
    AccountAddress.getBuyerAddress(
      user.fkId,
      this.latest('address', (ok, row) => {
        if (ok && row) this.parcel.address ??= toAreaAddress(row);
      }),
    );

  /** Without an answer the step may have been taken all the same: the document tells. */
  private step = (send: (done: Done<unknown>) => void) =>
    this.acting.run((end) =>
      send((ok, answer) => {
        const isOpen = ok || answer === NO_REPLY_TEXT;
        end(isOpen);
        if (!isOpen) return;
        this.refreshNavigation();
        if (this.alive) this.refresh();
      }),
    );

  // ---- sending the goods back

  private openSend = (retreat: Retreat) => {
    this.closeSheet();
    this.closeSheet = openSheet({
      title: '确认发货',
      render: () => (
        <SendForm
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
    const { courier, number, address = {} } = this.parcel;
    if (!courier) return Toast.message('请选择快递公司');
    if (!number) return Toast.message('请填写快递单号');
    const { province = '', city = '', area = '', address: street = '', name = '', mobile = '' } = address;
    const parcel = {
      RetreatId: record.Retreat.Id,
      Id: record.RetreatLogistics.find(({ IsTaken }) => Number(IsTaken) === 1)?.Id ?? 0,
      LogisticsName: courier,
      OddNumber: number,
      TakeAddress: [province + city + area + street, name, mobile].join(),
    };
    this.step((done) => RetreatService.sendRetreat(parcel, record.RetreatItem, done));
  };

  // ---- the page

  private nextStep(retreat: Retreat): [text: string, press: () => void] | undefined {
    const { Id, Status } = retreat;
    if (Status === 0) return ['取消申请', () => this.step((done) => RetreatService.cancelApplay(Id, done))];
    if (Status === 10) return ['确认发货', () => this.openSend(retreat)];
    if (Status !== 40 || !isExchange(retreat)) return undefined;
    return ['确认收货', () => this.step((done) => RetreatService.onConfirmReceive(Id, done))];
  }

  override _render() {
    const { record } = this.state;
    if (!record) return null;
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    const next = this.nextStep(record.Retreat);
    return (
      <>
        <RetreatBand retreat={record.Retreat} />
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body}>
          <RetreatRecord
            record={record}
            priceDigits={PriceDigits}
            quantityDigits={QuantityDigits}
            open={(goods) => NavigateHelper.navigate('ProductDetail', { ...goods, discountType: 0, discountId: 0 })}
          />
        </ScrollView>
        {next ? (
          <FootBar>
            <Button
              size="lg"
              type={record.Retreat.Status === 0 ? 'default' : 'primary'}
              title={next[0]}
              disabled={this.acting.busy}
              onPress={next[1]}
            />
          </FootBar>
        ) : null}
      </>
    );
  }
}

const styles = StyleSheet.create({ body: { padding: theme.cardGap, gap: theme.cardGap } });
