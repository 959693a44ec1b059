import { expect, test } from 'vitest';
import { withdrawable } from './amounts';

test('what can be withdrawn is never more than was earned, and not a cent less', () => {
  const left = (WithdrawableAmount: number, DistributionCommissionMode = 'cash') =>
    withdrawable({ WithdrawableAmount, DistributionCommissionMode });
  expect([left(18.606), left(9808.98), left(1.1), left(12.7, 'integral'), withdrawable()]).toEqual([
    18.6, 9808.98, 1.1, 12, 0,
  ]);
});
