import { View } from 'react-native';
import { DueRow } from '@/components/payment/DueRow';
import { DuesBar } from '@/components/payment/DuesBar';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { ChosenDues } from '@/models/payment/dues';
import { type CreditBill, CreditService } from '@/services/payment/credit';
import { canJoin, dueOf, isPaying, periodOf } from './bills';

/** The bills that can be repaid, several with one payment. */
export default class CreditList extends BasePage {
  private accountId = num(this.getNavigationParams<'CreditList'>().accountId);
  private chosen = new ChosenDues<CreditBill>((bill) => ({
    id: num(bill.Id),
    due: canJoin(bill) ? { amount: dueOf(bill).total } : undefined,
  }));
  private list = this.pagedList<CreditBill, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) =>
      CreditService.getBillPage(
        { pageIndex, pageSize, accountId: this.accountId, billType: 1 },
        this.chosen.renewing(answer, pageIndex === 1),
      ),
  });
  private repaying = this.writeAction();

  override state = { pageTitle: '授信账单列表' };

  override _componentDidMount() {
    this.list.refresh();
    this.onReturn();
  }

  private submitBuy = () => {
    const { ids: billIds, total } = this.chosen;
    if (!billIds.length) return void Toast.message('请选择需要还款的账单！');
    if (total.amount <= 0) return void Toast.message('还款账单总额不能为0！');
    const repay = { amount: total.amount, accountId: this.accountId, billIds };
    this.commit<{ Id?: number } | null>(this.repaying, (done) => CreditService.requestRepay(repay, done), {
      failure: '',
      onward: (asked) => {
        this.chosen.drop(billIds);
        NavigateHelper.navigate('CreditRepay', { repayId: num(asked?.Id) });
      },
    });
  };

  /** The bills say whether a repayment waits to be paid now. */
  override readAgain() {
    this.chosen.doubt(this.list, this.redraw);
  }

  private renderBill = ({ item }: { item: CreditBill }) => (
    <DueRow
      chosen={this.chosen}
      row={item}
      name={periodOf(item)}
      title={`${canJoin(item) ? '' : '[支付中]'}${periodOf(item)} 账单`}
      note={`到期还款日：${formatDateTime(item.LastRepayTime, 'yyyy-MM-dd')}`}
      amount={dueOf(item).total}
      changed={this.redraw}
      open={isPaying(item) ? () => NavigateHelper.navigate('CreditRepay', { billId: num(item.Id) }) : undefined}
    />
  );

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <RefreshListView list={this.list} shape="rows" emptyText="暂无需要还款的账单" renderItem={this.renderBill} />
        <DuesBar
          chosen={this.chosen}
          list={this.list}
          name="应还总金额"
          unit="笔"
          button="立即还款"
          isBusy={this.repaying.busy}
          changed={this.redraw}
          pay={this.submitBuy}
        />
      </View>
    );
  }
}
