import { isOffered, TIMED_DEPOT } from '@/components/orders/AgingRow';
import type { InvoiceState } from '@/components/orders/InvoiceForm';
import { NO_PLACE } from '@/components/places/PlaceRows';
import type { AreaNode } from '@/core/site/loaders';
import { addUp, toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { OrderStatus } from '@/models/orders/orderStates';
import { NO_INVOICE } from '@/services/cart/fee';
import type { DepotRow } from '@/services/orders/annex';
import type { NewestOrder } from '@/services/orders/placing';
import type { LocatedAddress } from '@/services/places/area';
import type {
  AgingProduct,
  DeliveryPlace,
  NamedClerk,
  SalesOrderLine,
  SalesOrderRequest,
} from '@/services/site/supplier';
import type { SupplierOrderProductLine } from './routes';
import { sumsOf } from './salesLines';

export const NOBODY: NamedClerk = { Id: -1, Name: '请选择' };
export const ON_DELIVERY = { Id: 1, TypeName: '货到付款' };

/** What belongs to the customer, and goes when another one is chosen. */
const own = {
  clerk: NOBODY,
  payTypes: [ON_DELIVERY],
  payTypeId: ON_DELIVERY.Id,
  mayInvoice: false,
  invoice: NO_INVOICE,
  invoiceType: 0,
  nowInvoiceRate: 0,
  invoiceState: undefined as Partial<InvoiceState> | undefined,
  lines: [] as SupplierOrderProductLine[],
  discount: 0 as number | null,
  isFree: false,
  collection: 0 as number | null,
  isPickup: false,
  consignee: '',
  mobile: '',
  place: NO_PLACE,
  /** The delivery time that was pressed. */
  promised: undefined as AgingProduct | undefined,
  predict: 0,
};

export const NEW_ORDER = {
  storeId: 0,
  storeName: '',
  remark: '',
  ...own,
  depot: undefined as DepotRow | undefined,
  /** The delivery times for the place, once they are known, and the chosen one. */
  times: undefined as AgingProduct[] | undefined,
  time: undefined as AgingProduct | undefined,
};

export type SalesForm = typeof NEW_ORDER;

export const forCustomer = (storeId: number, storeName: string): Partial<SalesForm> => ({
  ...own,
  lines: [],
  storeId,
  storeName,
});

/** The place with the codes of its region; what the list doesn't know has none. */
export function withCodes(tree: readonly AreaNode[], { province, city, area }: LocatedAddress): DeliveryPlace {
  const at = (nodes: readonly AreaNode[] = [], name: string) => nodes.find((node) => node.name === name);
  const ofProvince = at(tree, province);
  const ofCity = at(ofProvince?.children, city);
  return {
    province,
    city,
    area,
    provinceCode: ofProvince?.codeId,
    cityCode: ofCity?.codeId,
    areaCode: at(ofCity?.children, area)?.codeId,
  };
}

/** The delivery time that the user has chosen stays if it is offered for the new place, too. */
export function timeFor(times: readonly AgingProduct[], promised?: AgingProduct): AgingProduct | undefined {
  const offered = times.filter(isOffered);
  return offered.find((time) => promised && time.agingProduct === promised.agingProduct) ?? offered[0];
}

export const needsTime = ({ times, depot, isPickup, place }: SalesForm): boolean =>
  times?.length !== 0 && depot?.Name === TIMED_DEPOT && !isPickup && place.province !== '';

/** What the order still lacks. */
export function faultOf(form: SalesForm): string | undefined {
  const { province, city, area, address } = form.place;
  const checks: [isMissing: boolean, message: string][] = [
    [!form.storeId, '请选择客户'],
    [!form.depot, '请选择出库仓库'],
    [!form.lines.length, '请添加商品'],
    [!form.consignee.trim(), '请输入或选中收货人'],
    [!form.mobile.trim(), '请输入收货人联系电话'],
    [!province || !city || !area, '请选择收货地区'],
    [!address.trim(), '请输入收货详细地址'],
    [needsTime(form) && !form.times, '正在查询时效产品，请稍后再试'],
    [needsTime(form) && !form.time?.agingProduct, '请选择时效产品'],
  ];
  return checks.find(([isMissing]) => isMissing)?.[1];
}

export const formSums = ({ lines, nowInvoiceRate, discount }: SalesForm, priceDigits: number) =>
  sumsOf(lines, { taxRate: nowInvoiceRate, discount: discount ?? 0, priceDigits });

export const sentLines = (lines: readonly SupplierOrderProductLine[]): SalesOrderLine[] =>
  lines.map((line) => ({ ...line, auxPrice: Number(line.auxPrice) || 0 }));

export function toRequest(form: SalesForm, priceDigits: number): SalesOrderRequest {
  const { goods, taxes, payables } = formSums(form, priceDigits);
  const { province, city, area, address } = form.place;
  return {
    storeId: form.storeId,
    clerkId: form.clerk.Id,
    clerkName: form.clerk.Name,
    depotId: form.depot?.Id ?? 0,
    payTypeId: form.payTypeId,
    taxes,
    freight: 0,
    isFreight: form.isFree ? 1 : 0,
    totalAmount: goods,
    payables,
    discount: form.discount ?? 0,
    predictFreight: form.predict,
    collectionMoney: form.collection ?? 0,
    invoiceType: form.invoiceType as 0 | 1 | 2,
    invoice: form.invoice,
    moveMode: form.isPickup ? 'ZT' : 'DELIVERY',
    consignee: form.consignee.trim(),
    mobile: form.mobile.trim(),
    province,
    city,
    area,
    address,
    // Only if the form has asked for a delivery time.
    ...(needsTime(form) && {
      prescriptionCode: form.time?.agingProduct,
      prescriptionName: form.time?.agingProductName,
    }),
    remark: form.remark,
    goodslist: sentLines(form.lines),
  };
}

/** Recognises an order that is entered again. Without stock and predicted freight, which change by themselves. */
export const traceOf = ({ predictFreight: _, goodslist, ...typed }: SalesOrderRequest): string =>
  JSON.stringify([typed, goodslist.map((line) => [line.goodsId, line.quantity, line.auxPrice, line.giftTypeText])]);

/**
 * Whether an order has the goods, the quantities and the sum of this one, and has not been cancelled since. The site may
 * add gifts of its own.
 */
export function isOrdered({ goodslist, payables }: SalesOrderRequest, order: NewestOrder): boolean {
  const { Children = [] } = order;
  const isIn = ({ goodsId }: SalesOrderLine) => {
    const wanted = addUp(goodslist, (line) => (line.goodsId === goodsId ? line.quantity : 0));
    const found = addUp(Children, (line) => (line.GoodsId === goodsId ? num(line.Quantity) : 0));
    return toFloat(wanted, 6) === toFloat(found, 6);
  };
  if (order.Status === OrderStatus.voided) return false;
  // The site may round each line in another way than the form, where prices have three decimals.
  const apart = toFloat(Math.abs(num(order.Payables) - payables));
  return apart <= 0.02 * goodslist.length && goodslist.every(isIn);
}
