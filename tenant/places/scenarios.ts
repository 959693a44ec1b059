import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** No store has told where it wants its goods. */
  noAddress: (state) => state.addresses.splice(0),
};
