import { type Done, isLost, reasonOf } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { feedback } from '@/core/feedback';
import { latest } from '@/core/flow/latest';
import { writeAction } from '@/core/flow/write';
import type { PageLink } from '@/core/navigation/pages';
import { isClerk } from '@/services/identity';
import { type AppliedPayment, type PayMethod, PaymentService } from '@/services/payment/payment';
import { worded } from '@/services/refusals';
import { homeRoute } from './leaving';
import { byCode, dueOf, isPayable, leftOf, offeredMethods } from './methods';
import { ResultWatch } from './resultWatch';

const UNREAD = '获取支付方式失败';

export const notPaid = <T>(done: Done<T>): Done<T> => worded(done, (why) => `请求支付失败！${why}`);

/** Hears how an attempt to pay ended. */
export type End = (ok: boolean) => void;

/** What the page does for its till. */
interface Page {
  redraw(): void;
  /** The payment stands there for the first time, or anew. */
  loaded(): void;
  /** Closes the cashier, and opens another page. */
  goOn(...link: PageLink): void;
  /** The same for the page that says how the payment went. */
  showResult(isRemitted: boolean): void;
  /** The pages beneath still show what was owed. */
  renewBeneath(): void;
}

/** One payment at the cashier, from what is due to how it ended. It takes money once, and one step at a time. */
export class Till {
  record: AppliedPayment | null = null;
  /** Why there is no record. */
  fault = '';
  methods: PayMethod[] = [];
  selected?: PayMethod;
  /** Money may have moved unseen: the server is asked before more is taken. */
  isInDoubt = false;

  /** Busy: something is asked for or awaited. Once it is left or paid, whatever still arrives changes nothing. */
  private stage: 'open' | 'busy' | 'left' | 'paid' = 'open';
  /** From the press until the wallet has answered. */
  private visiting = writeAction(() => this.page.redraw());
  /** What is paid by now may be what was sent from here. */
  private isSent = false;
  private onlyLoad = latest();
  /** What closes each, and whether it names what is left to pay from. */
  private sheets = new Map<() => void, boolean>();
  private watch: ResultWatch;

  constructor(
    readonly recordToken: string,
    private page: Page,
  ) {
    this.watch = new ResultWatch({
      recordToken,
      waitingText: () => (isPayable(this.record) ? '等待支付结果' : '等待收款结果'),
      changed: (isWaiting) => this.turn(isWaiting ? 'busy' : 'open'),
      paid: () => this.succeed(),
      leave: () => this.leave(homeRoute()),
    });
  }

  get isBusy(): boolean {
    return this.stage === 'busy' || this.visiting.running;
  }

  get isOver(): boolean {
    return this.stage === 'left' || this.stage === 'paid';
  }

  private turn(stage: 'open' | 'busy'): void {
    if (this.isOver) return;
    this.stage = stage;
    this.page.redraw();
  }

  // ---- what is due

  load = (): void => {
    this.fault = '';
    this.page.redraw();
    const heard = this.onlyLoad<AppliedPayment>((ok, answer) => {
      if (this.isOver) return;
      if (!ok) return this.refuse(reasonOf(answer) || UNREAD);
      this.show(answer);
      this.page.loaded();
    });
    PaymentService.getPayments(this.recordToken, heard);
  };

  private show(record: AppliedPayment): void {
    const chosen = this.selected?.PayId;
    this.fault = '';
    this.record = record;
    this.methods = offeredMethods(record.Data, { isAlone: flags.isAlone, isClerk: isClerk() });
    this.selected = this.methods.find(({ PayId }) => PayId === chosen) ?? this.methods[0];
    this.page.redraw();
  }

  /** What was paid or cancelled elsewhere is not offered any more: the page says why. */
  private refuse(fault: string): void {
    this.closeSheets();
    this.record = null;
    this.methods = [];
    this.fault = fault;
    this.page.redraw();
  }

  change(part: AppliedPayment): void {
    this.record = { ...this.record, ...part };
    this.page.redraw();
  }

  choose(method: PayMethod): void {
    this.selected = method;
    this.page.redraw();
  }

  /** Reads again what is due; `done` hears whether that is what stood here. */
  renew(done: Done<null> = () => {}): void {
    PaymentService.getPayments(this.recordToken, (ok, answer) => {
      if (this.isOver) return;
      if (!ok && (isLost(answer) || !answer)) return done(false, answer);
      if (!ok) {
        this.refuse(reasonOf(answer) || UNREAD);
        return done(false, '');
      }
      const { record } = this;
      const isSame = dueOf(answer) === dueOf(record);
      // They name the former amounts.
      if (!isSame || leftOf(answer) !== leftOf(record)) this.closeSheets(isSame);
      this.show(answer);
      if (isSame) done(true, null);
      else done(false, '应付金额已变化，请核对后再支付');
    });
  }

  /** Whether what stands here is due: an order may be cancelled, changed or paid elsewhere meanwhile. */
  askDue = (done: Done<null>): void =>
    PaymentService.isPaid(this.recordToken, (ok, isPaid) => {
      if (!ok) return done(false, isPaid);
      if (!isPaid) return this.renew(done);
      if (this.isSent || isPayable(this.record) || byCode(this.selected)) return this.succeed();
      done(false, '');
      this.tellPaid();
    });

