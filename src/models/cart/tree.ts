import { getImageUrl, type ImageSource } from '@/core/utils/images';
import { toFloat } from '@/core/utils/numbers';
import { list, num, text } from '@/core/utils/read';
import { type AuxiliaryUnit, type LadderRule, type UnitLadders, unitLadder } from '@/models/goods/prices';
import type { CouponReceiveModel } from '@/models/marketing/coupons';
import type { PromotionRecord } from '@/models/marketing/promotion';
import { type CartOptions, displayPrice, parsePriceRules } from './ladder';
import { setsPrice } from './packages';
import {
  CartDiscount,
  isDiscounted,
  RowStatus,
  RuleType,
  rowStatus,
  type ServerGoods,
  type ServerProduct,
  type ServerRule,
  type ServerSeller,
} from './records';

/** A gift that comes with a goods. */
export interface MarketLabel {
  name: string;
  detail: string;
  num: number;
}

/** A row of the cart. `quantity` and `auxQty` count the chosen unit, limits and stock base units. */
export interface CartGoods {
  id: number;
  key: string;
  showStatus: RowStatus;
  brandId?: number;
  categoryId?: number;
  isChecked: number;
  defaultPic: string;
  imageUrl: ImageSource;
  goodsName: string;
  productName: string;
  specValue: string;
  marketId: number;
  marketType: number;
  marketDifference: number;
  marketName: string;
  marketText: string;
  isMarket: boolean;
  market: MarketLabel[];
  discountId: number;
  discountType: CartDiscount;
  promotionId: number;
  isPromotion: boolean;
  Promotion?: PromotionRecord;
  showStepper: boolean;
  priceType: number;
  isDeduction: number;
  /** 0 money, 1 points, others both. */
  saleMode: number;
  deductRate: number;
  salesPrice: number;
  /** -1: no points price. */
  salesIntegral: number;
  sourcePrice: number;
  sourceIntegral: number;
  deductionIntegral: number;
  stock: number;
  unit: string;
  quantity: number;
  goodsId: number;
  productId: number;
  sellerFlag: number;
  sellerId: number;
  zeroStockBuy: number;
  translated: number;
  translated_radix: number;
  translated_unit: string;
  translatedPrices: UnitLadders;
  buyLowerLimit: number;
  buyUpperLimit: number;
  priceRules: LadderRule[];
  auxiliaryUnits: AuxiliaryUnit[];
  auxiliaryUnitsText: string;
  ladderText: string;
  ladder: LadderRule[];
  ladders: string[] | string;
  shelved: number;
  auxQty: number;
  auxRate: number;
  auxUnit: string;
  multipleBuy: number;
  multiple: number;
  modelSpec: string;
  manufacturer: string;
  approvalNumber: string;
  productionDate: string;
  effectivePeriod: string;
  /** The goods cannot be bought any more. */
  isExpire: boolean;
  pKey: string;
  gKey: string;
  /** What the row costs after its promotion. */
  totalMoney: number;
}

export interface CartProduct {
  productId: number;
  productName: string;
  unit: string;
  zeroStockBuy: number;
  purchasePower: boolean;
  show: boolean;
  goods: CartGoods[];
}

export interface Totals {
  /** To be paid. */
  money: number;
  integral: number;
  /** The count of the checked goods in their chosen units. */
  quantity: number;
  discount: number;
  /** The money before promotions. */
  prices: number;
}

/** Goods that share a promotion or form a package; id 0 holds the goods outside any rule. */
export interface CartRule extends Totals {
  id: number;
  name: string;
  text: string;
  linkText: string;
  /** 1: the difference is a quantity. */
  type: number;
  fKFlag: number;
  fkId: number;
  difference: number;
  auxQuantity: number;
  discountId: number;
  discountType: RuleType;
  discountName: string;
  /** The price of one set of a package. */
  packagePrice: number;
  multiple: number;
  maxBuy: number;
  show: boolean;
  /** False for a package with goods that are off the shelf: the others are not sold without them. */
  isWhole: boolean;
  isChecked: boolean;
  goodsCount: number;
  products: CartProduct[];
  source: PromotionRecord;
}

export interface CartSeller extends Totals {
  id: number;
  index: number;
  name: string;
  key: string;
  hasCoupon: boolean;
  show: boolean;
  checkStatus: boolean;
  deductRate: number;
  data: CartRule[];
  coupons: CouponReceiveModel[];
}

