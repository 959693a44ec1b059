import { type Done, reasonOf } from '@/core/answer';
import { latest } from '@/core/flow/latest';
import { PaymentService } from '@/services/payment/payment';
import type { Till } from './till';

/** The QR code on the cashier page: somebody scans it with another phone and pays there. */
export class PayCode {
  text = '';
  /** Why there is none. */
  fault = '';
  private only = latest();

  constructor(
    private till: Till,
    private redraw: () => void,
  ) {}

  load = (): void => {
    const { till } = this;
    this.show({});
    const fail = (why: string) => this.show({ fault: reasonOf(why) || '获取失败，请点击重试' });
    const heard: Done<string | null> = (ok, answer) => {
      if (!ok) return fail(answer);
      till.isInDoubt = true;
      this.show({ text: answer ?? '' });
    };
    till.askDue(
      this.only((ok, why) => {
        if (ok) PaymentService.getCodeText(till.recordToken, till.selected?.PayId ?? 0, this.only(heard));
        else fail(why);
      }),
    );
  };

  private show({ text = '', fault = '' }): void {
    Object.assign(this, { text, fault });
    this.redraw();
  }

  /** The user has chosen another way to pay. */
  drop(): void {
    this.only.cancel();
  }
}
