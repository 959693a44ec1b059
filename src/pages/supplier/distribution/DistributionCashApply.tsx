import { ScrollView, StyleSheet, View } from 'react-native';
import { BalanceHead } from '@/components/payment/BalanceHead';
import { type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { beforehand, lookFirst } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { NumberRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Onward } from '@/kit/Onward';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { DistributionService, type Withdrawal } from '@/services/distribution/distribution';
import { accountText, type CashAccount, takesMoney } from '@/services/payment/bankAccounts';
import { withdrawable } from './amounts';

interface State extends FrameState {
  minBalance: number;
  /** What can be withdrawn. */
  cashAmount: number;
  amount: number | null;
  cashoutTypeIndex: number;
  accounts: CashAccount[];
  accountId: number;
}

/** What tells a withdrawal from those that were there before. */
interface Trace {
  known: (string | undefined)[];
  amount: number;
}

const TO_BANK = 0;
/** Under review, approved, paid: in the order that a withdrawal takes, so that none slips through. */
const SENT = [1, 2, 3] as const;

/** Asks for earned commission: as points, to a bank account, or to the balance with the supplier. */
export default class DistributionCashApply extends BasePage<State> {
  private params = this.getNavigationParams<'DistributionCashApply'>();
  private inPoints = num(this.params.commissionMode) === 1;
  private ways = this.inPoints ? [] : ['提现至银行卡', ...(user.isStore() ? ['提现至账户余额'] : [])];
  private applying = this.writeAction();
  /** A withdrawal without a reply may have come through. A store's are everybody's there; staff have their own. */
  private sent = lookFirst<Trace, number>({
    name: user.isStore() ? 'withdrawal' : `withdrawal_${user.managerId}`,
    find: ({ known, amount }, done) =>
      this.loadSent((ok, rows) => {
        if (!ok) return done(false, rows);
        const isThere = rows.some((one) => !known.includes(one.OddNumber) && toFloat(one.Amount) === amount);
        done(true, isThere ? amount : null);
      }),
  });

  constructor(props: PageProps) {
    super(props);
    const empty = {
      minBalance: 0,
      cashAmount: num(this.params.cashAmount),
      amount: null,
      cashoutTypeIndex: TO_BANK,
      accounts: [],
      accountId: 0,
    };
    this.state = { pageTitle: '提现', ...empty };
  }

  override _componentDidMount() {
    this.withSettings(({ MinBalance }) => this.setState({ minBalance: num(MinBalance) }));
    this.getDistributionAccountList();
    this.onReturn(this.getDistributionAccountList);
    this.onWake(() => this.readAgain());
  }

  /** Another device may have withdrawn meanwhile. */
  override readAgain() {
    DistributionService.getDistributionStatistics(
      this.latest('amount', (ok, figures) => ok && this.setState({ cashAmount: withdrawable(figures) })),
    );
  }

  private getDistributionAccountList = (none?: () => void) =>
    DistributionService.getDistributionAccountList(
      this.latest('accounts', (ok, rows) => {
        if (!ok) return Toast.outdated(rows);
        if (!rows.some(takesMoney) && this.isOnTop()) none?.();
        this.setState(({ accounts: former, accountId }) => {
          // The money goes where the user has chosen: an account that has just been added may still be missing in the list.
          const added = former.filter(({ Id }) => Id === accountId && !rows.some((row) => row.Id === Id));
          const accounts = [...rows.filter(takesMoney), ...added];
          return {
            accounts,
            accountId: accounts.some(({ Id }) => Id === accountId) ? accountId : (accounts[0]?.Id ?? 0),
          };
        });
      }),
    );

  private addBankAccountEvent = (action: 'set', record: CashAccount) => {
    if (action !== 'set' || !takesMoney(record) || !this.alive) return;
    this.setState(({ accounts }) => ({ accounts: [...accounts, record], accountId: record.Id }));
  };

  // ---- applying

  /** The latest of each state: the office may have approved or paid what nobody answered for. */
  private loadSent(done: Done<Withdrawal[]>, [status, ...later]: readonly (1 | 2 | 3)[] = SENT) {
    DistributionService.getDistributionCashListPage({ status, pageIndex: 1, pageSize: 20 }, (ok, page) => {
      if (!ok) return done(false, page);
      if (!later.length) return done(true, page.rows);
      this.loadSent((...rest) => done(...(rest[0] ? ([true, [...page.rows, ...rest[1]]] as const) : rest)), later);
    });
  }

  /** Why the form can't be sent. */
  private fault(): string {
    const { inPoints } = this;
    const { minBalance, cashAmount, cashoutTypeIndex, accountId } = this.state;
    const amount = num(this.state.amount);
    const what = inPoints ? '积分' : '金额';
    if (amount <= 0) return `请先输入要提现的${what}！`;
    if (!inPoints && minBalance > 0 && amount < minBalance) return `提现金额不能小于${formatFloat(minBalance)}元！`;
    if (amount > cashAmount) return `提现${what}不能超过${inPoints ? cashAmount : `${formatFloat(cashAmount)}元`}！`;
    return !inPoints && cashoutTypeIndex === TO_BANK && !accountId ? '请选择要提现的银行账号！' : '';
  }

  private submitApply = () => {
    const fault = this.fault();
    if (fault) {
      // More may have been settled since.
      this.readAgain();
      return void Toast.message(fault);
    }
    const { inPoints } = this;
    const { cashoutTypeIndex, accountId } = this.state;
    const amount = num(this.state.amount);
    const cashAccountId = !inPoints && cashoutTypeIndex === TO_BANK ? accountId : 0;
    const apply = (sent: Done<number>) =>
      DistributionService.applyCashOut(
        { inPoints, amount, cashAccountId },
        reading(() => amount, sent),
      );
    const write = (done: Done<number>) =>
      beforehand<Withdrawal[]>(
        (told) => this.loadSent(told),
        (rows) => {
          const trace = rows && { known: rows.map((one) => one.OddNumber), amount };
          this.sent.write(trace, apply, done, `${cashAccountId}`);
        },
        done,
      );
    // Where an earlier application turns up that was asked for in vain, the new one has not been sent.
    const success = (applied: number) =>
      applied === amount ? '提交申请成功，审核通过后到账' : `上次申请的${applied}提现已提交成功，本次未重复提交`;
    this.commit(this.applying, write, { success, failure: '提交申请失败，请稍后再试' });
  };

  // ---- the page

  private renderBank() {
    const { accounts, accountId } = this.state;
    const at = accounts.findIndex(({ Id }) => Id === accountId);
    const account = accounts[at];
    const choose = () =>
      PullPicker.show('选择银行账号', accounts.map(accountText), at, (_, index) =>
        this.setState({ accountId: accounts[index].Id }),
      );
    const add = () => NavigateHelper.navigate('DistributionAddAccount', { onCallBackEvent: this.addBankAccountEvent });
    return (
      <>
        <View style={styles.bank}>
          <ListRow
            title="银行账号："
            detail={account && accountText(account)}
            placeholder="请选择银行账号"
            titlePlace={account ? 'top' : 'left'}
            onPress={accounts.length ? choose : () => this.getDistributionAccountList(add)}
            style={pageStyles.flex1}
          />
          <Touch aria-label="添加帐号" reach={10} onPress={add} style={styles.add}>
            <Icon icon="add" size={22} color={theme.linkColor} />
          </Touch>
        </View>
        <ListRow title="银行名称：" detail={account?.BankName} />
        <ListRow title="开户人名称：" detail={account?.Name} />
        <ListRow title="开户银行账号：" detail={account?.Account} bottomSeparator="none" />
      </>
    );
  }

  private renderForm() {
    const { inPoints, ways } = this;
    const { amount, minBalance, cashoutTypeIndex } = this.state;
    const what = inPoints ? '积分' : '金额';
    const chooseWay = () =>
      PullPicker.show('选择提现方式', ways, cashoutTypeIndex, (_, index) => this.setState({ cashoutTypeIndex: index }));
    return (
      <Card>
        <NumberRow
          title={`提现${what}：`}
          placeholder={`请输入提现${what}`}
          digits={inPoints ? 0 : 2}
          value={amount}
          onChange={(next) => this.setState({ amount: next })}
        />
        {!inPoints && minBalance > 0 ? (
          <Label type="gray" size="sm" number style={styles.hint} text={`最低提现金额${formatFloat(minBalance)}元`} />
        ) : null}
        {ways.length ? (
          <ListRow
            title="提现方式："
            detail={ways[cashoutTypeIndex]}
            placeholder="请选择提现方式"
            onPress={chooseWay}
          />
        ) : null}
        {!inPoints && cashoutTypeIndex === TO_BANK ? this.renderBank() : null}
      </Card>
    );
  }

  override _render() {
    const { inPoints } = this;
    const { cashAmount } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <BalanceHead
          title={inPoints ? '可提现积分' : '可提现金额'}
          text={inPoints ? cashAmount : amountText(cashAmount)}
        >
          <Touch
            role="link"
            reach={12}
            style={styles.records}
            onPress={() => NavigateHelper.navigate('DistributionCashList')}
          >
            <Label type="white" text="提现记录" />
            <Onward color={theme.textInverse} />
          </Touch>
        </BalanceHead>
        {cashAmount > 0 ? (
          <>
            <ScrollView
              style={pageStyles.flex1}
              contentContainerStyle={styles.content}
              keyboardShouldPersistTaps="handled"
            >
              <UnderHead>{this.renderForm()}</UnderHead>
            </ScrollView>
            <FootBar>
              <Button
                type="primary"
                size="lg"
                title="提交申请"
                disabled={this.applying.busy}
                onPress={this.submitApply}
              />
            </FootBar>
          </>
        ) : null}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  records: { flexDirection: 'row', alignItems: 'center', gap: 2 },
  content: { padding: theme.cardGap },
  hint: { paddingHorizontal: theme.cardPadding, paddingVertical: 8 },
  bank: { flexDirection: 'row', alignItems: 'center' },
  add: { paddingHorizontal: theme.cardPadding },
});
