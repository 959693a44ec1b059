import type { Operations } from '../call.ts';

export const operations: Operations = {
  'order.cart.count': (call) => call.state.carts.filter((row) => row.StoreId === call.storeId).length,
};
