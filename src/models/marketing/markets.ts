import type { Data } from '@/core/answer';
import { getImageUrl, type ImageSource } from '@/core/utils/images';
import { addUp, toFloat } from '@/core/utils/numbers';
import { difference, ids, list, num, record, text } from '@/core/utils/read';
import { payWithMoney, priceByLadder } from '@/models/goods/item';
import { type ItemModel, type MarketEntry, MarketType, type SpecialGoods } from '@/models/goods/itemModel';
import { type ItemDiscount, type LadderTextOptions, loadPriceRules } from '@/models/goods/prices';
import { parsePromotRules } from './promotionTexts';

const { groupBuy: GROUP_BUY, presale: PRESALE, special: SPECIAL_PRICE, promotion: PROMOTION, gift: GIFT } = MarketType;

/** Where the activities of each type stand in the input, in the order in which they are bound. */
const TYPES = [
  { type: GROUP_BUY, from: 'groups', name: '拼团' },
  { type: PRESALE, from: 'sales', name: '预售' },
  { type: SPECIAL_PRICE, from: 'panics', name: '特价' },
  { type: PROMOTION, from: 'promotions', name: '' },
  { type: GIFT, from: 'gifts', name: '赠品' },
  { type: MarketType.coupon, from: 'coupons', name: '领券' },
] as const;

/** The activities of a page's products, by type; each member maps a seller's key to the server's records. */
export type MarketLists = { [from in (typeof TYPES)[number]['from']]?: unknown };

/** What applies to one product or goods. */
export interface MarketMapEntry {
  showStepper: boolean;
  salesPrice: number;
  discountType?: ItemDiscount;
  discountId?: number;
  quantity?: number;
  marketGoods?: SpecialGoods[];
  markets: MarketEntry[];
}

/** By seller flag, seller id, product id and goods id (0: the whole product). */
export type MarketMap = Record<string, MarketMapEntry>;

type Buyable = Pick<ItemModel, 'fkFlag' | 'fkId' | 'productId'> & { isSingle?: number; goodsId?: number };

/** What is left of a special price's goods: it may offer more than there is. */
export function specialStock({ Quantity, BuyQuantity, Stock }: SpecialGoods, digits = 6): number {
  const left = toFloat(num(Quantity) - num(BuyQuantity), digits);
  return Stock === undefined || Stock === null ? left : Math.min(left, num(Stock));
}

function toEntry(type: number, name: string, from: Data): MarketEntry {
  const special = type === SPECIAL_PRICE;
  const rules = type === PROMOTION ? parsePromotRules(from) : undefined;
  const productId = num(type === GIFT ? from.PriProductId : from.ProductId);
  const goodsId = num(from.GoodsId);
  const marketGoods = special ? list<SpecialGoods>(from.PanicGoods) : [];
  const quantity = num(from.Quantity);
  return {
    id: num(from.Id),
    name: rules ? rules.title : name,
    type,
    marketName: text(special ? from.Title : from.Name),
    defaultPic: getImageUrl(text(from.DefaultPic)),
    fkFlag: num(from.FKFlag),
    fkId: num(from.FKId),
    productId,
    goodsId,
    salePrice: num(from.Price),
    productIds: text(from.ProductIds) || String(productId),
    goodsIds: marketGoods.map((goods) => num(goods.GoodsId)).join(',') || text(from.GoodsIds) || String(goodsId),
    quantity: special ? difference(quantity, num(from.BuyQuantity)) : quantity,
    marketGoods,
    marketLadder: rules?.items ?? [],
    source: from,
  };
}

/** Group buys and presales stand alone; a gift promotion bears no second promotion; one coupon mark is enough. */
function isRefused(last: MarketEntry | undefined, next: MarketEntry): boolean {
  if (!last) return false;
  if (last.type === GROUP_BUY || last.type === PRESALE) return true;
  if (last.name === '满赠') return ['满赠', '打折', '满减'].includes(next.name);
  return last.name === '领券' && next.name === '领券';
}

function add(entry: MarketMapEntry, market: MarketEntry): void {
  entry.markets.push(market);
  if (market.type > SPECIAL_PRICE) return;
  entry.salesPrice = market.salePrice;
  entry.discountType = market.type;
  entry.discountId = market.id;
  if (market.type === SPECIAL_PRICE) {
    entry.marketGoods = market.marketGoods;
  } else {
    entry.quantity = num(market.source.RemainQty);
    entry.showStepper = false;
  }
}

