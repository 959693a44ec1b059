import { expect, test } from 'vitest';
import { isSince, timeToStamp } from './dates';

test.each([
  ['2026-12-24 10:00:35', true],
  ['2026-12-24T10:00:25', true],
  ['2026-12-24 10:00', true],
  ['2026-12-24 10:00:05', false],
  ['2026-12-24 09:59', false],
])('a record of %s is since half past: %s', (time, since) => {
  expect(isSince(time, timeToStamp('2026-12-24 10:00:30'))).toBe(since);
});
