import { toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import type { RechargeReward } from '@/services/payment/payment';

export const isRate = (rule: RechargeReward): boolean => num(rule.RewardType) === 1;

const covers = (rule: RechargeReward, amount: number) =>
  num(rule.BaseAmount) <= amount && (amount <= num(rule.MaxAmount) || num(rule.MaxAmount) === 0);

/** What a typed amount earns: the fixed reward for exactly this amount, else the rate of its band; the last rule holds. */
export function rewardOf(amount: number, rules: readonly RechargeReward[]): number {
  const fixed = rules.findLast((rule) => !isRate(rule) && amount > 0 && num(rule.BaseAmount) === amount);
  if (fixed) return num(fixed.Rewards);
  const rate = rules.findLast((rule) => isRate(rule) && covers(rule, amount));
  return rate ? toFloat((amount * num(rate.Rewards)) / 100, 6) : 0;
}

export function rateText(rule: RechargeReward, at: number): string {
  const from = num(rule.BaseAmount);
  const band = num(rule.MaxAmount) > 0 ? `${from}-${num(rule.MaxAmount)}` : `≥${from}`;
  return `${at + 1}、充值 ${band} 元，按金额 ${num(rule.Rewards)}% 奖励。`;
}
