import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** Who brings customers earns points instead of money. */
  pointsCommission: () => {},
  /** Stores apply before they may bring others. */
  distributionByRequest: () => {},
};
