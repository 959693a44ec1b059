import { num } from '@/core/utils/read';
import type { AuxiliaryUnit, UnitLadders } from '@/models/goods/prices';

/** How a cart row is discounted. Goods outside the cart number their discounts in another way. */
export enum CartDiscount {
  None = 0,
  SpecialPrice = 2,
  Package = 5,
}

/** Special prices and packages take no promotion. */
export const isDiscounted = (discount: unknown): boolean =>
  [CartDiscount.SpecialPrice, CartDiscount.Package].includes(num(discount));

/** Whether a cart row can be bought, and why not. */
export enum RowStatus {
  Normal = 0,
  OffShelf = 1,
  NoStock = 2,
  NoPurchaseRight = 3,
  /** About to be removed. */
  Hidden = 4,
  Package = 5,
}

/** What holds the goods of a cart rule together. */
export enum RuleType {
  None = 0,
  Promotion = 2,
  Package = 5,
}

/** A row of the server's cart. Limits and stock are counted in base units. */
export interface ServerGoods {
  Id?: number;
  GoodsId?: number;
  BrandId?: number;
  CategoryId?: number;
  IsChecked?: number;
  DefaultPic?: string;
  GoodsName?: string;
  SpecValue?: string;
  DiscountId?: number;
  DiscountType?: CartDiscount;
  PriceType?: number;
  IsDeduction?: number;
  SaleMode?: number;
  SalesPrice?: number;
  SalesIntegral?: number;
  DeductionIntegral?: number;
  Stock?: number;
  /** The base unit. */
  Unit?: string;
  /** The chosen unit, how many base units it holds and how many of it are in the cart. */
  AuxUnit?: string;
  AuxRate?: number;
  AuxQty?: number;
  Radix?: number;
  Quantity?: number;
  UnitPrices?: UnitLadders;
  BuyLowerLimit?: number;
  BuyUpperLimit?: number;
  auxiliaryUnits?: AuxiliaryUnit[];
  Shelved?: number;
  MultipleBuy?: number;
  Multiple?: number;
  Med_ProductionDate?: string;
  Med_EffectivePeriod?: string;
}

export interface EditionInfo {
  ModelSpec?: string;
  Manufacturer?: string;
  ApprovalNumber?: string;
}

export interface ServerProduct {
  ProductId?: number;
  ProductName?: string;
  Unit?: string;
  ApprovalNumber?: string;
  ZeroStockBuy?: number;
  PurchasePower?: number;
  Other?: { EditionInfo?: EditionInfo } | null;
  Goods?: ServerGoods[];
}

export interface ServerRule {
  RuleId?: number;
  RuleType?: RuleType;
  RuleName?: string;
  FKFlag?: number;
  FKId?: number;
  /** How many sets of a package. */
  Multiple?: number;
  MaxBuy?: number;
  Checked?: number;
  Products?: ServerProduct[];
}

export interface ServerSeller {
  Id?: number;
  Name?: string;
  DeductRate?: number;
  PromotRules?: ServerRule[];
}

export interface CartContent {
  Sellers?: ServerSeller[];
}

export interface GiftRecord {
  FKId?: number;
  PriProductId?: number;
  Name?: string;
  Quantity?: number;
}

export function rowStatus(goods: ServerGoods, product: ServerProduct): RowStatus {
  const stock = num(goods.Stock);
  if (num(goods.Shelved) !== 1) return RowStatus.OffShelf;
  if ((stock <= 0 || stock < num(goods.BuyLowerLimit)) && num(product.ZeroStockBuy) === 0) return RowStatus.NoStock;
  return num(product.PurchasePower) === 0 ? RowStatus.NoPurchaseRight : RowStatus.Normal;
}
