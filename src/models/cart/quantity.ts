import { feedback } from '@/core/feedback';
import { toFloat } from '@/core/utils/numbers';
import { num, text } from '@/core/utils/read';
import { plainNumber } from '@/core/utils/xml';
import { type AuxiliaryUnit, unitLadder } from '@/models/goods/prices';
import { type CartOptions, displayPrice, parsePriceRules } from './ladder';
import { RowStatus } from './records';
import { getItem } from './select';
import type { CartGoods, CartSeller } from './tree';

export interface CartResult<T = unknown> {
  success: boolean;
  message: string;
  content: T[];
}

export const toResult = <T>(flag: boolean | number, message = '', content: T[] = []): CartResult<T> => ({
  success: flag === true || flag === 1,
  message,
  content,
});

function setQuantity(goods: CartGoods, quantity: number): void {
  goods.quantity = quantity;
  goods.auxQty = quantity;
  displayPrice(goods);
}

/** Checks a count in the chosen unit against limits and stock; a refused one leaves the nearest allowed count. */
export function judgeQuantity(goods: CartGoods, quantity: number, zeroStockBuy = 0): CartResult {
  const { auxRate, buyLowerLimit, buyUpperLimit } = goods;
  const stock = Math.max(0, goods.stock);
  let count = quantity;
  let reason = '';
  const pieces = () => toFloat(count * auxRate, 6);
  const correct = (limit: number, words: string) => {
    count = limit / auxRate;
    reason = `${words}${plainNumber(toFloat(count, 6))}${goods.auxUnit}`;
    setQuantity(goods, count);
  };
  if (pieces() < buyLowerLimit) correct(buyLowerLimit, '最少购买');
  else if (buyUpperLimit > 0 && pieces() > buyUpperLimit) correct(buyUpperLimit, '最多可购');
  if (zeroStockBuy === 0 && pieces() > stock) correct(stock, '最多可购');
  if (count <= 0) reason = '数量不正确';
  return reason ? toResult(false, `${goods.goodsName} ${reason}`) : toResult(true);
}

/** Gives a cart row another count, in its chosen unit. */
export function updateCartCount(
  change: { cartId?: number; num?: number },
  tree: CartSeller[],
  callback?: (ok: true, tree: CartSeller[], goods: CartGoods) => void,
): void {
  const quantity = num(change.num);
  const [match] = quantity > 0 ? getItem(tree, 0, num(change.cartId), 5) : [];
  if (!match) return feedback.message('未找到对应商品信息或商品数量为0');
  const { goods } = match;
  if (goods.showStatus === RowStatus.Hidden) return;
  const judged = judgeQuantity(goods, quantity, goods.zeroStockBuy);
  if (!judged.success) return feedback.message(judged.message);
  setQuantity(goods, quantity);
  callback?.(true, tree, goods);
}

/** Counts a cart row in another unit, at that unit's price, unless there is too little for as many of it. */
export function changeCartUnit(goods: CartGoods, unit: AuxiliaryUnit, options?: CartOptions): CartResult {
  const rate = num(unit.Translated) || 1;
  const { stock, buyUpperLimit: upper } = goods;
  const most = goods.zeroStockBuy ? upper || Number.POSITIVE_INFINITY : Math.min(stock, upper || stock);
  if (toFloat(goods.quantity * rate, 6) > most) return toResult(false, '库存不足，无法切换到单位');
  const priceRules = unitLadder(goods.translatedPrices, rate);
  // Without a ladder of its own, a unit costs what its pieces cost.
  if (!priceRules.length) goods.salesPrice = toFloat((goods.salesPrice / goods.auxRate) * rate, 4);
  const name = text(unit.Name) || goods.translated_unit;
  Object.assign(goods, { priceRules, auxRate: rate, translated: rate, auxUnit: name, unit: name });
  goods.ladders = parsePriceRules(goods, options);
  displayPrice(goods);
  return judgeQuantity(goods, goods.quantity, goods.zeroStockBuy);
}
