import { getImageUrl, parseImageDomain } from '@/core/utils/images';
import { toBrandModel, toBrandModels, toInteractionModel } from '@/models/feed/posts';
import {
  calculateState,
  parseCouponModel,
  parseReceiveStatus,
  toCouponModel,
  toCouponModels,
} from '@/models/marketing/coupons';
import {
  bindMarkets,
  computeMarketGoods,
  computeMarketProduct,
  computeMarkets,
  toMarketModel,
  toMarketModels,
} from '@/models/marketing/markets';
import {
  parseCouponRule,
  parseCouponTerminalText,
  parsePromotRule,
  parsePromotRules,
  parseTerminalName,
} from '@/models/marketing/promotions';
import { getDefaultDispatchList, getDefaultShoppingList } from '@/models/office/print';
import {
  getRetreatStatus,
  getRetreatType,
  parseOrderStatus,
  parsePayName,
  toGroupOrderModels,
  toOrderModels,
  toRetreatModels,
} from '@/models/orders/orderRecord';
import { toBarCodeMarks, toBarCodeModels } from './barCode';
import {
  getIntersectByArray,
  getSelectGoodsId,
  goodsReader,
  toGoodsModels,
  toMarketGoodsModel,
  toNewGoodsModels,
} from './goods';
import { getPrice, toItemModel, toItemModels } from './item';
import {
  auxiliaryUnitsReader,
  getAuxiliaryUnitText,
  getRulePrices,
  loadPriceRules,
  parseAuxiliaryUnits,
  parseLimitText,
  parsePriceRulesByQuantity,
} from './prices';

export type { BrandModel, InteractionModel, PostCoupon, PostProduct, PostPromotion } from '@/models/feed/posts';
export type { CouponModel, CouponReceiveModel, ReceiveButton } from '@/models/marketing/coupons';
export type { MarketLists, MarketMap, MarketMapEntry, MarketModel } from '@/models/marketing/markets';
export type { RuleText } from '@/models/marketing/promotions';
export type { PrintField, PrintTemplate } from '@/models/office/print';
export type { GroupOrderModel, OrderModel, RetreatModel } from '@/models/orders/orderRecord';
export type { BarCodeProduct } from './barCode';
export type { ProductModel } from './goods';
export { type ItemOptions, ModelTypes } from './item';
export type { ItemModel, MarketEntry, RuleItem, SpecialGoods } from './itemModel';
export { type AuxiliaryUnit, ItemDiscount, type LadderPrice, type LadderRule, type UnitLadders } from './prices';

/** Server records into what screens show and edit, each subject in a module of its own. */
export const ModelService = {
  toItemModel,
  toItemModels,
  getPrice,
  getImageUrl,
  parseImageDomain,

  parsePriceRulesByQuantity,
  loadPriceRules,
  getRulePrices,
  parseLimitText,
  parseAuxiliaryUnits,
  getAuxiliaryUnitText,
  auxiliaryUnitsReader,

  computeMarkets,
  computeMarketProduct,
  computeMarketGoods,
  bindMarkets,
  toMarketModel,
  toMarketModels,

  toGoodsModels,
  toNewGoodsModels,
  toMarketGoodsModel,
  toBarCodeMarks,
  toBarCodeModels,
  getSelectGoodsId,
  getIntersectByArray,
  goodsReader,

  toCouponModel,
  toCouponModels,
  parseCouponModel,
  calculateState,
  parseReceiveStatus,
  parseCouponRule,
  parsePromotRule,
  parsePromotRules,
  parseCouponTerminalText,
  parseTerminalName,

  toOrderModels,
  toRetreatModels,
  toGroupOrderModels,
  parseOrderStatus,
  parsePayName,
  getRetreatType,
  getRetreatStatus,

  toInteractionModel,
  toBrandModel,
  toBrandModels,

  getDefaultShoppingList,
  getDefaultDispatchList,
};
