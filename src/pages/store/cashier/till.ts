import type { Done } from '@/core/answer';
import type { AppliedPayment, PayMethod } from '@/services/payment/payment';

/** Hears how an attempt to pay ended. */
export type End = (ok: boolean) => void;

/** What the ways to pay need of the cashier's page. */
export interface Till {
  readonly recordToken: string;
  readonly siteName: string;
  readonly state: Readonly<{ record: AppliedPayment | null; selected?: PayMethod; isExcuting: boolean }>;
  /** The page has handed over or is being left: whatever still arrives changes nothing. */
  readonly isCompletedPay: boolean;

  /** Asks for something on the way to a payment; meanwhile no other one starts. A refusal is shown after `words`. */
  askServer<T>(load: (done: Done<T>) => void, next: (content: T) => void, words?: string, end?: End): void;
  /** Goes on if the amount shown is still due. */
  whileDue(next: () => void, end?: End): void;
  /** Goes on unless an earlier attempt, or the customer whose money is collected, has paid after all. */
  unlessPaid(next: () => void, end?: End): void;
  /** Money may move unseen from now on. */
  doubt(): void;
  /** The payment is being asked for: the user waits. */
  startPaying(): void;
  stopPaying(): void;
  /** Follows the payment's record until it is paid; `isPaid`: a wallet says that it is. */
  follow(isPaid?: boolean): void;
  goSuccess(isRemitted?: boolean): void;
  /** Who has left meanwhile learns how it went. */
  tellLate: Done<unknown>;

  initialize(): void;
  /** Shows what is due now. */
  renew(): void;
  changeRecord(part: AppliedPayment): void;
  /** A sheet goes with the page. */
  keep(close: (() => void) | undefined): void;
}
