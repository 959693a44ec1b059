import { toBarCodeMarks, toBarCodeModels } from './barCode';
import { calculateState, parseCouponModel, parseReceiveStatus, toCouponModel, toCouponModels } from './coupons';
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
  bindMarkets,
  computeMarketGoods,
  computeMarketProduct,
  computeMarkets,
  toMarketModel,
  toMarketModels,
} from './markets';
import {
  getRetreatStatus,
  getRetreatType,
  parseOrderStatus,
  parsePayName,
  toGroupOrderModels,
  toOrderModels,
  toRetreatModels,
} from './orders';
import { getImageUrl, parseImageDomain } from './pictures';
import { toBrandModel, toBrandModels, toInteractionModel } from './posts';
import {
  auxiliaryUnitsReader,
  getAuxiliaryUnitText,
  getRulePrices,
  loadPriceRules,
  parseAuxiliaryUnits,
  parseLimitText,
  parsePriceRulesByQuantity,
} from './prices';
import { getDefaultDispatchList, getDefaultShoppingList } from './print';
import {
  parseCouponRule,
  parseCouponTerminalText,
  parsePromotRule,
  parsePromotRules,
  parseTerminalName,
} from './promotions';

export type { BarCodeProduct } from './barCode';
export type { CouponModel, CouponReceiveModel, ReceiveButton } from './coupons';
export type { ProductModel } from './goods';
export { type ItemOptions, ModelTypes } from './item';
export type { ItemModel, MarketEntry, RuleItem, SpecialGoods } from './itemModel';
export type { MarketLists, MarketMap, MarketMapEntry, MarketModel } from './markets';
export type { GroupOrderModel, OrderModel, RetreatModel } from './orders';
export type { BrandModel, InteractionModel, PostCoupon, PostProduct, PostPromotion } from './posts';
export { type AuxiliaryUnit, ItemDiscount, type LadderPrice, type LadderRule, type UnitLadders } from './prices';
export type { PrintField, PrintTemplate } from './print';
export type { RuleText } from './promotions';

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