/** Decides which activities stand together on a product or goods. `isRule`: those with prices of their own are left out. */
export function computeMarkets(
  lists: MarketLists,
  options: { isRule?: boolean | number; isList?: boolean | number } = {},
): MarketMap {
  const map: MarketMap = {};
  for (const { type, from, name } of TYPES) {
    if (options.isRule && type <= SPECIAL_PRICE) continue;
    for (const row of Object.values(record(lists[from])).flatMap((rows) => list(rows))) {
      const market = toEntry(type, name, row);
      for (const productId of ids(market.productIds)) {
        const key = `${market.fkFlag}_${market.fkId}_${productId}_${type === GIFT ? 0 : market.goodsId}`;
        const entry = map[key] ?? { showStepper: true, salesPrice: -1, markets: [] };
        if (isRefused(entry.markets.at(-1), market)) continue;
        add(entry, market);
        map[key] = entry;
      }
    }
  }
  return map;
}

function find(item: Buyable, map: MarketMap): { product?: MarketMapEntry; goods?: MarketMapEntry } {
  const key = `${item.fkFlag}_${item.fkId}_${item.productId}`;
  return { product: map[`${key}_0`], goods: item.isSingle && item.goodsId ? map[`${key}_${item.goodsId}`] : undefined };
}

/** What applies to the item: for a single goods its product's activities and then its own. */
export function computeMarketProduct(item: Buyable, map: MarketMap): Partial<MarketMapEntry> {
  const { product, goods } = find(item, map);
  if (!product || !goods) return product ?? goods ?? {};
  return { ...product, markets: [...product.markets, ...goods.markets] };
}

function applySpecialGoods(item: ItemModel, market: MarketEntry, goods: SpecialGoods): void {
  item.discountType = market.type;
  item.discountId = market.id;
  item.discountMark = market.name;
  // The activity names the price of a base unit; its ladders, where it has any, that of the chosen unit.
  item.salesPrice = toFloat(num(goods.Price) * (item.translated || 1), 4);
  item.buyLowerLimit = num(goods.MinQuantity);
  item.buyUpperLimit = num(goods.MaxQuantity);
  item.translatedPrices = record(goods.UnitPrices);
  payWithMoney(item);
}

const goodsOf = (market: MarketEntry, item: ItemModel) =>
  market.marketGoods.filter((goods) => num(goods.GoodsId) === item.goodsId);

/** Gives a goods the special price or the mark of these activities. */
export function applyMarkets(item: ItemModel, markets: MarketEntry[], options?: LadderTextOptions): void {
  for (const market of markets) {
    for (const goods of goodsOf(market, item)) {
      applySpecialGoods(item, market, goods);
      item.ladderText = loadPriceRules(item, options);
    }
    const marks = market.type === SPECIAL_PRICE || market.type === PROMOTION;
    if (marks && !market.marketGoods.length && ids(market.goodsIds).includes(String(item.goodsId))) {
      item.discountMark = market.name;
    }
  }
}

