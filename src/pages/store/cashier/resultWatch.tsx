import { StyleSheet } from 'react-native';
import { latest } from '@/core/flow/latest';
import { Label } from '@/kit/Label';
import { openSheet } from '@/kit/overlays/Sheet';
import { showWaiting } from '@/kit/overlays/waiting';
import { PaymentService } from '@/services/payment/payment';
import { homeName } from './leaving';

const EVERY = 2000;
const LAST_CYCLE = 6;

interface Cashier {
  recordToken: string;
  /** What the user sees while he waits. */
  waitingText(): string;
  /** A payment is being asked for or awaited, or no longer. */
  changed(isExcuting: boolean): void;
  paid(): void;
  /** The user would rather go home than wait longer. */
  leave(): void;
}

/** Follows a payment that reaches the server on a road of its own: from a wallet, or behind a reply that got lost. */
export class ResultWatch {
  private cycleCount = 0;
  private payTaskTimer?: ReturnType<typeof setTimeout>;
  private only = latest();
  hideWaiting = () => {};
  private hideConfirm = () => {};

  constructor(private cashier: Cashier) {}

  showLoadingOverlay() {
    this.hideWaiting();
    this.hideWaiting = showWaiting(this.cashier.waitingText());
  }

  /** Starts a series of questions; an earlier one has ended for good, with the answer still on its way. */
  onMonitorPay = (first = EVERY) => {
    this.clearPayTaskTimer();
    this.cycleCount = 0;
    this.setPayTaskTimer(first);
    this.showLoadingOverlay();
  };

  private setPayTaskTimer(wait = EVERY) {
    this.cashier.changed(true);
    const heard = this.only((isPaid: boolean) => {
      if (isPaid) return this.cashier.paid();
      if (this.cycleCount < LAST_CYCLE) {
        this.cycleCount += 1;
        return this.setPayTaskTimer();
      }
      this.clearPayTaskTimer();
      this.showConfirmPay();
    });
    this.payTaskTimer = setTimeout(() => PaymentService.monitorPay(this.cashier.recordToken, heard), wait);
  }

  clearPayTaskTimer() {
    clearTimeout(this.payTaskTimer);
    this.only.cancel();
    this.hideWaiting();
    this.hideConfirm();
    this.cashier.changed(false);
  }

  private showConfirmPay() {
    this.hideConfirm = openSheet({
      title: '支付提示',
      modal: true,
      render: () => <Label align="center" style={styles.text} text={'等待支付结果超时，\n是否要继续等待？'} />,
      buttons: [
        { text: `返回${homeName()}`, press: () => this.cashier.leave() },
        { text: '继续等待', main: true, press: () => this.onMonitorPay() },
      ],
    });
  }
}

const styles = StyleSheet.create({ text: { padding: 24 } });
