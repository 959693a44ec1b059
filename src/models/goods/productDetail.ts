import type { Data } from '@/core/answer';
import { user } from '@/core/context/account';
import { getImageUrl } from '@/core/utils/images';
import { isZero, list, num, record, text } from '@/core/utils/read';
import type { CouponModel } from '@/models/marketing/coupons';
import { type AuxiliaryUnit, type ItemDiscount, type LadderRule, parseAuxiliaryUnits, parseLimitText } from './prices';
import { type DisplayPrices, noPrices, type Priced, parsePriceRules, parseProduct } from './productDetailPrices';
import type { SpecGroup } from './specs';

export interface NamedValue {
  Id?: number;
  Name?: string;
  Value?: string;
}

interface ParamGroup {
  GroupName?: string;
  Values?: NamedValue[];
}

/** A line of the parameters; a title has no value. */
export interface DetailParamRow {
  name: string;
  value: string;
  isTitle: 0 | 1;
}

export interface DetailGift {
  goodsId: number;
  name: string;
  quantity: number;
}

export interface DetailPromotion {
  id: number;
  name: string;
  /** "满减", "打折" or "满赠". */
  mark: string;
  fkFlag: number;
  fkId: number;
  /** The goods that it covers, joined by ",". */
  goodsIds: string;
}

/** A file that belongs to a product. */
export interface Annex {
  FileName?: string;
  Postfix?: string;
  FilePath?: string;
}

/** Whether a product can be bought, and why not. */
export enum SellerStatus {
  Unknown = 0,
  Buyable = 1,
  NoPower = 2,
  NotOnSale = 3,
  OutOfStock = 4,
}

/** A product as its own page shows it. */
export interface DetailProductModel extends DisplayPrices, Priced {
  fkFlag: number;
  /** The supplier. */
  fkId: number;
  productId: number;
  pKey: string;
  productName: string;
  viceTitle: string;
  productCode: string;
  barCode: string;
  typeName: string;
  brandName: string;
  categoryName: string;
  packageSpec: string;
  defaultPic: string;
  /** The addresses of its pictures and of its video. */
  pics: string[];
  videoUrl: string;
  displayTags: string[];
  /** The goods as first told, without prices and stock. */
  goods: Data[];
  specifications: SpecGroup[];
  params: ParamGroup[];
  extends: NamedValue[];
  annexs: Annex[];
  editionInfo: Record<string, NamedValue>;
  guarantee: string;
  intro: string;
  productionDate: string;
  effectivePeriod: string;
  /** The base unit. */
  unit: string;
  auxiliaryUnits: AuxiliaryUnit[];
  auxiliaryUnitsText: string;
  weight: number;
  buyLowerLimit: number;
  buyUpperLimit: number;
  buyLimitText: string;
  multipleBuy: number;
  /** The suggested retail price. */
  price: number;
  deductRate: number;
  /** The deposit of a presale. */
  earnest: number;
  shelved: number;
  status: number;
  stock: number;
  stockText: string;
  zeroStockBuy: number;
  purchasePower: number;
  sellerStatus: SellerStatus;
  sells: number;
  favouriteId: number;
  isFavourite: boolean;
  /** The product's quantity in the cart, in the unit in which lists show it. */
  cartCount: number;
  paramMap: DetailParamRow[];
  gifts: DetailGift[];
  promotions: DetailPromotion[];
  coupons: CouponModel[];

  // group buys and presales
  /** The buyer's customer level may take part. */
  allowBuy: boolean;
  groupId: number;
  /** 2: the buyer picks one goods and its unit. */
  groupType: number;
  groupBeginTime: string;
  groupEndTime: string;
  /** When a presale ships, in words. */
  groupSendTime: string;
  /** Orders that one buyer may place; 0: any number. */
  groupLimitOrders: number;
  /** Joined so far, and what forms the group. */
  actualQuantity: number;
  groupQuantity: number;
  priceRules: LadderRule[];
  groupPrice: number;
  groupNextPrice: number;
  groupNextQuantity: number;
  groupMinQuantity: number;
}

