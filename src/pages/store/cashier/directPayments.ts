import { type Done, isLost } from '@/core/answer';
import { latest } from '@/core/flow/latest';
import { joinPictures } from '@/core/http/upload';
import type { SelectImage } from '@/core/utils/fileUtils';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { type PayMethod, PaymentService, type PayRequest } from '@/services/payment/payment';
import { openModifyPassword } from './ModifyPayPasswordForm';
import { cashFault, dueOf, isPayable, type Purse, type Send } from './methods';
import { openPayPassword } from './PayPasswordForm';
import { openCash, openReceived, openRemittance } from './sheets';
import type { End, Till } from './till';
import { openVerifyMobile } from './VerifyMobileForm';

/** Payments without a wallet app: from balance or credit, and what the seller gets in cash, by card or transfer. */
export class DirectPayments {
  private receiptPictures: SelectImage[] = [];
  private transfer = { appliedId: 0, text: '' };
  /** Runs as the sheet of a remittance closes: a receipt that is still being uploaded is not submitted. */
  private cancelUpload = () => {};
  /** The token for which the last SMS code was sent: the payment may have been read again since. */
  private codeToken = '';

  constructor(private till: Till) {}

  // ---- balance and credit

  /** True: the store still has the initial payment password, and a sheet asks for a new one first. */
  private changesPassword(): boolean {
    const { till } = this;
    if (Number(till.record?.UsePassword) === 1) return false;
    const changed = () => {
      if (till.isOver) return;
      // Whoever presses on does not wait for the payment to be read again.
      till.change({ UsePassword: 1 });
      till.load();
    };
    till.keep(openModifyPassword(till.recordToken, changed));
    return true;
  }

  askPassword(method: PayMethod, purse: Purse): void {
    const { till } = this;
    const { record } = till;
    if (!record || this.changesPassword()) return;
    const { Mobile = '', SecurityToken = '' } = record;
    const close = openPayPassword({
      purse: purse.name,
      balance: record[purse.amount] ?? 0,
      isPhoneVerify: Number(record.IsPhoneVerify) === 1,
      mobileNumber: Mobile,
      mobileValidated: Number(record.MobileValidated) === 1,
      getMobileCode: (done) => {
        const former = this.codeToken;
        const asked = till.record?.SecurityToken || SecurityToken;
        // The code may come sooner than the reply.
        this.codeToken = asked;
        PaymentService.sendSmsCode(till.recordToken, asked, (...answer) => {
          // After a refusal the code that came before is still the one to be typed.
          if (!answer[0] && !isLost(answer[1]) && this.codeToken === asked) this.codeToken = former;
          done(...answer);
        });
      },
      onClickValidate: () => {
        close?.();
        this.verifyMobile(Mobile, SecurityToken);
      },
      submitPay: (typed, end) => {
        // The password may have been reset meanwhile.
        if (this.changesPassword()) return end();
        this.pay(method, purse.send, { ...typed, mobileToken: this.codeToken || SecurityToken }, (ok) => {
          end();
          if (ok) close?.();
        });
      },
    });
    till.keep(close, true);
  }

  private verifyMobile(mobile: string, token: string): void {
    const { till } = this;
    const verified = (Mobile: string) => till.change({ Mobile, MobileValidated: 1 });
    till.keep(openVerifyMobile({ mobile, token, recordToken: till.recordToken }, verified));
  }

  private pay({ PayId }: PayMethod, send: Send, secrets: Partial<PayRequest>, end: End): void {
    const { till } = this;
    till.pay((done) => send({ recordToken: till.recordToken, selectId: PayId, ...secrets }, done), end);
  }

  // ---- what a seller takes outside the app

  takeCash = (method: PayMethod): void => {
    const due = dueOf(this.till.record);
    const take = (cash: number | null, end: End) => {
      const fault = cashFault(cash, due);
      if (!fault) return this.collect(method, end);
      Toast.message(fault);
      end(false);
    };
    this.till.keep(openCash(due, take));
  };

  askReceived(method: PayMethod, title: string): void {
    this.till.keep(openReceived(title, (end) => this.collect(method, end)));
  }

  /** Only the seller can confirm that he has the money. */
  private collect(method: PayMethod, end: End): void {
    if (!isPayable(this.till.record)) return this.pay(method, PaymentService.requestOfflinePay, {}, end);
    Toast.message('请等待卖家确认收款');
    end(false);
  }

  remit = (method: PayMethod): void => {
    const { PayId, AppliedId = 0 } = method;
    const { appliedId, text } = this.transfer;
    // The sheet says where to send how much: whoever reads that has sent it before he comes back to 确定.
    const open = () => this.till.whileDue(() => this.openRemittance(method));
    if (AppliedId && appliedId === AppliedId && text) return open();
    this.till.ask<string>(
      (done) => PaymentService.getTransfer(PayId, done),
      (loaded) => {
        this.transfer = { appliedId: AppliedId, text: loaded };
        open();
      },
    );
  };

  private openRemittance(method: PayMethod): void {
    const { till, receiptPictures, transfer } = this;
    const { record } = till;
    const closing = () => this.cancelUpload();
    const keep = (chosen: SelectImage[]) => {
      this.receiptPictures = chosen;
    };
    const shown = { isPayable: isPayable(record), due: dueOf(record), text: transfer.text };
    const remitted = (end: End) => this.remitted(method, end);
    // First check that it was not paid or cancelled on another device.
    till.keep(
      openRemittance({ ...shown, receiptPictures, keep, closing }, (end) => till.confirm(() => remitted(end), end)),
    );
  }

  /** Uploads the receipt first. If that fails, or the user closes the sheet meanwhile, nothing is sent. */
  private remitted(method: PayMethod, end: End): void {
    const { till } = this;
    const store = (done: Done<string>) => {
      const chosen = this.receiptPictures;
      const only = latest();
      const stored = only<string>((ok, pictures) => {
        this.cancelUpload = () => {};
        // Whoever has removed the wrong one is about to choose the right one.
        if (chosen !== this.receiptPictures) done(false, '汇款凭证已更改，请核对后再确定');
        else if (!ok || !pictures) done(ok, pictures);
        else till.cover((told) => this.submitReceipt(pictures, told), done);
      });
      // Another way to pay is free at once, however long the upload hangs.
      this.cancelUpload = () => {
        only.cancel();
        this.cancelUpload = () => {};
        done(false, '已取消，汇款凭证未提交');
      };
      joinPictures(chosen, ',', stored);
    };
    const leave = () => {
      end(true);
      till.succeed(true);
    };
    const next = () => {
      if (!isPayable(till.record)) return this.collect(method, end);
      if (this.receiptPictures.length) return leave();
      // Nothing has been sent, and the result page reads like success.
      ask({
        title: '还没有上传汇款凭证',
        text: '卖家收到凭证后才知道您已汇款。请在转账后回到收银台上传。',
        buttons: [
          { text: '稍后上传', press: leave },
          { text: '现在上传', main: true, stays: true, press: () => end(false) },
        ],
      });
    };
    const refused: End = (ok) => {
      end(ok);
      till.renew();
    };
    till.ask(store, next, refused);
  }

  /** Sends the receipt once more if no reply came: the same one twice does no harm, and the order may be placed by it. */
  private submitReceipt(pictures: string, done: Done<string>): void {
    const { recordToken } = this.till;
    PaymentService.uploadVoucher(recordToken, pictures, (...answer) => {
      if (answer[0] || !isLost(answer[1])) done(...answer);
      else PaymentService.uploadVoucher(recordToken, pictures, done);
    });
  }
}
