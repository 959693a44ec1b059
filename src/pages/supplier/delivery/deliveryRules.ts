import type { ItemModel } from '@/models/goods/itemModel';
import { OrderStatus } from '@/models/orders/orderStates';

/** `PayStatus` 0: unpaid. */
export interface DeliveredOrder {
  Id: number;
  Status: number;
  PayStatus: number;
  PayTypeId: number;
}

export interface DeliveredLine extends ItemModel {
  /** In base units: what is due now, and what the customer gets. */
  shippedQuantity: number;
  actualQuantity: number;
  /** The points that pay a part of the line. */
  deducted: number;
}

/** What has not been paid and not been shipped whole can't be delivered short. */
export const isLocked = ({ Status, PayStatus }: DeliveredOrder, { shippedQuantity }: DeliveredLine): boolean =>
  PayStatus === 0 && Status !== OrderStatus.shipped && shippedQuantity > 0;

/** A vendor delivers the goods itself. */
export const isVendors = ({ vendorId = 0, sendType }: DeliveredLine): boolean => vendorId > 0 && sendType === 1;

/** Why a line can't be delivered in this quantity; empty when it can. */
export function quantityFault(order: DeliveredOrder, line: DeliveredLine, quantity: number): string {
  const { shippedQuantity: due, auxSalesIntegral, deducted } = line;
  if (!(due > 0)) return '';
  if (isLocked(order, line) && quantity < due) return '部分发货且未付款情况，不允许少送！';
  if (quantity <= due) return '';
  // Lines of orders don't tell how goods are sold, only the points of a unit.
  if (auxSalesIntegral > 0 || deducted > 0) return '有积分抵扣或者购买的商品，不允许多送！';
  if (order.PayStatus !== 0) return '已付款订单当前实际送货数不能大于当前应送货数量！';
  return order.Status === OrderStatus.partlyShipped ? '部分发货情况当前实际送货数不能大于当前应送货数量！' : '';
}

/** Why the delivery can't be confirmed as it stands. */
export function deliveryFault(order: DeliveredOrder, lines: readonly DeliveredLine[]): string {
  if (!lines.length) return '暂无送货信息';
  if (!lines.some((line) => line.actualQuantity > 0)) return '请输入送货数量';
  for (const line of lines) {
    const fault = quantityFault(order, line, line.actualQuantity);
    if (fault) return fault;
  }
  return '';
}
