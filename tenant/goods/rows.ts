import type { Call } from '../call.ts';
import type { CartRow } from '../cart/seed.ts';
import { laddersFor } from '../marketing/markets.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import type { Goods, Product, Step } from './seed.ts';

const SELLER = {
  FKFlag: SITE.Proprietor,
  FKId: SITE.ProprietorId,
  SupplierId: SITE.ProprietorId,
  ProductFKFlag: SITE.Proprietor,
  ProductFKId: SITE.ProprietorId,
};

/** The store that looks: the caller's own, or the one for which staff order. */
export const buyerOf = (call: Call): number =>
  call.storeId || call.number('BuyerId') || (call.number('FKFlag') === 1 ? call.number('FKId') : 0);

const inCart = (call: Call) => {
  const buyer = buyerOf(call);
  return call.state.carts.filter((row) => row.StoreId === buyer);
};

export const favorites = records(() => [
  { Id: 1, StoreId: 101, ProductId: 1036 },
  { Id: 2, StoreId: 101, ProductId: 1001 },
  { Id: 3, StoreId: 101, ProductId: 1052 },
  { Id: 4, StoreId: 102, ProductId: 1031 },
]);

export const favoriteId = (call: Call, product: Product): number =>
  favorites(call).find((one) => one.ProductId === product.ProductId && one.StoreId === buyerOf(call))?.Id ?? 0;

export const stockOf = (product: Product): number => product.Goods.reduce((sum, one) => sum + one.Stock, 0);

/** Stock as people count it. */
export const stockText = (product: Product, stock: number): string =>
  `${Math.max(0, Math.floor(stock / product.AuxRate))}${product.AuxUnit}`;

/** Storage, packing and origin: what the products of the mall can be filtered by. */
export const ATTRIBUTES: { Id: number; AttrName: string; of: (product: Product) => string }[] = [
  { Id: 1, AttrName: '储存方式', of: ({ CategoryId }) => (CategoryId === 402 || CategoryId === 403 ? '冷藏' : '常温') },
  { Id: 2, AttrName: '销售包装', of: ({ AuxRate }) => (AuxRate > 1 ? '整箱' : '单件') },
];

export const attributesOf = (product: Product) =>
  ATTRIBUTES.map(({ Id, AttrName, of }) => ({ Id, Name: AttrName, Value: of(product) }));

/** The unit in which a goods lies in the buyer's cart, else the one shown first. */
function unitOf(product: Product, row?: { AuxUnit: string; AuxRate: number; AuxQty: number }) {
  const { AuxUnit, AuxRate, AuxQty = 0 } = row ?? { ...product, AuxQty: 0 };
  return { AuxUnit, AuxRate, Radix: AuxRate, AuxQty, CartCount: AuxQty };
}

/**
 * How much of a product some cart rows hold, in the unit in which lists show it: a single variant's own, else the
 * first.
 */
export function countIn(rows: CartRow[], product: Product): number {
  const own = rows.filter((row) => row.ProductId === product.ProductId && row.DiscountType !== 5);
  const rate = (product.Goods.length === 1 && own[0]?.AuxRate) || product.AuxRate;
  return own.reduce((sum, row) => sum + row.AuxQty * row.AuxRate, 0) / rate;
}

const firstPrice = (ladders: Record<string, Step[]>, rate: number, otherwise: number) =>
  ladders[rate]?.[0]?.Price ?? otherwise;
const firstPoints = (ladders: Record<string, Step[]>, rate: number) => ladders[rate]?.[0]?.Integral ?? 0;

/** One goods of a product as choosers show it. */
export function goodsRow(call: Call, product: Product, goods: Goods) {
  const row = inCart(call).find((one) => one.GoodsId === goods.GoodsId && one.DiscountType !== 5);
  const unit = unitOf(product, row);
  const UnitPrices = laddersFor(call.state, goods.UnitPrices, buyerOf(call));
  return {
    ...goods,
    ...SELLER,
    ...unit,
    ProductName: product.ProductName,
    SpecValue: goods.SpecValue,
    Unit: product.Unit,
    AuxiliaryUnits: product.AuxiliaryUnits,
    UnitPrices,
    PriceRules: UnitPrices[unit.AuxRate] ?? [],
    SalesPrice: firstPrice(UnitPrices, unit.AuxRate, goods.SalesPrice),
    SalesIntegral: firstPoints(UnitPrices, unit.AuxRate),
    SaleMode: product.SaleMode,
    PriceType: 0,
    StockText: stockText(product, goods.Stock),
    ZeroStockBuy: product.ZeroStockBuy,
    BuyLowerLimit: product.BuyLowerLimit,
    BuyUpperLimit: product.BuyUpperLimit,
    MultipleBuy: product.MultipleBuy,
    Shelved: product.Shelved,
    Status: product.Status,
    Weight: product.Weight,
  };
}

