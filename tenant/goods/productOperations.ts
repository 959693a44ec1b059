import { checkPicture } from '../account/passwordOperations.ts';
import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods, promotionOf } from '../cart/quote.ts';
import { day, stamp } from '../dates.ts';
import { couponsFor } from '../marketing/coupons.ts';
import { records, remove } from '../records.ts';
import { SITE } from '../site/site.ts';
import { freeIn, stockIn } from '../stock/stock.ts';
import { tagNames } from './categoryOperations.ts';
import {
  attributesOf,
  buyerOf,
  extendsOf,
  favoriteId,
  favorites,
  GUARANTEE,
  goodsOf,
  inCategory,
  oftenBought,
  onSale,
  paramsOf,
  picturesOf,
  productRow,
  specifications,
  stockOf,
  stockText,
} from './rows.ts';
import type { Product } from './seed.ts';

const KEY = `${SITE.Proprietor}_${SITE.ProprietorId}`;

const find = (call: Call, id: number) => onSale(call).find((one) => one.ProductId === id);
const named = (call: Call) =>
  find(call, call.number('ProductId') || call.number('pid')) ?? refuse('商品不存在或已下架');

type Test = (product: Product) => boolean;

function words(text: string): Test {
  const wanted = text.toLowerCase().split(/\s+/).filter(Boolean);
  return (one) => {
    const { ProductName, ViceTitle, ProductCode, BarCode, BrandName, CategoryName } = one;
    const all = [ProductName, ViceTitle, ProductCode, BarCode, BrandName, CategoryName].join(' ').toLowerCase();
    return wanted.every((word) => all.includes(word));
  };
}

/** What a rule covers: a promotion's products, or those that a coupon lowers. */
function inRule(call: Call, id: number): Test {
  const split = (text: string) => text.split(',').filter(Boolean).map(Number);
  const coupon = call.state.coupons.find((one) => one.Id === id);
  if (!coupon) return (one) => promotionOf(call.state, one)?.Id === id;
  const [products, categories] = [split(coupon.ProductIds), split(coupon.Categorys)];
  return (one) =>
    (!products.length || products.includes(one.ProductId)) &&
    (!categories.length || categories.includes(one.CategoryId));
}

/** The filters of a list, as many as the call names. */
function filters(call: Call): Test[] {
  const condition = call.xml('Condition');
  const numbers = (name: string) => condition.get(name).split(',').filter(Boolean).map(Number);
  const [brands, tags, [low = 0, high = 0]] = [numbers('BrandId'), numbers('TagId'), numbers('minprice')];
  const names = tagNames(call.state.products);
  const attributes = call.list('extattrs').map((text) => text.split('|'));
  return [
    words(call.text('keywords')),
    inCategory(call, call.number('cid')),
    ...(call.number('ruleId') ? [inRule(call, call.number('ruleId'))] : []),
    ...(call.number('ShowNoStock') ? [] : [(one: Product) => stockOf(one) > 0 || one.ZeroStockBuy === 1]),
    (one) => !brands.length || brands.includes(one.BrandId),
    (one) => one.SalesPrice >= low && (!high || one.SalesPrice <= high),
    (one) => !tags.length || one.DisplayTags.some(({ TagName }) => tags.includes(names.indexOf(TagName) + 1)),
    (one) => attributes.every(([id, value]) => attributesOf(one).some((a) => a.Id === Number(id) && a.Value === value)),
  ];
}

const SORTS: Record<string, (product: Product) => number> = {
  sells: (one) => one.Sells,
  minprice: (one) => one.SalesPrice,
};

function search(call: Call): Product[] {
  const tests = filters(call);
  const found = onSale(call).filter((one) => tests.every((test) => test(one)));
  const value = SORTS[call.text('SortField').toLowerCase()];
  if (value) found.sort((a, b) => value(b) - value(a));
  return call.text('SortDirect', 'desc').toLowerCase() === 'asc' ? found.reverse() : found;
}

const listed = (call: Call, found: Product[]) => ({
  count: found.length,
  data: call.page(found).map((one) => ({ ...productRow(call, one), PriceRule: [] })),
});

