import { toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { amountText } from '@/models/goods/prices';
import type { DistributorFigures } from '@/services/distribution/distribution';

/** Commissions are paid in points or in money. */
export const amountIn = (inPoints: boolean, amount: unknown): string =>
  inPoints ? `${toFloat(amount, 0)}积分` : amountText(num(amount));

interface Earned {
  /** 2: points. */
  DistributionCommissionMode?: number;
  DistributionCommission?: number;
}

/** The commission of one order or line; of points only whole ones count. */
export const earnedText = ({ DistributionCommissionMode, DistributionCommission }: Earned): string =>
  amountIn(
    num(DistributionCommissionMode) === 2,
    num(DistributionCommissionMode) === 2 ? Math.trunc(num(DistributionCommission)) : DistributionCommission,
  );

export const isInPoints = (figures?: DistributorFigures): boolean =>
  ['integral', '1'].includes(String(figures?.DistributionCommissionMode));

/** Only whole points and whole cents can be withdrawn. */
export const withdrawable = (figures?: DistributorFigures): number =>
  toFloat(figures?.WithdrawableAmount, isInPoints(figures) ? 0 : 2, 0, 'floor');
