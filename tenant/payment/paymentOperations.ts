import { randomUUID } from 'node:crypto';
import { payPassword, setPayPassword, usesOwnPayPassword } from '../account/passwordOperations.ts';
import { isStaff } from '../account/seed.ts';
import { type Call, type Operations, refuse } from '../call.ts';
import { dueOf, isUnpaid } from '../ledger.ts';
import { PAY_NAMES } from '../orders/order.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import { dueNow, ORDER, openPayment, type Payment, paymentOf, settle, sponsors } from './cashier.ts';
import { chargeCredit, creditOf } from './credit.ts';
import { balanceOf, book } from './prestore.ts';

/** Ways to pay by their kind: icon, name, and the pay type under which the platform lists them. */
export const KINDS: Record<number, [icon: string, name: string, type: number, rest?: object]> = {
  1: ['prestore', '预存款支付', 2],
  2: ['alipay', '支付宝', 2],
  3: ['wechat', '微信支付', 2],
  14: ['cash', '现金收款', 1],
  15: ['poscard', '刷卡收款', 1],
  17: ['remit', '转账汇款', 4],
  18: ['credit', '授信支付', 3],
  38: ['offline', '线下付款', 5],
  /** Paid on a web page of the enterprise wallet. */
  51: ['wechat', '腾讯微企付', 2],
  62: ['unionpay', '云闪付', 2],
  /** Paid by a QR code that the cashier shows. */
  90: ['wechat', '扫码支付', 2, { PayMode: 1 }],
};

const method = (KindId: number) => {
  const [Icon, PaymentName, TypeId, rest] = KINDS[KindId] ?? refuse('支付方式不存在');
  const base = { PayId: 100 + KindId, KindId, TypeId, ChannelId: 0, AppliedId: 100 + KindId, PayMode: 0, Terminal: 2 };
  return { ...base, IsAssemble: 0, Icon, PaymentName, KindName: PaymentName, ...rest };
};

function kindsFor(call: Call, { SponsorTypeId, PayTypeId }: Payment): number[] {
  // They collect what the store itself pays.
  if (isStaff(call.caller)) return [14, 15, 17, 38, 90];
  if (SponsorTypeId === 1) return [3, 2, 62, 90];
  if (PayTypeId === 3) return [18];
  if (PayTypeId === 4) return [17, 1];
  // Staff see which orders wait for a remittance; for anything else nobody would ever book it.
  return [1, 3, 2, 62, 51, 90, ...(SponsorTypeId === ORDER ? [17] : [])];
}

const owner = (call: Call, payment: Payment) => call.state.accounts.find((one) => one.partyId === payment.StoreId);

const phoneFirst = (call: Call) => call.state.scenario === 'phoneVerify';
/** Stores whose owner has shown that the phone is his. */
const proven = records(() => new Set([101]));

function applied(call: Call) {
  const payment = paymentOf(call);
  if (!payment.isPaid) payment.Amount = dueNow(call, payment);
  const { StoreId, Amount } = payment;
  const credit = creditOf(call, StoreId)?.EnbBalance ?? 0;
  const balance = balanceOf(call, StoreId);
  const mobile = owner(call, payment)?.login ?? '';
  return {
    TradeNumber: payment.TradeNumber,
    Payable: Amount,
    IsPayable: isStaff(call.caller) ? 0 : 1,
    IsEnough: balance >= Amount ? 1 : 0,
    IsCreditEnough: credit >= Amount ? 1 : 0,
    EnbBalance: balance,
    CreditBalance: credit,
    HasBalance: balance > 0 ? 1 : 0,
    HasCredit: credit > 0 ? 1 : 0,
    SponsorTypeId: payment.SponsorTypeId,
    UsePassword: usesOwnPayPassword(call, StoreId) ? 1 : 0,
    IsPhoneVerify: phoneFirst(call) ? 1 : 0,
    MobileValidated: proven(call).has(StoreId) ? 1 : 0,
    Mobile: mobile,
    // Another one at each reading.
    SecurityToken: randomUUID(),
    PayTypeId: payment.PayTypeId,
    Data: kindsFor(call, payment).map(method),
  };
}

