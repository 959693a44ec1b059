import type { ListPage, PageAnswer } from '@/core/flow/pagedList';
import type { ItemModel } from '@/models/goods/itemModel';
import { takeUnit } from '@/models/goods/specs';
import { bindMarkets, computeMarkets } from '@/models/marketing/markets';
import { takeLines, takeProductNumber } from '@/services/cart/listCart';
import { awaitPrices } from '@/services/cart/specialPrices';
import { type MarketExtends, ProductService } from '@/services/goods/product';

interface Options {
  /** The store that buys. */
  userId: number;
  quantityDigits: number;
  /** All are of one promotion or coupon: activities with prices of their own are left out. */
  isRule?: boolean;
  /** Which seller of an item the server is told. */
  seller?: 'fkId' | 'productFKId';
}

function bind(items: readonly ItemModel[], content: MarketExtends, { isRule, quantityDigits }: Options): boolean {
  const { Gifts: gifts, Coupons: coupons, Groupbuy: sales, Group: groups, PanicBuy: panics } = content;
  const lists = { gifts, coupons, sales, groups, panics, promotions: content.Promotions };
  const markets = computeMarkets(lists, { isList: true, isRule });
  for (const item of items) if (!item.isMarket) bindMarkets(item, markets, quantityDigits);
  return Object.keys(markets).length > 0;
}

/** Binds their activities to the items of a list, in place; `changed` runs when there are any, `over` in any case. */
export function loadItemMarkets(
  items: readonly ItemModel[],
  options: Options,
  changed: () => void,
  over: (missing: string) => void = () => {},
): void {
  if (!items.length) return;
  const fkIds = items.map((item) => item[options.seller ?? 'fkId']).join(',');
  const productIds = items.map((item) => item.productId).join(',');
  const priced = awaitPrices(items);
  ProductService.getMarketExtends({ fkIds, productIds, userId: options.userId }, (ok, content) => {
    const isBound = ok && content && bind(items, content, options);
    priced();
    if (takeLines(items) || isBound) changed();
    over(ok ? '' : content);
  });
}

/**
 * Answers with a page of a list's items, and with their activities. Rows that stand there already stay until both are
 * known: without its offer a card is lower and dearer, and whoever presses would hit another one.
 */
export function answerItems(
  page: ListPage<ItemModel>,
  former: readonly ItemModel[],
  options: Options,
  changed: () => void,
  answer: PageAnswer<ItemModel>,
): void {
  const { rows } = page;
  const shown = new Map(former.map((item) => [item.goodsKey, { item, count: item.cartCount }]));
  if (!rows.some(({ goodsKey }) => shown.has(goodsKey))) {
    answer(true, page);
    return loadItemMarkets(rows, options, changed);
  }
  /** What the user has counted meanwhile, and the unit that he has chosen. */
  const follow = (row: ItemModel) => {
    const { item, count } = shown.get(row.goodsKey) ?? {};
    if (!item) return;
    if (item.cartCount !== count) takeProductNumber([row], { key: row.gKey, quantity: item.cartCount });
    const { auxUnit, translated } = item;
    const isSold = row.auxiliaryUnits.some(({ Name, Translated }) => Name === auxUnit && Translated === translated);
    if (!row.cartCount && row.showStepper && row.auxUnit !== auxUnit && isSold) takeUnit(row, auxUnit, translated);
  };
  const over = (missing: string) => {
    if (missing && former.some(({ market }) => market.length > 0)) return answer(false, missing);
    rows.forEach(follow);
    answer(true, page);
  };
  loadItemMarkets(rows, options, () => {}, over);
}
