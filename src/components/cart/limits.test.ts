import { expect, it, vi } from 'vitest';
import { setFeedback } from '@/core/feedback';
import { correctCounts } from './limits';

it.each([
  { what: 'more than there is', count: 20, limits: { stock: 12 }, corrected: [12] },
  {
    what: 'the five bottles that are left of a case',
    count: 5 / 12,
    limits: { stock: 5, translated: 12 },
    corrected: [],
  },
  {
    what: 'the thirteen bottles that have to be bought, in cases',
    count: 13 / 12,
    limits: { stock: 20, buyLowerLimit: 13, translated: 12 },
    corrected: [],
  },
])('corrects $what only where another count can be ordered', ({ count, limits, corrected }) => {
  setFeedback({ message: vi.fn() } as never);
  const setCount = vi.fn();
  const isCorrected = correctCounts([{ name: '啤酒', count, unit: '箱', limits, setCount }], 0);
  expect([isCorrected, setCount.mock.calls.flat()]).toEqual([corrected.length > 0, corrected]);
});
