import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** 林溪便利店 owes four orders: 641.30, and three of 100, 200 and 300 yuan. */
  arrears: (state) => {
    const owed = state.orders.find((one) => one.StoreId === 101 && one.OddNumber === '202612049050');
    for (const [at, Payables] of [100, 200, 300].entries()) {
      if (owed) state.orders.push({ ...owed, Id: 8800 + at, OddNumber: `20261101880${at}`, Payables });
    }
  },
};
