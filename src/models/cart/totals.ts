import { toFloat } from '@/core/utils/numbers';
import { takesMoney, takesPoints } from '@/models/goods/prices';
import { calculatePromotion } from '@/models/marketing/promotion';
import { loadPrice } from './ladder';
import { RowStatus, RuleType } from './records';
import { type CartGoods, type CartRule, type CartSeller, type CheckMap, noTotals, type Totals } from './tree';

export interface CartTotals extends Totals {
  source: CartSeller[];
  allCheck: boolean;
  cartCount: number;
}

const sum = (a: number, b: number) => toFloat(a + b, 6);

function add(to: Totals, from: Totals): void {
  to.prices = sum(to.prices, from.prices);
  to.money = sum(to.money, from.money);
  to.integral = sum(to.integral, from.integral);
  to.quantity = sum(to.quantity, from.quantity);
  to.discount = sum(to.discount, from.discount);
}

/** Prices one row under its ladder and its own promotion; one of a package for all sets at once, as it is ordered. */
function line(goods: CartGoods, sets: number) {
  const { price, integral } = loadPrice(goods);
  const quantity = toFloat(goods.quantity * sets, 4);
  const amount = takesMoney(goods) ? toFloat(price * quantity, 6) : 0;
  // Negative points say that there is no points price.
  const points = toFloat(Math.max(0, integral) * quantity, 0, 0, 'ceil');
  const auxQuantity = toFloat(goods.quantity * (goods.auxRate || 1), 4);
  let left = amount;
  if (goods.Promotion && Number(goods.Promotion.Id) > 0) {
    const { quantity: count, auxRate } = goods;
    const data = { price: amount, originalPrice: amount, quantity: count, auxQuantity, auxRate };
    const result = calculatePromotion(goods.Promotion, data);
    left = result.money;
    goods.marketType = result.dataType;
    goods.marketText = result.detail;
    goods.marketDifference = toFloat(result.difference, 4);
  }
  goods.totalMoney = toFloat(left, 2, 0, 'ceil');
  return {
    prices: toFloat(amount, 2, 0, 'ceil'),
    money: goods.totalMoney,
    integral: takesPoints(goods) ? points : 0,
    quantity,
    discount: toFloat(amount - left),
    auxQuantity,
  };
}

function applyRule(rule: CartRule): void {
  if (rule.id <= 0 || rule.discountType === RuleType.Package) return;
  const { money, auxQuantity } = rule;
  const data = { price: money, originalPrice: money, quantity: auxQuantity, auxQuantity };
  const result = calculatePromotion(rule.source, data);
  // Its goods may have had their own.
  rule.discount = sum(rule.discount, toFloat(Math.max(0, money - result.money), 4));
  rule.money = result.money;
  rule.difference = result.difference;
  rule.name = result.name;
  rule.text = result.detail;
  rule.type = result.dataType;
  rule.linkText = result.difference > 0 ? '去凑单' : '再逛逛';
}

/** Computes what the checked goods cost, and writes the totals of every seller, rule and goods into the tree. */
export function calculate(tree: CartSeller[], checkIds: CheckMap): CartTotals {
  const totals: CartTotals = { source: tree, allCheck: true, cartCount: 0, ...noTotals() };
  for (const seller of tree) {
    Object.assign(seller, noTotals(), { checkStatus: true });
    for (const rule of seller.data) {
      Object.assign(rule, noTotals(), { difference: 0, auxQuantity: 0, goodsCount: 0 });
      const sets = rule.discountType === RuleType.Package ? rule.multiple || 1 : 1;
      for (const product of rule.products) {
        totals.cartCount += product.goods.length;
        for (const goods of product.goods) {
          if (goods.isExpire) continue;
          const row = line(goods, sets);
          const isCounted = checkIds[goods.id] === true && goods.showStatus !== RowStatus.Hidden;
          if (!isCounted) {
            seller.checkStatus = false;
            continue;
          }
          add(rule, row);
          rule.auxQuantity = sum(rule.auxQuantity, row.auxQuantity);
          rule.goodsCount += 1;
        }
      }
      applyRule(rule);
      add(seller, rule);
    }
    if (!seller.checkStatus) totals.allCheck = false;
    add(totals, seller);
  }
  if (totals.cartCount < 1) totals.allCheck = false;
  totals.money = toFloat(totals.money);
  totals.prices = toFloat(totals.prices);
  return totals;
}