  /** Whoever has taken money by hand gives it back: the customer has paid by himself. */
  private tellPaid(): void {
    this.closeSheets();
    feedback.ask({
      title: '该单据已付款',
      text: '本次收款未入账，请勿重复收取款项。',
      buttons: [{ text: '查看付款结果', main: true, press: () => this.succeed() }],
    });
  }

  // ---- one step at a time

  /** Asks for something on the way to a payment, and says why it is refused. */
  ask<T>(load: (done: Done<T>) => void, next: (content: T) => void, end?: End): void {
    if (this.isTaken(end)) return;
    this.turn('busy');
    load((...answer) => {
      if (this.isOver) return;
      this.turn('open');
      if (answer[0]) return next(answer[1]);
      end?.(false);
      if (answer[1]) feedback.error(answer[1], 2);
    });
  }

  private isTaken(end?: End): boolean {
    if (this.stage === 'open') return false;
    end?.(false);
    if (!this.isOver) feedback.message('支付请求中，请勿重复点击');
    return true;
  }

  /** Goes on if the amount shown is still due. */
  whileDue(next: () => void, end?: End): void {
    this.ask(this.askDue, next, end);
  }

  /** The same for what a sheet has confirmed. */
  confirm(next: () => void, end: End): void {
    this.ask((done) => this.cover(this.askDue, done), next, end);
  }

  /** Covers the screen while something is asked for: whoever closed the sheet meanwhile would not take it back. */
  cover<T>(load: (done: Done<T>) => void, done: Done<T>): void {
    this.watch.showLoadingOverlay();
    load((...answer) => {
      this.watch.hideWaiting();
      done(...answer);
    });
  }

  /** Sends the payment. An earlier attempt, or the customer whose money is collected, may have paid after all. */
  pay(send: (done: Done<unknown>) => void, end: End): void {
    if (this.isInDoubt || !isPayable(this.record)) this.confirm(() => this.send(send, end), end);
    else this.send(send, end);
  }

  private send(send: (done: Done<unknown>) => void, end: End): void {
    if (this.isTaken(end)) return;
    this.isSent = true;
    this.turn('busy');
    this.watch.showLoadingOverlay();
    const heard: Done<unknown> = (...answer) => {
      if (this.isOver) return this.tellLate(...answer);
      const [ok, why] = answer;
      end(ok);
      if (ok) return this.succeed();
      if (isLost(why)) {
        this.isInDoubt = true;
        return this.follow();
      }
      this.isSent = false;
      this.watch.clearPayTaskTimer();
      this.renew();
      if (why) feedback.error(why, 3);
    };
    send(notPaid(heard));
  }

  /** Who has left meanwhile learns how it went, unless the result page has told it. */
  private tellLate: Done<unknown> = (ok, why) => {
    if (this.stage === 'paid') return;
    this.page.renewBeneath();
    if (ok) feedback.success(isPayable(this.record) ? '支付成功' : '收款成功', 2);
    // Without a reply it is neither done nor failed.
    else if (why) (isLost(why) ? feedback.message : feedback.error)(why, 3);
  };

  /** Hands the payment over to a wallet; `open` ends once that has answered. */
  visit(open: () => Promise<void>): void {
    this.visiting.run((end) => {
      const over = () => end(false);
      this.whileDue(() => void open().finally(over), over);
    });
  }

  /** Who comes back from a wallet that keeps silent can go on. */
  endVisit(): void {
    this.visiting.reset();
  }

  // ---- money on a road of its own

  /** Follows the payment's record until it is paid; `isPaid`: a wallet says that it is. */
  follow(isPaid = false): void {
    if (!this.isOver) this.watch.onMonitorPay(isPaid ? 0 : undefined);
  }

  /** Who has paid unseen is led to the result. */
  look(): void {
    PaymentService.monitorPay(this.recordToken, (isPaid) => {
      if (!isPaid || this.isOver) return;
      this.closeSheets();
      this.succeed();
    });
  }

  // ---- the end

  /** Every payment that has come through ends here. `isRemitted`: the money is on its way to the seller's account. */
  succeed(isRemitted = false): void {
    if (this.end('paid')) this.page.showResult(isRemitted);
  }

  leave = (...link: PageLink): void => {
    if (this.end('left')) this.page.goOn(...link);
  };

  private end(stage: 'left' | 'paid'): boolean {
    if (this.isOver) return false;
    this.stage = stage;
    this.watch.clearPayTaskTimer();
    return true;
  }

  /** The page has gone. */
  close(): void {
    this.end('left');
    this.closeSheets();
  }

  /** A sheet goes with the page. `isPurse`: it names what is left to pay from. */
  keep(close: (() => void) | undefined, isPurse = false): void {
    if (close) this.sheets.set(close, isPurse);
  }

  private closeSheets(onlyPurses = false): void {
    for (const [close, isPurse] of this.sheets) {
      if (onlyPurses && !isPurse) continue;
      this.sheets.delete(close);
      close();
    }
  }
}
