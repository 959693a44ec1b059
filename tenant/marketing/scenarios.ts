import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** An advert and a gift package greet stores at home. */
  greeting: () => {},
};