export const emptyProduct = (): DetailProductModel => ({
  ...noPrices(),
  fkFlag: 2,
  fkId: 0,
  productId: 0,
  pKey: '',
  productName: '',
  viceTitle: '',
  productCode: '',
  barCode: '',
  typeName: '',
  brandName: '',
  categoryName: '',
  packageSpec: '',
  defaultPic: '',
  pics: [],
  videoUrl: '',
  displayTags: [],
  goods: [],
  specifications: [],
  params: [],
  extends: [],
  annexs: [],
  editionInfo: {},
  guarantee: '',
  intro: '',
  productionDate: '',
  effectivePeriod: '',
  unit: '',
  defaultUnit: '',
  auxiliaryUnits: [],
  auxiliaryUnitsText: '',
  weight: 0,
  buyLowerLimit: 0,
  buyUpperLimit: 0,
  buyLimitText: '',
  multipleBuy: 0,
  price: 0,
  salesPrice: 0,
  minPrice: 0,
  maxPrice: 0,
  minIntegral: 0,
  maxIntegral: 0,
  minDeductPrice: 0,
  maxDeductPrice: 0,
  saleMode: 0,
  isDeduction: 0,
  deductRate: 0,
  earnest: 0,
  shelved: 0,
  status: 0,
  stock: 0,
  stockText: '',
  zeroStockBuy: 0,
  purchasePower: 1,
  sellerStatus: SellerStatus.Unknown,
  sells: 0,
  favouriteId: 0,
  isFavourite: false,
  cartCount: 0,
  paramMap: [],
  gifts: [],
  promotions: [],
  coupons: [],
  allowBuy: true,
  groupId: 0,
  groupType: 0,
  groupBeginTime: '',
  groupEndTime: '',
  groupSendTime: '',
  groupLimitOrders: 0,
  actualQuantity: 0,
  groupQuantity: 0,
  priceRules: [],
  groupPrice: 0,
  groupNextPrice: 0,
  groupNextQuantity: 0,
  groupMinQuantity: 0,
});

type Reader = (name: string) => unknown;

/** Activities write the names of their fields in another letter case than products. */
function caseless(source: unknown): Reader {
  const values = new Map(Object.entries(record(source)).map(([name, value]) => [name.toLowerCase(), value]));
  return (name) => values.get(name.toLowerCase());
}

/** What both kinds of record tell alike. */
function toCommon(content: Reader, from: Reader) {
  const words = (name: string) => text(from(name));
  const [first] = list(content('Pics'));
  const firstPic = text(first?.FileType) === 'Product' ? text(first?.VirtualPath) : '';
  const unit = words('Unit');
  const auxiliaryUnits = list<AuxiliaryUnit>(content('AuxiliaryUnits') ?? content('AuxiliaryUnit'));
  return {
    productName: words('ProductName'),
    productCode: words('ProductCode'),
    barCode: words('BarCode'),
    typeName: words('TypeName'),
    brandName: words('BrandName'),
    categoryName: words('CategoryName'),
    packageSpec: words('PackageSpec'),
    defaultPic: words('DefaultPic') || firstPic,
    annexs: list<Annex>(content('Annexs')),
    editionInfo: record<Record<string, NamedValue>>(content('EditionInfo')),
    guarantee: words('Guarantee'),
    // What an activity says about itself comes first.
    intro: ['Description', 'HeadIntro', 'Intro', 'FootIntro'].map(words).join(''),
    productionDate: words('Med_ProductionDate'),
    effectivePeriod: words('Med_EffectivePeriod'),
    unit,
    defaultUnit: words('DefaultUnit') || unit,
    auxiliaryUnits,
    auxiliaryUnitsText: parseAuxiliaryUnits(auxiliaryUnits, unit),
    weight: num(from('Weight')),
    multipleBuy: num(from('MultipleBuy')),
    price: num(from('Price')),
    saleMode: num(from('SaleMode')),
    isDeduction: num(from('IsDeduction')),
    deductRate: num(from('DeductRate')),
    shelved: num(from('Shelved')),
    status: num(from('Status')),
  };
}

/** The addresses of the pictures of a product or goods. */
export const addressesOf = (pics: Data[]) =>
  pics
    .map((pic) => text(pic.VirtualPath))
    .filter(Boolean)
    .map((path) => getImageUrl(path, 800, 800).uri);

const keyOf = (fkFlag: number, fkId: number, productId: number) => `${fkFlag}_${fkId}_${productId}`;

export function sellerStatus(
  model: Pick<DetailProductModel, 'purchasePower' | 'shelved' | 'status'>,
  isInStock: boolean,
): SellerStatus {
  if (model.purchasePower !== 1) return SellerStatus.NoPower;
  if (model.shelved !== 1 || model.status === -1) return SellerStatus.NotOnSale;
  return isInStock ? SellerStatus.Buyable : SellerStatus.OutOfStock;
}

