import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** A picture covers the app's start. */
  startPicture: () => {},
  /** The app serves many sites, which share one login server; invitation codes lead to them. */
  platform: () => {},
  /** The mall has not been set up: there are no goods. */
  emptyMall: (state) => state.products.splice(0),
};
