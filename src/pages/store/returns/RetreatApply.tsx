import { ScrollView, StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { IN_DOUBT_TEXT, lookFirst } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { Setting } from '@/core/site/settings';
import { formatFloat } from '@/core/utils/numbers';
import { CallOnceInInterval } from '@/core/utils/press';
import { num } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { TextArea } from '@/kit/fields/TextArea';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import type { RefundWay } from '@/models/returns/retreat';
import { BasePage, type FrameState, type PageProps } from '@/pages/BasePage';
import { managerToken } from '@/services/identity';
import { type CashAccount, Finance } from '@/services/payment/finance';
import { RetreatService } from '@/services/returns/retreat';
import type { ReturnableGoods } from '@/services/returns/storeReturns';
import {
  applicationXml,
  baseQuantity,
  chosenLines,
  type ReturnLine,
  refundWays,
  toLine,
  totalsOf,
} from './application';
import { ReturnLineCard } from './ReturnLineCard';

const KINDS = ['退货', '换货'];
const DONE = '您的申请提交成功，我们会尽快为您处理！';

interface State extends FrameState {
  lines: ReturnLine[];
  orderId: number;
  isReturn: boolean;
  reason: string;
  way?: RefundWay;
  isBackToSource: boolean;
  accounts: CashAccount[];
  bank?: CashAccount;
}

/** What stood to be given back of each line that was sent, and how much was. */
interface Sent {
  lines: { id: number; had: number; quantity: number }[];
}

const isUsable = ({ AccountType, Status }: CashAccount) => Number(AccountType) === 1 && Number(Status) === 1;
const label = ({ Name, BankName, Account }: CashAccount) => [Name, BankName, Account].join('-');

/** Asks for a return or an exchange of what an order has brought. */
export default class RetreatApply extends BasePage<State> {
  private params = this.getNavigationParams<Pages['RetreatApply']>();
  private oddNumber = this.params.oddNumber ?? '';
  private orderPrice = num(this.params.orderPrice);
  private sending = this.writeAction();
  private sent = lookFirst<Sent, true>({
    name: `retreat_${this.oddNumber}`,
    isHeard: () => this.alive,
    find: ({ lines }, done) => {
      // Who has seen it in the lines' quantities, or has chosen others, asks for something else.
      const wanted = this.trace().lines;
      const isSame = lines.length === wanted.length && lines.every((one, at) => isEqual(one, wanted[at]));
      if (!isSame) return done(true, null);
      RetreatService.getOrderItem(this.oddNumber, this.digits().quantityDigits, (ok, answer) => {
        if (!ok) return done(false, answer);
        const left = new Map(answer.rows.map((row) => [row.Id, row.max_quantity]));
        done(true, lines.every(({ id, had, quantity }) => (left.get(id) ?? 0) <= had - quantity) || null);
      });
    },
  });

  constructor(props: PageProps) {
    super(props);
    this.state = {
      pageTitle: '退换货申请',
      ...{ lines: [], orderId: 0, isReturn: true, reason: '', isBackToSource: false, accounts: [] },
    };
  }

  private digits = () => {
    const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = wholesale.coreConfig;
    return { priceDigits, quantityDigits };
  };

  override _componentDidMount() {
    const owner = { token: managerToken(), fkId: user.fkId, fkFlag: user.fkFlag };
    Finance.get_account_list(
      owner,
      this.latest('accounts', (ok, accounts) => {
        if (ok) this.setState((now) => ({ accounts: [...accounts.filter(isUsable), ...now.accounts] }));
      }),
    );
    this.refresh();
  }

  override refresh() {
    this.load<{ rows: ReturnableGoods[]; orderId: number }>(
      (done) =>
        Setting.Wholesale.loadConfig(() =>
          RetreatService.getOrderItem(this.oddNumber, this.digits().quantityDigits, done),
        ),
      ({ rows, orderId }) => {
        this.setState({ orderId, lines: rows.map((row) => toLine(row, this.digits().quantityDigits)) });
        RetreatService.checkOrderRefund(
          orderId,
          this.latest('source', (ok, _) => this.setState({ isBackToSource: ok })),
        );
      },
    );
  }

  private change = (line: ReturnLine) =>
    this.setState(({ lines }) => ({ lines: lines.map((one) => (one.Id === line.Id ? line : one)) }));

  AddBankAccountEvent = (_: 'set', account: CashAccount) => {
    if (!this.alive || !account.Id || !isUsable(account)) return;
    const added = { ...account, BlockAccount: account.BlockAccount || account.Account };
    this.setState(({ accounts }) => ({ accounts: [...accounts, added], bank: added }));
  };

  // ---- sending

  private trace(): Sent {
    const { quantityDigits } = this.digits();
    const lines = chosenLines(this.state.lines);
    return {
      lines: lines.map((line) => ({
        id: line.Id,
        had: line.max_quantity,
        quantity: baseQuantity(line, quantityDigits),
      })),
    };
  }

  /** What of the refund the page asks for. */
  private refundOf(amount: number) {
    const { isReturn, way, bank } = this.state;
    if (!isReturn || amount <= 0) return {};
    return way === '退款至银行卡' ? { way, bank } : { way };
  }

  onSubmitEvent = () => {
    const { lines, orderId, isReturn, reason } = this.state;
    const { orderPrice } = this;
    const digits = this.digits();
    const totals = totalsOf(lines, orderPrice, digits);
    const refund = this.refundOf(totals.payable_price);
    if (!totals.category_num) return Toast.message('请选择货品');
    if (!reason.trim()) return Toast.message('请填写退换货描述');
    if (isReturn && totals.payable_price > 0) {
      if (!refund.way) return Toast.message('请选择退款渠道');
      if (refund.way === '退款至银行卡' && !refund.bank) return Toast.message('请选择开户银行');
    }
    const text = applicationXml({ lines, orderId, orderPrice, isReturn, reason: reason.trim(), ...refund, ...digits });
    this.sending.run((end) =>
      this.sent.write(
        this.trace(),
        (done) => RetreatService.submitApply(text, (ok, answer) => (ok ? done(true, true) : done(false, answer))),
        (ok, answer) => {
          end(ok);
          // The service has said why it was refused.
          if (!ok) return void (answer === IN_DOUBT_TEXT && Toast.message(answer));
          this.refreshNavigation();
          Toast.success(DONE, 2, () => {
            if (!this.isOnTop()) return;
            this.goToBack();
            NavigateHelper.navigate('RetreatList');
          });
        },
      ),
    );
  };

  // ---- the page

  private renderRefund(amount: number) {
    const { lines, isBackToSource, way, accounts, bank } = this.state;
    const ways = refundWays(num(lines[0]?.PayTypeId), isBackToSource);
    return (
      <Card>
        <ListRow title="商品金额" detail={<Price price={amount} tone="default" />} />
        <ListRow title="退款金额" detail={<Price price={amount} />} />
        <Label type="gray" size="xs" wrap style={styles.note} text="如果有使用积分，系统将自动退还相应积分" />
        {amount > 0 ? (
          <ChoiceRow
            required
            title="退款渠道"
            pickerTitle="退款路径选择"
            items={ways}
            index={way ? ways.indexOf(way) : -1}
            onSelected={(at) => this.setState({ way: ways[at] })}
          />
        ) : null}
        {amount > 0 && way === '退款至银行卡' ? (
          <>
            <View style={styles.bank}>
              <ChoiceRow
                required
                title="银行账号"
                pickerTitle="选择银行账号"
                placeholder="请选择银行帐号"
                style={pageStyles.flex1}
                items={accounts.map(label)}
                index={bank ? accounts.indexOf(bank) : -1}
                onSelected={(at) => this.setState({ bank: accounts[at] })}
              />
              <Button
                size="sm"
                title="＋"
                aria-label="添加帐号"
                onPress={() => NavigateHelper.navigate('AddBankAccount', { onCallBackEvent: this.AddBankAccountEvent })}
              />
            </View>
            {bank ? (
              <>
                <ListRow title="银行名称" detail={bank.BankName} />
                <ListRow title="开户人名称" detail={bank.Name} />
                <ListRow title="开户银行账号" detail={bank.Account} bottomSeparator="none" />
              </>
            ) : null}
          </>
        ) : null}
      </Card>
    );
  }

  override _render() {
    const { lines, isReturn, reason } = this.state;
    const digits = this.digits();
    const { category_num: kinds, quantity, payable_price: amount } = totalsOf(lines, this.orderPrice, digits);
    const { busy, running } = this.sending;
    return (
      <>
        <ScrollView style={pageStyles.flex1} keyboardShouldPersistTaps="handled">
          {/* What is on its way to the server is what stands here. */}
          <View style={styles.body} pointerEvents={busy ? 'none' : 'auto'}>
            <Card>
              {lines.map((line) => (
                <ReturnLineCard key={line.Id} line={line} digits={digits} onChange={this.change} />
              ))}
            </Card>
            <Card title="选择售后类型" inside>
              <View style={styles.kinds} role="radiogroup">
                {KINDS.map((kind) => (
                  <ChoseItem
                    key={kind}
                    text={kind}
                    checked={isReturn === (kind === '退货')}
                    onPress={() => this.setState({ isReturn: kind === '退货' })}
                  />
                ))}
              </View>
            </Card>
            <Card title="详细原因描述" inside>
              <TextArea
                value={reason}
                aria-label="详细原因描述"
                placeholder="请填写退换货描述"
                onChangeText={(text) => this.setState({ reason: text })}
              />
            </Card>
            {isReturn ? this.renderRefund(amount) : null}
          </View>
        </ScrollView>
        {kinds ? (
          <View style={[pageStyles.footer, styles.foot]}>
            <Label
              type="gray"
              number
              style={pageStyles.flex1}
              text={`种类:${kinds}  数量:${formatFloat(quantity, digits.quantityDigits)}`}
            />
            <Button
              type="primary"
              size="lg"
              title={running ? '提交中…' : '提交申请'}
              disabled={busy}
              onPress={() => CallOnceInInterval.onPress(this.onSubmitEvent)}
            />
          </View>
        ) : null}
      </>
    );
  }
}

const isEqual = (a: Sent['lines'][number], b: Sent['lines'][number]) =>
  a.id === b.id && a.had === b.had && a.quantity === b.quantity;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    body: { padding: theme.cardGap, gap: theme.cardGap },
    kinds: { flexDirection: 'row', marginLeft: -4 },
    note: { paddingHorizontal: theme.cardPadding, paddingVertical: 8 },
    bank: { flexDirection: 'row', alignItems: 'center', paddingRight: theme.cardPadding },
    foot: { gap: 12, paddingHorizontal: theme.cardPadding },
  }),
);
