import { type Data, type Done, isLost, NO_REPLY_TEXT, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callNumber, callOptional, callPage, callRecord, callReply, callText, WRITES } from '@/core/http/http';
import { regular } from '@/core/utils/validation';
import { exact } from '@/services/cart/fee';
import { partyFields, userToken } from '@/services/identity';
import { readingRows, whichPage } from '@/services/paged';
import { loginEnded } from '@/services/refusals';

/** The thirteen values that describe a payment to the cashier. */
export class PayParameter {
  signMode = 20;
  payTypeId = 1;
  /** Several orders are paid at once. */
  isMergePay = false;
  payFKFlag = 1;
  payFKId = 0;
  receiveFKFlag = 2;
  receiveFKId = 0;
  /** What raised the payment. */
  sponsorTypeId = 0;
  /** Ids of the records being paid. */
  sponsorIds: string | number = '';
  sponsorNumber = '';
  payables: string | number = 0;
  isPay = true;
  isUpdate = true;

  constructor(values: Partial<Omit<PayParameter, 'toParameter'>> = {}) {
    Object.assign(this, values);
  }

  toParameter(): string {
    return [
      this.signMode,
      this.payTypeId,
      this.isMergePay ? 1 : 0,
      this.payFKFlag,
      this.payFKId,
      this.receiveFKFlag,
      this.receiveFKId,
      this.sponsorTypeId,
      this.sponsorIds,
      this.sponsorNumber.toUpperCase(),
      this.payables,
      this.isPay ? 1 : 0,
      this.isUpdate ? 1 : 0,
    ].join('|');
  }
}

/** A way to pay that the platform offers for a payment. */
export interface PayMethod {
  PayId: number;
  KindId: number;
  TypeId: number;
  ChannelId?: number;
  AppliedId?: number;
  /** 1: paid by a QR code that the cashier shows. */
  PayMode?: number;
  Terminal?: number;
  IsAssemble?: number;
  Icon?: string;
  PaymentName?: string;
  KindName?: string;
}

/** A payment with the ways to pay it. Its flags are 1 or 0. */
export interface AppliedPayment {
  TradeNumber?: string;
  Payable?: number;
  /** The user pays; otherwise he collects. */
  IsPayable?: number;
  IsEnough?: number;
  IsCreditEnough?: number;
  EnbBalance?: number;
  CreditBalance?: number;
  HasBalance?: number;
  HasCredit?: number;
  SponsorTypeId?: number;
  UsePassword?: number;
  IsPhoneVerify?: number;
  MobileValidated?: number;
  Mobile?: string;
  SecurityToken?: string;
  PayTypeId?: number;
  Data?: PayMethod[] | null;
}

/** A payment as its result page shows it. */
export interface PayRecord {
  PayStatus?: number;
  PayTypeId?: number;
  IsPay?: number;
  SponsorTypeId?: number;
  SponsorTypeName?: string;
  PayOddNumber?: string;
  Payables?: number;
  ReceiveName?: string;
  PayName?: string;
  PickerName?: string;
  PickerMobile?: string;
  PickerAddress?: string;
  Count?: number;
  Data?: { OddNumber?: string; Payables?: number }[] | null;
}

export interface Prestore {
  Balance?: number;
  EnbBalance?: number;
  DisBalance?: number;
  Rewards?: number;
}

export interface RechargeReward {
  Id?: number;
  /** 1: the rewards are a rate. */
  RewardType?: number;
  BaseAmount?: number;
  MaxAmount?: number;
  Rewards?: number;
}

export interface PayRequest {
  recordToken: string;
  /** The `PayId` of the chosen method. */
  selectId?: number;
  /** The pay password. */
  passport?: string;
  mobileToken?: string;
  mobileCode?: string;
}

interface Owner {
  FKFlag?: number;
  FKId?: number;
  UserId?: number;
  FKWay?: number;
}

const FAILED = '发起支付请求失败！请稍后重试';

const paid = (recordToken: string) => ({ Token: userToken(), recordToken });

const toRechargeRow = (row: Data) => ({
  fkId: Number(row.FKId) || 0,
  fkFlag: Number(row.FKFlag) || 0,
  userId: Number(row.UserId) || 0,
  payName: String(row.PayName ?? ''),
  payNumber: String(row.PayNumber ?? ''),
  balance: Number(row.Balance) || 0,
  depositMoney: Number(row.DepositMoney) || 0,
  depositTime: String(row.DepositTime ?? ''),
  remark: String(row.Remark ?? ''),
  rewards: Number(row.Rewards) || 0,
});

export type RechargeRow = ReturnType<typeof toRechargeRow>;

/** After a refusal or a lost reply the payment tells whether what it needs has been done already. */
const orDone =
  (recordToken: string, isDone: (now: AppliedPayment) => boolean, done: Done<unknown>): Done<unknown> =>
  (...answer) => {
    if (answer[0]) return done(...answer);
    PaymentService.getPayments(recordToken, (ok, now) => (ok && isDone(now) ? done(true, null) : done(...answer)));
  };

