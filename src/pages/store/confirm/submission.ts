import { type Done, isInDoubt } from '@/core/answer';
import { type Commands, pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { thisLogin } from '@/core/flow/thisLogin';
import { AreaService } from '@/services/places/area';
import { askFirst } from '@/services/refusals';
import type { Checkout } from './checkout';
import { lostAddress } from './draft';

export const PLACED_TEXT = '订单提交成功！';
/** Shown when a page for a new order leads to an earlier one instead. */
export const EARLIER_TEXT = '上次的订单已提交成功，请先核对';

/** Asks for the token that opens the cashier for an order. */
type AskToken = (done: Done<string>) => void;

/**
 * Takes an order from the press of its button to its payment. The button does nothing while an order is on its way, and
 * once one has been accepted it leads to the payment of that order only.
 */
export abstract class Submission {
  /** The last try has no answer: what was chosen may have been ordered. */
  isDoubted = false;
  private askToken: AskToken = (done) => done(false, '');
  private isSameLogin = thisLogin();

  constructor(protected readonly checkout: Checkout) {}

  /** Names of what is ordered: pages that order the same share one of them. */
  protected abstract readonly subjects: readonly unknown[];
  /** Continues an order that an earlier page has sent without an answer. Without one, `next` opens this page. */
  abstract resume(next: () => void): void;
  /** Reads what is needed to recognise the new order among those that exist already. */
  abstract prepare: (done: () => void) => void;
  /** Whether the order is complete. If it is not, the user reads what is missing. */
  protected abstract isReady(): boolean;
  /** Places the order; ends with `fail`, `refuse` or `accept`. */
  protected abstract place(): void;
  protected abstract openPayment(recordToken: string): void;

  onSubmitOrder = (): void => {
    const { checkout } = this;
    const { stage } = checkout.draft;
    if (stage === 'placed') return this.getRecordToken();
    if (stage !== 'open' || !this.isReady()) return;
    checkout.change({ stage: 'preparing' });
    const goOn = () =>
      checkout.fees.settled((ok, message) => {
        if (!ok) this.fail(message);
        // It may have been given another address just now.
        else AreaService.whenFound(() => checkout.alive && this.place());
      });
    const { consignee, isFetched, isInvoiceLost } = checkout.draft;
    const missing = [
      ...(consignee === lostAddress && !isFetched ? ['收货地址'] : []),
      ...(isInvoiceLost ? ['发票信息'] : []),
    ].join('和');
    if (!missing) return goOn();
    // Some servers refuse to load the address of a buyer who has none, but take his order.
    const question = `订单将没有${missing}，是否继续提交？`;
    askFirst(`${missing}获取失败`, question, goOn, () => this.fail(''), ['继续提交', '取消']);
  };

  /**
   * The page closes. If costs or pictures were still on their way, nothing was sent. What has been sent may be placed all
   * the same. The user is told which.
   */
  close(): void {
    const { stage } = this.checkout.draft;
    if (stage === 'preparing') feedback.message('您已离开，订单没有提交');
    if (stage === 'sending') feedback.message('您已离开，但订单已发出，请核对订单', 3);
  }

  /** Says why nothing was ordered, and lets the user go on. */
  protected fail(message: string): void {
    this.isDoubted = isInDoubt(message);
    feedback.message(message);
    if (this.checkout.alive) this.checkout.change({ stage: 'open' });
  }

  /** The server has refused the order: prices or stock may have changed, so they are loaded before the next try. */
  protected refuse(message: string): void {
    // Whoever has gone on was told that it had been sent, and may be serving the next customer.
    const isLeft = !this.checkout.alive && this.isSameLogin();
    if (isLeft) return feedback.ask({ title: '刚才的订单未提交', text: message });
    feedback.message(message);
    if (!this.checkout.alive) return;
    this.checkout.change({ stage: 'refused' });
    this.checkout.page.renew(() => this.checkout.change({ stage: 'open' }));
  }

  protected accept(askToken: AskToken): void {
    this.askToken = askToken;
    this.checkout.change({ stage: 'placed' });
    pushCommander('order_placed', { buyerId: this.checkout.draft.buyerId, subjects: this.subjects });
  }

  /** Whether another page has just ordered some of what is still to be ordered here. */
  isForestalled({ buyerId, subjects }: Commands['order_placed']): boolean {
    const { stage, buyerId: own } = this.checkout.draft;
    const isPlaced = stage === 'placed' || stage === 'paying';
    return !isPlaced && buyerId === own && this.subjects.some((one) => subjects.includes(one));
  }

  protected getRecordToken = (): void => {
    this.checkout.change({ stage: 'paying' });
    this.askToken((ok, answer) => {
      if (!this.checkout.alive) return;
      this.checkout.change({ stage: 'placed' });
      if (ok) this.openPayment(answer);
      else this.failPayment(answer);
    });
  };

  protected failPayment(message: string): void {
    feedback.message(message);
  }
}
