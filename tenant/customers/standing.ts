import type { Call } from '../call.ts';
import { daysSince } from '../dates.ts';
import { cents } from '../money.ts';
import { dueOf, isOwed, toPay } from '../orders/orderBook.ts';
import type { State } from '../state.ts';
import { CARE, type Store } from './seed.ts';
import { visits } from './visits.ts';

/**
 * Whose customers, visits and orders a call is about: a sales clerk's own, for others those of the clerk that it names,
 * or (0) everybody's.
 */
export function clerkOf(call: Call, asked = call.number('ClerkId')): number {
  const { managerId, partyId, manager } = call.caller;
  if (manager.DutyType === 1) return managerId;
  // Staff who name nobody send the supplier's number.
  return asked === partyId ? 0 : asked;
}

export const customersOf = (state: State, clerkId: number): Store[] =>
  state.stores.filter((store) => !clerkId || store.ClerkId === clerkId);

export interface Standing {
  /** Everything that is owed. */
  NoPayAmount: number;
  NoPayCount: number;
  /** What staff can collect now. */
  ToPayAmount: number;
  ToPayCount: number;
  OrderCount: number;
  /** Misspelt in the app's protocol. */
  OrderTotalAmout: number;
  DeliveryCount: number;
  lastOrder: string;
  lastVisit: string;
}

/** How every store stands with the wholesaler, counted from its orders and visits. */
export function standings(of: { state: State }): (storeId: number) => Standing {
  const all = new Map<number, Standing>();
  const one = (id: number) => {
    const none = {
      NoPayAmount: 0,
      NoPayCount: 0,
      ToPayAmount: 0,
      ToPayCount: 0,
      OrderCount: 0,
      OrderTotalAmout: 0,
      DeliveryCount: 0,
    };
    const known = all.get(id) ?? { ...none, lastOrder: '', lastVisit: '' };
    all.set(id, known);
    return known;
  };
  for (const order of of.state.orders) {
    if ([-2, 0, 8].includes(order.Status)) continue;
    const store = one(order.StoreId);
    store.OrderCount += 1;
    store.OrderTotalAmout = cents(store.OrderTotalAmout + order.Payables);
    if (isOwed(order)) {
      store.NoPayCount += 1;
      store.NoPayAmount = cents(store.NoPayAmount + dueOf(order));
    }
    if (toPay(order)) {
      store.ToPayCount += 1;
      store.ToPayAmount = cents(store.ToPayAmount + dueOf(order));
    }
    if ([6, 10].includes(order.Status)) store.DeliveryCount += 1;
    if (order.AddTime > store.lastOrder) store.lastOrder = order.AddTime;
  }
  for (const visit of visits(of)) {
    const store = one(visit.StoreId);
    if (visit.AddTime > store.lastVisit) store.lastVisit = visit.AddTime;
  }
  return one;
}

/** Whether a customer's next visit is overdue by its care class, or none was ever paid. */
export const followUpOf = (store: Store, { lastVisit }: Standing): 'never' | 'over' | '' => {
  const every = CARE.find((one) => one.Id === store.TagId)?.VisitFrequency ?? 30;
  return !lastVisit ? 'never' : daysSince(lastVisit) > every ? 'over' : '';
};
