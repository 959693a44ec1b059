import { beforeEach, expect, it } from 'vitest';
import { type Done, NO_REPLY_TEXT } from '@/core/answer';
import { coreDefaults } from '@/core/context/wholesale';
import { type Question, setFeedback } from '@/core/feedback';
import { freightQueries, sentPoints } from './costs';
import { type Draft, newDraft } from './draft';
import { OrderFees } from './fees';

const share = (SupplierId: number, Amount: number) => ({
  SupplierId,
  FreeFreight: 0,
  Products: [
    {
      Goods: [
        { GoodsId: SupplierId, Quantity: 3, Weight: 0.335, Amount },
        // No freight is paid for these.
        { GoodsId: 8, Quantity: 1, Weight: 5, Amount: 30, FreeFreight: 1 },
        { GoodsId: 9, Quantity: 1, Weight: 5, Amount: 0, IsGift: 1 },
      ],
    },
  ],
});

const texts: string[] = [];
beforeEach(() => {
  texts.length = 0;
  setFeedback({ message: (text) => void texts.push(text) });
});

/** An order of 100 from two suppliers; the answers are given by hand. */
function checkout(part: Partial<Draft> = {}) {
  const points: { count: number; done: Done<number> }[] = [];
  const freights: { query: object; done: Done<number | null> }[] = [];
  const draft: Draft = {
    ...newDraft(coreDefaults),
    productAmount: 100,
    freightMode: 1,
    deliveryId: 1,
    maxUseIntegral: 5000,
    deductRate: 0.01,
    suppliers: [share(1, 60), share(2, 40)],
    ...part,
  };
  const fees = new OrderFees(draft, () => {}, freightQueries, {
    calDeductionTotal: (count, done) => void points.push({ count, done }),
    calFreight: (query, done) => void freights.push({ query, done }),
  });
  /** Answers everything that has been asked; a point is worth a cent. */
  const answer = () => {
    while (points.length || freights.length) {
      const asked = points.splice(0);
      for (const { count, done } of asked) done(true, count / 100);
      for (const { done } of freights.splice(0)) done(true, null);
    }
  };
  return { draft, fees, points, freights, answer };
}

it('adds the freight of each supplier and the tax', () => {
  const { draft, fees, freights } = checkout({ nowInvoiceRate: 6 });
  fees.calFreight();
  fees.calInvRate();
  expect(freights[0].query).toMatchObject({ Quantity: 3, Weight: 1.01, TotalAmount: 100, FreightAmount: 60, Flag: 0 });
  freights[0].done(true, 5);
  expect(draft.freight).toBe(5);
  freights[1].done(true, 8);
  expect(draft).toMatchObject({ freight: 13, taxes: 6, payables: 119 });
  // Answers of an earlier run count no more, and pick-up costs nothing.
  fees.calFreight();
  draft.isFetched = true;
  fees.calFreight();
  freights[2].done(true, 99);
  expect(draft).toMatchObject({ freight: 0, payables: 106 });
});

it.each([
  // Points first: the rate counts on what they leave.
  { isGoodsTrading: true, index: 1, entered: 0.9, discount: 9, payables: 81 },
  { isGoodsTrading: false, index: 1, entered: 0.9, discount: 10, payables: 80 },
  { isGoodsTrading: true, index: 2, entered: 150, discount: 90, payables: 0 },
  // The discount takes all, so that nothing is left for points.
  { isGoodsTrading: false, index: 2, entered: 150, discount: 100, payables: 0, points: 0 },
  { isGoodsTrading: false, index: 1, entered: 1, discount: 0, payables: 90 },
  { isGoodsTrading: false, index: 2, entered: null, discount: 0, payables: 90 },
])(
  'takes a discount of $entered off (points first: $isGoodsTrading)',
  ({ isGoodsTrading, index, entered, ...result }) => {
    const { draft, fees, answer } = checkout({ isGoodsTrading, maxUseIntegral: 1000 });
    fees.onSwitchGrade(true);
    answer();
    expect(draft.payables).toBe(90);
    fees.onOrderDiscountTabChange(index);
    fees.onOrderDiscountInputChange(entered);
    answer();
    expect(draft).toMatchObject({ orderDiscountAmount: result.discount, payables: result.payables });
    expect(sentPoints(draft).UseIntegral).toBe(result.points ?? 1000);
  },
);

it('taxes what a discount leaves of the goods', () => {
  const { draft, fees, answer } = checkout({ nowInvoiceRate: 6, discount_index: 2 });
  fees.onOrderDiscountInputChange(50);
  answer();
  expect(draft).toMatchObject({ taxes: 3, payables: 53 });
});

it('takes no rate above 1', () => {
  const { draft, fees } = checkout({ discount_index: 1, orderDiscountValue: 0.5 });
  fees.onOrderDiscountInputChange(1.5);
  expect([draft.orderDiscountValue, texts]).toEqual([0.5, ['请输入正确的数据']]);
});

