import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callList, callNumber, callOptional, callPage, WRITES } from '@/core/http/http';
import type { Category } from '@/core/site/loaders';
import { ProductStorage } from '@/core/storage/productStorage';
import { formatDateTime } from '@/core/utils/dates';
import { num, text } from '@/core/utils/read';
import { format } from '@/core/utils/text';
import { toXml } from '@/core/utils/xml';
import { parseCouponRule, parsePromotRule, parseTerminalName } from '@/models/marketing/promotionTexts';
import { type OrderModel, toOrderModels } from '@/models/orders/orderRecord';
import { OrderGroup } from '@/models/orders/orderStates';
import { AuthorizeService } from '@/services/account/authorize';
import { callCached } from '@/services/cached';
import { joinChosen } from '@/services/cart/chosenGoods';
import type { PackageRow } from '@/services/cart/packageSale';
import { groupBuy, onceBuy } from '@/services/cart/quickBuy';
import { siteFields, userToken } from '@/services/identity';
import { whichPage } from '@/services/paged';
import { ending } from '@/services/refusals';

/** Lists of products come in two spellings; their rows go through `toItemModels`. */
export interface ProductPage {
  Data: Data[];
  TotalCount: number;
}

export interface ProductQuery {
  /** The store to whom the list is shown. */
  userId?: number;
  /** 1: products without stock too. */
  showNoStock?: number;
  pageIndex?: number;
  pageSize?: number;
  sortField?: 'sortorder' | 'sells' | 'minprice';
  sortDirect?: 'asc' | 'desc';
  supplierId?: number;
  keywords?: string;
  /** A category; 0 counts. */
  cid?: number;
  /** A promotion whose products are wanted. */
  ruleId?: number;
  areaId?: number;
  extAttrs?: readonly string[];
  brandIds?: readonly (number | string)[];
  /** "100,200", or "500以上". */
  priceRange?: string;
  tagIds?: readonly (number | string)[];
}

export interface GoodsQuery {
  productId: number;
  /** Ids joined by ",". */
  goodsIds?: string;
  discountId?: number;
  /** 2 unless given; a special price is 3 here. */
  discountType?: number;
}

/** What changes by the minute: prices, stock, what the buyer may do. */
export interface InstantInfo extends Data {
  BuyPower?: number;
  FavoriteId?: number;
  Stock?: number;
  StockText?: string;
  Goods?: Data[];
}

export interface GoodsStock {
  GoodsId: number;
  Stock: number;
  StockText?: string;
}

export interface DepotStock {
  GoodsId: number;
  DepotName: string;
  Stock: number;
  UseStock: number;
}

/** A product's goods with their specifications: for `toGoodsModels`. */
export interface GoodsDetail extends Data {
  Goods?: Data[];
  Units?: Data[];
  Specifiction?: Data[];
  GoodsDisplayMode?: number;
}

/** Activities by type; each member maps a seller's key to its records. */
export interface MarketExtends {
  Group?: Data;
  Groupbuy?: Data;
  PanicBuy?: Data;
  Promotions?: Data;
  Gifts?: Data;
  Coupons?: Data;
}

export interface BrandRow {
  Id: number;
  Name: string;
  Logo?: string;
  Area?: string;
}

export interface CategoryLink {
  Id: number;
  TypeId: number;
  CateName: string;
  CateImg?: string;
  Children?: CategoryLink[];
}

export interface CategoryDetail {
  AdvertisingImg?: string;
  AdvertisingLink?: string;
  RecommCate?: CategoryLink[];
  Brand?: BrandRow[];
  Category?: CategoryLink[];
}

export interface ScantyRequest {
  fkWay?: number;
  fkFlag: number;
  fkId: number;
  toFKId: number;
  productId: number;
  goodsId: number;
  brandId?: number;
  productName: string;
  mobile: string;
  /** The picture code as typed, and the token that came with the picture. */
  imageCode: string;
  codeToken: string;
}

const DETAIL_FIELDS =
  'fkid,fkname,selfoperate,pid,productname,productcode,barcode,brandname,categoryname,typename,unit,weight,intro,shelved,status,stock,sells,salemode,minprice,maxprice,minintegral,maxintegral,isdeduction,deductrate,pricetype,purchasepower,showstandintro,headintro,footintro,zerostockbuy,BuyLowerLimit,BuyUpperLimit,Guarantee,Vicetitle,PackageSpec,MultipleBuy';

