import { afterEach, expect, test, vi } from 'vitest';
import { hasNotch } from './device';
import { CallOnceInInterval } from './press';

afterEach(() => void vi.useRealTimers());

test('a second press counts once more than 650 ms have passed, whichever button it is', () => {
  vi.useFakeTimers({ now: 1e12 });
  const first = vi.fn();
  const second = vi.fn();
  const pressAt = (ms: number, action: () => void) => {
    vi.setSystemTime(1e12 + ms);
    CallOnceInInterval.onPress(action);
  };
  pressAt(0, first);
  pressAt(300, second);
  pressAt(650, first);
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([1, 0]);
  pressAt(651, second);
  expect(second).toHaveBeenCalledTimes(1);
  pressAt(-3_600_000, first);
  expect(first, 'after the clock was set back').toHaveBeenCalledTimes(2);
});

test.each([
  ['ios', 375, 812, true],
  ['ios', 896, 414, true],
  ['ios', 393, 852, true],
  ['ios', 375, 667, false],
  ['ios', 768, 1024, false],
  ['android', 375, 812, false],
])('%s at %s x %s has a notch: %s', (os, width, height, notch) => expect(hasNotch(os, width, height)).toBe(notch));