it('makes room for a coupon, and gives the points back when it is taken off', () => {
  const { draft, fees, answer } = checkout({ productAmount: 40 });
  fees.onSwitchGrade(true);
  fees.onChangeIntegral(2000);
  answer();
  expect(fees.onSelectCoupon({ id: 7, discountAmount: 30 })).toBe(false);
  expect(texts).toEqual(['优惠金额大于订单金额(不含运费)']);
  expect(fees.onSelectCoupon({ id: 7, discountAmount: 20 })).toBe(true);
  answer();
  expect(draft).toMatchObject({ couponDiscount: 20, deductionTotal: 20, payables: 0 });
  fees.onChangeIntegral(3000);
  expect(draft.useIntegral).toBe(2000);
  fees.onSelectCoupon({ id: 7, discountAmount: 20 });
  answer();
  expect(draft).toMatchObject({ couponIds: 0, deductionTotal: 30, payables: 10 });
});

it('sends points only with the money answered for them', () => {
  const { draft, fees, points, answer } = checkout();
  fees.onSwitchGrade(true);
  fees.onChangeIntegral(300);
  fees.onChangeIntegral(30);
  points[2].done(true, 0.3);
  points[1].done(true, 3);
  expect(sentPoints(draft)).toEqual({ UseIntegral: 30, DeductionTotal: 0.3 });
  fees.onChangeIntegral(40);
  points[3].done(false, '积分服务繁忙');
  expect([draft.useIntegral, draft.payables, texts]).toEqual([40, 100, ['积分服务繁忙']]);
  expect(sentPoints(draft)).toEqual({ UseIntegral: 0, DeductionTotal: 0 });
  points.splice(0);
  fees.onChangeIntegral(0);
  answer();
  expect(draft.useIntegral).toBe(0);
  fees.onSwitchGrade(false);
  expect(draft.useIntegral).toBe('');
});

it('lets an order go only when every amount is known', () => {
  const { fees, points, freights } = checkout();
  const told: unknown[] = [];
  const settle = () => fees.settled((...answer) => told.push(answer));
  fees.onSwitchGrade(true);
  settle();
  points[0].done(true, 50);
  freights[0].done(true, 5);
  expect(told).toEqual([]);
  freights[1].done(false, NO_REPLY_TEXT);
  expect(told).toEqual([[false, NO_REPLY_TEXT]]);
  // The next try asks again; the buyer sees the new amount before he orders.
  settle();
  freights[2].done(true, 5);
  freights[3].done(true, 8);
  settle();
  const dearer = [false, '订单金额已更新，请核对后再提交'];
  expect(told.splice(0).slice(1)).toEqual([dearer, [true, null]]);
  // The same while another company's is on its way; nobody minds a lower one.
  for (const freight of [9, 2]) {
    fees.calFreight();
    settle();
    for (const { done } of freights) done(true, freight);
  }
  // Points that were refused meanwhile were meant to pay.
  fees.onChangeIntegral(30);
  settle();
  points[1].done(false, '积分服务繁忙');
  for (const { done } of freights) done(true, 2);
  expect(told).toEqual([dearer, [true, null], [false, '']]);
  // Nobody has been told yet of those that are worth nothing.
  fees.onChangeIntegral(1);
  settle();
  points[2].done(true, 0);
  for (const { done } of freights) done(true, 2);
  expect(told.at(-1)).toEqual([false, '积分未能抵扣金额，请核对后再提交']);
});

it('asks before an order goes whose freight was refused', () => {
  const asked: Question[] = [];
  const said: string[] = [];
  setFeedback({ ask: (question) => void asked.push(question), message: (text) => void said.push(text) });
  const { draft, fees, freights } = checkout({ freight: 13 });
  const told: unknown[] = [];
  fees.calFreight();
  fees.settled((...answer) => told.push(answer));
  freights[0].done(true, 5);
  freights[1].done(false, '不在配送范围。');
  expect([draft.freight, told, asked[0]?.text]).toEqual([5, [], '不在配送范围。\n是否继续提交订单？']);
  asked[0]?.buttons?.[0].press?.();
  expect(told).toEqual([[true, null]]);
  fees.retryFreight();
  for (const freight of freights.slice(2)) freight.done(false, '不在配送范围');
  expect(said).toEqual(['不在配送范围']);
});

it('has the tax of what is left once the points are known', () => {
  const { draft, fees, points } = checkout({ isFetched: true, nowInvoiceRate: 6 });
  let sent = {};
  fees.onSwitchGrade(true);
  fees.settled(() => {
    sent = { ...draft };
  });
  points[0].done(true, 50);
  expect(sent).toMatchObject({ deductionTotal: 50, taxes: 3, payables: 53 });
});
