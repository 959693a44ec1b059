import { type Done, isLost } from '@/core/answer';
import { joinPictures } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import { Toast } from '@/kit/overlays/Toast';
import { type AppliedPayment, PaymentService, type PayRequest } from '@/services/payment/payment';
import { worded } from '@/services/refusals';
import { openModifyPassword } from './ModifyPayPasswordForm';
import { cashFault, dueOf, isPayable, PayKind } from './methods';
import { openPayPassword, type PaySecrets } from './PayPasswordForm';
import { openCash, openReceived, openRemittance } from './sheets';
import type { End, Till } from './till';
import { openVerifyMobile } from './VerifyMobileForm';

/** What was typed for a payment, as far as its kind asks for something. */
type Typed = Partial<PaySecrets & { cash: number | null }>;
type Send = (request: PayRequest, done: Done<unknown>) => void;

/** The payments that go through the server alone: balance and credit, and what a seller takes outside the app. */
export class Counter {
  private credentials: SelectImage[] = [];
  private transfer = { appliedId: 0, text: '' };

  constructor(private till: Till) {}

  /** `end` hears the outcome, however early it is known. */
  submitPay(typed: Typed, end: End) {
    const { record, selected, isExcuting } = this.till.state;
    const refuse = (text = '') => {
      end(false);
      Toast.message(text);
    };
    if (!record || !selected) return refuse('请选择支付方式');
    if (isExcuting) return refuse('支付请求中，请勿重复点击');
    const pay = (send: Send) => this.till.unlessPaid(() => this.send(send, typed, end), end);
    switch (selected.KindId) {
      case PayKind.balance:
        if (Number(record.UsePassword) !== 1) {
          refuse();
          return this.showPayPassword();
        }
        return typed.passport ? pay(PaymentService.requestPrePay) : refuse('请输入支付密码！');
      case PayKind.credit:
        return pay(PaymentService.requestCreditPay);
      case PayKind.remit:
        if (!isPayable(record)) return pay(PaymentService.requestOfflinePay);
        end(true);
        return this.till.goSuccess(true);
      case PayKind.cash:
      case PayKind.card:
      case PayKind.offline: {
        const fault = selected.KindId === PayKind.cash && cashFault(typed.cash ?? null, dueOf(record));
        if (fault) return refuse(fault);
        return isPayable(record) ? refuse('请等待卖家确认收款') : pay(PaymentService.requestOfflinePay);
      }
      default:
        end(false);
        Toast.sad('很抱歉，平台尚未配置支付方式，请联系客服解决');
    }
  }

  private send(send: Send, { passport, mobileCode }: Typed, end: End) {
    const { till } = this;
    const { record, selected } = till.state;
    const secrets = { passport, mobileCode, mobileToken: record?.SecurityToken };
    const heard: Done<unknown> = (...answer) => {
      if (till.isCompletedPay) return till.tellLate(...answer);
      const [ok, message] = answer;
      end(ok);
      if (ok) return till.goSuccess();
      if (isLost(message)) {
        till.doubt();
        return till.follow();
      }
      till.stopPaying();
      till.renew();
      if (message) Toast.error(message, 3);
    };
    till.startPaying();
    const request = { recordToken: till.recordToken, selectId: selected?.PayId, ...secrets };
    send(
      request,
      worded(heard, (why) => `请求支付失败！${why}`),
    );
  }

  /** Who still has the initial payment password changes it first. */
  askPassword() {
    if (Number(this.till.state.record?.UsePassword) === 1) this.showPayShow();
    else this.showPayPassword();
  }

  private showPayShow() {
    const { till } = this;
    const { record, selected } = till.state;
    if (!record) return;
    const isCredit = selected?.KindId === PayKind.credit;
    const close = openPayPassword({
      isCredit,
      balance: (isCredit ? record.CreditBalance : record.EnbBalance) ?? 0,
      isPhoneVerify: Number(record.IsPhoneVerify) === 1,
      mobileNumber: record.Mobile ?? '',
      mobileValidated: Number(record.MobileValidated) === 1,
      getMobileCode: (done) => PaymentService.sendSmsCode(till.recordToken, record.SecurityToken ?? '', done),
      onClickVaildate: () => {
        close?.();
        this.onClickVaildate(record);
      },
      submitPay: (typed, end) =>
        this.submitPay(typed, (ok) => {
          end();
          if (ok) close?.();
        }),
    });
    till.keep(close);
  }

  private showPayPassword() {
    const { till } = this;
    till.keep(openModifyPassword(till.recordToken, () => !till.isCompletedPay && till.initialize()));
  }

  private onClickVaildate({ Mobile = '', SecurityToken = '' }: AppliedPayment) {
    const verified = (mobile: string) => this.till.changeRecord({ Mobile: mobile, MobileValidated: 1 });
    this.till.keep(
      openVerifyMobile({ mobile: Mobile, token: SecurityToken, recordToken: this.till.recordToken }, verified),
    );
  }

  showCashPay() {
    this.till.keep(openCash(dueOf(this.till.state.record), (cash, end) => this.submitPay({ cash }, end)));
  }

  showOfflinePay(title = '操作提示') {
    this.till.keep(openReceived(title, (end) => this.submitPay({}, end)));
  }

  getRemitPay() {
    const { PayId = 0, AppliedId = 0 } = this.till.state.selected ?? {};
    const { appliedId, text } = this.transfer;
    if (AppliedId && appliedId === AppliedId && text) return this.showRemitPay();
    this.till.askServer<string>(
      (done) => PaymentService.getTransfer(PayId, done),
      (loaded) => {
        this.transfer = { appliedId: AppliedId, text: loaded };
        this.showRemitPay();
      },
    );
  }

  private showRemitPay() {
    const { record } = this.till.state;
    const { credentials, transfer } = this;
    const remittance = { isPayable: isPayable(record), due: dueOf(record), text: transfer.text, credentials };
    // Nobody remits money for what another device has cancelled or paid.
    this.till.keep(openRemittance(remittance, (end) => this.till.whileDue(() => this.onTransferPay(end), end)));
  }

  /** Stores the receipt first; a picture that does not arrive stops the step. */
  private onTransferPay(end: End) {
    const { till } = this;
    if (till.state.isExcuting) return this.submitPay({}, end);
    const store = (done: Done<string>) =>
      joinPictures(this.credentials, ',', (ok, pictures) => {
        if (!ok || !pictures) done(ok, pictures);
        else PaymentService.uploadVoucher(till.recordToken, pictures, done);
      });
    const refused: End = (ok) => {
      end(ok);
      till.renew();
    };
    till.askServer(store, () => this.submitPay({}, end), '', refused);
  }
}