/** The token for which each payment's last SMS code was sent. */
const codeTokens = records(() => new Map<string, string>());

/** Checks what a store types to pay from its balance or credit. SMS codes are the number's last four digits. */
function checkPayer(call: Call, payment: Payment): void {
  const { StoreId } = payment;
  if (call.caller.partyId !== StoreId) refuse('支付记录不存在');
  if (!usesOwnPayPassword(call, StoreId)) refuse('请先修改初始支付密码');
  if (call.text('PayPassword') !== payPassword(call, StoreId)) refuse('支付密码错误');
  if (!phoneFirst(call)) return;
  const isSentFor = call.text('mobileToken') === codeTokens(call).get(payment.Token);
  if (!isSentFor || call.text('MobileCode') !== owner(call, payment)?.login.slice(-4)) refuse('短信验证码错误');
}

function payCredit(call: Call): void {
  const payment = paymentOf(call);
  checkPayer(call, payment);
  settle(call, payment, '授信支付', () => {
    if ((creditOf(call, payment.StoreId)?.EnbBalance ?? 0) < payment.Amount) refuse('授信可用额度不足');
    for (const order of ordersOf(call, payment)) {
      chargeCredit(call, payment.StoreId, order, dueOf(order));
    }
  });
}

function payPrestore(call: Call): void {
  const payment = paymentOf(call);
  checkPayer(call, payment);
  const Remark = `使用预存款支付${sponsors[payment.SponsorTypeId]?.name ?? ''}`;
  settle(call, payment, '预存款支付', () =>
    book(call, payment.StoreId, { PayName: '订单支付', Remark, DepositMoney: -payment.Amount }),
  );
}

/** Staff confirm that they hold the money. */
function payOffline(call: Call): void {
  if (!isStaff(call.caller)) refuse('请等待卖家确认收款');
  const kind = call.number('PaymentId') - 100;
  settle(call, paymentOf(call), KINDS[kind]?.[1] ?? '线下付款');
}

/** A payment that a wallet is about to make: as much as it shows has still to be paid. */
function opened(call: Call): Payment {
  const payment = paymentOf(call);
  if (payment.isPaid) refuse('该单据已支付，请勿重复支付');
  if (sponsors[payment.SponsorTypeId]?.due(call, payment) !== payment.Amount) refuse('应付金额已变化，请重新支付');
  return payment;
}

/** Where a wallet reports a payment: the stand-ins of the app's wallets call it as the real ones would. */
const notice = (payment: Payment, kind: number) =>
  `Route.axd?method=ketu.payment.notice&recordToken=${payment.Token}&paymentId=${100 + kind}`;

const ordersOf = (call: Call, { SponsorTypeId, ids }: Payment) =>
  call.state.orders.filter((one) => SponsorTypeId === ORDER && ids.includes(one.Id));

function result(call: Call) {
  const payment = paymentOf(call);
  const orders = ordersOf(call, payment);
  const [first] = orders;
  return {
    PayStatus: payment.isPaid ? 1 : 0,
    PayTypeId: payment.PayTypeId,
    IsPay: 1,
    SponsorTypeId: payment.SponsorTypeId,
    SponsorTypeName: sponsors[payment.SponsorTypeId]?.name ?? '',
    PayOddNumber: payment.TradeNumber,
    Payables: payment.Amount,
    ReceiveName: SITE.name,
    PayName: payment.PayName,
    PickerName: first?.RealName ?? '',
    PickerMobile: first?.Mobile ?? '',
    PickerAddress: first ? first.Province + first.City + first.Area + first.Address : '',
    Count: Math.max(1, orders.length),
    Data: orders.map(({ Id, OddNumber, Payables }) => ({
      OddNumber,
      Payables: payment.shares?.get(Id) ?? Payables,
    })),
  };
}

function modifyPassword(call: Call): void {
  const { partyId, password } = call.caller;
  const [login, old, fresh = ''] = call.text('ModifyContent').split('|');
  if (login !== password) refuse('登录密码错误');
  if (old !== payPassword(call, partyId)) refuse('旧支付密码错误');
  setPayPassword(call, partyId, fresh);
}

