import type { Scenarios } from '../scenarios.ts';

export const scenarios: Scenarios = {
  /** 林溪便利店 has ordered thirty times more, long ago. */
  manyOrders: (state) => {
    const done = state.orders.find((one) => one.StoreId === 101 && one.Status === 7);
    for (let Id = 8000; done && Id > 7970; Id -= 1) {
      state.orders.push({ ...done, Id, OddNumber: `20250618${Id}`, AddTime: '2025-06-18 09:12:00', IsComment: 1 });
    }
  },
  /** 林溪便利店 has sixty finished orders that wait for a comment. */
  manyUncommented: (state) => {
    const done = state.orders.find((one) => one.StoreId === 101 && one.Status === 7);
    for (let Id = 8000; done && Id > 7940; Id -= 1) {
      state.orders.push({ ...done, Id, OddNumber: `20250618${Id}`, AddTime: '2025-06-18 09:12:00', IsComment: 0 });
    }
  },
  /** Orders are placed some time after they have been taken: once their outcome is told, or by the office. */
  slowOrders: () => {},
};
