import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { awaited } from './awaited';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('a step waits for the last answer, and for all together no longer than four seconds', async () => {
  const news = awaited();
  const steps: string[] = [];
  const ends: (() => void)[] = [];
  const ask = () => news.ask((end) => void ends.push(end));
  ask();
  news.after(() => steps.push('late'));
  await vi.advanceTimersByTimeAsync(3000);
  ask();
  ends[0]();
  await vi.advanceTimersByTimeAsync(900);
  expect(steps).toEqual([]);
  await vi.advanceTimersByTimeAsync(100);
  expect(steps).toEqual(['late']);
  news.after(() => steps.push('answered'));
  ends[1]();
  await vi.advanceTimersByTimeAsync(0);
  expect(steps).toEqual(['late', 'answered']);
});
