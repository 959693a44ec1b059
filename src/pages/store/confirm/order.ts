import type { Answer } from '@/core/answer';
import { present } from '@/core/utils/clock';
import { formatDate } from '@/core/utils/dates';
import { addUp, toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { type CartContent, CartDiscount } from '@/models/cart/records';
import { OrderStatus } from '@/models/orders/orderStates';
import { piecesOf, rulesIn } from '@/services/cart/customerCart';
import type { NewestOrder, OrderOutcome, OrderParam, OrderTerms } from '@/services/orders/placing';
import { discountKinds, sentPoints } from './costs';
import { type Draft, mayDiscount } from './draft';

/** Why goods can't be brought on that day; today they can until the deadline, a time such as "16:00". */
export function deliveryDayFault(day: string, deadline: unknown, now = present()): string {
  const [today, time] = formatDate(now, 'yyyy-MM-dd HH:mm').split(' ');
  if (day > today || (day === today && deadline && time < String(deadline).padStart(5, '0'))) return '';
  return day === today ? '送货时间只能晚于今天' : '送货时间不能早于今天';
}

/** What is missing of where and how the goods go. */
export function placeFault(of: Draft): string {
  if (of.isFetched) return of.pickPoint.Id ? '' : '请选择自提点';
  if (of.site.IsNecessityAddress && !of.consignee.id) return '请选择收货地址';
  if (!of.isEnableLogisticsExp) return '';
  if (of.logistics?.length === 0) return '请联系管理员配置快递公司';
  return of.deliveryId ? '' : '请选择快递公司';
}

/** What comes free with the order, and how much of it: its amount does not tell when a gift has run out. */
export const giftsIn = (suppliers: Draft['suppliers']): string =>
  suppliers
    .flatMap((supplier) => supplier.Products ?? [])
    .flatMap((product) => product.ProGifts ?? [])
    .map(({ GoodsId, Quantity }) => `${GoodsId}x${Quantity}`)
    // Servers may list them otherwise each time.
    .sort()
    .join();

/** What both kinds of order say alike. */
export function orderTerms(of: Draft): OrderTerms {
  const isDelivery = !of.isFetched && of.isEnableLogisticsExp;
  return {
    IsDelivery: isDelivery ? 1 : 0,
    PickPointId: of.isFetched ? (of.pickPoint.Id ?? 0) : 0,
    ConsigneeId: of.consignee.id ?? 0,
    // Without an address the page shows a hint in the place of the name.
    Consignee: of.consignee.id ? of.consignee : {},
    DeliveryId: isDelivery ? of.deliveryId : 0,
    DeliveryTime: !of.isFetched && of.site.IsOpenDeliveryTime ? of.deliveryTime : '',
    InvoiceId: of.invoiceId,
    Invoice: of.invoice,
    BuyRemark: of.buyRemark,
    PayTypeId: of.payTypeId,
  };
}

/** What the order still lacks: the text and for how many seconds it shows. */
export function orderFault(of: Draft): [text: string, seconds: number] | null {
  const place = placeFault(of);
  if (place) return [place, 2];
  const kind = mayDiscount(of) ? discountKinds[of.discount_index].value : '';
  if (kind && !of.orderDiscountValue) {
    return [kind === 'Rebate' ? '请输入正确的打折率' : '请输入正确的减价金额', 2];
  }
  const { IsOpenDeliveryTime, DeliveryDeadLine } = of.site;
  const isDated = IsOpenDeliveryTime && !of.isFetched && of.deliveryTime;
  const late = isDated ? deliveryDayFault(of.deliveryTime, DeliveryDeadLine) : '';
  return late ? [late, late.includes('晚于') ? 3 : 2] : null;
}

export function orderParam(of: Draft): OrderParam {
  const kind = discountKinds[of.discount_index].value;
  return {
    ...of.fixedVariable,
    ...orderTerms(of),
    ...sentPoints(of),
    Taxes: of.taxes,
    DiscountAmount: of.discountAmount,
    Payables: of.payables,
    CouponIds: of.couponIds,
    CouponDiscount: of.couponDiscount,
    Suppliers: of.suppliers,
    DiscountType: kind,
    Rebate: (kind === 'Rebate' && of.orderDiscountValue) || 0,
    Minus: (kind === 'Mins' && of.orderDiscountValue) || 0,
  };
}

export interface PlacedOrder {
  /** What the server exchanges for the order's payment. */
  Data?: string;
  OddNumber?: string;
  /** The order as it stands, where it had to be looked for. */
  order?: NewestOrder;
}

/** Goods that are ordered, each with its count in base units; 0: it isn't known. */
type Wanted = [goodsId: number, count: number][];

/** What an order on its way is found by: it is newer than `last`, has these goods and goes to this address. */
export interface OrderTrace {
  last: number;
  goods: Wanted;
  /** Missing where the buyer fetches them. */
  to?: string;
  /** The number under which the server tells how the placement ended, and when it gave that. */
  ticket?: string;
  taken?: number;
}

/** The goods of a text of the cart, or of 立即购买: each as a function that reads its numbers. */
const goodsIn = (text: string) =>
  [...text.matchAll(/<goods>.*?<\/goods>/gis)].map(
    ([goods]) =>
      (name: string) =>
        Number(new RegExp(`<${name}>([^<]*)`, 'i').exec(goods)?.[1]) || 0,
  );

/** How many of a row, or sets of the package it belongs to. */
const countOf = (type: unknown, sets: unknown, row: Parameters<typeof piecesOf>[0]) =>
  num(type) === CartDiscount.Package ? num(sets) || 1 : piecesOf(row);

/** Whether the cart holds another number by now of what a text of it takes out; none where another phone has ordered it. */
export function isRecounted(text: string, cart: CartContent): boolean {
  const held = new Map(
    rulesIn(cart).flatMap(({ RuleType: type, Multiple, Products = [] }) =>
      Products.flatMap(({ Goods = [] }) => Goods).map((row) => [num(row.Id), countOf(type, Multiple, row)]),
    ),
  );
  return goodsIn(text).some((read) => {
    const count = countOf(read('DiscountType'), read('Multiple'), { AuxQty: read('AuxQty'), AuxRate: read('AuxRate') });
    return held.get(read('Id')) !== count;
  });
}

/** What such a text wants. */
export function wantedIn(text: string): Wanted {
  const wanted = new Map<number, number>();
  for (const read of goodsIn(text)) {
    const [id, isPacked] = [read('GoodsId'), read('DiscountType') === CartDiscount.Package];
    const count = isPacked ? 0 : read('Quantity') || read('AuxQty') * read('AuxRate');
    const before = wanted.get(id);
    wanted.set(id, count && before !== 0 ? toFloat(count + (before ?? 0), 6) : 0);
  }
  return [...wanted];
}

/**
 * The order of these goods among new ones, of which a colleague may have placed some, also the same for another address.
 * One with goods of several suppliers comes as several. A cancelled one is found only where no other is left.
 */
export function placedOf(orders: readonly NewestOrder[], wanted: Wanted, to = ''): NewestOrder | undefined {
  const isOf = ({ Children = [], Address }: NewestOrder) =>
    (!to || to.endsWith(Address ?? '')) &&
    wanted.some(([id, count]) => {
      const counts = Children.filter(({ GoodsId }) => GoodsId === id).map(({ Quantity }) => toFloat(Quantity, 6));
      // Bought at two prices it stands there twice, and a gift may stand beside it.
      const isSame = [...counts, addUp(counts, (one) => one)].includes(count) || counts.includes(0);
      return counts.length > 0 && (!count || isSame);
    });
  const mine = orders.filter(isOf);
  const ids = mine.flatMap(({ Children = [] }) => Children.map(({ GoodsId }) => GoodsId));
  if (!wanted.every(([id]) => ids.includes(id))) return undefined;
  return mine.find(({ Status }) => Status !== OrderStatus.voided) ?? mine[0];
}

/** Whether an order has been paid. One that cost nothing counts as paid from the start. */
export const isPaid = ({ PayStatus, Payables }: NewestOrder): boolean => PayStatus === 1 && Payables > 0;

/** How the placement ended: the order, the text of a refusal, or nothing as long as it is under way. */
export function readOutcome(outcome?: OrderOutcome): Answer<PlacedOrder> | null {
  if (Number(outcome?.IsBack) !== 1) return null;
  const content = outcome?.Content;
  const refused = (reason = ''): Answer<PlacedOrder> => [false, `订单提交失败！${reason}`];
  if (Number(outcome?.Success) !== 1) return refused(typeof content === 'string' ? content : content?.Error);
  if (!content || typeof content === 'string') return refused('请稍后再试！');
  return Number(content.Result) === 1 ? [true, content] : refused(content.Error);
}
