import { beforeEach, expect, test, vi } from 'vitest';
import { type Done, UNHEARD_TEXT } from '@/core/answer';
import { setFeedback } from '@/core/feedback';
import { type AppliedPayment, PaymentService } from '@/services/payment/payment';
import { Till } from './till';
import { Wallets } from './wallets';

vi.mock('@/kit/overlays/Sheet', () => ({ openSheet: () => () => {} }));
const uncover = vi.hoisted(() => vi.fn());
const cover = vi.hoisted(() => vi.fn(() => uncover));
vi.mock('@/kit/overlays/waiting', () => ({ showWaiting: cover }));

const said = vi.fn();
const asked = vi.fn();
setFeedback({ message: said, error: said, success: said, ask: ({ title }) => asked(title) });

const page = { redraw: vi.fn(), loaded: vi.fn(), goOn: vi.fn(), showResult: vi.fn(), renewBeneath: vi.fn() };
const due = vi.spyOn(PaymentService, 'getPayments');
const isPaid = vi.spyOn(PaymentService, 'isPaid');
const monitor = vi.spyOn(PaymentService, 'monitorPay');

/** What is sent waits here for its answer. */
let answers: Done<unknown>[];
const send = (done: Done<unknown>) => void answers.push(done);
const end = vi.fn();

function open(record: AppliedPayment = {}): Till {
  due.mockImplementation((_, done) => done(true, { Payable: 119, IsPayable: 1, ...record }));
  const till = new Till('R1', page);
  till.load();
  return till;
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  answers = [];
  isPaid.mockImplementation((_, done) => done(true, false));
  monitor.mockImplementation((_, done) => done(false));
});

test('a payment is sent once, and its result is shown once', () => {
  const till = open();
  till.pay(send, end);
  expect(till.isBusy).toBe(true);
  till.pay(send, end);
  expect(end.mock.calls).toEqual([[false]]);
  answers[0](true, null);
  till.follow(true);
  vi.runAllTimers();
  till.pay(send, end);
  expect(answers).toHaveLength(1);
  expect(page.showResult.mock.calls).toEqual([[false]]);
});

test('a second press while the first one still asks what is due sends nothing', () => {
  const till = open({ IsPayable: 0 });
  isPaid.mockImplementation((_, done) => void setTimeout(() => done(true, false), 900));
  for (const _ of [1, 2]) till.whileDue(() => till.pay(send, end), end);
  vi.runAllTimers();
  expect(answers).toHaveLength(1);
});

test('the screen is covered from the first question on: to close the sheet would not take the payment back', () => {
  const till = open({ IsPayable: 0 });
  isPaid.mockImplementation(() => {});
  till.pay(send, end);
  expect(cover).toHaveBeenCalledOnce();
  isPaid.mock.lastCall?.[1](false, UNHEARD_TEXT);
  expect(uncover).toHaveBeenCalledOnce();
  expect(till.isBusy).toBe(false);
  expect(answers).toHaveLength(0);
});

test('a refused payment can be tried again, for what is due by then', () => {
  const till = open();
  till.pay(send, end);
  open({ Payable: 110 });
  answers[0](false, '余额不足');
  expect(said).toHaveBeenCalledWith('请求支付失败！余额不足', 3);
  expect(till).toMatchObject({ isBusy: false, record: { Payable: 110 } });
  till.pay(send, end);
  expect(answers).toHaveLength(2);
});

test('of what is open only that closes which names a balance that has changed', () => {
  const till = open({ EnbBalance: 100 });
  const [password, receipt] = [vi.fn(), vi.fn()];
  till.keep(password, true);
  till.keep(receipt);
  open({ EnbBalance: 90 });
  till.renew();
  expect(password).toHaveBeenCalledOnce();
  expect(receipt).not.toHaveBeenCalled();
});

test('behind a lost reply the payment is looked for, and before it is sent again', () => {
  const till = open();
  till.pay(send, end);
  answers[0](false, UNHEARD_TEXT);
  expect(till.isBusy).toBe(true);
  vi.runAllTimers();
  expect(till.isBusy).toBe(false);
  isPaid.mockImplementation((_, done) => done(true, true));
  till.pay(send, end);
  expect(answers).toHaveLength(1);
  expect(page.showResult).toHaveBeenCalledOnce();
});

test('what a wallet has taken is not paid again while the server has not heard of it', () => {
  const till = open();
  const next = vi.fn();
  till.isInDoubt = true;
  till.follow(true);
  vi.runAllTimers();
  till.whileDue(next);
  till.pay(send, end);
  expect(next).not.toHaveBeenCalled();
  expect(answers).toHaveLength(0);
  expect(said).toHaveBeenCalledWith('已付款，正在等待到账，请勿重复支付', 2);
  isPaid.mockImplementation((_, done) => done(true, true));
  till.whileDue(next);
  expect(page.showResult).toHaveBeenCalledOnce();
});

test('what WeChat tells late of an earlier payment does not count for the next', () => {
  new Wallets(open()).heard({ type: 'PayReq.Resp', errCode: 0 });
  vi.runAllTimers();
  expect(monitor).not.toHaveBeenCalled();
});

test.each([
  [true, null, '支付成功'],
  [false, '余额不足', '请求支付失败！余额不足'],
  [false, UNHEARD_TEXT, UNHEARD_TEXT],
] as const)('who has left meanwhile reads how it went: %s %s', (ok, answer, text) => {
  const till = open();
  till.pay(send, end);
  till.leave('StoreMain');
  answers[0](...([ok, answer] as Parameters<Done<unknown>>));
  expect(said.mock.calls.map(([first]) => first)).toEqual([text]);
  expect(page.renewBeneath).toHaveBeenCalledOnce();
  expect(page.showResult).not.toHaveBeenCalled();
});

test('who collects what the customer has paid meanwhile books nothing, and is told', () => {
  const till = open({ IsPayable: 0 });
  isPaid.mockImplementation((_, done) => done(true, true));
  till.pay(send, end);
  expect(answers).toHaveLength(0);
  expect(asked).toHaveBeenCalledWith('该单据已付款');
  expect(page.showResult).not.toHaveBeenCalled();
});

test('who collects for several orders, one of which has been paid meanwhile, reads that nothing was booked', () => {
  const till = open({ IsPayable: 0 });
  due.mockImplementation((_, done) => done(false, '订单已支付或已作废'));
  till.pay(send, end);
  expect(answers).toHaveLength(0);
  expect(till.fault).toBe('本次收款未入账：订单已支付或已作废');
});

test('what was collected behind a lost reply is a success, not somebody else’s payment', () => {
  const till = open({ IsPayable: 0 });
  till.pay(send, end);
  answers[0](false, UNHEARD_TEXT);
  vi.runAllTimers();
  // Booked between the two questions.
  due.mockImplementation((_, done) => done(false, '订单已支付或已作废'));
  till.pay(send, end);
  expect(till.fault).toBe('订单已支付或已作废');
  isPaid.mockImplementation((_, done) => done(true, true));
  till.pay(send, end);
  expect(asked).not.toHaveBeenCalled();
  expect(page.showResult).toHaveBeenCalledOnce();
});
