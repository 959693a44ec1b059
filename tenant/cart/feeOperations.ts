import type { Call, Operations } from '../call.ts';
import { freightOf, pointsWorth, shipsFree } from './quote.ts';

const store = (call: Call) => call.number('StoreId') || call.storeId;

export const operations: Operations = {
  /** `Flag` 1: none of the goods bears freight. */
  'order.freight.get': (call) =>
    call.number('Flag') === 1 ? 0 : freightOf(call.number('BuyerId') || store(call), call.number('TotalAmount')),
  'order.invoice.info': (call) => {
    const invoice = call.state.invoices.get(store(call));
    return invoice ? [invoice] : [];
  },
  'order.trade.deductionintegral': (call) => {
    const points = call.number('DeductionIntegral');
    if (points < 0) return { Result: 0, Error: '请输入正确的积分' };
    return { Result: 1, DeductionTotal: pointsWorth(points), Error: '' };
  },
  'store.storerelate.isinvice': () => true,
  'store.shop.b2borderfreefreight': (call) => (shipsFree(store(call)) ? 1 : 0),
};
