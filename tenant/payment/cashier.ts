import { isStaff } from '../account/seed.ts';
import { type Call, refuse } from '../call.ts';
import { stamp } from '../dates.ts';
import { cents } from '../money.ts';
import { PAY_NAMES } from '../orders/order.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import { repayOf, settleRepay } from './credit.ts';
import { recharge, rewardOf } from './prestore.ts';

/** A payment that the cashier knows, paid or not. */
export interface Payment {
  Token: string;
  TradeNumber: string;
  /** The pay text that opened it; the same text opens it again. */
  source: string;
  PayTypeId: number;
  StoreId: number;
  SponsorTypeId: number;
  ids: number[];
  Amount: number;
  isPaid: boolean;
  PayName: string;
  /** What of it went to each order. */
  shares?: Map<number, number>;
}

/** What payments are made for, by sponsor type. */
interface Sponsor {
  name: string;
  /** What is due now; refuses when there is nothing to pay. */
  due(call: Call, payment: Payment): number;
  settle(call: Call, payment: Payment): void;
}

export const ORDER = 3;

/** Orders and group orders put themselves in here. */
export const sponsors: Record<number, Sponsor> = {
  1: {
    name: '预存款充值',
    /** The app sends the reward that it has shown in the place of ids. */
    due: (_call, { Amount, ids }) => {
      if (cents(ids[0] ?? 0) !== rewardOf(Amount)) refuse('充值奖励已变化，请重新充值');
      return Amount || refuse('请输入充值金额');
    },
    settle: (call, payment) => recharge(call, payment.StoreId, payment.Amount),
  },
  4: {
    name: '授信还款',
    due: (call, payment) => {
      const repay = repayOf(call, payment.ids[0] ?? 0);
      return repay?.Status === 'waiting' ? repay.RepayAmount : refuse('还款单已失效');
    },
    settle: (call, payment) => settleRepay(call, payment.ids[0] ?? 0),
  },
};

/** The payments that the developers' menu opens, one of each kind. */
const samples = (): Payment[] =>
  [2, 1, 3, 4].map((PayTypeId, index) => ({
    Token: `${'7E55A1F0'.repeat(7)}0000000${index + 1}`,
    TradeNumber: `ZF0000000${index + 1}`,
    source: '',
    PayTypeId,
    StoreId: 101,
    SponsorTypeId: 1,
    ids: [],
    Amount: 100,
    isPaid: false,
    PayName: PAY_NAMES[PayTypeId],
  }));

const payments = records(samples);

interface PayText {
  payType: number;
  storeId: number;
  sponsor: number;
  ids: number[];
  number: string;
  amount: number;
}

/** The text with which the app asks the cashier for a payment. */
export const payText = ({ payType, storeId, sponsor, ids, number, amount }: PayText): string => {
  const merged = ids.length > 1 ? 1 : 0;
  const from = [20, payType, merged, 1, storeId, SITE.Proprietor, SITE.ProprietorId];
  return [...from, sponsor, ids.join(','), number, amount, 1, 1].join('|');
};

/** Opens a payment for a pay text; an unpaid one of the same text is taken up again. */
export function openPayment(call: Call, source: string): Payment {
  const [, payType, , , storeId, , , sponsor, ids = '', , amount] = source.split('|');
  const known = payments(call).find((one) => one.source === source && !one.isPaid);
  const place = payments(call).length + 1;
  const payment: Payment = known ?? {
    Token: `${Date.now().toString(36)}${place}${Math.random().toString(36).slice(2, 10)}`,
    TradeNumber: `ZF${stamp(new Date()).replace(/\D/g, '')}${place}`,
    source,
    PayTypeId: Number(payType),
    StoreId: Number(storeId),
    SponsorTypeId: Number(sponsor),
    ids: ids.split(',').filter(Boolean).map(Number),
    Amount: cents(Number(amount) || 0),
    isPaid: false,
    PayName: PAY_NAMES[Number(payType)] ?? '',
  };
  if (!isStaff(call.caller) && payment.StoreId !== call.caller.partyId) refuse('发起支付请求失败');
  payment.Amount = dueNow(call, payment);
  if (!known) payments(call).push(payment);
  return payment;
}

export function dueNow(call: Call, payment: Payment): number {
  const { due } = sponsors[payment.SponsorTypeId] ?? refuse('发起支付请求失败');
  return due(call, payment);
}

export const paymentOf = (call: Call): Payment => {
  const token = call.text('RecordToken');
  return payments(call).find((one) => one.Token === token) ?? refuse('支付记录不存在');
};

/** Books a payment: `charge` takes the money, and what it refuses leaves everything as it was. Repeated, it does nothing. */
export function settle(call: Call, payment: Payment, PayName: string, charge?: () => void): void {
  if (payment.isPaid) return;
  const due = dueNow(call, payment);
  // Nobody is charged another amount than the one shown.
  if (charge && due !== payment.Amount) refuse('应付金额已变化，请重新支付');
  payment.Amount = due;
  charge?.();
  Object.assign(payment, { isPaid: true, PayName });
  sponsors[payment.SponsorTypeId]?.settle(call, payment);
}
