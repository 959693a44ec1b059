import { toFloat } from '@/core/utils/numbers';
import { toXml } from '@/core/utils/xml';
import { type DetailOrder, readOrder } from '@/models/orders/detailOrder';
import { isUnpaid, OrderStatus, paysLater } from '@/models/orders/orderStates';
import { FeeService, type FreightQuery } from '@/services/cart/fee';

/** Whether the server keeps an order only for a while unless it is paid. */
export const isHeldForPayment = ({ Status, PayStatus, PayTypeId }: DetailOrder): boolean =>
  isUnpaid(PayStatus) && !paysLater(PayTypeId) && ![OrderStatus.saved, OrderStatus.voided].includes(Status);

export const freightQuery = (order: DetailOrder, AddressId: number, FreightMode: number): FreightQuery => ({
  Weight: order.Weight,
  TotalAmount: order.ProductAmount - order.CouponDiscount - order.OrderDiscount,
  AddressId,
  FreightMode,
  FreeFreight: order.FreeFreight,
  SupplierId: order.FKId,
});

const dueOf = ({ ProductAmount, Taxes, OrderDiscount, CouponDiscount }: DetailOrder, Freight: number) =>
  FeeService.calPayables({ ProductAmount, Freight, Taxes, OrderDiscountAmount: OrderDiscount, CouponDiscount });

/** What an order costs with another freight. What points have taken off stays off. */
export function calPayablesAmount(order: DetailOrder, Freight: number): Pick<DetailOrder, 'Freight' | 'Payables'> {
  const byPoints = order.DeductionIntegral > 0 ? dueOf(order, order.Freight) - order.Payables : 0;
  return { Freight, Payables: toFloat(dueOf(order, Freight) - byPoints, 6) };
}

export const remarksXml = (lines: DetailOrder['data']): string =>
  toXml({
    GoodsRemarks: { GoodsRemark: lines.map(({ goodsId, buyRemark }) => ({ GoodsId: goodsId, BuyRemark: buyRemark })) },
  });

/** Whether remarks on its goods have been written since the order was read. */
export const hasOwnRemarks = ({ data, DataSource }: DetailOrder): boolean =>
  remarksXml(data) !== remarksXml(readOrder(DataSource).data);