/** A product as lists show it. `IsSingle` marks one with a single variant, which goes straight into the cart. */
export function productRow(call: Call, product: Product) {
  const { Goods, Intro: _intro, ...fields } = product;
  const [first] = Goods;
  const rows = inCart(call).filter((row) => row.ProductId === product.ProductId && row.DiscountType !== 5);
  const IsSingle = Goods.length === 1 ? 1 : 0;
  const unit = unitOf(product, IsSingle ? rows[0] : undefined);
  const UnitPrices = laddersFor(call.state, first?.UnitPrices ?? {}, buyerOf(call));
  const Stock = stockOf(product);
  return {
    ...fields,
    ...SELLER,
    ...unit,
    Id: product.ProductId,
    GoodsId: first?.GoodsId ?? 0,
    ProductGoodsId: first?.GoodsId ?? 0,
    SpecValue: IsSingle ? '' : Goods.map((one) => one.SpecValue).join('/'),
    SupplierStatus: 1,
    IsSingle,
    PriceType: 0,
    SalesPrice: firstPrice(UnitPrices, unit.AuxRate, product.SalesPrice),
    SourcePrice: firstPrice(UnitPrices, unit.AuxRate, product.SalesPrice),
    SalesIntegral: firstPoints(UnitPrices, unit.AuxRate),
    UnitPrices,
    Stock,
    StockText: stockText(product, Stock),
    CartCount: countIn(rows, product),
    FavoriteId: favoriteId(call, product),
    DisableCoupon: 0,
    ExtAttrs: attributesOf(product),
    ModelSpec: '',
    Manufacturer: '',
    Med_ProductionDate: '',
    Med_EffectivePeriod: '',
  };
}

/** A product's goods with the bounds of their prices. */
export function goodsOf(call: Call, product: Product) {
  const Goods = product.Goods.map((one) => goodsRow(call, product, one));
  // The bounds count the unit shown first, whatever the cart holds.
  const prices = Goods.map((one) => firstPrice(one.UnitPrices, product.AuxRate, one.SalesPrice));
  const points = Goods.map((one) => firstPoints(one.UnitPrices, product.AuxRate));
  const Stock = stockOf(product);
  return {
    Goods,
    Stock,
    StockText: stockText(product, Stock),
    MinSalesPrice: Math.min(...prices),
    MaxSalesPrice: Math.max(...prices),
    MinSalesIntegral: Math.min(...points),
    MaxSalesIntegral: Math.max(...points),
  };
}

/** The ways in which a product's goods differ, each value with the goods that have it. */
export function specifications({ ProductId, SpecName, Goods }: Product) {
  if (Goods.length < 2) return [];
  const parts = (goods: Goods) => goods.Specs ?? [{ Id: ProductId, SpecName, SpecValue_Text: goods.SpecValue }];
  const names = [...new Set(Goods.flatMap((one) => parts(one).map((part) => part.SpecName)))];
  return names.map((name, SpecId) => {
    const valueIn = (goods: Goods) => parts(goods).find((part) => part.SpecName === name)?.SpecValue_Text ?? '';
    const SpecValue = [...new Set(Goods.map(valueIn))].map((Value, at) => {
      const having = Goods.filter((goods) => valueIn(goods) === Value);
      return {
        Value,
        GoodsIds: having.map((one) => one.GoodsId).join(','),
        Checked: at ? 0 : 1,
        MarkSrc: '',
        ImagePath: having[0]?.DefaultPic ?? '',
      };
    });
    return { SpecId: ProductId + SpecId, SpecName: name, ShowType: '文字', SpecValue };
  });
}

/** The pictures of a product: as it comes into the shop, from near by, and those of its variants. */
export function picturesOf({ Pics, DefaultPic, Goods }: Product): string[] {
  const views = ['', '-2', '-near'].map((end) => DefaultPic.replace('.png', `${end}.png`));
  return Pics ?? [...new Set([...views, ...Goods.map((one) => one.DefaultPic)])];
}

/** What is promised where a product says nothing else. */
export const GUARANTEE = '<p>签收时请当面点验；质量问题7日内可退换。</p>';

/** What can be said of a product beside its own fields. */
export const extendsOf = (product: Product) => [
  { Id: 1, Name: '保质期', Value: product.CategoryId === 402 ? '21天' : '9个月' },
  ...attributesOf(product).map((one) => ({ ...one, Id: one.Id + 1 })),
];

export const paramsOf = (call: Call, { BrandId }: Product) => {
  const Value = call.state.brands.find((one) => one.Id === BrandId)?.Area ?? '';
  return [{ GroupName: '产地', Values: [{ Name: '品牌产地', Value }] }];
};

export const onSale = (call: Call): Product[] =>
  call.state.products.filter((one) => one.Shelved === 1 && one.Status === 1);

/** What the buyer has ordered, the most frequent first. */
export function oftenBought(call: Call): Product[] {
  const times = new Map<number, number>();
  for (const order of call.state.orders.filter((one) => one.StoreId === buyerOf(call))) {
    for (const { ProductId } of order.Children) times.set(ProductId, (times.get(ProductId) ?? 0) + 1);
  }
  return onSale(call)
    .filter((one) => times.has(one.ProductId))
    .sort((a, b) => (times.get(b.ProductId) ?? 0) - (times.get(a.ProductId) ?? 0));
}

/** A category with everything below it. */
export function inCategory(call: Call, id: number): (product: Product) => boolean {
  const ids = new Set([id]);
  for (const one of call.state.categories) if (ids.has(one.ParentId)) ids.add(one.Id);
  return (product) => !id || ids.has(product.CategoryId);
}
