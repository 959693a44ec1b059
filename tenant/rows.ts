import type { Call } from './call.ts';
import type { Product } from './seed/catalogue.ts';
import { SITE } from './site.ts';

/** What the calling store has of a product in its cart, in the unit that the product shows first. */
export function cartCount(call: Call, product: Product): number {
  const rows = call.state.carts.filter((row) => row.StoreId === call.storeId && row.ProductId === product.ProductId);
  return rows.reduce((sum, row) => sum + row.AuxQty * row.AuxRate, 0) / product.AuxRate;
}

/** A product as lists show it. `IsSingle` marks one with a single sort, which goes straight into the cart. */
export function productRow(call: Call, product: Product) {
  const { Goods, Intro: _intro, ...fields } = product;
  const [first] = Goods;
  const Stock = Goods.reduce((sum, one) => sum + one.Stock, 0);
  const IsSingle = Goods.length === 1 ? 1 : 0;
  return {
    ...fields,
    Id: product.ProductId,
    GoodsId: first?.GoodsId ?? 0,
    ProductGoodsId: first?.GoodsId ?? 0,
    SpecValue: IsSingle ? '' : Goods.map((one) => one.SpecValue).join('/'),
    FKFlag: SITE.Proprietor,
    FKId: SITE.ProprietorId,
    SupplierId: SITE.ProprietorId,
    SupplierStatus: 1,
    ProductFKFlag: SITE.Proprietor,
    ProductFKId: SITE.ProprietorId,
    IsSingle,
    PriceType: 0,
    SourcePrice: product.SalesPrice,
    UnitPrices: first?.UnitPrices ?? {},
    Radix: product.AuxRate,
    AuxQty: 0,
    Stock,
    StockText: `${Math.floor(Stock / product.AuxRate)}${product.AuxUnit}`,
    CartCount: cartCount(call, product),
    FavoriteId: 0,
    DisableCoupon: 0,
    ExtAttrs: [],
    ModelSpec: '',
    Manufacturer: '',
    Med_ProductionDate: '',
    Med_EffectivePeriod: '',
  };
}

/** A category with everything below it. */
export function inCategory(call: Call, id: number): (product: Product) => boolean {
  const ids = new Set([id]);
  for (const one of call.state.categories) if (ids.has(one.ParentId)) ids.add(one.Id);
  return (product) => !id || ids.has(product.CategoryId);
}
