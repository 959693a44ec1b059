import { addUp, toFloat } from '@/core/utils/numbers';
import { list, num, text } from '@/core/utils/read';
import { type LadderRule, takesMoney, takesPoints, unitLadder } from '@/models/goods/prices';
import { calculatePromotion, type PromotionData, type PromotionRecord } from '@/models/marketing/promotion';
import { type CartOptions, ladderTexts, loadPrice } from './ladder';
import { setsPrice } from './packages';
import {
  CartDiscount,
  type EditionInfo,
  isDiscounted,
  RowStatus,
  RuleType,
  rowStatus,
  type ServerGoods,
  type ServerProduct,
  type ServerRule,
  type ServerSeller,
} from './records';
import type { MarketLabel } from './tree';

/** What a bound promotion gives; `discountDifference` is missing to its next ladder. */
interface Promoted {
  promotion?: PromotionRecord;
  discountMoney: number;
  discountName?: string;
  discountText?: string;
  discountDifference?: number;
  /** 1: the difference is a quantity. */
  marketType?: number;
}

/** A row of the picking cart: the server's record with what the app computes. */
export interface PickCartGoods extends ServerGoods, Promoted {
  Id: number;
  GoodsId: number;
  SellerId: number;
  SellerName: string;
  DeductRate: number;
  ProductId: number;
  ProductName: string;
  EditionInfo?: EditionInfo;
  ApprovalNumber: string;
  ZeroStockBuy: number;
  PurchasePower: number;
  PriceRules: LadderRule[];
  AuxRate: number;
  AuxQty: number;
  /** In base units. */
  Quantity: number;
  /** The ladder price, and the price that holds: a clerk may have agreed another one. */
  OriginalPrice: number;
  SalesPrice: number;
  SalesIntegral: number;
  TotalIntegral: number;
  TotalPrice: number;
  showStatus: RowStatus;
  market?: MarketLabel[];
  ladders?: string[] | string;
}

export interface PickCartRule extends ServerRule, Promoted {
  Checked: number;
  TotalAuxQty: number;
  TotalQuantity: number;
  TotalPrice: number;
  TotalIntegral: number;
  /** The price of one set of a package. */
  PackagePrice: number;
  data: PickCartGoods[];
}

/** Sums of the checked rows that can be bought. */
export interface PickCartSummary {
  checkIds: number[];
  /** Before promotions. */
  amount: number;
  /** In chosen units. */
  quantity: number;
  discount: number;
  integral: number;
}

const isChecked = (row: PickCartGoods) => num(row.IsChecked) === 1;
export const isPicked = (row: PickCartGoods): boolean => row.showStatus === RowStatus.Normal && isChecked(row);
export const isOpen = (row: PickCartGoods): boolean => row.showStatus === RowStatus.Normal && !isChecked(row);
export const isGroup = (rule: ServerRule): boolean => num(rule.RuleType) === RuleType.Promotion && num(rule.RuleId) > 0;

const sum = (a: number, b: number) => toFloat(a + b, 6);

function promote(target: Promoted, data: PromotionData & { price: number }): void {
  const result = calculatePromotion(target.promotion, data);
  target.discountMoney = toFloat(Math.max(0, data.price - result.money), 4);
  target.discountDifference = result.difference;
  target.discountName = result.name;
  target.discountText = result.detail;
  target.marketType = result.dataType;
}

const termsOf = (row: PickCartGoods) => ({ saleMode: num(row.SaleMode), isDeduction: num(row.IsDeduction) });

/** What rows cost; those of a package in one set or in several. */
export const rowsPrice = (rows: readonly PickCartGoods[], sets = 1): number =>
  setsPrice(
    rows.filter((row) => takesMoney(termsOf(row))).map(({ SalesPrice: price, AuxQty: count }) => ({ price, count })),
    sets,
  );

const rowsPoints = (rows: readonly PickCartGoods[], sets = 1) =>
  addUp(rows, (row) => toFloat(row.SalesIntegral * row.AuxQty * sets, 0, 0, 'floor'));

/** Computes a row's totals and what its promotion takes off. */
export function totalRow(row: PickCartGoods): void {
  row.TotalIntegral = rowsPoints([row]);
  row.TotalPrice = rowsPrice([row]);
  if (!row.promotion) return;
  const { AuxQty: quantity, Quantity: auxQuantity, AuxRate: auxRate, TotalPrice: price } = row;
  promote(row, { quantity, auxQuantity, auxRate, price, originalPrice: row.SalesPrice });
}

/** Looks up the ladder; a price that a clerk agreed holds until the ladder price changes. */
export function priceRow(row: PickCartGoods): void {
  const { price, integral } = loadPrice({
    quantity: row.Quantity,
    auxQty: row.AuxQty,
    auxRate: row.AuxRate,
    salesPrice: row.OriginalPrice,
    salesIntegral: row.SalesIntegral,
    priceRules: row.PriceRules,
  });
  if (price !== row.OriginalPrice) {
    row.OriginalPrice = price;
    row.SalesPrice = price;
  }
  row.SalesIntegral = takesPoints(termsOf(row)) ? Math.max(0, integral) : 0;
  totalRow(row);
}

