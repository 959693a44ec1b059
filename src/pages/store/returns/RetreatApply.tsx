import { StyleSheet, View } from 'react-native';
import { askedBlock } from '@/components/figures/Block';
import { RefundCard } from '@/components/returns/RefundCard';
import { ReturnFoot } from '@/components/returns/ReturnFoot';
import { type Done, isInDoubt, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { lookFirst } from '@/core/flow/lookFirst';
import { CHANGED_TEXT } from '@/core/flow/sharedRecord';
import { forThisLogin } from '@/core/flow/thisLogin';
import { NavigateHelper } from '@/core/navigation/navigate';
import { difference, num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { TextArea } from '@/kit/fields/TextArea';
import { LongRows } from '@/kit/lists/LongRows';
import { Toast } from '@/kit/overlays/Toast';
import type { RefundWay } from '@/models/returns/retreat';
import { managerToken } from '@/services/identity';
import { BankAccountService, type CashAccount, takesMoney } from '@/services/payment/bankAccounts';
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
  /** Bank accounts that were entered from here. */
  added: CashAccount[];
  bank?: CashAccount;
}

/** What stood to be given back of each line that was sent, and how much was. */
interface Sent {
  lines: { id: number; had: number; quantity: number }[];
}

/** Asks for a return or an exchange of what an order has brought. */
export default class RetreatApply extends BasePage<State> {
  private params = this.getNavigationParams<'RetreatApply'>();
  private oddNumber = this.params.oddNumber ?? '';
  private orderPrice = num(this.params.orderPrice);
  private sending = this.writeAction();
  private accounts = askedBlock<CashAccount[]>(
    (done) =>
      BankAccountService.getAccountList(
        { token: managerToken(), fkId: user.fkId, fkFlag: user.fkFlag },
        reading((all) => all.filter(takesMoney), done),
      ),
    this.redraw,
  );
  private sent = lookFirst<Sent, unknown>({
    name: `retreat_${this.oddNumber}`,
    // With another choice, or if the lines have changed since, it is a new application.
    what: () => [JSON.stringify(this.trace().lines)],
    find: ({ lines }, done) => {
      this.readLeft((ok, left) => {
        if (!ok) return done(false, left);
        const others = lines.map(({ id, had, quantity }) => difference(had - quantity, left.get(id) ?? 0));
        if (Math.min(...others) < 0) return done(true, null);
        // Another phone has given back some too, and this one perhaps nothing: only the user can tell.
        if (Math.max(...others) > 0) return done(false, CHANGED_TEXT);
        done(true, true);
      });
    },
  });

  override state: State = {
    pageTitle: '退换货申请',
    lines: [],
    orderId: 0,
    isReturn: true,
    reason: '',
    isBackToSource: false,
    added: [],
  };

  private digits = () => {
    const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = wholesale.coreConfig;
    return { priceDigits, quantityDigits };
  };

  override _componentDidMount() {
    this.accounts.load();
    this.refresh();
  }

  protected override isUnsent() {
    const { lines, reason } = this.state;
    return reason !== '' || chosenLines(lines).length > 0;
  }

  private getItems = (done: Done<{ rows: ReturnableGoods[]; orderId: number }>) =>
    RetreatService.getOrderItem(this.oddNumber, done);

  /** How much of each line can be given back by now. */
  private readLeft = (done: Done<Map<number, number>>) =>
    this.getItems(reading(({ rows }) => new Map(rows.map((row) => [row.Id, row.max_quantity])), done));

  /** Loads the lines again. Where another quantity can be returned now, the user has to choose again. */
  private renewLines() {
    const renew = this.latest<{ rows: ReturnableGoods[] }>('again', (ok, answer) => {
      if (!ok) return;
      const now = answer.rows.map((row) => toLine(row));
      this.setState(({ lines }) => ({
        lines: now.map((one) => lines.find((was) => was.Id === one.Id && was.max_quantity === one.max_quantity) ?? one),
      }));
    });
    this.getItems(renew);
  }

  override refresh() {
    this.load<{ rows: ReturnableGoods[]; orderId: number }>(
      (done) => this.withSettings(() => this.getItems(done)),
      ({ rows, orderId }) => {
        this.setState({ orderId, lines: rows.map((row) => toLine(row)) });
        RetreatService.checkOrderRefund(
          orderId,
          this.latest('source', (ok, _) => this.setState({ isBackToSource: ok })),
        );
      },
    );
  }

  private change = (line: ReturnLine) =>
    this.setState(({ lines }) => ({ lines: lines.map((one) => (one.Id === line.Id ? line : one)) }));

  onAddBankAccount = (_: 'set', account: CashAccount) => {
    if (!this.alive || !takesMoney(account)) return;
    const bank = { ...account, BlockAccount: account.BlockAccount || account.Account };
    this.setState(({ added }) => ({ added: [...added, bank], bank }));
  };

  // ---- sending

  private trace(): Sent {
    const lines = chosenLines(this.state.lines);
    return {
      lines: lines.map((line) => ({
        id: line.Id,
        had: line.max_quantity,
        quantity: baseQuantity(line),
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
    const trace = this.trace();
    const send = (sent: Done<unknown>) =>
      this.readLeft(
        forThisLogin((ok, left) => {
          if (!ok && !left) return sent(false, '');
          // Another phone has asked for a return of the same goods.
          if (ok && trace.lines.some(({ id, had }) => left.get(id) !== had)) return sent(false, CHANGED_TEXT);
          RetreatService.submitApply(text, sent);
        }),
      );
    const leave = () => {
      this.goToBack();
      NavigateHelper.navigate('RetreatList');
    };
    const write = (done: Done<unknown>) =>
      this.sent.write(
        trace,
        send,
        (...answer) => {
          done(...answer);
          // If the result is unknown, the choice stays: the next try must be recognised as the same application.
          if (!answer[0] && !isInDoubt(answer[1])) this.renewLines();
        },
        text,
      );
    this.commit(this.sending, write, { success: DONE, next: () => this.later(leave, 2000) });
  };

  // ---- the page

  private renderRefund(amount: number) {
    const { lines, isBackToSource, way, added, bank } = this.state;
    return (
      <RefundCard
        amount={amount}
        ways={refundWays(num(lines[0]?.PayTypeId), isBackToSource)}
        way={way}
        chooseWay={(chosen) => this.setState({ way: chosen })}
        accounts={[...(this.accounts.content ?? []), ...added]}
        asked={this.accounts}
        bank={bank}
        chooseBank={(chosen) => this.setState({ bank: chosen })}
        addBank={() => NavigateHelper.navigate('AddBankAccount', { onCallBackEvent: this.onAddBankAccount })}
      />
    );
  }

  override _render() {
    const { lines, isReturn, reason } = this.state;
    const digits = this.digits();
    const totals = totalsOf(lines, this.orderPrice, digits);
    return (
      <>
        <EditorFrame saving={this.sending}>
          <Card>
            <LongRows
              rows={lines}
              draw={(line) => <ReturnLineCard line={line} digits={digits} onChange={this.change} />}
            />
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
          {isReturn ? this.renderRefund(totals.payable_price) : null}
        </EditorFrame>
        <ReturnFoot totals={totals} sending={this.sending} submit={this.onSubmitEvent} />
      </>
    );
  }
}

const styles = StyleSheet.create({ kinds: { flexDirection: 'row', marginLeft: -4 } });