/** What some products have to say beyond the common. */
const MORE: Record<number, (origin: string) => object> = {
  1001: (origin) => ({
    Video: { HasVideo: 1, ActualPath: `${origin}/clip.mp4` },
    Annexs: [
      { FileName: '出厂检验报告', Postfix: 'pdf', FilePath: `${origin}/report.pdf` },
      { FileName: '陈列图', Postfix: 'png', FilePath: '/images/shelf-drinks.png' },
      { FileName: '经销商价目表', Postfix: 'xlsx', FilePath: '' },
    ],
  }),
  1054: () => ({
    EditionInfo: {
      ModelSpec: { Name: '产品规格', Value: '800克/罐' },
      Manufacturer: { Value: '贝安营养品（杭州）有限公司' },
      ApprovalNumber: { Value: '国食注字YP20210086' },
      Stage: { Name: '适用月龄', Value: '12～36个月' },
    },
  }),
};
const hasDates = (product: Product) => [402, 901].includes(product.CategoryId);

function baseInfo(call: Call) {
  const product = named(call);
  const { Goods, Intro, AuxiliaryUnits, AuxUnit, ...fields } = product;
  const picture = (VirtualPath: string) => ({ FileType: 'Product', VirtualPath });
  const pictures = picturesOf(product);
  return {
    Product: {
      ...fields,
      Intro: Intro + pictures.map((path) => `<p><img src="${call.origin}${path}"></p>`).join(''),
      HeadIntro: '',
      FootIntro: '',
      TypeName: product.CategoryName,
      DefaultUnit: AuxUnit,
      SupplierId: SITE.ProprietorId,
      Stock: stockOf(product),
      EnableZeroStockBuy: product.ZeroStockBuy,
      Guarantee: product.Guarantee ?? GUARANTEE,
      Med_ProductionDate: hasDates(product) ? day(-20) : '',
      Med_EffectivePeriod: hasDates(product) ? day(340) : '',
    },
    Goods: Goods.map((one) => ({
      ...one,
      Weight: product.Weight,
      Pics: Goods.length > 1 ? [picture(one.DefaultPic)] : [],
      AuxiliaryUnits,
    })),
    Specifictions: specifications(product),
    AuxiliaryUnits,
    Pics: pictures.map(picture),
    Extends: extendsOf(product),
    Params: paramsOf(call, product),
    Annexs: [],
    EditionInfo: {},
    Video: {},
    DisplayTags: product.DisplayTags,
    ...MORE[product.ProductId]?.(call.origin),
  };
}

/** What the promotion of a product gives along. */
function giftsOf(call: Call, product: Product) {
  const given = promotionOf(call.state, product)?.PromotLadder.find((one) => one.Gifts);
  const gift = findGoods(call.state, Number(given?.Gifts));
  if (!given || !gift) return [];
  const { GoodsId, SpecValue, DefaultPic, Stock } = gift.goods;
  const { ProductId, ProductName: Name, SalesPrice } = gift.product;
  const goods = { ProductId, GoodsId, Name, SalesPrice, SpecValue, DefaultPic, Stock };
  return [{ ...goods, PriProductId: product.ProductId, Quantity: given.GiftsNum, Unit: given.GiftsUnit }];
}

function extend(call: Call) {
  const product = named(call);
  const promotion = promotionOf(call.state, product);
  const GoodsIds = product.Goods.map((one) => one.GoodsId).join(',');
  return {
    Relate: { Extends: extendsOf(product), Params: paramsOf(call, product) },
    Gifts: { [KEY]: giftsOf(call, product) },
    Promotions: { [KEY]: promotion ? [{ ...promotion, GoodsIds }] : [] },
    Coupons: couponsFor(call, buyerOf(call))
      .filter((one) => inRule(call, one.Id)(product))
      .map((one) => ({ ...one, GoodsIds })),
  };
}

/** A product with all that a chooser of its goods needs. */
const chooser = (call: Call, product: Product) => ({
  ...goodsOf(call, product),
  Units: product.AuxiliaryUnits,
  Specifiction: specifications(product),
  GoodsDisplayMode: 0,
});

interface Wanted {
  Id: number;
  StoreId: number;
  ProductId: number;
  GoodsId: number;
  AddTime: string;
}

/** Goods whose return to stock a store waits for. */
const scanty = records((): Wanted[] => [
  { Id: 1, StoreId: 101, ProductId: 1004, GoodsId: 10041, AddTime: stamp(new Date(Date.now() - 2 * 86_400_000)) },
]);

