import type { Operations } from '../call.ts';
import { clerkOf, customersOf, followUpOf, standings } from '../customers/standing.ts';
import { isOwed, owedOf, salesOf, soldOf, sumOf } from '../ledger.ts';
import { isIn, spanAround } from '../periods.ts';
import { returns } from '../returns/returns.ts';

export const operations: Operations = {
  /** What the homes of staff show: the whole house, or a clerk's own customers. */
  'supplier.statistics.info': (call) => {
    const clerkId = clerkOf(call, 0);
    const stores = customersOf(call.state, clerkId).filter((one) => one.Passed === 1);
    const ids = new Set(stores.map((one) => one.Id));
    const orders = salesOf(call.state, clerkId);
    const today = salesOf(call.state, clerkId, spanAround('day'));
    const toDeliver = orders.filter((one) => [6, 10].includes(one.Status));
    const standing = standings(call);
    const waiting = stores.map((one) => followUpOf(one, standing(one.Id)));
    return [
      {
        WaitRetreatCount: returns(call).filter((one) => ids.has(one.StoreId) && one.Status === 0).length,
        TodayOrderAmount: sumOf(today, soldOf),
        TodayUserCount: new Set(today.map((one) => one.StoreId)).size,
        NoPayAmount: sumOf(orders, owedOf),
        NoPayCount: orders.filter(isOwed).length,
        MonthStoreCount: stores.filter((one) => isIn(spanAround('month'), one.AddTime)).length,
        SendUserCount: new Set(toDeliver.map((one) => one.StoreId)).size,
        SendOrderCount: toDeliver.length,
        OverVisitFrequencyCount: waiting.filter((one) => one === 'over').length,
        NeverVisitedCount: waiting.filter((one) => one === 'never').length,
      },
    ];
  },
};