const payTypes = (call: Call) => {
  const storeId = call.number('StoreId') || call.number('UserId') || call.storeId;
  const ids = [2, 1, ...(creditOf(call, storeId) ? [3] : []), 4, 5];
  return ids.map((Id) => ({ Id, TypeName: PAY_NAMES[Id], Name: PAY_NAMES[Id] }));
};

export const operations: Operations = {
  'payment.paytype.list': payTypes,
  'payment.paytype.lists': payTypes,

  /** The pay text comes as "<Data>…</Data>", or as elements of the same values (`DataType` 0). */
  'payment.cashier.passport': (call) => {
    const content = call.xml('Content');
    const source = call.number('DataType', 1)
      ? content.get('Data').replace(/^data=/i, '')
      : [20, ...content.children.map((one) => one.text)].join('|');
    return { recordToken: openPayment(call, source).Token };
  },
  'payment.pay.applied': applied,
  'payment.record.get': result,
  'payment.monitor.pay': (call) => (paymentOf(call).isPaid ? 1 : 0),

  'payment.prepay.pay': payPrestore,
  'payment.credit.pay': payCredit,
  // Misspelt in the API.
  'payment.offine.pay': payOffline,
  'payment.cashier.sendsmscode': (call) => {
    codeTokens(call).set(paymentOf(call).Token, call.text('mobileToken'));
  },
  'payment.modify.passport': modifyPassword,
  /** Travels without a login's token: the payment's, or the new number, says whose phone it is. */
  'info.validate.mobile': (call) => {
    const code = call.text('SecurityToken');
    const storeId = call.number('UserId');
    const known = call.state.accounts.find((one) => one.flag === 1 && one.partyId === storeId)?.login ?? '';
    const mobile = call.text('ValidateType') === 'bind' ? code : known;
    if (call.text('MobileCode') !== mobile.slice(-4)) refuse('短信验证码错误');
    proven(call).add(storeId);
  },

  'payment.transfer.applied': () => ({
    KeyValue: `<p>户名：${SITE.company}<br>开户行：杭州银行良渚支行<br>账号：3301 0401 6000 8008 8</p><p>汇款时请备注支付单号，到账后由客服确认。</p>`,
  }),
  'payment.transfer.picture': (call) => {
    const orders = ordersOf(call, paymentOf(call));
    const KeyValue = call.text('TransferPicture');
    // Sent again after a lost reply, the picture is there.
    if (!orders.length || orders.some((order) => order.PayStatus !== 2)) opened(call);
    for (const order of orders.filter(isUnpaid)) {
      order.Credentials = KeyValue;
      // Goods that are still here wait until staff have seen the money on the account; who collects it has seen it there.
      const Status = order.Status < 6 ? 3 : order.Status;
      if (!isStaff(call.caller)) Object.assign(order, { PayStatus: 2, Status, PayEndTime: '' });
    }
    return { KeyValue };
  },

  'payment.cashier.change': (call) => notice(opened(call), 2),
  'payment.cashier.oncepay': (call) => `${call.origin}/${notice(opened(call), 90)}`,
  'payment.cashier.pay': (call) => {
    const payment = opened(call);
    if (call.number('PaymentId') === 151) return { url: `${call.origin}/pay/${payment.Token}.aspx` };
    return { tn: `${call.origin}/${notice(payment, 62)}` };
  },
  'payment.wechat.pay': (call) => {
    const payment = opened(call);
    call.extra.Message = '1900000109';
    return {
      package: `prepay_id=${call.origin}/${notice(payment, 3)}`,
      nonceStr: payment.Token,
      timeStamp: Math.round(Date.now() / 1000),
    };
  },
  'payment.notice': (call) => {
    const payment = paymentOf(call);
    settle(call, payment, KINDS[call.number('PaymentId') - 100]?.[1] ?? '在线支付');
    return '支付成功';
  },
  'payment.refund.checkorder': (call) => {
    const order = call.state.orders.find((one) => one.Id === call.number('OrderId'));
    if (order?.PayTypeId !== 2 || order.PayStatus !== 1) refuse('订单不支持原路退款');
  },
};