export function bindPriceRules(row: PickCartGoods, options: CartOptions = {}): string[] | string {
  const goods = {
    unit: text(row.AuxUnit) || text(row.Unit),
    translated: row.AuxRate,
    discountType: num(row.DiscountType),
    buyLowerLimit: num(row.BuyLowerLimit),
    buyUpperLimit: num(row.BuyUpperLimit),
    priceType: num(row.PriceType),
    priceRules: row.PriceRules,
    ...termsOf(row),
    deductRate: row.DeductRate,
  };
  return ladderTexts(goods, { priceDigits: options.priceDigits });
}

/** The rule's share of amount, quantity and points: a package counts once for every set. */
export function addRule(summary: PickCartSummary, rule: PickCartRule): void {
  const sets = num(rule.Multiple) || 1;
  const picked = rule.data.filter(isPicked);
  summary.amount = sum(summary.amount, rowsPrice(picked, sets));
  summary.quantity = sum(summary.quantity, rule.TotalAuxQty * sets);
  summary.integral = sum(summary.integral, rowsPoints(picked, sets));
}

/** Sums the picked rows of every rule anew and applies the promotions of groups. */
export function summarise(rules: PickCartRule[]): PickCartSummary {
  const summary: PickCartSummary = { checkIds: [], amount: 0, quantity: 0, discount: 0, integral: 0 };
  for (const rule of rules) {
    Object.assign(rule, { TotalAuxQty: 0, TotalQuantity: 0, TotalPrice: 0, TotalIntegral: 0 });
    for (const row of rule.data) {
      if (!isPicked(row)) continue;
      rule.TotalAuxQty = sum(rule.TotalAuxQty, row.AuxQty);
      rule.TotalQuantity = sum(rule.TotalQuantity, row.Quantity);
      rule.TotalPrice = sum(rule.TotalPrice, row.TotalPrice);
      rule.TotalIntegral += row.TotalIntegral;
      summary.checkIds.push(row.Id);
      summary.discount = sum(summary.discount, row.discountMoney);
    }
    if (isGroup(rule) && rule.promotion) {
      const { TotalQuantity: quantity, TotalPrice: price } = rule;
      promote(rule, { quantity, auxQuantity: quantity, price, originalPrice: price });
      summary.discount = sum(summary.discount, rule.discountMoney);
    }
    addRule(summary, rule);
  }
  return summary;
}

/** Whether everything that can be bought is checked. */
export const allChecked = (rules: PickCartRule[]): boolean =>
  rules.length > 0 && !rules.some((rule) => rule.data.some(isOpen));

function toRow(seller: ServerSeller, product: ServerProduct, goods: ServerGoods, options: CartOptions): PickCartGoods {
  const AuxRate = num(goods.AuxRate) || 1;
  const AuxQty = num(goods.AuxQty);
  const price = num(goods.SalesPrice);
  const row: PickCartGoods = {
    ...goods,
    Id: num(goods.Id),
    GoodsId: num(goods.GoodsId),
    SellerId: num(seller.Id),
    SellerName: text(seller.Name),
    DeductRate: num(seller.DeductRate),
    ProductId: num(product.ProductId),
    ProductName: text(product.ProductName),
    EditionInfo: product.Other?.EditionInfo,
    ApprovalNumber: text(product.ApprovalNumber),
    ZeroStockBuy: num(product.ZeroStockBuy),
    PurchasePower: num(product.PurchasePower),
    PriceRules: num(goods.DiscountType) === CartDiscount.Package ? [] : unitLadder(goods.UnitPrices, AuxRate),
    AuxRate,
    AuxQty,
    Quantity: toFloat(AuxQty * AuxRate, options.quantityDigits),
    OriginalPrice: price,
    SalesPrice: price,
    SalesIntegral: num(goods.SalesIntegral),
    TotalIntegral: 0,
    TotalPrice: 0,
    discountMoney: 0,
    showStatus: rowStatus(goods, product),
  };
  priceRow(row);
  if (num(row.DiscountType) !== CartDiscount.Package) {
    row.market = [];
    row.ladders = bindPriceRules(row, options);
  }
  return row;
}

/** The server's cart as a flat list of rules with their rows. */
export function parseCartList(sellers?: ServerSeller[] | null, options: CartOptions = {}) {
  const sources: PickCartRule[] = [];
  const sellerIds: number[] = [];
  const productIds: number[] = [];
  for (const seller of list<ServerSeller>(sellers)) {
    sellerIds.push(num(seller.Id));
    for (const rule of list<ServerRule>(seller.PromotRules)) {
      const products = list<ServerProduct>(rule.Products);
      productIds.push(...products.map((product) => num(product.ProductId)));
      const data = products.flatMap((product) =>
        list<ServerGoods>(product.Goods).map((goods) => toRow(seller, product, goods, options)),
      );
      sources.push({
        ...rule,
        Checked: data.some(isOpen) ? 0 : 1,
        TotalAuxQty: 0,
        TotalQuantity: 0,
        TotalPrice: 0,
        TotalIntegral: 0,
        PackagePrice: rowsPrice(data.filter((row) => num(row.DiscountType) === CartDiscount.Package)),
        discountMoney: 0,
        data,
      });
    }
  }
  const rows = sources.flatMap((rule) => rule.data);
  return {
    sources,
    sellerIds,
    productIds,
    /** The goods that promotions may apply to. */
    goodsIds: rows
      .filter((row) => row.showStatus === RowStatus.Normal && !isDiscounted(row.DiscountType))
      .map((row) => row.GoodsId),
    allCheck: allChecked(sources),
    summary: summarise(sources),
  };
}