/** Cart row ids; only `true` counts as checked. */
export type CheckMap = Record<number, boolean>;

export interface CartParseResult {
  sources: CartSeller[];
  allCheck: boolean;
  checkIds: CheckMap;
  sellerIds: number[];
  productIds: number[];
  /** The goods that promotions may apply to. */
  goodsIds: number[];
  cartCount: number;
}

const SELLER_FLAG = 2;
export const noTotals = (): Totals => ({ money: 0, integral: 0, quantity: 0, discount: 0, prices: 0 });

/** A row that no promotion of its own is for. */
export const noPromotion = () => ({
  marketId: 0,
  marketType: 0,
  marketDifference: 0,
  marketName: '',
  marketText: '',
  promotionId: 0,
  isPromotion: false,
  Promotion: undefined,
});

function toGoods(seller: ServerSeller, rule: CartRule, product: ServerProduct, goods: ServerGoods): CartGoods {
  const discountType = num(goods.DiscountType);
  const inPackage = discountType === CartDiscount.Package;
  const special = discountType === CartDiscount.SpecialPrice;
  const showStatus = inPackage ? RowStatus.Package : rowStatus(goods, product);
  const isExpire = showStatus !== RowStatus.Normal && showStatus !== RowStatus.Package;
  const wanted = inPackage ? rule.isChecked : num(goods.IsChecked) === 1;
  const sellerId = num(seller.Id);
  const productId = num(product.ProductId);
  const goodsId = num(goods.GoodsId);
  const salesPrice = toFloat(goods.SalesPrice, 4);
  const salesIntegral = special ? 0 : toFloat(goods.SalesIntegral) || -1;
  const translated = num(goods.AuxRate) || num(goods.Radix) || 1;
  const edition = product.Other?.EditionInfo;
  return {
    id: num(goods.Id),
    key: `${sellerId}_${rule.id}_${productId}_${goodsId}`,
    showStatus,
    brandId: goods.BrandId,
    categoryId: goods.CategoryId,
    isChecked: wanted && !isExpire && num(goods.Shelved) === 1 ? 1 : 0,
    defaultPic: text(goods.DefaultPic),
    imageUrl: getImageUrl(goods.DefaultPic),
    goodsName: text(goods.GoodsName),
    productName: text(product.ProductName),
    specValue: text(goods.SpecValue),
    ...noPromotion(),
    isMarket: false,
    market: [],
    discountId: num(goods.DiscountId),
    discountType,
    showStepper: true,
    priceType: num(goods.PriceType),
    isDeduction: num(goods.IsDeduction),
    saleMode: num(goods.SaleMode),
    deductRate: num(seller.DeductRate),
    salesPrice,
    salesIntegral,
    sourcePrice: salesPrice,
    sourceIntegral: salesIntegral,
    deductionIntegral: special ? 0 : num(goods.DeductionIntegral),
    stock: inPackage ? Number.MAX_SAFE_INTEGER : num(goods.Stock),
    unit: text(goods.AuxUnit) || text(goods.Unit),
    quantity: num(goods.Quantity),
    goodsId,
    productId,
    sellerFlag: SELLER_FLAG,
    sellerId,
    zeroStockBuy: num(product.ZeroStockBuy),
    translated,
    translated_radix: num(goods.Radix) || 1,
    translated_unit: text(goods.Unit),
    translatedPrices: goods.UnitPrices ?? {},
    // A package has its own contents and prices, whatever holds for its goods elsewhere.
    buyLowerLimit: inPackage ? 0 : num(goods.BuyLowerLimit),
    buyUpperLimit: inPackage ? Number.MAX_SAFE_INTEGER : num(goods.BuyUpperLimit),
    priceRules: inPackage ? [] : unitLadder(goods.UnitPrices, translated),
    auxiliaryUnits: list<AuxiliaryUnit>(goods.auxiliaryUnits),
    auxiliaryUnitsText: '',
    ladderText: '',
    ladder: [],
    ladders: [],
    shelved: num(goods.Shelved),
    auxQty: num(goods.AuxQty),
    auxRate: num(goods.AuxRate) || 1,
    auxUnit: text(goods.AuxUnit),
    multipleBuy: num(goods.MultipleBuy),
    multiple: num(goods.Multiple),
    modelSpec: text(edition?.ModelSpec),
    manufacturer: text(edition?.Manufacturer),
    approvalNumber: text(edition?.ApprovalNumber),
    productionDate: text(goods.Med_ProductionDate),
    effectivePeriod: text(goods.Med_EffectivePeriod),
    isExpire,
    pKey: `${SELLER_FLAG}_${sellerId}_${productId}`,
    gKey: `${SELLER_FLAG}_${sellerId}_${productId}_${goodsId}`,
    totalMoney: 0,
  };
}

