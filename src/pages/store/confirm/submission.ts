import type { Done } from '@/core/answer';
import { type Commands, pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { askFirst } from '@/services/refusals';
import type { Checkout } from './checkout';
import { lostAddress } from './draft';

export const PLACED_TEXT = '订单提交成功！';
/** Said on a page that was opened for other goods, or for more of the same. */
export const EARLIER_TEXT = '上次的订单已提交成功，请先核对';

/** Asks for the token that opens the cashier for an order. */
type AskToken = (done: Done<string>) => void;

/**
 * Takes an order from the press of its button to its payment. The button does nothing while an order is on its way, and
 * once one has been accepted it leads to the payment of that order only.
 */
export abstract class Submission {
  private askToken: AskToken = (done) => done(false, '');

  constructor(protected readonly checkout: Checkout) {}

  /** What is ordered, as another page that orders the same knows it. */
  protected abstract readonly subjects: readonly unknown[];
  /** Goes on with an order that an earlier page has sent without hearing of it; else `next` opens this page. */
  abstract resume(next: () => void): void;
  /** Learns how to tell the order from those that are there already. */
  abstract prepare: (done: () => void) => void;
  /** Whether the order is complete; says what it lacks. */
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
        else if (checkout.alive) this.place();
      });
    const { consignee, deliveryType } = checkout.draft;
    if (consignee !== lostAddress || deliveryType === 1) return goOn();
    // The buyer may have one. Some servers also refuse where there is none, and take the order all the same.
    const question = '订单将没有收货地址，是否继续提交？';
    askFirst('收货地址获取失败', question, goOn, () => this.fail(''), ['继续提交', '取消']);
  };

  /** The page goes: who did not wait for the costs and the pictures has ordered nothing. */
  close(): void {
    if (this.checkout.draft.stage === 'preparing') feedback.message('您已离开，订单没有提交');
  }

  /** Says why nothing was ordered, and lets the user go on. */
  protected fail(message: string): void {
    feedback.message(message);
    if (this.checkout.alive) this.checkout.change({ stage: 'open' });
  }

  /** Something of the order may be another by now: it is read again before the next try. */
  protected refuse(message: string): void {
    feedback.message(message);
    if (this.checkout.alive) this.checkout.page.renew(() => this.checkout.change({ stage: 'open' }));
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
