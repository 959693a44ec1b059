import type { Account } from '../account/seed.ts';
import { type Call, refuse } from '../call.ts';
import { SITE } from '../site/site.ts';
import type { Order } from './order.ts';

export const decode = (base64: string): string => Buffer.from(base64, 'base64').toString();

export const byId = (call: Call, id = call.number('OrderId')): Order =>
  call.state.orders.find((one) => one.Id === id) ?? refuse('订单不存在');

export const byNumber = (call: Call, number: string): Order =>
  call.state.orders.find((one) => one.OddNumber === number && one.Status !== -2) ??
  refuse('您没有权限查看此订单信息！');

/** The order that a call names; a store that says who it is sees its own only. */
export function own(call: Call, order: Order, store: string): Order {
  const account = call.account;
  const flag = account?.flag ?? call.number('FKFlag', call.number('FromFKFlag', 1));
  const id = flag === 1 && (account?.partyId ?? call.number(store));
  // Some calls of staff name nobody but the wholesaler.
  return id && id !== order.StoreId && id !== SITE.ProprietorId ? refuse('您没有权限查看此订单信息！') : order;
}

/** For what only the supplier's people may do. */
export const staffOf = (call: Call): Account => (call.caller.flag === 1 ? refuse('您没有权限进行此操作') : call.caller);
