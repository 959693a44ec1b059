import { expect, test } from 'vitest';
import { rateText, rewardOf } from './rewards';

const fixed = (BaseAmount: number, Rewards: number) => ({ RewardType: 0, BaseAmount, Rewards });
const rate = (BaseAmount: number, MaxAmount: number, Rewards: number) => ({
  RewardType: 1,
  BaseAmount,
  MaxAmount,
  Rewards,
});

test.each([
  ['the fixed reward before the rate', 100, [fixed(100, 10), rate(50, 500, 5)], 10],
  ['the rate of the band, its ends included', 500, [fixed(100, 10), rate(50, 500, 5)], 25],
  ['nothing beyond the band', 500.01, [rate(50, 500, 5)], 0],
  ['a band without an upper end', 80_000, [rate(50, 0, 5)], 4000],
  ['the later of two bands', 100, [rate(0, 0, 5), rate(100, 200, 3)], 3],
  ['nothing for nothing', 0, [fixed(0, 10), rate(50, 0, 5)], 0],
])('%s', (_, amount, rules, reward) => {
  expect(rewardOf(amount, rules)).toBe(reward);
});

test('a band is written as it holds', () => {
  expect(rateText(rate(50, 500, 5), 0)).toBe('1、充值 50-500 元，按金额 5% 奖励。');
  expect(rateText(rate(500, 0, 8), 1)).toBe('2、充值 ≥500 元，按金额 8% 奖励。');
});
