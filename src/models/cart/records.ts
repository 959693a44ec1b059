import type { AuxiliaryUnit, UnitLadders } from '../prices';
import { num } from '../read';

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
  /** 2 special price, 5 goods of a package. */
  DiscountType?: number;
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
  /** 2 a promotion over a group of goods, 5 a package. */
  RuleType?: number;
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

export const SPECIAL_PRICE = 2;
export const PACKAGE = 5;

/** Why a row cannot be bought: 1 off the shelf, 2 no stock, 3 no purchase right; 0 when it can. */
export function rowStatus(goods: ServerGoods, product: ServerProduct): number {
  const stock = num(goods.Stock);
  if (num(goods.Shelved) !== 1) return 1;
  if ((stock <= 0 || stock < num(goods.BuyLowerLimit)) && num(product.ZeroStockBuy) === 0) return 2;
  return num(product.PurchasePower) === 0 ? 3 : 0;
}
