import { type Call, type Operations, refuse } from '../call.ts';
import { laddersFor } from '../marketing/markets.ts';
import { cents } from '../money.ts';
import { staffOf } from '../orders/finding.ts';
import { SITE } from '../site/site.ts';
import { extendsOf, GUARANTEE, inCategory, paramsOf, picturesOf, stockOf } from './rows.ts';
import { saveProduct } from './saving.ts';
import type { Goods, Product } from './seed.ts';
import { differencesOf, specGroups, specsOf } from './specs.ts';

const SELLER = { FKFlag: SITE.Proprietor, FKId: SITE.ProprietorId };

const named = (call: Call, id: number) =>
  call.state.products.find((one) => one.ProductId === id) ?? refuse('商品不存在');

/** Writes name the site and carry no login. */
function ofSite(call: Call): void {
  if (call.number('FKFlag') !== SELLER.FKFlag || call.number('FKId') !== SELLER.FKId) refuse('您没有权限进行此操作');
}

const finds = (word: string) => (one: Product) =>
  [one.ProductName, one.ProductCode, one.BrandName, one.BarCode, ...one.Goods.map((goods) => goods.BarCode)].some(
    (text) => text.toLowerCase().includes(word.trim().toLowerCase()),
  );

/** The products that a list's conditions pick, on the shelf or not. */
function search(call: Call): Product[] {
  staffOf(call);
  const condition = call.xml('Condition');
  return call.state.products
    .filter(inCategory(call, Number(condition.get('categoryid'))))
    .filter(finds(condition.get('keywords')));
}

/** How often a unit with several pieces fits, largest first: "12箱3瓶". */
function equalText({ AuxiliaryUnits }: Product, stock: number): string {
  let left = Math.max(0, stock);
  const units = [...AuxiliaryUnits].sort((a, b) => b.Translated - a.Translated);
  return units
    .map(({ Name, Translated }) => {
      const count = Math.floor(left / Translated);
      left -= count * Translated;
      return count ? count + Name : '';
    })
    .join('');
}

function row(product: Product) {
  const { Goods, Intro: _intro, DisplayTags, ...fields } = product;
  const Stock = stockOf(product);
  const EnableMultiUnit = product.AuxiliaryUnits.length > 1 ? 1 : 0;
  const own = { ...SELLER, ProductGoodsId: Goods[0]?.GoodsId, Tags: DisplayTags, Mode: 0, EnableMultiUnit };
  const stocks = { Stock, RealStock: Stock, ZoneRealStock: Stock, EqualStockText: equalText(product, Stock) };
  return { ...fields, ...own, ...stocks, deductPrice: cents(product.SalesIntegral * product.DeductRate) };
}

/** One variant of a product, as choosers take it into a document. */
function goodsRow(product: Product, goods: Goods) {
  const { AuxUnit, AuxRate, Unit, SaleMode, IsDeduction, DeductRate, SalesIntegral } = product;
  const AuxPrice = goods.UnitPrices[AuxRate]?.[0]?.Price ?? goods.SalesPrice;
  return {
    ...goods,
    ...SELLER,
    Id: goods.GoodsId,
    SupplierId: SITE.ProprietorId,
    ProductName: product.ProductName,
    SpecValue: product.Goods.length > 1 ? goods.SpecValue : '',
    AuxUnit,
    AuxRate,
    AuxPrice,
    Unit,
    SaleMode,
    IsDeduction,
    DeductRate,
    SalesPrice: AuxPrice,
    SalesIntegral,
    AuxSalesIntegral: SalesIntegral,
    AuxDeductionIntegral: IsDeduction ? SalesIntegral : 0,
    AuxiliaryUnits: product.AuxiliaryUnits,
    Weight: product.Weight,
    Volume: 0,
    Tags: product.DisplayTags,
  };
}

export function goodsRows(products: Product[]) {
  return products.flatMap((product) => product.Goods.map((goods) => goodsRow(product, goods))).reverse();
}

/** What is chosen for a customer's document costs what he pays. */
function goodsPage(call: Call) {
  staffOf(call);
  const storeId = Number(call.xml('Condition').get('UserId'));
  const priced = (one: Goods) =>
    storeId ? { ...one, UnitPrices: laddersFor(call.state, one.UnitPrices, storeId) } : one;
  const products = call.state.products
    .filter((one) => one.Shelved && one.Status)
    .filter(inCategory(call, call.number('CategoryId')))
    .filter(finds(call.text('GoodsName')))
    .map((one) => ({ ...one, Goods: one.Goods.map(priced) }));
  const rows = goodsRows(products);
  return { TotalCount: rows.length, Data: call.page(rows) };
}

