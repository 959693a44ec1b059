import { toFloat } from '@/core/utils/numbers';
import { ids, num, text } from '@/core/utils/read';
import { getSelectGoodsId } from './goods';
import { priceByLadder } from './item';
import type { ItemModel } from './itemModel';
import { type AuxiliaryUnit, ItemDiscount, loadPriceRules, unitLadder } from './prices';

/** One way in which a product's goods differ, as the server sends it; choosing changes it in place. */
export interface SpecGroup {
  SpecId?: number;
  SpecName?: string;
  /** "图片": its values show pictures. */
  ShowType?: string;
  SpecValue: SpecValue[];
}

export interface SpecValue {
  Value?: string;
  /** The goods that have this value, joined by ",". */
  GoodsIds?: string;
  Checked?: number | boolean;
  /** False: no goods has it together with what is chosen in the other groups. */
  Enable?: boolean;
  ImagePath?: string;
  /** A large picture. */
  MarkSrc?: string;
}

export const isChecked = (value: SpecValue): boolean => num(value.Checked) === 1;

export const getSelectedSpecGoodsIds = (group: SpecGroup): string => text(group.SpecValue.find(isChecked)?.GoodsIds);

/** Marks which values may still be chosen. */
export function onChangeSpecEnable(groups: readonly SpecGroup[]): void {
  for (const group of groups) {
    const others = groups
      .filter((other) => other !== group && other.SpecId !== group.SpecId)
      .map((other) => ids(getSelectedSpecGoodsIds(other)))
      .filter((chosen) => chosen.length);
    for (const value of group.SpecValue.filter((each) => !isChecked(each))) {
      value.Enable = !others.length || ids(value.GoodsIds).some((id) => others.every((chosen) => chosen.includes(id)));
    }
  }
}

/**
 * A press on a value: chooses it, or gives it up when it was chosen. Answers with the goods that the values now stand
 * for (0: not yet one), or with nothing when the press doesn't count.
 */
export function pressSpecValue(
  groups: readonly SpecGroup[],
  group: SpecGroup,
  value: SpecValue,
  goodsList: readonly Pick<ItemModel, 'goodsId'>[],
): number | undefined {
  if (value.Enable === false) return undefined;
  for (const other of group.SpecValue) other.Checked = other === value && !isChecked(value) ? 1 : 0;
  const goodsId = getSelectGoodsId(groups);
  const exists = goodsId === 0 || goodsList.some((goods) => goods.goodsId === goodsId);
  if (!exists) value.Checked = 0;
  onChangeSpecEnable(groups);
  return exists ? goodsId : undefined;
}

type Stocked = Partial<Pick<ItemModel, 'stock' | 'buyLowerLimit' | 'buyUpperLimit' | 'discountType' | 'zeroStockBuy'>>;

export const isStocked = ({ stock = 0, buyLowerLimit = 0 }: Stocked): boolean => stock > 0 && stock >= buyLowerLimit;

/** Whether it is sold without stock, by the whole site or by itself; an activity has only so much to give. */
export const sellsUnstocked = ({ zeroStockBuy, discountType }: Stocked, enableZeroStockBuy = false): boolean =>
  enableZeroStockBuy || (zeroStockBuy === 1 && discountType !== ItemDiscount.SpecialPrice);

export function isBuyable(goods: Stocked, enableZeroStockBuy?: boolean): boolean {
  const { buyLowerLimit: lower = 0, buyUpperLimit: upper = 0, discountType } = goods;
  const isWithin = upper === 0 || upper >= lower || discountType === ItemDiscount.SpecialPrice;
  return sellsUnstocked(goods, enableZeroStockBuy) || (isStocked(goods) && isWithin);
}

/** Counts an item in another unit, at that unit's price. */
export function takeUnit(item: ItemModel, name: string, rate: number): void {
  const former = item.translated || 1;
  if (rate > 0) item.translated = rate;
  if (name) item.auxUnit = name;
  if (item.discountType === ItemDiscount.SpecialPrice) {
    const inUnit = (price: number) => toFloat((price / former) * item.translated, 4);
    // The ladders are those of the special price; without one it follows the unit as the former price does.
    if (!unitLadder(item.translatedPrices, item.translated).length) item.salesPrice = inUnit(item.salesPrice);
    item.sourcePrice = inUnit(item.sourcePrice);
  }
  priceByLadder(item, item.cartCount);
}

interface UnitOptions {
  enableZeroStockBuy?: boolean;
  priceDigits?: number;
  quantityDigits?: number;
}

/** A unit chosen for a goods: no more of it than the limit allows. */
export function chooseUnit(goods: ItemModel, unit: AuxiliaryUnit, options: UnitOptions): void {
  const rate = num(unit.Translated) || 1;
  const changes = rate !== goods.translated;
  if (!sellsUnstocked(goods, options.enableZeroStockBuy)) {
    goods.buyUpperLimit = Math.min(goods.buyUpperLimit, goods.stock);
  }
  if (goods.buyUpperLimit > 0) goods.cartCount = Math.min(goods.cartCount, Math.floor(goods.buyUpperLimit / rate));
  takeUnit(goods, text(unit.Name) || '件', rate);
  if (changes) goods.ladderText = loadPriceRules(goods, options);
}

/** "无" is the server's word for a goods without a choice. */
export const specText = (spec = ''): string => (spec === '无' ? '' : spec.trim());
