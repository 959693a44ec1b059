import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** The feed's second section holds 500 posts more. */
  longFeed: () => {},
};
