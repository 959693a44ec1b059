import { isUnpaid } from '../ledger.ts';
import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** 林溪便利店 owes three more orders, of 100, 200 and 300 yuan. */
  arrears: (state) => {
    const owed = state.orders.find((one) => one.StoreId === 101 && [6, 7, 10].includes(one.Status) && isUnpaid(one));
    for (const [at, Payables] of [100, 200, 300].entries()) {
      if (owed) state.orders.push({ ...owed, Id: 8800 + at, OddNumber: `20261101880${at}`, Payables });
    }
  },
};