function toRule(rule: ServerRule): CartRule {
  const isPackage = num(rule.RuleType) === RuleType.Package;
  const goods = list<ServerProduct>(rule.Products).flatMap(({ Goods }) => list<ServerGoods>(Goods));
  const isWhole = !isPackage || goods.every(({ Shelved }) => num(Shelved) === 1);
  return {
    id: num(rule.RuleId),
    name: isPackage ? '套餐' : '打折',
    text: text(rule.RuleName),
    linkText: isPackage ? '' : '去凑单',
    type: 0,
    fKFlag: num(rule.FKFlag),
    fkId: num(rule.FKId),
    difference: 0,
    auxQuantity: 0,
    ...noTotals(),
    discountId: num(rule.RuleId),
    discountType: num(rule.RuleType),
    discountName: text(rule.RuleName),
    packagePrice: 0,
    multiple: num(rule.Multiple),
    maxBuy: num(rule.MaxBuy),
    show: true,
    isWhole,
    isChecked: isWhole && num(rule.Checked) === 1,
    goodsCount: 0,
    products: [],
    source: {},
  };
}

/** What a package costs, in one set or in several. */
export const packagePrice = ({ products }: CartRule, sets = 1): number =>
  setsPrice(
    products.flatMap(({ goods }) => goods.map(({ salesPrice: price, quantity: count }) => ({ price, count }))),
    sets,
  );

/** Turns the server's cart into the tree of sellers, rules, products and goods that the cart page shows. */
export function parseList(sellers?: ServerSeller[] | null, options: CartOptions = {}): CartParseResult {
  const result: CartParseResult = {
    sources: [],
    allCheck: true,
    checkIds: {},
    sellerIds: [],
    productIds: [],
    goodsIds: [],
    cartCount: 0,
  };
  list<ServerSeller>(sellers).forEach((record, index) => {
    const seller: CartSeller = {
      id: num(record.Id),
      index,
      name: text(record.Name),
      key: `seller_${num(record.Id)}`,
      hasCoupon: false,
      show: true,
      checkStatus: true,
      ...noTotals(),
      deductRate: num(record.DeductRate),
      data: [],
      coupons: [],
    };
    for (const ruleRecord of list<ServerRule>(record.PromotRules)) {
      const rule = toRule(ruleRecord);
      for (const productRecord of list<ServerProduct>(ruleRecord.Products)) {
        const rows = list<ServerGoods>(productRecord.Goods).map((each) => toGoods(record, rule, productRecord, each));
        for (const goods of rows) {
          if (goods.discountType !== CartDiscount.Package) {
            goods.ladders = parsePriceRules(goods, options);
            displayPrice(goods);
          }
          if (goods.showStatus === RowStatus.Normal && !isDiscounted(goods.discountType))
            result.goodsIds.push(goods.goodsId);
          if (goods.isChecked) result.checkIds[goods.id] = true;
          else if (!goods.isExpire) seller.checkStatus = false;
        }
        rule.goodsCount += rows.length;
        result.cartCount += rows.length;
        result.productIds.push(num(productRecord.ProductId));
        rule.products.push({
          productId: num(productRecord.ProductId),
          productName: text(productRecord.ProductName),
          unit: text(productRecord.Unit) || '件',
          zeroStockBuy: num(productRecord.ZeroStockBuy),
          purchasePower: num(productRecord.PurchasePower) === 1,
          show: true,
          goods: rows,
        });
      }
      rule.packagePrice = packagePrice(rule);
      seller.data.push(rule);
    }
    if (!seller.checkStatus) result.allCheck = false;
    result.sellerIds.push(seller.id);
    result.sources.push(seller);
  });
  return result;
}
