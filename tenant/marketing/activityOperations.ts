import { type Call, type Operations, refuse } from '../call.ts';
import { promotionOf } from '../cart/quote.ts';
import { buyerOf } from '../goods/rows.ts';
import type { Product } from '../goods/seed.ts';
import { cents } from '../money.ts';
import { SITE } from '../site/site.ts';
import type { State } from '../state.ts';
import { readXml } from '../xml.ts';
import type { FlashSale, GroupActivity, Package, PackageGoods } from './activities.ts';
import { couponsFor } from './coupons.ts';
import { flashOf, groupPhase, groupPrice, joinedOf, levelOf, offeredOf, salePhase } from './markets.ts';

const KEY = `${SITE.Proprietor}_${SITE.ProprietorId}`;
const SELLER = { FKFlag: SITE.Proprietor, FKId: SITE.ProprietorId };

const productOf = (state: State, id: number) =>
  state.products.find((one) => one.ProductId === id) ?? refuse('商品不存在或已下架');

/** A group buy or presale as lists show it; its state: 1 coming, 2 running, 3 over. */
export function groupRow(state: State, group: GroupActivity) {
  const product = productOf(state, group.ProductId);
  const prices = group.PriceRules.map((one) => one.Price);
  return {
    Id: group.Id,
    ...SELLER,
    ProductId: group.ProductId,
    ProductName: product.ProductName,
    DefaultPic: product.DefaultPic,
    MinPrice: Math.min(...prices),
    SalesPrice: cents(product.SalesPrice / product.AuxRate),
    BeginTime: group.BeginTime,
    EndTime: group.EndTime,
    GroupType: group.GroupType,
    GroupStatus: groupPhase(group),
    ActualQuantity: joinedOf(group),
    TotalQuantity: offeredOf(group),
    Unit: product.Unit,
    IsShow: 1,
  };
}

/** A special price as lists show it, counted in the unit that the product shows first. */
export function flashRow(state: State, sale: FlashSale) {
  const product = productOf(state, sale.ProductId);
  const { AuxRate: rate } = product;
  const [first] = sale.Goods;
  const total = (of: 'Quantity' | 'BuyQuantity') =>
    Math.floor(sale.Goods.reduce((sum, one) => sum + one[of], 0) / rate);
  const [Quantity, BuyQuantity] = [total('Quantity'), total('BuyQuantity')];
  const phase = salePhase(sale);
  return {
    Id: sale.Id,
    ...SELLER,
    ProductId: product.ProductId,
    ProductName: product.ProductName,
    Title: sale.Title,
    ImgSrc: product.DefaultPic,
    Price: first?.UnitPrices[rate]?.[0]?.Price ?? 0,
    CostPrice: product.SalesPrice,
    StartTime: sale.StartTime,
    EndTime: sale.EndTime,
    IsStart: phase > 1 ? 1 : 0,
    /** 0 over, -1 sold out. */
    PanicStatus: phase === 3 ? 0 : BuyQuantity >= Quantity ? -1 : 1,
    Quantity,
    BuyQuantity,
    Unit: product.AuxUnit,
  };
}

const goodsOf = (state: State, { ProductId, GoodsId }: PackageGoods) => {
  const product = productOf(state, ProductId);
  return { product, goods: product.Goods.find((one) => one.GoodsId === GoodsId) ?? refuse('商品不存在') };
};

function packedGoods(state: State, item: PackageGoods) {
  const { product, goods } = goodsOf(state, item);
  return {
    GoodsId: goods.GoodsId,
    ProductId: product.ProductId,
    SpecValue: goods.SpecValue,
    Quantity: item.Quantity,
    Unit: product.AuxUnit,
    Translated: product.AuxRate,
    SalesPrice: product.SalesPrice,
    PackedSalePrice: item.PackedSalePrice,
    OriginalTotal: cents(product.SalesPrice * item.Quantity),
    PackedSaleTotal: cents(item.PackedSalePrice * item.Quantity),
    DefaultPic: goods.DefaultPic,
  };
}

