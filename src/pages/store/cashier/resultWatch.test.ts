import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { user } from '@/core/context/account';
import { PaymentService } from '@/services/payment/payment';
import { ResultWatch } from './resultWatch';

const openSheet = vi.hoisted(() => vi.fn((_sheet: { buttons: { press: () => void }[] }) => () => {}));
vi.mock('@/kit/overlays/Sheet', () => ({ openSheet }));
vi.mock('@/kit/overlays/waiting', () => ({ showWaiting: () => () => {} }));

const paid = vi.fn();
const ask = vi.spyOn(PaymentService, 'monitorPay');
let watch: ResultWatch;

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  user.fkId = 101;
  ask.mockImplementation((_token, done) => done(false));
  const others = { waitingText: () => '', changed: () => {}, leave: () => {} };
  watch = new ResultWatch({ recordToken: 'R1', paid, ...others });
});
afterEach(() => void vi.useRealTimers());

test('seven questions are asked, then the user; waiting longer asks as many again', () => {
  watch.onMonitorPay();
  vi.advanceTimersByTime(13_999);
  expect([ask.mock.calls.length, openSheet.mock.calls.length]).toEqual([6, 0]);
  vi.advanceTimersByTime(60_000);
  expect([ask.mock.calls.length, openSheet.mock.calls.length]).toEqual([7, 1]);

  openSheet.mock.calls[0][0].buttons[1].press();
  vi.advanceTimersByTime(12_000);
  ask.mockImplementation((_token, done) => done(true));
  vi.advanceTimersByTime(2000);
  expect(ask).toHaveBeenCalledTimes(14);
  expect(paid).toHaveBeenCalledOnce();
});

test('an answer that arrives after the series has been stopped starts nothing', () => {
  let answer = (_isPaid: boolean) => {};
  ask.mockImplementation((_token, done) => {
    answer = done;
  });
  watch.onMonitorPay();
  vi.advanceTimersByTime(2000);
  watch.clearPayTaskTimer();
  for (const isPaid of [false, true]) answer(isPaid);
  vi.advanceTimersByTime(60_000);
  expect(ask).toHaveBeenCalledOnce();
  expect(paid).not.toHaveBeenCalled();
});

test('a series whose login ends goes on once its owner is back', () => {
  watch.onMonitorPay();
  vi.advanceTimersByTime(2000);
  for (const other of [0, 102]) {
    user.fkId = other;
    vi.advanceTimersByTime(60_000);
  }
  expect([ask.mock.calls.length, openSheet.mock.calls.length]).toEqual([1, 0]);
  user.fkId = 101;
  ask.mockImplementation((_token, done) => done(true));
  vi.advanceTimersByTime(2000);
  expect(paid).toHaveBeenCalledOnce();
});
