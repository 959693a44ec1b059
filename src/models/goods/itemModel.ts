import type { Data } from '@/core/answer';
import type { ImageSource } from '@/core/utils/images';
import type { AuxiliaryUnit, ItemDiscount, LadderRule, UnitLadders } from './prices';

/** A goods of a special-price activity, as the server sends it. */
export interface SpecialGoods {
  GoodsId?: number;
  Price?: number;
  MinQuantity?: number;
  MaxQuantity?: number;
  /** Offered, and sold so far. */
  Quantity?: number;
  BuyQuantity?: number;
  Stock?: number;
  UnitPrices?: UnitLadders;
}

/** A line of a promotion's rules under a goods. */
export interface RuleItem {
  /** "组合" when the promotion counts several goods together. */
  name: string;
  info: string;
}

/** What sort of activity a `MarketEntry` is. */
export const MarketType = { groupBuy: 1, presale: 2, special: 3, promotion: 4, gift: 5, coupon: 6 } as const;

/** A marketing activity as bound to a product or goods. */
export interface MarketEntry {
  id: number;
  name: string;
  /** See `MarketType`. */
  type: number;
  marketName: string;
  defaultPic: ImageSource;
  fkFlag: number;
  fkId: number;
  productId: number;
  goodsId: number;
  salePrice: number;
  productIds: string;
  goodsIds: string;
  quantity: number;
  marketGoods: SpecialGoods[];
  marketLadder: RuleItem[];
  source: Data;
}

/** A product or one of its goods, as lists, choosers and order lines show and edit it. */
export interface ItemModel {
  Id: number;
  link: string;
  linkParam: Data;
  defaultPic: string;
  imageSource: ImageSource;
  pics: Data[];
  productName: string;
  productCode: string;
  barCode: string;
  goodsKey: string;
  goodsText: string;
  specValue: string;
  specArray: Data[];
  isMarket: boolean;
  market: MarketEntry[];
  discountId: number;
  discountType: ItemDiscount;
  discountMark?: string;
  showStepper: boolean;
  /** Below 0 the plain price applies. */
  priceType: number;
  /** 1: points are taken off the price at `deductRate` each. */
  isDeduction: number;
  /** 0 money, 1 points, else money and points. */
  saleMode: number;
  deductRate: number;
  price: number;
  salesPrice: number;
  /** -1: no price in points. */
  salesIntegral: number;
  /** -1: nothing to take off. */
  deductPrice: number;
  auxDeductionIntegral: number;
  sourcePrice: number;
  totalPrice: number;
  earnest: number;
  stock: number;
  realStock: number;
  stockText: string;
  unit: string;
  defaultUnit: string;
  quantity: number;
  /** The quantity in the cart, in the chosen unit. */
  cartCount: number;
  fkFlag: number;
  fkId: number;
  favoriteId: number;
  goodsId: number;
  productId: number;
  productFKFlag: number;
  productFKId: number;
  sellerFlag: number;
  sellerId: number;
  /** 1: one goods, not a whole product. */
  isSingle: number;
  isZeroBuy: number;
  zeroStockBuy: number;
  allowBuy: boolean;
  multipleBuy: number;
  /** How many base units the chosen unit holds. */
  translated: number;
  translatedPrices: UnitLadders;
  buyLowerLimit: number;
  /** 0: no upper limit. */
  buyUpperLimit: number;
  buyLimitText: string;
  priceRules: LadderRule[];
  auxiliaryUnits: AuxiliaryUnit[];
  auxiliaryUnitsText: string;
  ladderText: string;
  source: Data;
  isRemove: boolean;
  auxPrice: number;
  auxQty: number;
  auxRate: number;
  auxSalesIntegral: number;
  auxUnit: string;
  orderItemId: number;
  sippingQuantity: number;
  quotaDiscount: number;
  goodsCode: string;
  weight: number;
  volume: number;
  shelved: number;
  status: number;
  supplierStatus: number;
  isGift: number;
  packageSpec: string;
  modelSpec: string;
  manufacturer: string;
  displayTags: Data[];
  tags: Data[];
  disableCoupon: number;
  productionDate: string;
  effectivePeriod: string;
  extAttrs: Data[];
  pKey: string;
  gKey: string;

  /** Lines of finished orders. */
  deductIntegral?: number;
  /** Lines of group orders. */
  groupType?: number;
  /** Goods of a group buy or presale. */
  groupId?: number;
  groupItemId?: number;
  groupActualQuantity?: number;
  rulePrices?: LadderRule[];
  /** Goods of the product editor. */
  cost?: number;
  zoneRealStock?: number;
  /** Lines of an order's detail. */
  orderId?: number;
  buyRemark?: string;
  giftTypeText?: string;
  payableIntegral?: number;
  payables?: number;
  /** Lines of a delivery. */
  shippedQuantity?: number;
  receivedQuantity?: number;
  actualQuantity?: number;
  vendorId?: number;
  sendType?: number;
  /** Products with their number sold. */
  sells?: number;
  /** A product whose goods have been loaded. */
  minPrice?: number;
  maxPrice?: number;
  minIntegral?: number;
  maxIntegral?: number;
  minDeductPrice?: number;
  maxDeductPrice?: number;
}
