import { View } from 'react-native';
import { DueRow } from '@/components/payment/DueRow';
import { DuesBar } from '@/components/payment/DuesBar';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { SearchedList } from '@/kit/lists/SearchedList';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { ChosenDues } from '@/models/payment/dues';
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
      OrderService.getArrearsOrderPage(
        pageIndex,
        pageSize,
        { FKId: user.fkId, FKFlag: 1, Keyword },
        this.chosen.renewing(answer, pageIndex === 1 && !Keyword),
      ),
  });
  private paying = this.writeAction();

  override state = { pageTitle: '欠款订单' };

  override _componentDidMount() {
    this.list.refresh();
    this.onReturn();
  }

  private submitPay = () => {
    const { ids } = this.chosen;
    if (!ids.length) return void Toast.message('请选择需要还款的订单！');
    const refresh = () => this.chosen.drop(ids);
    const onward = (recordToken: string) => NavigateHelper.navigate('TradePay', { recordToken, refresh });
    this.commit(this.paying, (done) => OrderService.arrearRepay(ids, done), { failure: '', onward });
  };

  /** Some may have been paid elsewhere. */
  override readAgain() {
    this.chosen.doubt(this.list, this.redraw);
  }

  private renderRow = ({ item }: { item: ArrearsOrder }) => (
    <DueRow
      chosen={this.chosen}
      row={item}
      name={item.OddNumber}
      title={`订单号:${item.OddNumber ?? ''}`}
      note={`下单时间：${formatDateTime(item.AddTime)}`}
      changed={this.redraw}
    />
  );

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchedList
          list={this.list}
          placeholder="支持订单号查询"
          emptyText="暂无欠款订单"
          renderItem={this.renderRow}
        />
        <DuesBar
          chosen={this.chosen}
          list={this.list}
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