export function packageRow(state: State, one: Package) {
  // Where a product has several variants to choose from, a set holds one of them.
  const isFirst = (item: PackageGoods, at: number) =>
    one.Mode === 1 || one.Goods.findIndex(({ ProductId }) => ProductId === item.ProductId) === at;
  const goods = one.Goods.filter(isFirst).map((item) => packedGoods(state, item));
  const { Id, Name, StartTime, EndTime } = one;
  return {
    Id,
    Name,
    StartTime,
    EndTime,
    Species: goods.length,
    OriginalPrice: cents(goods.reduce((sum, item) => sum + item.OriginalTotal, 0)),
    PackedSalePrice: cents(goods.reduce((sum, item) => sum + item.PackedSaleTotal, 0)),
    Top3Goods: goods.slice(0, 3).map(({ DefaultPic }) => ({ DefaultPic })),
  };
}

function packageDetail(state: State, one: Package) {
  const { Goods, RestrictNum, ...fields } = one;
  const ids = [...new Set(Goods.map((item) => item.ProductId))];
  return {
    ...fields,
    RestrictNum,
    Num: 0,
    Proprietor: SITE.Proprietor,
    ProprietorId: SITE.ProprietorId,
    ProductList: ids.map((ProductId) => {
      const { ProductName, DefaultPic } = productOf(state, ProductId);
      const GoodsList = Goods.filter((item) => item.ProductId === ProductId).map((item) => packedGoods(state, item));
      return { ProductId, ProductName, DefaultPic, GoodsList };
    }),
  };
}

const groupOf = (call: Call, id: number) =>
  call.state.groups.find((one) => one.Id === id) ?? refuse('活动不存在或已结束');

function groupDetail(call: Call) {
  const group = groupOf(call, call.number('Id'));
  const product = productOf(call.state, group.ProductId);
  const prices = group.PriceRules.map((one) => one.Price);
  const { Id, GroupType, BeginTime, EndTime, Remark, PromotionTitle, LimitOrders, LevelIds, Earnest } = group;
  const picture = (VirtualPath: string) => ({ FileType: 'Product', VirtualPath });
  const fields = {
    Id,
    GroupType,
    BeginTime,
    EndTime,
    Remark,
    PromotionTitle,
    LimitOrders,
    LevelIds,
    Earnest,
    pid: product.ProductId,
    productname: product.ProductName,
    productcode: product.ProductCode,
    barcode: product.BarCode,
    TypeName: product.CategoryName,
    BrandName: product.BrandName,
    CategoryName: product.CategoryName,
    PackageSpec: product.PackageSpec,
    DefaultPic: product.DefaultPic,
    BuyMinQuantity: group.BuyMinQuantity,
    BuyMaxQuantity: group.BuyMaxQuantity,
    MultipleBuy: 0,
    price: product.Price,
    SalesPrice: cents(product.SalesPrice / product.AuxRate),
    minprice: Math.min(...prices),
    maxprice: Math.max(...prices),
    minintegral: 0,
    maxintegral: 0,
    salemode: 0,
    isdeduction: 0,
    deductrate: 0,
    unit: product.Unit,
    DefaultUnit: product.Unit,
    weight: product.Weight,
    fkid: SITE.ProprietorId,
    fkflag: SITE.Proprietor,
    Shelved: product.Shelved,
    Status: product.Status,
    GroupStock: Math.max(0, offeredOf(group) - joinedOf(group)),
    stocktext: `${Math.max(0, offeredOf(group) - joinedOf(group))}${product.Unit}`,
    ZeroStockBuy: 0,
    purchasepower: 1,
    Guarantee: '',
    intro: product.Intro,
    ActualQuantity: joinedOf(group),
    GroupQuantity: group.PriceRules[0]?.MinQuantity ?? 1,
    Description: '',
    FavoriteId: 0,
  };
  return {
    GroupProduct: [fields],
    AuxiliaryUnit: product.AuxiliaryUnits,
    Pics: [product.DefaultPic, ...product.Goods.slice(1).map((one) => one.DefaultPic)].map(picture),
    ProductVideo: [],
    priceRules: group.PriceRules,
    Annexs: [],
    EditionInfo: {},
    ShopName: SITE.name,
  };
}

