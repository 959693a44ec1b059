import { getImageUrl, type ImageSource } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import type { ItemModel } from '@/models/goods/itemModel';
import { takesMoney } from '@/models/goods/prices';

/** Which goods the list shows, and what may be changed there. */
export enum OrderGoodsListMode {
  Detail = 0,
  Confirm = 1,
  Modify = 2,
  GroupConfirm = 3,
  GroupDetail = 4,
}

/** What an activity says of a goods. */
export interface Offer {
  name: string;
  detail: string;
}

interface UnitRecord {
  name?: string;
  translated?: number;
}

/** A goods of an order. Each change makes a new record. */
export interface OrderGoods {
  Id?: number;
  orderItemId?: number;
  goodsId?: number;
  productId?: number;
  sellerId?: number;
  discountType?: number;
  discountId?: number;
  isGift?: number;
  /** -1: taken out of the order. */
  status?: number;
  imageSource?: ImageSource;
  defaultPic?: string;
  productName?: string;
  specValue?: string;
  modelSpec?: string;
  manufacturer?: string;
  productionDate?: string;
  effectivePeriod?: string;
  giftTypeText?: string;
  /** "": the field has been emptied. */
  auxPrice?: number | '';
  /** The price before its first change. */
  auxPricePre?: number | '';
  auxQty?: number;
  auxRate?: number;
  auxUnit?: string;
  auxSalesIntegral?: number;
  auxDeductionIntegral?: number;
  auxiliaryUnits?: UnitRecord[];
  unit?: string;
  defaultUnit?: string;
  /** In base units, as the discount of one. */
  quantity?: number;
  quotaDiscount?: number;
  sippingQuantity?: number;
  stock?: number;
  buyRemark?: string;
  /** Where the goods decides whether a remark may be written. */
  mayRemark?: boolean;
  offers?: Offer[];
}

/** One goods keeps one remark, however often it is listed. */
export const writeRemark = (lines: readonly OrderGoods[], { goodsId }: OrderGoods, buyRemark: string): OrderGoods[] =>
  lines.map((line) => (line.goodsId === goodsId ? { ...line, buyRemark } : line));

// ---- an order that is being changed

/** A gift often stands beside paid goods of the same name. */
export const lineName = ({ isGift, productName = '' }: Pick<OrderGoods, 'isGift' | 'productName'>): string =>
  `${isGift === 1 ? '[赠品]' : ''}${productName}`;

export const isRemoved = (line: OrderGoods): boolean => line.status === -1;

export function amountsOf(line: OrderGoods): { money: number; discount: number; points: number } {
  const { auxQty = 0, auxRate = 1, quotaDiscount = 0, auxSalesIntegral = 0 } = line;
  const money = toFloat((Number(line.auxPrice) || 0) * auxQty, 2, 0, 'ceil');
  return {
    money,
    // Once a line is cheaper, or a gift, there may be less to take off than before.
    discount: Math.min(money, toFloat(quotaDiscount * auxRate * auxQty)),
    points: Math.max(0, auxSalesIntegral) * auxQty,
  };
}

export function calculateProductAmount(lines: readonly OrderGoods[]) {
  const sum = { totalMoney: 0, totalIntegral: 0, discountMoney: 0 };
  for (const line of lines) {
    if (isRemoved(line)) continue;
    const { money, discount, points } = amountsOf(line);
    sum.totalMoney = toFloat(sum.totalMoney + money);
    sum.totalIntegral = toFloat(sum.totalIntegral + points, 6);
    sum.discountMoney = toFloat(sum.discountMoney + discount);
  }
  return sum;
}

export const withPrice = <T extends OrderGoods>(line: T, price: number | null): T => ({
  ...line,
  auxPricePre: line.auxPricePre ?? line.auxPrice ?? 0,
  auxPrice: price ?? '',
});

export const withQuantity = <T extends OrderGoods>(line: T, auxQty: number, auxRate = line.auxRate || 1): T => ({
  ...line,
  auxQty,
  auxRate,
  quantity: toFloat(auxQty * auxRate, 6),
});

const unitsOf = ({ unit, auxUnit, auxRate = 1 }: ChosenGoods): UnitRecord[] => [
  { name: unit, translated: 1 },
  ...(auxRate && auxRate !== 1 ? [{ name: auxUnit, translated: auxRate }] : []),
];

/** Goods of a catalogue, whose own units don't count here: a line is sold in its base unit or in the one chosen. */
export type ChosenGoods = Omit<OrderGoods, 'auxiliaryUnits'> & Partial<Pick<ItemModel, 'saleMode' | 'isDeduction'>>;

/** Adds chosen goods; one that is listed already, or that the order still holds, comes back. */
export function addGoods(lines: readonly OrderGoods[], chosen: readonly ChosenGoods[]): OrderGoods[] {
  const all = [...lines];
  for (const model of chosen) {
    const at = all.findIndex(
      (line) => isKept(line) && line.goodsId === model.goodsId && (line.isGift ?? 0) === (model.isGift ?? 0),
    );
    const known = all[at];
    if (known) {
      // Whoever has ordered cans may want a box of them instead. What the order calls a unit stays its name.
      const units = [...unitsOf(model), ...(known.auxiliaryUnits ?? [])].map(
        (unit) => [unit.translated, unit] as const,
      );
      all[at] = { ...withQuantity(known, known.auxQty || 1), status: 1, auxiliaryUnits: [...new Map(units).values()] };
      continue;
    }
    // What costs points alone is not paid in money, too.
    const auxPrice = takesMoney(model) ? model.auxPrice : 0;
    const line = { ...model, auxPrice, Id: 0, orderItemId: 0, status: 1, auxiliaryUnits: unitsOf(model) };
    all.push(withQuantity({ ...line, imageSource: getImageUrl(model.defaultPic) }, 1));
  }
  return all;
}

/** A line that is taken out keeps its place, so that the others keep theirs. */
export const takenOut = <T extends OrderGoods>(line: T): T => ({ ...line, status: -1, auxQty: 0, quantity: 0 });

/** Of what was taken out the order hears only if it held it. */
export const isKept = (line: OrderGoods): boolean => !isRemoved(line) || !!line.orderItemId;

/** The goods, or the gifts, that were added here. */
export const addedIds = (lines: readonly OrderGoods[], gifts: boolean): number[] =>
  lines
    .filter((line) => isKept(line) && !line.orderItemId && (line.isGift === 1) === gifts)
    .flatMap((line) => (line.goodsId ? [line.goodsId] : []));