export const operations: Operations = {
  'mall.product.page': (call) => {
    const found = search(call);
    return { TotalCount: found.length, Data: call.page(found).map((one) => productRow(call, one)) };
  },
  'order.trade.oftenbuyproducts': (call) => listed(call, oftenBought(call)),
  'mall.product.favorite': (call) =>
    listed(
      call,
      onSale(call).filter((one) => favoriteId(call, one)),
    ),
  'mall.favorite.add': (call) => {
    const product = named(call);
    if (favoriteId(call, product)) return;
    const StoreId = call.caller.partyId;
    const Id = Math.max(0, ...favorites(call).map((one) => one.Id)) + 1;
    favorites(call).push({ Id, StoreId, ProductId: product.ProductId });
  },
  'mall.favorite.del': (call) =>
    remove(favorites(call), (one) => one.Id === call.number('id') && one.StoreId === call.caller.partyId),

  'mall.product.get': (call) => {
    const { Product: fields } = baseInfo(call);
    return Object.fromEntries(Object.entries(fields).map(([name, value]) => [name.toLowerCase(), value]));
  },
  'mall.product.baseinfo': (call) => (find(call, call.number('ProductId')) ? baseInfo(call) : null),
  'mall.product.instantinfo': (call) => {
    const product = named(call);
    return { BuyPower: 1, FavoriteId: favoriteId(call, product), ...goodsOf(call, product) };
  },
  'mall.goods.getstockbyarea': (call) => {
    const product = named(call);
    return product.Goods.map(({ GoodsId, Stock }) => ({ GoodsId, Stock, StockText: stockText(product, Stock) }));
  },
  'mall.product.extend': extend,
  'mall.goods.getfrontgoods': (call) => chooser(call, named(call)),
  'mall.product.listbyrandom': (call) => {
    const { ProductId, CategoryId } = named(call);
    const near = (one: Product) => Math.floor(one.CategoryId / 100) === Math.floor(CategoryId / 100);
    return onSale(call)
      .filter((one) => one.ProductId !== ProductId && near(one))
      .slice(0, 6)
      .map((one) => productRow(call, one));
  },
  'mall.goods.stockdistributionbyproductid': (call) =>
    named(call).Goods.flatMap((goods) =>
      call.state.depots.map(({ Id, Name }) => {
        const { GoodsId } = goods;
        return { GoodsId, DepotName: Name, Stock: stockIn(goods, Id), UseStock: freeIn(goods, Id) };
      }),
    ),
  'mall.product.listbybarcode': (call) => {
    const code = call.text('Barcode');
    const has = (one: Product) =>
      [one, ...one.Goods, ...one.AuxiliaryUnits].some(({ BarCode }) => BarCode === code) || one.ProductCode === code;
    return onSale(call)
      .filter((one) => code && has(one))
      .map((one) => ({ ...productRow(call, one), ...chooser(call, one) }));
  },

  'mall.goods.scanty': (call) => {
    checkPicture(call);
    const product = named(call);
    const StoreId = call.caller.flag === 1 ? call.caller.partyId : call.number('ToFKId');
    const GoodsId = call.number('GoodsId') || (product.Goods[0]?.GoodsId ?? 0);
    const rows = scanty(call);
    if (rows.some((one) => one.StoreId === StoreId && one.GoodsId === GoodsId)) refuse('您已登记过该商品');
    const Id = Math.max(0, ...rows.map((one) => one.Id)) + 1;
    rows.unshift({ Id, StoreId, ProductId: product.ProductId, GoodsId, AddTime: stamp(new Date()) });
  },
  'mall.scanty.page': (call) => {
    const rows = scanty(call)
      .filter((one) => one.StoreId === call.number('ToFKId'))
      .flatMap((one) => {
        const product = call.state.products.find(({ ProductId }) => ProductId === one.ProductId);
        const goods = product?.Goods.find(({ GoodsId }) => GoodsId === one.GoodsId);
        if (!product || !goods || !words(call.text('Keyword'))(product)) return [];
        const { ProductName, BuyLowerLimit } = product;
        const { SpecValue, DefaultPic, Stock } = goods;
        const FKId = SITE.ProprietorId;
        return [{ ...one, FKId, ProductName, BuyLowerLimit, SpecValue, DefaultPic, Stock, RealStock: Stock }];
      });
    return { count: rows.length, data: call.page(rows) };
  },
  'mall.scanty.remove': (call) =>
    remove(scanty(call), (one) => one.Id === call.number('scantyId') && one.StoreId === call.caller.partyId),
};
