import { calculatePromotion, parseSinglePromotion } from '@/models/marketing/promotion';
import { decorateOrderData, submitOrder } from '@/models/orders/cartOrder';
import { parseCoupons, parseGifts, parsePromotion } from './bind';
import { displayPrice, loadPrice, parsePriceRules } from './ladder';
import {
  bindCartGifts,
  bindCartPromotions,
  changeMultiple,
  changePickingPrice,
  changeQuantity,
  checkedAll,
  checkedItem,
  confirmBuyPickCart,
  onCheckedPackage,
  removePackage,
  removePickCart,
} from './pickingEdit';
import { bindPriceRules, parseCartList, rowsPrice } from './pickingRows';
import { changeCartUnit, judgeQuantity, toResult, updateCartCount } from './quantity';
import { getCheckeds, getIds, getItem, getProduct, removeCart, selectAllStatus, selectPackageStatus } from './select';
import { calculate } from './totals';
import { packagePrice, parseList } from './tree';

/** The store's cart: the caller keeps the tree and the check map, and every operation works on them. */
export const cart = {
  parseList,
  parseCoupons,
  parseGifts,
  parsePromotion,
  calculate,
  packagePrice,
  getIds,
  getItem,
  getProduct,
  getCheckeds,
  selectAllStatus,
  selectPackageStatus,
  updateCartCount,
  changeCartUnit,
  judgeQuantity,
  removeCart,
  decorateOrderData,
  submitOrder,
  toResult,
  loadPrice,
  displayPrice,
  parsePriceRules,
  parseSinglePromotion,
  calculatePromotion,
};

/** The cart that staff fill for a customer: the page keeps its rules and summary, and every function works on them. */
export const picking = {
  parseCartList,
  rowsPrice,
  bindPriceRules,
  changeQuantity,
  changePickingPrice,
  bindCartGifts,
  bindCartPromotions,
  removePickCart,
  checkedItem,
  checkedAll,
  changeMultiple,
  onCheckedPackage,
  removePackage,
  confirmBuyPickCart,
};

export type { CartSubmitItem } from '@/models/orders/cartOrder';
export type { CartOptions } from './ladder';
export type { PickCartGoods, PickCartRule, PickCartSummary } from './pickingRows';
export { CartDiscount, RowStatus, RuleType } from './records';
export type { CartTotals } from './totals';
export type {
  CartGoods,
  CartParseResult,
  CartProduct,
  CartRule,
  CartSeller,
  CheckMap,
  MarketLabel,
} from './tree';
