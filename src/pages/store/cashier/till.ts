import { type Done, isLost, reasonOf } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { feedback } from '@/core/feedback';
import { latest } from '@/core/flow/latest';
import { writeAction } from '@/core/flow/write';
import type { PageLink } from '@/core/navigation/pages';
import { isClerk } from '@/services/identity';
import { type AppliedPayment, type PayMethod, PaymentService } from '@/services/payment/payment';
import { worded } from '@/services/refusals';
import { homeRoute } from './askToLeave';
import { byCode, dueOf, isPayable, leftOf, offeredMethods } from './methods';
import { ResultWatch } from './resultWatch';

const UNREAD = '获取支付方式失败';

export const notPaid = <T>(done: Done<T>): Done<T> => worded(done, (why) => `请求支付失败！${why}`);

/** Called when an attempt to pay has ended. */
export type End = (ok: boolean) => void;

/** What the page does for its till. */
interface Page {
  redraw(): void;
  /** `record` has been loaded: the page may start the only way to pay by itself. */
  loaded(): void;
  /** Closes the cashier and opens another page. */
  goOn(...link: PageLink): void;
  /** Closes the cashier and opens the result page. */
  showResult(isRemitted: boolean): void;
  /** Lets the pages below load again: they still show the old amount due. */
  renewBeneath(): void;
}

/** One payment at the cashier, from loading the amount due to the result. It pays once, and does one step at a time. */
export class Till {
  record: AppliedPayment | null = null;
  /** Why there is no record. */
  fault = '';
  methods: PayMethod[] = [];
  selected?: PayMethod;
  /** The payment may have succeeded although no reply came: the server is asked before the user can pay again. */
  isInDoubt = false;
  /** A wallet has taken the money, of which the server may hear late: nobody pays again meanwhile. */
  private isCharged = false;

  /** `busy`: a request is running. After `left` and `paid`, replies that still arrive are ignored. */
  private stage: 'open' | 'busy' | 'left' | 'paid' = 'open';
  /** Runs from the press on 支付 until the wallet app has answered. */
  private atWallet = writeAction(() => this.page.redraw());
  /** A payment was sent from here: if the server says "paid", it is probably this one. */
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
    return this.stage === 'busy' || this.atWallet.running;
  }

  get isOver(): boolean {
    return this.stage === 'left' || this.stage === 'paid';
  }

  /** Staff hold money that they took outside the app, and nobody has been told of it. */
  private get isHeld(): boolean {
    return !!this.record && !isPayable(this.record) && !byCode(this.selected) && !this.isSent;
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

  /** The payment can't be made any more, e.g. it was paid or cancelled on another device: the page shows `fault`. */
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

  /** Loads the amount due again. `done` gets a refusal when it is not the amount that the page showed. */
  renew(done: Done<null> = () => {}): void {
    PaymentService.getPayments(this.recordToken, (ok, answer) => {
      if (this.isOver) return;
      if (!ok && (isLost(answer) || !answer)) return done(false, answer);
      if (!ok) {
        const why = reasonOf(answer) || UNREAD;
        // Of several orders only one may have been paid otherwise.
        this.refuse(this.isHeld ? `本次收款未入账：${why}` : why);
        return done(false, '');
      }
      const { record } = this;
      const isSame = dueOf(answer) === dueOf(record);
      // Open sheets show the old amounts.
      if (!isSame || leftOf(answer) !== leftOf(record)) this.closeSheets(isSame);
      this.show(answer);
      if (isSame) done(true, null);
      else done(false, '应付金额已变化，请核对后再支付');
    });
  }

  /**
   * Checks that the amount shown is still due: the order may have been cancelled, changed or paid on another device.
   */
  askDue = (done: Done<null>): void =>
    PaymentService.isPaid(this.recordToken, (ok, isPaid) => {
      if (!ok) return done(false, isPaid);
      if (!isPaid) return this.isCharged ? done(false, '已付款，正在等待到账，请勿重复支付') : this.renew(done);
      if (!this.isHeld) return this.succeed();
      done(false, '');
      this.tellPaid();
    });

  /** Staff were collecting money, but the customer has already paid in his own app: staff must give the money back. */
  private tellPaid(): void {
    this.closeSheets();
    feedback.ask({
      title: '该单据已付款',
      text: '本次收款未入账，请勿重复收取款项。',
      buttons: [{ text: '查看付款结果', main: true, press: () => this.succeed() }],
    });
  }

  // ---- one step at a time

  /** Sends a request that a payment needs first, and shows the message if it is refused. */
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

  /** Calls `next` if the amount shown is still due. */
  whileDue(next: () => void, end?: End): void {
    this.ask(this.askDue, next, end);
  }

  /** The same after a press in a sheet: the screen is covered meanwhile. */
  confirm(next: () => void, end: End): void {
    this.ask((done) => this.cover(this.askDue, done), next, end);
  }

  /** Covers the screen until the answer, since closing the sheet meanwhile would not cancel the payment. */
  cover<T>(load: (done: Done<T>) => void, done: Done<T>): void {
    this.watch.showLoadingOverlay();
    load((...answer) => {
      this.watch.hideWaiting();
      done(...answer);
    });
  }

  /**
   * Sends the payment. First it checks whether it is paid already: by an earlier attempt, or by the customer himself.
   */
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

  /** The reply came after the user had left the cashier: a toast tells him the result, unless the result page did. */
  private tellLate: Done<unknown> = (ok, why) => {
    if (this.stage === 'paid') return;
    this.page.renewBeneath();
    if (ok) feedback.success(isPayable(this.record) ? '支付成功' : '收款成功', 2);
    // No reply: nobody knows whether it was paid, so it is not shown as an error.
    else if (why) (isLost(why) ? feedback.message : feedback.error)(why, 3);
  };

  /** Opens a wallet app, such as WeChat. The promise of `open` ends when the wallet has answered. */
  openWallet(open: () => Promise<void>): void {
    this.atWallet.run((end) => {
      const over = () => end(false);
      this.whileDue(() => void open().finally(over), over);
    });
  }

  /** The user is back from the wallet app, which has not answered: he can press 支付 again. */
  leaveWallet(): void {
    this.atWallet.reset();
  }

  // ---- payments of which only the server knows

  /** Asks the server every two seconds whether it is paid. `isPaid`: the wallet says so, so ask at once. */
  follow(isPaid = false): void {
    this.isCharged ||= isPaid;
    if (!this.isOver) this.watch.onMonitorPay(isPaid ? 0 : undefined);
  }

  /** Asks once whether it has been paid, and if so opens the result page. */
  look(): void {
    PaymentService.monitorPay(this.recordToken, (isPaid) => {
      if (!isPaid || this.isOver) return;
      this.closeSheets();
      this.succeed();
    });
  }

  // ---- the end

  /** The payment is done. `isRemitted`: by bank transfer, so the money is not there yet. */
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

  /** The page was closed. */
  close(): void {
    this.end('left');
    this.closeSheets();
  }

  /** Remembers an open sheet, to close it with the page. `showsBalance`: it names what is left to pay from. */
  keep(close: (() => void) | undefined, showsBalance = false): void {
    if (close) this.sheets.set(close, showsBalance);
  }

  private closeSheets(onlyBalances = false): void {
    for (const [close, showsBalance] of this.sheets) {
      if (onlyBalances && !showsBalance) continue;
      this.sheets.delete(close);
      close();
    }
  }
}