const groupGoods = (call: Call) => {
  const group = groupOf(call, call.number('GroupId'));
  const product = productOf(call.state, group.ProductId);
  return group.Items.map(({ GroupItemId, GoodsId, Quantity, ActualQuantity }) => {
    const goods = product.Goods.find((one) => one.GoodsId === GoodsId);
    return {
      Id: GoodsId,
      ProductId: product.ProductId,
      SpecValue: goods?.SpecValue ?? '',
      GroupItemId,
      Quantity,
      ActualQuantity,
      MaxPrice: groupPrice(group),
      SalesPrice: groupPrice(group),
      PriceRules: group.PriceRules,
      AuxiliaryUnits: product.AuxiliaryUnits,
      Pics: goods ? [{ VirtualPath: goods.DefaultPic }] : [],
      CartCount: 0,
    };
  });
};

/** Why a store may not take part in a group buy or presale; empty when it may. */
function hindrance(call: Call): string {
  const root = readXml(Buffer.from(call.text('GoodsInfo'), 'base64').toString()).all('root')[0];
  const group = call.state.groups.find((one) => one.Id === call.number('GroupId'));
  if (!group || !root) return '活动不存在';
  if (groupPhase(group) !== 2) return groupPhase(group) === 1 ? '活动尚未开始' : '活动已结束';
  const level = levelOf(call.state, call.number('BuyerFKId'));
  if (!group.LevelIds.split(',').includes(String(level))) return '您的客户等级不能参加此活动';
  const wanted = Number(root.get('TotalQuantity'));
  if (wanted < group.BuyMinQuantity) return `最少购买${group.BuyMinQuantity}件`;
  if (group.BuyMaxQuantity && wanted > group.BuyMaxQuantity) return `最多购买${group.BuyMaxQuantity}件`;
  return wanted > offeredOf(group) - joinedOf(group) ? '活动库存不足' : '';
}

/** The activities of products, each under its seller. */
function activities(call: Call) {
  const { state } = call;
  const products = call
    .list('productIds')
    .map((id) => state.products.find((one) => one.ProductId === Number(id)))
    .filter((one): one is Product => Boolean(one));
  const ids = products.map((one) => one.ProductId);
  const groups = (flag: number) =>
    state.groups
      .filter((one) => one.Flag === flag && ids.includes(one.ProductId) && groupPhase(one) === 2)
      .map((one) => ({
        Id: one.Id,
        ...SELLER,
        Name: one.PromotionTitle,
        DefaultPic: '',
        ProductId: one.ProductId,
        GoodsId: 0,
        Price: groupPrice(one),
        Quantity: offeredOf(one),
        RemainQty: offeredOf(one) - joinedOf(one),
      }));
  const promotions = new Map<number, number[]>();
  for (const one of products) {
    const id = promotionOf(state, one)?.Id;
    if (id) promotions.set(id, [...(promotions.get(id) ?? []), one.ProductId]);
  }
  const buyer = buyerOf(call) || call.number('userId');
  const own = (one: { Categorys: string; ProductIds: string }) =>
    products.filter(
      ({ ProductId, CategoryId }) =>
        one.ProductIds.split(',').includes(String(ProductId)) || one.Categorys.split(',').includes(String(CategoryId)),
    );
  return {
    Group: { [KEY]: groups(1) },
    Groupbuy: { [KEY]: groups(2) },
    PanicBuy: { [KEY]: products.flatMap((one) => flashEntry(state, one)) },
    Promotions: {
      [KEY]: state.promotions
        .filter((one) => promotions.has(one.Id))
        .map((one) => ({ ...one, ProductId: 0, GoodsId: 0, ProductIds: promotions.get(one.Id)?.join(',') })),
    },
    Gifts: {},
    // Coupons for everything would mark every product.
    Coupons: {
      [KEY]: couponsFor(call, buyer)
        .filter((one) => own(one).length)
        .map((one) => ({
          ...one,
          ProductId: 0,
          GoodsId: 0,
          ProductIds: own(one)
            .map((p) => p.ProductId)
            .join(','),
        })),
    },
  };
}

