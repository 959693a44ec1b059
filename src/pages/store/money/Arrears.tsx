import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { DuesBar } from '@/components/payment/DuesBar';
import { user } from '@/core/context/account';
import { ListStatus } from '@/core/flow/pagedList';
import { formatDateTime } from '@/core/utils/common';
import { num } from '@/core/utils/read';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Search } from '@/kit/fields/Search';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { ChosenDues } from '@/models/payment/dues';
import { BasePage, type PageProps } from '@/pages/BasePage';
import { type ArrearsOrder, OrderService } from '@/services/orders/order';

/** Orders on account: what the store still owes, paid together. */
export default class Arrears extends BasePage {
  private chosen = new ChosenDues<ArrearsOrder>(({ Id, Payables, PayableIntegral }) => ({
    id: num(Id),
    due: { amount: Payables, points: PayableIntegral },
  }));
  private list = this.pagedList<ArrearsOrder, string>({
    query: '',
    load: (Keyword, pageIndex, pageSize, answer) =>
      OrderService.GetArrearsOrderPage(pageIndex, pageSize, { FKId: user.fkId, FKFlag: 1, Keyword }, answer),
  });
  private paying = this.writeAction();

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '欠款订单' };
  }

  override _componentDidMount() {
    this.loadPage(true, false);
    this.onReturn(() => this.loadPage(true, false));
  }

  private loadPage = (
    isReload: boolean,
    isHeader: boolean,
    done?: (result: { success: boolean; refreshStatus: number }) => void,
  ) =>
    this.list.loadPage(isReload, isHeader, (result) => {
      if (result.success) this.renew();
      done?.(result);
    });

  private renew() {
    const { rows, refreshStatus } = this.list.state;
    const isWhole = !this.list.query && [ListStatus.end, ListStatus.empty].some((one) => one === refreshStatus);
    this.chosen.renew(rows, isWhole);
    this.redraw();
  }

  private redraw = () => this.setState({});

  private search = (text: string) => this.list.refresh(text.trim(), ({ success }) => success && this.renew());

  private submitPay = () => {
    const { ids } = this.chosen;
    if (!ids.length) return void Toast.message('请选择需要还款的订单！');
    this.paying.run((end) =>
      OrderService.arrearRepay(ids, (ok, _) => {
        if (ok) this.chosen.drop(ids);
        end(false);
      }),
    );
  };

  private renderRow = ({ item }: { item: ArrearsOrder }) => (
    <View style={styles.row}>
      <CheckBox
        aria-label={`选择${item.OddNumber}`}
        checked={this.chosen.has(item)}
        onChange={() => {
          this.chosen.toggle(item);
          this.redraw();
        }}
      />
      <View style={styles.texts}>
        <Label size="sm" number text={`订单号:${item.OddNumber ?? ''}`} />
        <Label type="gray" size="xs" number text={`下单时间：${formatDateTime(item.AddTime)}`} />
      </View>
      <Price price={item.Payables} grade={num(item.PayableIntegral)} />
    </View>
  );

  override _render() {
    const { rows, refreshStatus } = this.list.state;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.search}>
          <Search placeholder="支持订单号查询" onPress={this.search} />
        </View>
        <RefreshListView
          data={rows}
          shape="rows"
          refreshStatus={refreshStatus}
          loadPage={this.loadPage}
          emptyText={this.list.query ? '没有符合的欠款订单' : '没有欠款订单'}
          renderItem={this.renderRow}
        />
        <DuesBar
          chosen={this.chosen}
          rows={rows}
          name="合计"
          unit="单"
          button="立即付款"
          isBusy={this.paying.busy}
          changed={this.redraw}
          pay={this.submitPay}
        />
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    search: { paddingHorizontal: theme.cardPadding, paddingVertical: 8, backgroundColor: theme.cardColor },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      padding: theme.cardPadding,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
      backgroundColor: theme.cardColor,
    },
    texts: { flex: 1, gap: 4 },
  }),
);
