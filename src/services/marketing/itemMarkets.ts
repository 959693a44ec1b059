import { type Done, isLost } from '@/core/answer';
import { HttpUtils } from '@/core/http/http';
import type { ItemModel } from '@/models/goods/itemModel';
import { bindMarkets, computeMarkets } from '@/models/marketing/markets';
import { takeLines } from '@/services/cart/listCart';
import { awaitPrices } from '@/services/cart/specialPrices';
import { type MarketExtends, ProductService } from '@/services/goods/product';

interface Options {
  /** The store that buys. */
  userId: number;
  quantityDigits: number;
  /** All are of one promotion or coupon: activities with prices of their own are left out. */
  isRule?: boolean;
  /** The item is bought by itself, also where a group buy or presale sells it too. */
  isAlone?: boolean;
  /** Which seller of an item the server is told. */
  seller?: 'fkId' | 'productFKId';
}

function bind(items: readonly ItemModel[], content: MarketExtends, options: Options): boolean {
  const { isRule, isAlone, quantityDigits } = options;
  const { Gifts: gifts, Coupons: coupons, Groupbuy: sales, Group: groups, PanicBuy: panics } = content;
  const lists = { gifts, coupons, panics, promotions: content.Promotions, ...(!isAlone && { sales, groups }) };
  const markets = computeMarkets(lists, { isList: true, isRule });
  for (const item of items) if (!item.isMarket) bindMarkets(item, markets, quantityDigits);
  return Object.keys(markets).length > 0;
}

/** Binds their activities to the items of a list, in place; `changed` runs when there are any. */
export function loadItemMarkets(items: readonly ItemModel[], options: Options, changed: () => void): void {
  if (!items.length) return;
  const fkIds = items.map((item) => item[options.seller ?? 'fkId']).join(',');
  const productIds = items.map((item) => item.productId).join(',');
  const priced = awaitPrices(items);
  const take: Done<MarketExtends | null> = (ok, content) => {
    const isBound = ok && content && bind(items, content, options);
    priced();
    if (takeLines(items) || isBound) changed();
  };
  const ask = (done: typeof take) =>
    ProductService.getMarketExtends({ fkIds, productIds, userId: options.userId }, done);
  const asked = Date.now();
  // Not after a whole timeout of silence: the next pages need the few connections that there are.
  const isEarly = () => Date.now() - asked < HttpUtils.timeOut;
  // Goods of a special price would be sold at the ordinary one.
  ask((...answer) => (!answer[0] && isLost(answer[1]) && isEarly() ? ask(take) : take(...answer)));
}