/** The site as the seller. */
const sellerFields = () => ({ FKFlag: dns.proprietor, FKId: dns.proprietorId });
const mallFields = () => ({ ...siteFields(), ...sellerFields() });
const areaId = () => user.area.areaId || 0;
const inArea = () => (areaId() > 0 ? { Condition: toXml({ AreaId: areaId() }) } : {});
const inName = () => (user.isStaff() ? { MakeOrder: 1 } : {});
const discounted = ({ discountId = 0, discountType }: Partial<GoodsQuery>) =>
  discountId > 0 ? { DiscountId: discountId, DiscountType: discountType || 2 } : {};

const goodsFields = ({ goodsIds = '', productId }: GoodsQuery) => ({
  FKId: dns.proprietorId,
  FKFlag: dns.proprietor || 2,
  GoodsIds: goodsIds,
  ProductId: productId,
  Token: userToken(),
  ...siteFields(),
});

function pageFields(query: ProductQuery): Data {
  const {
    supplierId = 0,
    keywords,
    cid = -1,
    ruleId = 0,
    extAttrs = [],
    brandIds = [],
    priceRange,
    tagIds = [],
  } = query;
  const fields: Data = {
    Token: userToken(),
    ...mallFields(),
    UserId: query.userId || 0,
    ShowNoStock: query.showNoStock || 0,
    IsProduct: 1,
    storeisopenb2c: 1,
    ...whichPage(query),
    SortField: query.sortField || 'sortorder',
    SortDirect: query.sortDirect || 'desc',
    Condition: toXml({
      ...(brandIds.length && { BrandId: brandIds.join(',') }),
      ...(priceRange && { minprice: priceRange.replace('以上', '') }),
      ...(tagIds.length && { TagId: tagIds.join(',') }),
    }),
  };
  if (supplierId > 0) Object.assign(fields, { FKId: supplierId, FKFlag: 2 });
  else if (dns.proprietor !== 2) Object.assign(fields, { FKId: dns.fkId, FKFlag: dns.fkFlag });
  if (keywords) fields.keywords = keywords;
  if (cid >= 0) fields.cid = cid;
  if (ruleId > 0) fields.ruleId = ruleId;
  if (query.areaId) fields.AreaId = query.areaId;
  if (extAttrs.length) fields.extattrs = extAttrs.join(',');
  return fields;
}

function toPromotionInfo(rule: Data) {
  const { title, items } = num(rule.CuponsRule) === 0 ? parsePromotRule(rule) : parseCouponRule(rule);
  const termDay = num(rule.TermDay);
  const termType = num(rule.TermType);
  return {
    title,
    items,
    name: text(rule.Name),
    /** 0 a promotion, else a coupon. */
    couponsRule: num(rule.CuponsRule),
    startTime: text(rule.StartTime),
    endTime: text(rule.EndTime),
    timeText:
      termType === 1
        ? format('领取后{0}天内可以使用', termDay)
        : format('{0} - {1}', formatDateTime(rule.StartTime), formatDateTime(rule.EndTime)),
    termDay,
    termType,
    terminal: num(rule.Terminal),
    terminalText: parseTerminalName(num(rule.Terminal)),
    enableSkuMode: num(rule.EnableSkuMode),
  };
}

/** The rules of a promotion or coupon in words. */
export type PromotionInfo = ReturnType<typeof toPromotionInfo>;

