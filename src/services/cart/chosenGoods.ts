import { type Done, isLost } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { thisLogin } from '@/core/flow/thisLogin';
import { inBase, ProductStorage } from '@/core/storage/productStorage';
import { compare } from '@/core/utils/records';
import { priceByLadder } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { isBuyable, takeUnit } from '@/models/goods/specs';
import { cartChangedText, readIfOld } from './cart';
import { heldLine, idsOf, keep, type Line, lineOf, lineType, takeHeld } from './cartLine';
import { getJoinBuyXml, type JoinOptions, type JoinResult, joinBuy, offeredGoods } from './quickBuy';

/*
 * Goods on a product's page or panel: the user chooses counts and units there, and puts them into the cart together.
 */

/** The goods as they were when they last showed what the cart holds. */
const followed = new WeakMap<ItemModel, Line>();
/** What the limits have made of that. */
const limited = new WeakMap<ItemModel, Line>();
/** Goods that were sent without a reply: the cart may not hold what they show. */
const unanswered = new WeakSet<ItemModel>();
/** What differs from both is the user's choice. */
const isChosen = (goods: ItemModel) =>
  ![followed.get(goods), limited.get(goods)].some((line) => compare(line, lineOf(goods)));

/** Lets the goods show what the cart holds now. True if that has changed. What the user has chosen stays. */
export function followCart(goodsList: readonly ItemModel[]): boolean {
  const changed = goodsList.filter((goods) => {
    const { quantity, translated } = heldLine(goods);
    const isHeld = goods.cartCount === quantity && (!quantity || goods.translated === translated);
    if (goods.groupId || (followed.has(goods) && !compare(followed.get(goods), lineOf(goods)) && !isHeld)) return false;
    const before = lineOf(goods);
    takeHeld(goods);
    followed.set(goods, lineOf(goods));
    const isOther = !compare(before, lineOf(goods));
    if (isOther) {
      unanswered.delete(goods);
      priceByLadder(goods, goods.cartCount);
    }
    return isOther;
  });
  return changed.length > 0;
}

/** The limits allow another count of a goods than stands there. */
export function limitCount(goods: ItemModel, count: number): void {
  const isOwn = isChosen(goods);
  goods.cartCount = count;
  if (!isOwn) limited.set(goods, lineOf(goods));
}

/** Drops the user's choice: the goods shows what the cart holds. True if he had chosen another count. */
export function dropChosen(goods: ItemModel): boolean {
  // Group buys have no cart.
  const { quantity, unit, translated } = followed.get(goods) ?? { ...lineOf(goods), quantity: 0 };
  if (quantity === goods.cartCount) return false;
  goods.cartCount = quantity;
  takeUnit(goods, unit, translated);
  return true;
}

/** The variants of a product that can be bought. Its cart may still hold one that has run out. */
export const buyable = (goodsList: readonly ItemModel[]): ItemModel[] =>
  goodsList.filter((goods) => isBuyable(goods, wholesale.coreConfig.EnableZeroStockBuy));

/** The goods have been loaded again: they take over the counts and units that the user had chosen. */
export function keepChosen(former: readonly ItemModel[], goodsList: readonly ItemModel[]): void {
  followCart(goodsList);
  for (const goods of goodsList) {
    const before = former.find(({ goodsId }) => goodsId === goods.goodsId);
    if (!before || !(before.groupId || (followed.has(before) && isChosen(before)))) continue;
    // The user had chosen only another unit, and by now there are some in the cart.
    if (!before.cartCount && goods.cartCount) continue;
    goods.cartCount = before.cartCount;
    takeUnit(goods, before.auxUnit, before.translated);
  }
}

/**
 * Adds goods that are being sent to the counts on the screen, so that the next press adds to them. Call the returned
 * function if the server refuses: it restores the old counts, unless they have changed since.
 */
function countIn(goodsList: readonly ItemModel[]): () => void {
  const before = goodsList.map((goods) => ({
    goods,
    line: followed.get(goods),
    held: { ...heldLine(goods), discountType: lineType(goods), ...idsOf(goods) },
  }));
  keep(...goodsList);
  const kept = goodsList.map(({ gKey }) => ProductStorage.getGoods(gKey));
  return () => {
    const same = before.filter(({ goods }, at) => ProductStorage.getGoods(goods.gKey) === kept[at]);
    ProductStorage.change(...same.map(({ held }) => held));
    for (const { goods, line } of same) if (line) followed.set(goods, line);
  };
}

/**
 * Puts the goods chosen on a product's page or panel into the cart. Goods that the user has not changed there are not
 * sent, so that changes from other devices stay.
 */
export function joinChosen(
  goodsList: readonly ItemModel[],
  options: JoinOptions,
  done?: Done<JoinResult | null>,
): void {
  const offered = offeredGoods(buyable(goodsList), options);
  if (!getJoinBuyXml(offered, options).success) return joinBuy(offered, options, done);
  const chosen = offered.filter((goods) => isChosen(goods) || unanswered.has(goods));
  const rows = chosen.length ? chosen : offered.filter(({ cartCount }) => cartCount > 0);
  const sent = rows.map((goods) => ({ ...goods }));
  const held = rows.map(heldLine);
  const isSameLogin = thisLogin();
  readIfOld(user.fkId, (cart) => {
    // Another account has logged in: this is not for its cart.
    if (!isSameLogin()) return done?.(false, '');
    const others = cart ? rows.filter((goods, at) => inBase(heldLine(goods)) !== inBase(held[at])) : [];
    if (others.length) {
      // They are shown as another device has left them.
      for (const goods of others) followed.delete(goods);
      pushCommander('refresh_product_number', { type: 'goods', key: others[0].gKey });
      return done?.(false, cartChangedText());
    }
    const takeBack = countIn(rows);
    // Lists count a product with one variant as it lies there.
    const tell = () =>
      goodsList.length === 1 && pushCommander('refresh_product_number', { type: 'goods', key: goodsList[0].gKey });
    tell();
    joinBuy(sent, { ...options, isStepper: true }, (...answer) => {
      const isDoubtful = !answer[0] && isLost(answer[1]);
      for (const goods of rows) isDoubtful ? unanswered.add(goods) : unanswered.delete(goods);
      if (!answer[0] && !isDoubtful) {
        takeBack();
        tell();
      }
      done?.(...answer);
    });
  });
}
