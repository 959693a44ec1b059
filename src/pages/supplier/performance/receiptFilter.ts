import { NOT_NARROWED } from './FilterPage';
import type { AchievementReturnFilterValue } from './routes';

export const RANGES = [
  { dateType: 1, name: '本周' },
  { dateType: 2, name: '本月' },
  { dateType: 3, name: '本季' },
  { dateType: 4, name: '本年' },
];

/** This month's receipts. */
export const NO_RECEIPT_FILTER: AchievementReturnFilterValue = { ...NOT_NARROWED, paymentId: 0, dateType: 2 };