/** The mall's catalogue. */
export const ProductService = {
  joinBuy: joinChosen,
  onceBuy,
  groupBuy,

  /** A page of the filtered and sorted list, which may be an hour old unless it is asked for anew. */
  getProductPage(refresh: boolean, query: ProductQuery, done: Done<Partial<ProductPage>>): void {
    // One kept from before would tell old cart quantities, and the next press on plus would send them.
    const tellsCart = num(query.userId) > 0 && !ProductStorage.isBasket;
    callCached('mall.product.page', pageFields(query), refresh || tellsCart, ProductStorage.reading(done));
  },

  getOftenPage(
    pageIndex: number,
    pageSize: number,
    buyer: { FKId: number; FKFlag: number; BuyerId?: number; Token?: string },
    done: Done<ListPage<Data>>,
  ): void {
    const { FKId, FKFlag, BuyerId = 0, Token = userToken() } = buyer;
    const ordering = user.isStaff() ? { MakeOrder: 1, BuyerId } : {};
    const fields = { ...whichPage({ pageIndex, pageSize }), FKId, FKFlag, Token, ...ordering, ...inArea() };
    callPage('order.trade.oftenbuyproducts', fields, ProductStorage.reading(done));
  },

  getFavoritePage(
    pageIndex: number,
    pageSize: number,
    { FKId, FKFlag }: { FKId: number; FKFlag: number },
    done: Done<ListPage<Data>>,
  ): void {
    callPage(
      'mall.product.favorite',
      { ...whichPage({ pageIndex, pageSize }), FKId, FKFlag, ...inName(), ...inArea() },
      ProductStorage.reading(done),
    );
  },

  getPackagePage(
    pageIndex: number,
    pageSize: number,
    { BuyerId = 0, Token = userToken() }: { BuyerId?: number; Token?: string },
    done: Done<ListPage<PackageRow>>,
  ): void {
    const fields = { ...whichPage({ pageIndex, pageSize }), StoreId: BuyerId, AreaId: areaId(), Token };
    callPage('market.packedsale.page', fields, done, { version: '3.1' });
  },

  /** The buyer's finished orders, to order from again. */
  getOrderProductPage(
    pageIndex: number,
    pageSize: number,
    { BuyerId = 0, Token = userToken() }: { BuyerId?: number; Token?: string },
    done: Done<ListPage<OrderModel>>,
  ): void {
    const parties = { FromFKFlag: 1, FromFKId: BuyerId, ToFKId: dns.proprietorId, ToFKFlag: dns.proprietor };
    const fields = { ...whichPage({ pageIndex, pageSize }), Status: OrderGroup.done, ...parties, Token, ...inName() };
    const read = ({ rows, total }: ListPage<Data>) => ({ rows: toOrderModels('listedLine', rows), total });
    callPage('order.order.listbybuyers', fields, reading(read, done), { version: '2.0' });
  },

  /** Offered to pages still to come: no page of this app calls it. */
  getProductInfo: (
    { productId, goodsId = 0 }: { productId: number; goodsId?: number },
    done: Done<Data | null>,
  ): void =>
    callOptional(
      'mall.product.get',
      { pid: productId, gid: goodsId, token: userToken(), ...mallFields(), fields: DETAIL_FIELDS },
      done,
    ),

  /** What seldom changes; no content means that the buyer may not see the product. */
  getProductBaseinfo: (productId: number, done: Done<Data | null>): void =>
    callOptional('mall.product.baseinfo', { ProductId: productId, ...mallFields() }, done),

  getProductInstantInfo: (query: GoodsQuery, done: Done<InstantInfo | null>): void =>
    callOptional(
      'mall.product.instantinfo',
      { ...goodsFields(query), ...discounted(query) },
      ProductStorage.reading(done),
    ),

  getStockByArea: (query: GoodsQuery & { areaId: number }, done: Done<GoodsStock[]>): void =>
    callList('mall.goods.getstockbyarea', { ...goodsFields(query), AreaId: query.areaId }, done),

  getProductExtend: (productId: number, done: Done<Data | null>): void =>
    callOptional('mall.product.extend', { productId, token: userToken(), ...mallFields() }, done),

  getGoodsByIds(
    query: {
      fkId: number;
      fkFlag?: number;
      goodsId?: number;
      productId: number;
      userId?: number;
      discountId?: number;
      discountType?: number;
    },
    done: Done<GoodsDetail | null>,
  ): void {
    const fields = {
      FKId: query.fkId,
      FKFlag: query.fkFlag || 2,
      goodsId: query.goodsId || 0,
      ProductId: query.productId,
      UserId: query.userId || 0,
      Token: AuthorizeService.getToken(),
      ...siteFields(),
      AreaId: areaId(),
      ...discounted(query),
    };
    const owner = { seller: fields.FKFlag, sellerId: fields.FKId, productId: fields.ProductId };
    callOptional('mall.goods.getfrontgoods', fields, ProductStorage.reading(done, owner));
  },

  getProductsByRandom: ({ productId, fkId }: { productId: number; fkId: number }, done: Done<Data[]>): void =>
    callList(
      'mall.product.listbyrandom',
      { pid: productId, token: userToken(), ...mallFields(), storeId: fkId },
      ProductStorage.reading(done),
    ),

  getProductStockDistribution(
    query: { productId: number; userId?: number; fkFlag?: number; fkId: number },
    done: Done<DepotStock[]>,
  ): void {
    const { productId, userId = 0, fkFlag = 2, fkId } = query;
    const party = { ProductId: productId, UserId: userId, FKFlag: fkFlag, FKId: fkId };
    const fields = { ...party, AreaId: areaId(), ...siteFields() };
    callList('mall.goods.stockdistributionbyproductid', fields, done, { version: '3.1' });
  },

  /** Answers with the favourite's id, 0 where nobody tells it. */
  addFavorite(productId: number, productFKId: number, done: Done<number>): void {
    const fields = {
      ProductId: productId,
      ProductFKId: productFKId,
      token: AuthorizeService.getToken(),
      ...sellerFields(),
    };
    callNumber('mall.favorite.add', fields, done, WRITES);
  },

  /** The id under which a product is one of the favourites; 0 where it is none. */
  findFavorite: (productId: number, done: Done<number>): void =>
    ProductService.getProductInstantInfo(
      { productId, goodsIds: '' },
      reading((info) => num(info?.FavoriteId), done),
    ),

  /** One that is there already counts as added. */
  keepFavorite: (productId: number, productFKId: number, done: Done<unknown>): void =>
    ProductService.addFavorite(productId, productFKId, (...answer) =>
      /已.*收藏|收藏过/.test(String(answer[1])) ? done(true, null) : done(...answer),
    ),

  removeFavorite: (
    { favouriteId, fkId, fkFlag = 0 }: { favouriteId: number; fkId: number; fkFlag?: number },
    done: Done<unknown>,
  ): void => call('mall.favorite.del', { id: favouriteId, fkid: fkId, fkFlag, token: userToken() }, done),

  /** The activities that the products take part in: `computeMarkets` binds them. */
  getMarketExtends(
    query: { userId?: number; fkIds: string; productIds: string; fkFlag?: number },
    done: Done<MarketExtends | null>,
  ): void {
    const { userId = 0, fkIds, productIds, fkFlag = 2 } = query;
    const seller = { ...siteFields(), FKFlag: fkFlag, FKId: dns.proprietorId };
    callOptional(
      'market.product.extends',
      { userId, fkIds, productIds, token: AuthorizeService.getToken(), ...seller },
      done,
    );
  },

  /** Asks to be told when a goods is in stock again. */
  addScanty(request: ScantyRequest, done: Done<string>): void {
    const fields = {
      FKWay: request.fkWay || 2,
      FKFlag: request.fkFlag,
      ToFKId: request.toFKId,
      Token: AuthorizeService.getToken(),
      FKId: request.fkId,
      ProductId: request.productId,
      GoodsId: request.goodsId,
      BrandId: request.brandId || 0,
      ProductName: request.productName,
      Mobile: request.mobile,
      ImgCode: request.imageCode,
      VerifyCode: request.imageCode,
      CodeToken: request.codeToken,
      AreaId: areaId(),
    };
    call('mall.goods.scanty', fields, ending('恭喜您，添加缺货商品成功，到货时，将第一时间通知您', '', done));
  },

  getProductsByBarCode(
    query: { buyerFlag: number; buyerId: number; barCode: string; token?: string },
    done: Done<Data[]>,
  ): void {
    const { buyerFlag, buyerId, barCode, token = userToken() } = query;
    const buyer = { LoginFlag: buyerFlag, BuyerId: buyerId, Barcode: barCode, Token: token };
    const fields = { ...buyer, ...mallFields(), AreaId: areaId(), MakeOrder: buyerFlag === 2 ? 1 : 0 };
    callList('mall.product.listbybarcode', fields, done);
  },

  getProductBrands: (done: Done<BrandRow[]>): void =>
    callList('mall.brand.getBrandList', { token: userToken(), ...mallFields() }, done),

  getCategoryDetailsById(
    { categoryId, storeId = 0 }: { categoryId: number; storeId?: number },
    done: Done<CategoryDetail | null>,
  ): void {
    const fields = { CategoryId: categoryId, UserId: storeId, token: userToken(), ...mallFields() };
    callOptional('mall.category.getCateDetails', fields, done);
  },

  /** A promotion or coupon in words; nothing when there is no such rule. */
  getPromotRuleInfo(ruleId: number, done: Done<PromotionInfo | undefined>): void {
    const fields = { PromId: ruleId, token: userToken(), ...sellerFields() };
    callOptional<Data>('market.promotrule.info', fields, (ok, answer) => {
      if (!ok) return done(false, answer);
      done(true, answer && Object.keys(answer).length ? toPromotionInfo(answer) : undefined);
    });
  },

  getCategoryInfo: (categoryId: number, done: Done<Category | null>): void =>
    callOptional('mall.category.info', { Id: categoryId || 0 }, done),
};
