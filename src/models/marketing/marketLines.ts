import { ids, num } from '@/core/utils/read';
import { type ItemModel, type MarketEntry, MarketType } from '@/models/goods/itemModel';

interface Choice {
  /** The product's goods, and the one that is chosen (0: none). */
  goods: readonly Pick<ItemModel, 'goodsId'>[];
  goodsId: number;
  /** One goods is chosen at a time; its price already names a special offer elsewhere. */
  isSingle: boolean;
  /** Found by its bar code: an offer that asks for more than it gives is left out. */
  isScanned?: boolean;
}

/** The activities worth a line while this goods of the product is chosen. A special price leaves no room for promotions. */
export function marketLines(markets: readonly MarketEntry[], choice: Choice): MarketEntry[] {
  const { goods, goodsId, isSingle, isScanned } = choice;
  const covers = (market: MarketEntry, id: number) => ids(market.goodsIds).includes(String(id));
  const isSpecial = (id: number) => markets.some((market) => market.type === MarketType.special && covers(market, id));
  return markets.filter((market) => {
    const { type, goodsIds, marketGoods } = market;
    const isPromotion = type === MarketType.promotion;
    if (type === MarketType.coupon) return false;
    if (type === MarketType.gift) return true;
    if (type === MarketType.special && !isSingle) return false;
    const chosen = isSingle && goodsId > 0;
    if (chosen && goodsIds && goodsIds !== '0') {
      const offer = marketGoods.find((each) => num(each.GoodsId) === goodsId);
      const isOver =
        isScanned && offer && num(offer.MaxQuantity) > 0 && num(offer.MinQuantity) > num(offer.MaxQuantity);
      return covers(market, goodsId) && !isOver && !(isPromotion && isSpecial(goodsId));
    }
    return !(isPromotion && goods.every((each) => isSpecial(each.goodsId)));
  });
}