/** Binds its activities to an item of a list: marks, price, limits, stock and whether it has a stepper. */
export function bindMarkets(item: ItemModel, map: MarketMap, quantityDigits = 2): ItemModel {
  const { product, goods } = find(item, map);
  const entry: Partial<MarketMapEntry> = goods ?? product ?? {};
  // An activity may sell only some goods of a product.
  const isSold = (market: MarketEntry) =>
    item.isSingle !== 1 || !item.goodsId || !market.marketGoods.length || goodsOf(market, item).length > 0;
  const markets = (entry.markets ?? []).filter(isSold);
  const offer = markets.some(({ id, type }) => id === entry.discountId && type === entry.discountType) ? entry : {};
  const setStock = (stock: number) => {
    item.stock = stock;
    item.stockText = `${toFloat(stock, quantityDigits)}${item.unit}`;
  };

  item.showStepper = entry.showStepper !== false;
  item.market = markets;
  item.discountId = offer.discountId ?? 0;
  item.discountType = offer.discountType ?? 0;
  if (offer.salesPrice && offer.salesPrice > 0) item.salesPrice = offer.salesPrice;
  item.isMarket = true;

  if (item.stock === 0 && item.discountType === SPECIAL_PRICE && item.discountId > 0) {
    const market = markets.find(({ id }) => id === item.discountId);
    const goods = market?.marketGoods ?? [];
    if (market) setStock(goods.length ? addUp(goods, (special) => specialStock(special)) : market.quantity);
  }
  if (item.isSingle === 1) {
    for (const market of markets) {
      for (const special of goodsOf(market, item)) {
        applySpecialGoods(item, market, special);
        setStock(specialStock(special));
        priceByLadder(item, item.quantity);
      }
    }
  }
  if (item.discountType >= GROUP_BUY && item.discountType <= SPECIAL_PRICE) payWithMoney(item);
  if (item.discountType === GROUP_BUY || item.discountType === PRESALE) {
    if (entry.quantity && entry.quantity > 0) setStock(entry.quantity);
    item.auxPrice = item.salesPrice;
    item.auxUnit = item.unit;
    item.auxRate = 1;
  }
  return item;
}

/** How much is sold, in whole percent: all of it only once nothing is left. */
export const soldShare = (sold: number, total: number): number =>
  total > 0 ? Math.min(Math.round((sold / total) * 100), sold < total ? 99 : 100) : 0;

/** A row of an activity list. */
export interface MarketModel {
  id: number;
  FKId: number;
  defaultPic: ImageSource;
  marketTitle: string;
  productId: number;
  productName: string;
  price: number;
  salePrice: number;
  addTime: string;
  beginTime: string;
  endTime: string;
  /** When the countdown ends. */
  downTime: string;
  /** 0 not started, 1 running, 2 sold out, 3 ended. */
  showType: number;
  unit: string;
  quantity: number;
  buyQuantity: number;
  actualQuantity: number;
  totalQuantity: number;
  modelSpec: string;
  manufacturer: string;
  productionDate: string;
  effectivePeriod: string;
  panicStatus?: number;
  groupType?: number;
  groupStatus?: number;
}

/** Type 3 is a row of the special-price list, any other one of the group buys and presales. */
export function toMarketModel(type: number, row: object): MarketModel {
  const from = record(row);
  const special = type === SPECIAL_PRICE;
  const productName = text(from.ProductName);
  const beginTime = text(special ? from.StartTime : from.BeginTime);
  const endTime = text(from.EndTime);
  const model: MarketModel = {
    id: num(from.Id),
    FKId: num(from.FKId),
    defaultPic: getImageUrl(text(special ? from.ImgSrc : from.DefaultPic), 400, 400),
    marketTitle: special ? text(from.Title) : productName,
    productId: num(from.ProductId),
    productName,
    price: num(special ? from.Price : from.MinPrice),
    salePrice: num(special ? from.CostPrice : from.SalesPrice),
    addTime: text(from.AddTime),
    beginTime,
    endTime,
    downTime: endTime,
    showType: 1,
    unit: text(from.Unit),
    quantity: Math.trunc(num(from.Quantity)),
    buyQuantity: num(from.BuyQuantity),
    actualQuantity: num(from.ActualQuantity),
    totalQuantity: num(from.TotalQuantity),
    modelSpec: text(from.ModelSpec),
    manufacturer: text(from.Manufacturer),
    productionDate: text(from.Med_ProductionDate),
    effectivePeriod: text(from.Med_EffectivePeriod),
  };
  if (special) {
    const status = from.PanicStatus === undefined || from.PanicStatus === null ? -1 : num(from.PanicStatus);
    model.panicStatus = status;
    model.showType = num(from.IsStart) !== 1 ? 0 : status === 0 ? 3 : status === -1 ? 2 : 1;
  } else {
    const status = num(from.GroupStatus);
    model.groupType = num(from.GroupType);
    model.groupStatus = status;
    const soldOut = model.actualQuantity >= model.totalQuantity;
    model.showType = status === 2 ? (soldOut ? 2 : 1) : status === 1 ? 0 : 3;
  }
  if (model.showType === 0) model.downTime = beginTime;
  return model;
}

export const toMarketModels = (type: number, rows: unknown): MarketModel[] =>
  list(rows).map((row) => toMarketModel(type, row));