/** The cashier. A payment starts with a pay text, which is exchanged for the record token that opens `TradePay`. */
export const PaymentService = {
  getPrestore: ({ UserId = 0, FKFlag = 0, FKId = 0 }: Owner, done: Done<Prestore | null>): void =>
    callOptional('finance.prestore.get', { UserId, FKFlag, FKId, Token: userToken() }, done),

  getRechargeReward: ({ FKWay = 2, FKFlag, FKId }: Owner, done: Done<{ data?: RechargeReward[] } | null>): void =>
    callOptional('finance.recharge.reward', { FKWay, FKFlag, FKId, Token: userToken() }, done),

  getRechargePage(
    query: { pageIndex?: number; pageSize?: number; fkId: number; fkFlag: number; keyword?: string; userId?: number },
    done: Done<ListPage<RechargeRow>>,
  ): void {
    const fields = {
      ...whichPage(query),
      FKId: query.fkId,
      FKFlag: query.fkFlag,
      Keyword: query.keyword ?? '',
      UserId: query.userId ?? 0,
    };
    callPage('finance.prestore.page', fields, readingRows(toRechargeRow, done));
  },

  /** Exchanges a finished passport content for a record token. */
  getPayToken(content: string, done: Done<string>): void {
    const fields = { Type: 0, DataType: 1, Terminal: 2, Token: userToken(), ...partyFields(), Content: content };
    callReply('payment.cashier.passport', fields, (reply) => {
      // Some servers answer with the token itself.
      const content = reply.Content as { recordToken?: string } | string | null;
      const token = typeof content === 'string' ? content : content?.recordToken;
      if (reply.Success && token) done(true, token);
      else done(false, loginEnded(reply) ? '' : FAILED);
    });
  },

  /** Exchanges a pay text, as the server hands it out for an order, for the token that opens the cashier. */
  getRecordToken: (payText: string | null | undefined, done: Done<string>): void =>
    PaymentService.getPayToken(`<Data>${payText || ''}</Data>`, done),

  /** Starts a recharge of a store's balance. */
  rechargePay(
    { FKFlag, FKId, rechargeAmount, rechargeReward }: Owner & { rechargeAmount: number; rechargeReward?: number },
    done: Done<string>,
  ): void {
    const recharge = new PayParameter({
      payTypeId: 2,
      payFKFlag: FKFlag || 1,
      payFKId: FKId || 0,
      receiveFKFlag: dns.proprietor || 0,
      receiveFKId: dns.proprietorId || 0,
      sponsorTypeId: 1,
      sponsorIds: exact(rechargeReward || 0),
      sponsorNumber: String(Date.now()),
      payables: exact(rechargeAmount || 0),
      isUpdate: false,
    });
    PaymentService.getRecordToken(recharge.toParameter(), done);
  },

  /**
   * A record that tells nothing of the payment is as good as none. Some servers leave out the status of one not paid.
   */
  getRecord: (recordToken: string, done: Done<PayRecord>): void =>
    callRecord<PayRecord>('payment.record.get', { Terminal: 2, ...paid(recordToken) }, (ok, answer) => {
      if (!ok) done(false, answer);
      else if (answer.PayStatus === undefined && !answer.PayOddNumber && !answer.PayTypeId) done(false, NO_REPLY_TEXT);
      else done(true, answer);
    }),

  getPayments: (recordToken: string, done: Done<AppliedPayment>): void =>
    callRecord('payment.pay.applied', paid(recordToken), done),

  /** The text that tells where to remit the money to. */
  getTransfer: (appliedId: number, done: Done<string>): void =>
    callOptional<{ KeyValue?: string }>('Payment.transfer.applied', { AppliedId: appliedId || 0 }, (ok, answer) =>
      ok ? done(true, answer?.KeyValue ?? '') : done(false, answer),
    ),

  /** Adds pictures of a voucher to a payment; their paths are joined by ",". */
  uploadVoucher(recordToken: string, pictures: string, done: Done<string>): void {
    const fields = { TransferPicture: pictures, Token: userToken(), RecordToken: recordToken };
    const read = (content: { KeyValue?: string } | null) => content?.KeyValue ?? '';
    callOptional('payment.transfer.picture', fields, reading(read, done), WRITES);
  },

  sendSmsCode: (recordToken: string, mobileToken: string, done: Done<unknown>): void =>
    call('Payment.cashier.sendsmscode', { recordToken, mobileToken }, done),

  /** The text that the cashier draws as a QR code. */
  getCodeText: (recordToken: string, selectId: number, done: Done<string | null>): void =>
    callText('payment.cashier.oncepay', { recordToken, paymentId: selectId || 0 }, done),

  /** What the WeChat app needs to pay; `partnerId` is the message that comes with it. */
  requestWxPay({ recordToken, selectId = 0 }: PayRequest, done: Done<Data & { partnerId: string }>): void {
    const fields = { ...paid(recordToken), TradeType: '2', openId: '', paymentId: selectId };
    callReply('payment.wechat.pay', fields, (reply) => {
      if (reply.Success) done(true, { ...(reply.Content as Data | null), partnerId: reply.Message });
      else done(false, reply.Message);
    });
  },

  /** The path on the API server to which Alipay reports the payment. */
  requestAlipay: (recordToken: string, payId: number | string, done: Done<string>): void =>
    callText('Payment.cashier.change', { recordToken, PaymentId: payId || '', payTypeId: '-100' }, done),

  /** With the pay type "-1" the answer holds `tn` for UnionPay, or the `url` of an enterprise wallet's page. */
  requestCashierPay(
    { recordToken, payId = '', payTypeId = '' }: { recordToken: string; payId?: number | string; payTypeId?: string },
    done: Done<{ tn?: string; url?: string } | null>,
  ): void {
    callOptional('payment.cashier.pay', { ...paid(recordToken), PaymentId: payId, payTypeId }, done);
  },

  requestOfflinePay({ recordToken, selectId = 0 }: PayRequest, done: Done<unknown>): void {
    // Misspelt on the server.
    const fields = { ...paid(recordToken), payTypeId: '1', paymentId: selectId, IsApp: '1' };
    call('payment.offine.pay', fields, done);
  },

  requestCreditPay(request: PayRequest, done: Done<unknown>): void {
    const { recordToken, selectId = 0, passport = '', mobileToken = '', mobileCode = '' } = request;
    const fields = { payPassword: passport, appliedId: selectId, IsApp: '1', mobileToken, mobileCode };
    call('payment.credit.pay', { ...paid(recordToken), ...fields }, done);
  },

  requestPrePay(request: PayRequest, done: Done<unknown>): void {
    const { recordToken, selectId = 0, passport = '', mobileToken = '', mobileCode = '' } = request;
    const fields = { payPassword: passport, paymentId: selectId, mobileToken, mobileCode };
    call('payment.prepay.pay', { ...paid(recordToken), ...fields }, done);
  },

  /** Whether the payment has arrived: any other answer than 1 says no. */
  isPaid: (recordToken: string, done: Done<boolean>): void =>
    callNumber('payment.monitor.pay', { recordToken }, (ok, answer) => {
      if (!ok && isLost(answer)) done(false, answer);
      else done(true, answer === 1);
    }),

  /** The same for asking repeatedly: no reply counts as not paid yet. */
  monitorPay: (recordToken: string, done: (isPaid: boolean) => void): void =>
    PaymentService.isPaid(recordToken, (ok, isPaid) => done(ok && isPaid)),

  /**
   * Changes the initial pay password, and answers with what to say of it; a wrong entry is answered without asking the
   * server. After a refusal or a lost reply the payment tells whether it has been changed already.
   */
  modifyPassport(
    typed: { loginPwd?: string; oldPwd?: string; payPwd?: string; againPwd?: string; recordToken: string },
    done: Done<string>,
  ): void {
    const { loginPwd = '', oldPwd = '', payPwd = '', againPwd = '', recordToken } = typed;
    const fault =
      (!loginPwd && '请输入登录密码！') ||
      (!oldPwd && '请输入旧支付密码') ||
      (!regular.matchPwd(payPwd) && '您输入的新支付密码格式不正确！只能是6~20位英文、数字或者下划线以及点') ||
      (payPwd !== againPwd && '新支付密码与确认密码不一致！');
    if (fault) return done(false, fault);
    const fields = { modifyContent: [loginPwd, oldPwd, payPwd].join('|'), modifyType: 'nec' };
    const success = '恭喜您，支付密码修改成功！';
    call('payment.modify.passport', { ...paid(recordToken), ...fields }, (ok, why) => {
      if (ok) return done(true, success);
      PaymentService.getPayments(recordToken, (isRead, now) => {
        if (!isRead || Number(now.UsePassword) !== 1) return done(false, String(why));
        done(true, isLost(why) ? success : '初始支付密码已在别处修改，请使用新的支付密码');
      });
    });
  },

  /** Sends the text message with which a mobile number is verified. */
  getVerifyMobileCode(
    { verifyCode, codeToken, securityToken }: { verifyCode: string; codeToken: string; securityToken: string },
    done: Done<unknown>,
  ): void {
    const fields = { verifyType: 1, verifyCode, codeToken, SecurityToken: securityToken };
    call('info.smscode.get', fields, done);
  },

  verifyMobile(
    typed: { mobileCode: string; securityToken: string; validateType: 'valid' | 'bind'; recordToken: string },
    done: Done<unknown>,
  ): void {
    const fields = {
      modify: 0,
      UserFlag: user.fkFlag === 4 ? 4 : 1,
      UserId: user.fkId || 0,
      MobileCode: typed.mobileCode,
      SecurityToken: typed.securityToken,
      ValidateType: typed.validateType,
    };
    const isDone = ({ MobileValidated }: AppliedPayment) => Number(MobileValidated) === 1;
    call('Info.validate.mobile', fields, orDone(typed.recordToken, isDone, done));
  },
};