export const isOnSale = ({ stock, zeroStockBuy }: { stock: number; zeroStockBuy: number }): boolean =>
  stock > 0 || zeroStockBuy !== 0;

/** A product that is sold by itself, also at a special price for a while. */
export function toProductModel(pageType: ItemDiscount, source: unknown): DetailProductModel {
  const content = caseless(source);
  const from = caseless(content('Product'));
  const [fkId, productId] = [num(from('SupplierId')), num(from('ProductId'))];
  const common = toCommon(content, from);
  const model: DetailProductModel = {
    ...emptyProduct(),
    ...common,
    fkId,
    productId,
    pKey: keyOf(2, fkId, productId),
    viceTitle: text(from('ViceTitle')),
    pics: addressesOf(list(content('Pics'))),
    videoUrl: text(record(content('Video')).ActualPath),
    displayTags: list(content('DisplayTags'))
      .map((tag) => text(tag.TagName))
      .filter(Boolean),
    goods: list(content('Goods')),
    specifications: list<SpecGroup>(content('Specifictions')),
    params: list<ParamGroup>(content('Params')),
    extends: list<NamedValue>(content('Extends')),
    minPrice: common.price,
    maxPrice: common.price,
    buyLowerLimit: num(from('BuyLowerLimit')),
    buyUpperLimit: num(from('BuyUpperLimit')),
    stock: num(from('Stock')),
    zeroStockBuy: num(from('EnableZeroStockBuy')),
    sells: num(from('Sells')),
  };
  model.sellerStatus = sellerStatus(model, isOnSale(model));
  parseProduct(pageType, model);
  // The price known so far is that of a base unit.
  model.showUnit = model.unit;
  return model;
}

/** The offer of a group buy or presale; quantities and prices count base units. */
export function toGroupProductModel(
  pageType: ItemDiscount,
  source: unknown,
  quantityDigits: number,
): DetailProductModel {
  const content = caseless(source);
  const from = caseless(list(content('GroupProduct'))[0]);
  const number = (name: string) => num(from(name));
  const [fkFlag, fkId, productId] = [number('FKFlag') || 2, number('FKId'), number('PId')];
  const common = toCommon(content, from);
  const actualQuantity = number('ActualQuantity');
  const priceRules = list<LadderRule>(content('PriceRules'));
  const ladder = parsePriceRules(priceRules, actualQuantity, quantityDigits);
  const favouriteId = number('FavoriteId') || number('FavouriteId');
  const [buyLowerLimit, buyUpperLimit] = [number('BuyMinQuantity'), number('BuyMaxQuantity')];
  return parseProduct(pageType, {
    ...emptyProduct(),
    ...common,
    fkFlag,
    fkId,
    productId,
    actualQuantity,
    priceRules,
    favouriteId,
    buyLowerLimit,
    buyUpperLimit,
    pKey: keyOf(fkFlag, fkId, productId),
    viceTitle: text(from('PromotionTitle')),
    pics: addressesOf(list(content('Pics')).filter((pic) => text(pic.FileType) === 'Product')),
    videoUrl: text(list(content('ProductVideo'))[0]?.ActualPath),
    salesPrice: number('SalesPrice'),
    minPrice: number('MinPrice'),
    maxPrice: number('MaxPrice'),
    earnest: number('Earnest'),
    stock: number('GroupStock'),
    stockText: text(from('StockText')),
    zeroStockBuy: number('ZeroStockBuy'),
    purchasePower: isZero(from('PurchasePower')) ? 0 : 1,
    sells: actualQuantity,
    isFavourite: from('IsFavourite') === undefined ? favouriteId > 0 : number('IsFavourite') === 1,
    buyLimitText: parseLimitText(buyLowerLimit, buyUpperLimit, common.unit, true),
    allowBuy: `,${text(from('LevelIds'))},`.includes(`,${user.levelId},`),
    groupId: number('Id'),
    groupType: number('GroupType'),
    groupBeginTime: text(from('BeginTime')),
    groupEndTime: text(from('EndTime')),
    groupSendTime: text(from('Remark')),
    groupLimitOrders: number('LimitOrders'),
    groupQuantity: number('GroupQuantity'),
    groupPrice: ladder.price,
    groupNextPrice: ladder.nextPrice,
    groupNextQuantity: ladder.nextQuantity,
    groupMinQuantity: ladder.minQuantity,
  });
}
