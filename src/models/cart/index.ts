import { caculatePromotion, parseSinglePromotion } from '@/models/marketing/promotion';
import { decorateOrderData, submitOrder } from '@/models/orders/cartOrder';
import { parseCoupons, parseGifts, parsePromotion } from './bind';
import { displayPrice, loadPrice, parsePriceRules } from './ladder';
import { changeCartUnit, judge_quantity, toResult, updateCartCount } from './quantity';
import {
  changeCartCount,
  delCart,
  findOther,
  load,
  loadCoupons,
  loadGifts,
  loadPromotions,
  updateCheckStatus,
} from './requests';
import { getCheckeds, getIds, getItem, getProduct, removeCart, selectAllStatus, selectPackageStatus } from './select';
import { caculate } from './totals';
import { parseList } from './tree';

/** The store's cart: the caller keeps the tree and the check map, and every operation works on them. */
export const cart = {
  load,
  findOther,
  loadCoupons,
  loadGifts,
  loadPromotions,
  updateCheckStatus,
  changeCartCount,
  delCart,
  parseList,
  parseCoupons,
  parseGifts,
  parsePromotion,
  caculate,
  getIds,
  getItem,
  getProduct,
  getCheckeds,
  selectAllStatus,
  selectPackageStatus,
  updateCartCount,
  changeCartUnit,
  judge_quantity,
  removeCart,
  decorateOrderData,
  submitOrder,
  toResult,
  loadPrice,
  displayPrice,
  parsePriceRules,
  parseSinglePromotion,
  caculatePromotion,
};

export type { CartSubmitItem } from '@/models/orders/cartOrder';
export type { CartOptions } from './ladder';
export { SupplierCartService } from './picking';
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