/** The running special price of a product with its goods. */
function flashEntry(state: State, product: Product) {
  const running = product.Goods.flatMap((one) => flashOf(state, one.GoodsId) ?? []);
  const [first] = running;
  if (!first) return [];
  const { Id, Title, EndTime, StartTime } = first.sale;
  const PanicGoods = running.map(({ goods }) => ({
    ...goods,
    Stock: product.Goods.find((one) => one.GoodsId === goods.GoodsId)?.Stock ?? 0,
  }));
  return [
    {
      Id,
      ...SELLER,
      Title,
      Name: Title,
      StartTime,
      EndTime,
      DefaultPic: '',
      ProductId: product.ProductId,
      GoodsId: 0,
      Price: first.goods.UnitPrices[product.AuxRate]?.[0]?.Price ?? 0,
      Quantity: running.reduce((sum, { goods }) => sum + goods.Quantity, 0),
      BuyQuantity: running.reduce((sum, { goods }) => sum + goods.BuyQuantity, 0),
      PanicGoods,
    },
  ];
}

const FLASH_SORTS: Record<string, (row: ReturnType<typeof flashRow>) => number> = {
  BuyQuantity: (row) => row.BuyQuantity,
  Price: (row) => row.Price,
};

function flashList(call: Call) {
  const phase = { 1: [2], 2: [1] }[call.number('DataType')] ?? [1, 2];
  const rows = call.state.flashSales
    .filter((one) => phase.includes(salePhase(one)))
    .map((one) => flashRow(call.state, one))
    .filter((one) => one.ProductName.includes(call.text('Keyword')));
  const order = call.xml('Orderby').children[0];
  const value = FLASH_SORTS[order?.name ?? ''] ?? ((row) => -row.Id);
  rows.sort((a, b) => value(b) - value(a));
  return order?.text.toUpperCase() === 'ASC' ? rows.reverse() : rows;
}

export const operations: Operations = {
  'market.product.extends': activities,

  'market.groupbuy.list': (call) => {
    const phase = call.number('GroupStatus') === 1 ? 2 : 1;
    const rows = call.state.groups
      .filter((one) => one.Flag === call.number('Flag', 1) && groupPhase(one) === phase)
      .sort((a, b) => b.Id - a.Id);
    return { TotalCount: rows.length, Data: call.page(rows).map((one) => groupRow(call.state, one)) };
  },
  'market.groupbuy.detail': groupDetail,
  'market.groupbuy.getgoods': groupGoods,
  /** One caller reads the reason in the content, the other whether it is a success. */
  'market.groupbuy.canbuy': (call) => {
    const reason = hindrance(call);
    return reason ? refuse(reason, '', reason) : '';
  },

  'market.panicbuy.list': (call) => {
    const rows = flashList(call);
    return { count: rows.length, data: call.page(rows) };
  },
  'market.panicbuy.detail': (call) => {
    const sale = call.state.flashSales.find((one) => one.Id === call.number('DiscountId'));
    if (!sale || salePhase(sale) !== 2) return [];
    return flashEntry(call.state, productOf(call.state, sale.ProductId));
  },

  'market.packedsale.page': (call) => {
    const phase = call.number('Status') === 1001 ? 1 : 2;
    const rows = call.state.packages.filter((one) => salePhase(one) === phase);
    return { count: rows.length, data: call.page(rows).map((one) => packageRow(call.state, one)) };
  },
  'market.packedsaleproduct.detail': (call) =>
    call.state.packages
      .filter((one) => salePhase(one) === 2 && one.Goods.some((item) => item.ProductId === call.number('ProductId')))
      .map((one) => packageDetail(call.state, one)),
  'market.packedsaleproduct.widget': (call) => {
    const found = call.state.packages.find((one) => one.Id === call.number('PackedSaleId')) ?? refuse('套餐已下架');
    return [packageDetail(call.state, found)];
  },

  'market.promotrule.info': (call) => {
    const id = call.number('PromId');
    const coupon = call.state.coupons.find((one) => one.Id === id);
    const ladder = ({ MinimumValue, DiscountValue }: { MinimumValue: number; DiscountValue: number }) => [
      { MinimumValue, DiscountValue },
    ];
    if (coupon) return { ...coupon, CuponsRule: 1, PromotLadder: ladder(coupon) };
    const promotion = call.state.promotions.find((one) => one.Id === id);
    return promotion && { ...promotion, CuponsRule: 0, TermType: 0, TermDay: 0 };
  },
};
