import type { Product } from '../goods/seed.ts';
import { dispatch, type Invoice, type Order, orderItem } from './order.ts';

const pictures = (...names: string[]) => names.map((name) => `/images/${name}.png`).join(',');

/** Shipped in two parcels, with a gift and all that a buyer can send along. */
function rich(order: Order, products: Product[], invoice: Invoice | null): void {
  const [first, ...others] = order.Children;
  const product = products[4];
  if (!first || !product?.Goods[0]) return;
  const gift = orderItem(order.Id * 10 + 9, order.Id, product, product.Goods[0], 1);
  Object.assign(gift, { Price: 0, AuxPrice: 0, IsGift: 1, GiftTypeText: '赠品', SippingQuantity: gift.Quantity });
  const parcel = (items: typeof others) =>
    dispatch(
      order,
      items.map((one) => ({ OrderItemId: one.Id, Quantity: one.SippingQuantity })),
      order.Dispatchs[0]?.DeliveryTime ?? '',
    );
  const second = parcel([...others, gift]);
  order.Children.push(gift);
  order.Dispatchs = [
    { ...parcel([first]), Voucher: pictures('slip', 'depot') },
    { ...second, Id: second.Id + 1, OddNumber: `FH${order.Id}2`, LogisticsName: '百川配送', LogisticsOdd: '' },
  ];
  order.Invoice = invoice;
  order.attachmentTable = [{ Url: pictures('licence') }, { Url: pictures('shelf-drinks') }];
  order.CustomizeFields = [
    { Id: 1, FieldName: '门店收货时段', FieldType: 'select', ChooseValue: '上午' },
    { Id: 2, FieldName: '采购单号', FieldType: 'text', ChooseValue: 'CG2026-0117' },
    { Id: 3, FieldName: '卸货位置', FieldType: 'image', ChooseValue: pictures('shop-1') },
  ];
}

/** What only some orders have, so that every part of an order's page has something to show. */
export function addDetails(orders: Order[], products: Product[], invoices: Map<number, Invoice>): Order[] {
  for (const order of orders) {
    const { Status, PayTypeId, PayStatus, StoreId } = order;
    if (Status === 6 && PayTypeId === 2) rich(order, products, invoices.get(StoreId) ?? null);
    if (Status === 5 && PayTypeId === 1) {
      const point = { PointId: 1, PointName: '良渚总仓自提点', PointAddress: '浙江省杭州市余杭区良渚物流园6号库' };
      Object.assign(order, point, { IsDelivery: 0, DeliveryId: 0, DeliveryName1: '' });
    }
    if (Status === 1 && PayStatus === 3) order.OrderType = '团购订单';
    if (Status === 7 && PayTypeId === 3) {
      const kept = { Credentials: pictures('slip'), SignPicture: pictures('slip-signed') };
      Object.assign(order, kept, { OrderType: '预售订单' });
    }
  }
  return orders;
}