/** The product as the editor reads it; the server mixes the names' letter case. */
function info(call: Call) {
  staffOf(call);
  const product = call.state.products.find((one) => one.ProductId === call.number('id'));
  if (!product) return [];
  const groups = specGroups(call);
  const { ProductId, AuxiliaryUnits, CategoryId, Goods } = product;
  const category = call.state.categories.find((one) => one.Id === CategoryId);
  const parent = call.state.categories.find((one) => one.Id === category?.ParentId);
  const path = [parent?.CateName, category?.CateName].filter(Boolean);
  const extra = AuxiliaryUnits.filter((one) => one.Translated !== 1);
  const Stock = stockOf(product);
  const single = (one: Goods) => one.UnitPrices[1]?.[0];
  return [
    {
      id: ProductId,
      pid: ProductId,
      productname: product.ProductName,
      Vicetitle: product.ViceTitle,
      typeid: category?.TypeId,
      typename: parent?.CateName,
      categoryid: CategoryId,
      categoryname: product.CategoryName,
      CategoryText: path.join('>'),
      CategoryValue: path.join(','),
      brandid: product.BrandId,
      brandname: product.BrandName,
      customcateid: 0,
      fkflag: SELLER.FKFlag,
      fkid: SELLER.FKId,
      Proprietor: SELLER.FKFlag,
      ProprietorId: SELLER.FKId,
      PackageSpec: product.PackageSpec,
      barcode: product.BarCode,
      productcode: product.ProductCode,
      price: product.Price,
      SalesPrice: product.SalesPrice,
      SalesIntegral: product.SalesIntegral,
      isdeduction: product.IsDeduction,
      deductrate: product.DeductRate,
      salemode: product.SaleMode,
      stock: Stock,
      realstock: Stock,
      zonerealstock: Stock,
      supplierrealstock: Stock,
      sells: product.Sells,
      unit: product.Unit,
      weight: product.Weight,
      BuyLowerLimit: product.BuyLowerLimit,
      BuyUpperLimit: product.BuyUpperLimit,
      MultipleBuy: product.MultipleBuy,
      DefaultUnitId: extra.find((one) => one.IsDefaultUnit)?.Id ?? 0,
      MinSaleUnitId: extra.find((one) => one.IsMinSaleUnit)?.Id ?? 0,
      Shelved: product.Shelved,
      Status: product.Status,
      CostAuthorize: 1,
      EnableSKUTranslated: 0,
      Guarantee: product.Guarantee ?? GUARANTEE,
      intro: product.Intro,
      Tags: product.DisplayTags,
      Pics: picturesOf(product).map((VirtualPath) => ({ VirtualPath })),
      AuxiliaryUnit: extra,
      Specification: differencesOf(groups, product),
      EditionInfo: {},
      Extends: extendsOf(product),
      Params: paramsOf(call, product),
      Goods: Goods.map((one) => ({
        Id: one.GoodsId,
        BarCode: one.BarCode,
        Unit: product.Unit,
        Price: one.Price,
        Cost: cents((single(one)?.Price ?? one.SalesPrice) * 0.8),
        SalesPrice: single(one)?.Price ?? 0,
        SalesIntegral: single(one)?.Integral ?? 0,
        IsDeduction: product.IsDeduction,
        DeductRate: product.DeductRate,
        SaleMode: product.SaleMode,
        DefaultPic: one.DefaultPic,
        Stock: one.Stock,
        RealStock: one.Stock,
        ZoneRealStock: one.Stock,
        SpecValue: one.SpecValue,
        Specs: specsOf(groups, product, one),
        UnitPrices: one.UnitPrices,
        AuxiliaryUnits,
      })),
    },
  ];
}

/** The catalogue as its supplier keeps it. */
export const operations: Operations = {
  'mall.management.productsum': (call) => {
    const found = search(call);
    const OnSaleCount = found.filter((one) => one.Shelved).length;
    return { Data: [{ OnSaleCount, UnShelveCount: found.length - OnSaleCount }] };
  },
  'mall.management.productpage': (call) => {
    const wanted = call.xml('Condition').get('listtype') === 'selling' ? 1 : 0;
    const found = search(call)
      .filter((one) => one.Shelved === wanted)
      .sort((a, b) => b.AddTime.localeCompare(a.AddTime));
    return { TotalCount: found.length, Data: call.page(found).map(row) };
  },
  'mall.goods.page': goodsPage,
  'mall.management.productinfo': info,
  'mall.management.setshelved': (call) => {
    ofSite(call);
    const product = named(call, call.number('id'));
    const Shelved = call.number('shelved') ? 1 : 0;
    if (Shelved && !product.Goods.length) refuse('商品还没有货品，不能上架');
    product.Shelved = Shelved;
  },
  'mall.specification.choose': (call) => specGroups(call),
  'mall.product.isquoted': (call) => {
    const id = call.number('ProductId');
    return call.state.orders.some((order) => order.Children.some((one) => one.ProductId === id)) ? 1 : 0;
  },
  'mall.management.productsave': (call) => {
    ofSite(call);
    return saveProduct(call.state, JSON.parse(call.text('product', '{}')));
  },
};
