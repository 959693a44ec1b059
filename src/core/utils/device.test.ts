import { expect, test } from 'vitest';
import { hasNotch } from './device';

test.each([
  ['ios', 375, 812, true],
  ['ios', 896, 414, true],
  ['ios', 393, 852, true],
  ['ios', 375, 667, false],
  ['ios', 768, 1024, false],
  ['android', 375, 812, false],
])('%s at %s x %s has a notch: %s', (os, width, height, notch) => expect(hasNotch(os, width, height)).toBe(notch));
