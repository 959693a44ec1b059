import { toFloat } from '@/core/utils/numbers';
import { exact, type FreightQuery } from '@/services/cart/fee';
import type { ConfirmSupplier } from '@/services/orders/placing';

/** The whole-order discounts that staff may grant, with what the entered text must look like. */
export const discountKinds = [
  { name: '不优惠', value: '' },
  { name: '整单打折', value: 'Rebate' },
  { name: '整单减价', value: 'Mins' },
] as const;

/** What an order costs, and all that its cost depends on. */
export interface Costs {
  /** Goods, the promotions' discount and the applied coupon. */
  productAmount: number;
  discountAmount: number;
  couponIds: number;
  couponDiscount: number;
  /** The buyer has picked the coupon himself, or taken it off. */
  isCouponChosen?: boolean;
  /** Points: whether they are used, how many, and the money that the server gives for them. */
  useGrade: boolean;
  useIntegral: number | '';
  deductionTotal: number;
  maxUseIntegral: number;
  /** Money for a point. */
  deductRate: number;
  /** The whole-order discount: its kind, the entered text and the money. */
  discount_index: number;
  orderDiscountValue: number | null;
  orderDiscountAmount: number;
  /** Points come before the whole-order discount, else after it. */
  isGoodsTrading: boolean;
  /** The buyer fetches the goods at a point: nobody brings them. */
  isFetched: boolean;
  /** 1: freight is charged to this buyer. */
  freightMode: number;
  isEnableLogisticsExp: boolean;
  deliveryId: number;
  consignee: { id?: number };
  buyerId: number;
  suppliers: ConfirmSupplier[];
  freight: number;
  /** In percent. */
  nowInvoiceRate: number;
  taxes: number;
  payables: number;
}

/** Takes the noise of binary fractions away: before amounts are compared, cut or shown. */
export const clean = (amount: unknown): number => toFloat(amount, 6);

export const pointsMoney = (of: Costs) => (of.useGrade ? of.deductionTotal : 0);
const reductions = (of: Costs) => of.couponDiscount + of.orderDiscountAmount + pointsMoney(of);

/** What the goods cost before the buyer's own reductions. */
export const goodsDue = (of: Costs) => of.productAmount - of.discountAmount;

/** What each reduction may take at most. */
export const pointsBase = (of: Costs): number =>
  clean(goodsDue(of) - of.couponDiscount - (of.isGoodsTrading ? 0 : of.orderDiscountAmount));
export const discountBase = (of: Costs): number =>
  clean(goodsDue(of) - of.couponDiscount - (of.isGoodsTrading ? pointsMoney(of) : 0));
export const couponBase = (of: Costs): number => clean(goodsDue(of) - of.orderDiscountAmount - pointsMoney(of));

/** How many of the wanted points the order takes. */
export function allowedPoints(of: Costs, wanted: number): number {
  const byMoney = of.deductRate > 0 ? clean(pointsBase(of) / of.deductRate) : Number.POSITIVE_INFINITY;
  return Math.max(0, Math.floor(Math.min(wanted, clean(of.maxUseIntegral), byMoney)));
}

/** The money that the entered discount takes off, and what was entered, cut to what there is to take. */
export function orderDiscount(kind: number, entered: number | null, base: number) {
  const most = Math.max(0, base);
  if (!entered) return { amount: 0, entered };
  if (discountKinds[kind]?.value === 'Rebate') return { amount: exact(most * (1 - entered)), entered };
  return { amount: Math.min(entered, most), entered: Math.min(entered, most) };
}

/** What every question for freight tells about the way of the goods. */
export const freightWay = ({ consignee, deliveryId, freightMode, buyerId }: Costs) => ({
  AddressId: consignee.id,
  DeliveryId: deliveryId,
  FreightMode: freightMode,
  BuyerId: buyerId,
});

/** What is asked of the server for the freight of each supplier's share. */
export function freightQueries(of: Costs): FreightQuery[] {
  return of.suppliers.map(({ SupplierId, SettleType, FreeFreight, Products = [] }) => {
    const charged = Products.flatMap((product) => product.Goods ?? []).filter(
      (goods) => Number(goods.IsGift) !== 1 && Number(goods.FreeFreight) !== 1,
    );
    const sum = (part: (goods: (typeof charged)[number]) => number) =>
      exact(charged.reduce((total, goods) => total + part(goods), 0));
    return {
      ...freightWay(of),
      SupplierId,
      SettleType,
      FreeFreight,
      Quantity: sum((goods) => Number(goods.Quantity) || 0),
      Weight: sum((goods) => toFloat((Number(goods.Weight) || 0) * (Number(goods.Quantity) || 0))),
      TotalAmount: goodsDue(of) - reductions(of),
      FreightAmount: sum((goods) => Number(goods.Amount) || 0) - reductions(of),
      Flag: charged.length ? 0 : 1,
    };
  });
}

/** Points go with an order only together with the money that was answered for them. */
export const sentPoints = (of: Costs): { UseIntegral: number; DeductionTotal: number } =>
  of.useGrade && of.deductionTotal > 0 && Number(of.useIntegral) > 0
    ? { UseIntegral: Number(of.useIntegral), DeductionTotal: of.deductionTotal }
    : { UseIntegral: 0, DeductionTotal: 0 };
