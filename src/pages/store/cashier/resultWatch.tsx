import { StyleSheet } from 'react-native';
import { user } from '@/core/context/account';
import { latest } from '@/core/flow/latest';
import { Label } from '@/kit/Label';
import { openSheet } from '@/kit/overlays/Sheet';
import { showWaiting } from '@/kit/overlays/waiting';
import { PaymentService } from '@/services/payment/payment';
import { homeName } from './askToLeave';

const EVERY = 2000;
const LAST_CYCLE = 6;

interface Cashier {
  recordToken: string;
  /** What the user sees while he waits. */
  waitingText(): string;
  /** True while the server is being asked, false afterwards. */
  changed(isExecuting: boolean): void;
  paid(): void;
  /** The user has waited too long and wants to go to the home page. */
  leave(): void;
}

/** Asks the server again and again whether it is paid: after a wallet app, or when the reply to a payment got lost. */
export class ResultWatch {
  private cycleCount = 0;
  private payTaskTimer?: ReturnType<typeof setTimeout>;
  private only = latest();
  hideWaiting = () => {};
  private hideConfirm = () => {};
  /** Who has opened the cashier. */
  private owner = user.get();

  constructor(private cashier: Cashier) {}

  showLoadingOverlay() {
    this.hideWaiting();
    // Covered, the login page would let nobody in.
    if (user.isSame(this.owner)) this.hideWaiting = showWaiting(this.cashier.waitingText());
  }

  /**
   * Starts asking, the first time after `first` milliseconds. An earlier series ends, and its last answer is ignored.
   */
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
    const ask = () => {
      // The owner has been logged out: the login page, and whoever logs in next, hear nothing of his payment.
      if (!user.isSame(this.owner)) return this.setPayTaskTimer();
      PaymentService.monitorPay(this.cashier.recordToken, heard);
    };
    this.payTaskTimer = setTimeout(ask, wait);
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
