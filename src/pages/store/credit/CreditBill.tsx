import { ScrollView, View } from 'react-native';
import { BalanceHead } from '@/components/payment/BalanceHead';
import { found } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { formatFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button, type ButtonProps } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { amountText } from '@/models/goods/prices';
import { ChosenDues } from '@/models/payment/dues';
import { type CreditBill as Bill, type BillOrder, CreditService } from '@/services/payment/credit';
import { dueOf, isOverdue, isPaying, SETTLED } from './bills';
import { openBillPay, openOrderPay } from './sheets';

interface State extends FrameState {
  bill: Bill | null;
}

/** One bill: what is left of it, what it consists of, and the ways to repay it. */
export default class CreditBill extends BasePage<State> {
  private params = this.getNavigationParams<'CreditBill'>();
  private billId = num(this.params.billId);
  private accountId = num(this.params.accountId);
  private chosen = new ChosenDues<BillOrder>(({ OrderId, PayAmount }) => ({
    id: num(OrderId),
    due: { amount: PayAmount },
  }));
  /** As typed; null once it has been emptied. */
  private inputAmount?: number | null;
  private repaying = this.writeAction();
  private closeSheet = () => {};

  override state: State = { pageTitle: '授信账单', bill: null };

  override _componentDidMount() {
    this.refresh();
    this.keepFresh();
  }

  override _componentWillUnmount() {
    this.closeSheet();
  }

  override refresh() {
    this.load<Bill>(
      (done) => CreditService.getBillDetailById(this.billId, found('账单不存在', done)),
      (bill) => {
        if (isPaying(bill)) this.closeSheet();
        this.setState({ bill });
      },
    );
  }

  // ---- repaying

  private showBillPay = (bill: Bill) => {
    const setAmount = (amount: number | null) => {
      this.inputAmount = amount;
    };
    const isWhole = isOverdue(bill);
    this.closeSheet = openBillPay({ bill, isWhole, amount: this.inputAmount, setAmount }, () =>
      this.repayBill(bill, isWhole),
    );
  };

  private showOrderPay = () =>
    this.commit<BillOrder[]>(this.repaying, (done) => CreditService.getBillOrdersById(this.billId, done), {
      failure: '',
      onward: (orders) => {
        this.chosen.renew(orders, true);
        this.closeSheet = openOrderPay({ orders, chosen: this.chosen }, () => {
          const { ids, total } = this.chosen;
          this.requestRepay(total.amount, ids);
        });
      },
    });

  private repayBill(bill: Bill, isWhole: boolean) {
    const { total } = dueOf(bill);
    if (isWhole) return this.requestRepay(total, []);
    const { inputAmount: amount = 0 } = this;
    if (amount === null) return void Toast.message('请输入正确的还款金额(如1.10)');
    if (amount > total) return void Toast.message('还款金额不能超过实际应还金额');
    this.requestRepay(amount, []);
  }

  private requestRepay(amount: number, orderIds: number[]) {
    if (amount <= 0) return void Toast.message('还款金额必须大于0！');
    const repay = { amount, accountId: this.accountId, billIds: [this.billId], orderIds };
    this.commit<{ Id?: number } | null>(this.repaying, (done) => CreditService.requestRepay(repay, done), {
      failure: '',
      onward: (asked) => {
        this.closeSheet();
        this.inputAmount = undefined;
        this.chosen.drop(this.chosen.ids);
        NavigateHelper.navigate('CreditRepay', { repayId: num(asked?.Id) });
      },
    });
  }

  /** The bill says whether a repayment waits to be paid now. The sheet names what was due before. */
  override readAgain() {
    this.closeSheet();
    this.refresh();
  }

  private buttons(bill: Bill): ButtonProps[] {
    if (num(bill.Status) === SETTLED) return [];
    if (isPaying(bill)) {
      const pay = () => NavigateHelper.navigate('CreditRepay', { billId: this.billId });
      return [{ type: 'primary', title: '立即支付', onPress: pay }];
    }
    const byBill = () => this.showBillPay(bill);
    if (isOverdue(bill)) return [{ type: 'primary', title: '立即还款', onPress: byBill }];
    return [
      { title: '按订单还款', onPress: this.showOrderPay },
      { type: 'primary', title: '按账单还款', onPress: byBill },
    ];
  }

  // ---- the page

  private renderRows(bill: Bill) {
    const { billId, accountId } = this;
    const open = (typeId: 0 | 1 | 2) => () => NavigateHelper.navigate('CreditDetail', { typeId, billId, accountId });
    const { interest } = dueOf(bill);
    return (
      <>
        <UnderHead>
          <Card>
            <ListRow title="账单金额" detail={amountText(bill.RepayAmount)} />
            <ListRow title="到期还款日" detail={formatDateTime(bill.LastRepayTime, 'yyyy-MM-dd')} />
            <ListRow
              title="逾期利息"
              detail={amountText(interest)}
              detailType={interest > 0 ? 'danger' : 'default'}
              bottomSeparator="none"
            />
          </Card>
        </UnderHead>
        <Card>
          <ListRow title="授信支付订单" detail={amountText(bill.RepayAmount)} onPress={open(0)} />
          <ListRow title="授信支付退款" detail={amountText(bill.RefundAmount)} onPress={open(1)} />
          <ListRow
            title="授信还款记录"
            detail={amountText(bill.AccountPaid)}
            onPress={open(2)}
            bottomSeparator="none"
          />
        </Card>
      </>
    );
  }

  override _render() {
    const { bill } = this.state;
    if (!bill) return <Placeholder text="账单不存在" />;
    const dates = [bill.BeginDate, bill.EndDate].map((date) => formatDateTime(date, 'yyyy-MM-dd'));
    const buttons = this.buttons(bill);
    return (
      <View style={pageStyles.flex1}>
        <BalanceHead
          title="剩余应还款金额"
          text={formatFloat(dueOf(bill).should, 2, 1)}
          unit="元"
          note={dates.every(Boolean) ? `${dates.join(' 至 ')}账单` : '账单还款'}
        >
          {isPaying(bill) ? <Label type="white" size="sm" text="(部分|全额)还款中" /> : null}
        </BalanceHead>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
          {this.renderRows(bill)}
        </ScrollView>
        {buttons.length ? (
          <FootBar>
            {buttons.map((button) => (
              <Button key={String(button.title)} size="lg" disabled={this.repaying.busy} {...button} />
            ))}
          </FootBar>
        ) : null}
      </View>
    );
  }
}
