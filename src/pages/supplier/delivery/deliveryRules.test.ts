import { expect, it } from 'vitest';
import { type DeliveredLine, type DeliveredOrder, deliveryFault, quantityFault } from './deliveryRules';

const order = (Status: number, PayStatus: number): DeliveredOrder => ({ Id: 1, Status, PayStatus, PayTypeId: 1 });
const line = (more: Partial<DeliveredLine> = {}) =>
  ({ shippedQuantity: 10, actualQuantity: 10, deducted: 0, auxSalesIntegral: -1, ...more }) as DeliveredLine;

it.each([
  ['unpaid and shipped in part', order(10, 0), line(), 9, '不允许少送'],
  ['unpaid and shipped whole', order(6, 0), line(), 9, ''],
  ['unpaid, more than due', order(6, 0), line(), 11, ''],
  ['unpaid, more than due of a part', order(10, 0), line(), 11, '部分发货情况'],
  ['bought with points', order(6, 0), line({ auxSalesIntegral: 5 }), 11, '不允许多送'],
  ['paid in part by points', order(6, 0), line({ deducted: 5 }), 11, '不允许多送'],
  ['paid', order(6, 1), line(), 11, '已付款订单'],
  ['remitted', order(6, 2), line(), 11, '已付款订单'],
  ['paid, short', order(6, 1), line(), 0, ''],
  ['nothing due', order(10, 1), line({ shippedQuantity: 0 }), 99, ''],
])('%s', (_, of, goods, quantity, fault) => {
  if (fault) expect(quantityFault(of, goods, quantity)).toContain(fault);
  else expect(quantityFault(of, goods, quantity)).toBe('');
});

it('something has to be delivered', () => {
  expect(deliveryFault(order(6, 1), [])).toBe('暂无送货信息');
  expect(deliveryFault(order(6, 1), [line({ actualQuantity: 0 })])).toBe('请输入送货数量');
  expect(deliveryFault(order(6, 1), [line({ actualQuantity: 0 }), line()])).toBe('');
});
