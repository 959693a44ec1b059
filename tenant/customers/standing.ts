import type { Call } from '../call.ts';
import { daysSince } from '../dates.ts';
import { groupBy, isOwed, owedOf, salesOf, soldOf, sumOf } from '../ledger.ts';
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
  /** What is owed. */
  NoPayAmount: number;
  NoPayCount: number;
  OrderCount: number;
  /** Misspelt in the app's protocol. */
  OrderTotalAmout: number;
  DeliveryCount: number;
  lastOrder: string;
  lastVisit: string;
}

/** How every store stands with the wholesaler; orders and visits come newest first. */
export function standings(of: { state: State }): (storeId: number) => Standing {
  const orders = groupBy(salesOf(of.state, 0), (one) => one.StoreId);
  const seen = groupBy(visits(of), (one) => one.StoreId);
  return (storeId) => {
    const own = orders.get(storeId) ?? [];
    return {
      NoPayAmount: sumOf(own, owedOf),
      NoPayCount: own.filter(isOwed).length,
      OrderCount: own.length,
      OrderTotalAmout: sumOf(own, soldOf),
      DeliveryCount: own.filter((one) => [6, 10].includes(one.Status)).length,
      lastOrder: own[0]?.AddTime ?? '',
      lastVisit: seen.get(storeId)?.[0]?.AddTime ?? '',
    };
  };
}

/** Whether a customer's next visit is overdue by its care class, or none was ever paid. */
export const followUpOf = (store: Store, { lastVisit }: Standing): 'never' | 'over' | '' => {
  const every = CARE.find((one) => one.Id === store.TagId)?.VisitFrequency ?? 30;
  return !lastVisit ? 'never' : daysSince(lastVisit) > every ? 'over' : '';
};
