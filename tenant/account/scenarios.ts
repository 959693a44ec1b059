import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** The supplier has turned down what the new store wrote about itself. */
  rejectedProfile: () => {},
  /** Stores prove their phone at every login. */
  smsLogin: () => {},
  /** Who pays from a balance types a code from a text message too. */
  phoneVerify: () => {},
};
