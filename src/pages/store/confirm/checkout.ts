import { type Done, isLost, NO_REPLY_TEXT } from '@/core/answer';
import { feedback } from '@/core/feedback';
import type { PageLink } from '@/core/navigation/pages';
import { openSheet, type SheetOptions } from '@/kit/overlays/Sheet';
import type { FreightQuery } from '@/services/cart/fee';
import type { Draft } from './draft';
import { OrderFees } from './fees';

/** What the page does for its parts. */
interface Page {
  redraw(): void;
  isOnTop(): boolean;
  /** Closes the page, to open another one. */
  leave(...link: PageLink | []): void;
  freightQueries(): FreightQuery[];
  /** Reads again what the order is made of. */
  renew(done: () => void): void;
}

/** What the parts of a confirmation page share: the order on its way, what it costs, and how long the page is there. */
export class Checkout {
  readonly fees: OrderFees;
  /** False once the page has gone: answers that arrive later change nothing. */
  alive = true;
  private steps = new Set<ReturnType<typeof setTimeout>>();
  private closeSheet = () => {};

  constructor(
    readonly draft: Draft,
    readonly page: Page,
  ) {
    this.fees = new OrderFees(draft, this.redraw, () => page.freightQueries());
  }

  redraw = (): void => this.page.redraw();

  change(part: Partial<Draft>): void {
    Object.assign(this.draft, part);
    this.redraw();
  }

  /** Runs while the page is there, on top or not. */
  wait(ms: number, step: () => void): void {
    const timer = setTimeout(() => {
      this.steps.delete(timer);
      step();
    }, ms);
    this.steps.add(timer);
  }

  /** Loads something that the order needs: after a lost reply it asks again. */
  insist<T>(load: (done: Done<T>) => void, done: Done<T>, isAgain = false): void {
    load((...answer) => {
      if (!this.alive) return;
      if (answer[0] || !isLost(answer[1])) return done(...answer);
      if (!isAgain) feedback.message(NO_REPLY_TEXT);
      this.wait(2000, () => this.insist(load, done, true));
    });
  }

  /** Opens a sheet that closes with the page. */
  openSheet(options: SheetOptions): void {
    this.closeSheet = openSheet(options);
  }

  close(): void {
    this.alive = false;
    for (const step of this.steps) clearTimeout(step);
    this.fees.close();
    this.closeSheet();
  }
}
