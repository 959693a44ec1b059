import { type Done, isLost, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { BEHIND, catchUp, mayBeDone } from '@/core/flow/lookFirst';
import { forThisLogin } from '@/core/flow/thisLogin';
import { toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { type CartContent, RuleType, type ServerGoods, type ServerRule } from '@/models/cart/records';
import { askFirst } from '@/services/refusals';
import { CartService, looseGoods } from './cart';
import { fillsPicking } from './packageSale';
import { PickingService } from './picking';
import { type BuyGoods, discountOf, joinBuy } from './quickBuy';

type Held = { GoodsId?: unknown; DiscountType?: unknown; AuxQty?: unknown; AuxRate?: unknown };
export const keyOf = (row: Held) => `${row.GoodsId} ${num(row.DiscountType)}`;
export const piecesOf = (row?: Held) => toFloat(num(row?.AuxQty) * (num(row?.AuxRate) || 1), 6);
export const rulesIn = ({ Sellers = [] }: CartContent) => Sellers.flatMap(({ PromotRules = [] }) => PromotRules);
/** The sets of a package, or a goods in them: those of the same package may hold others, where a buyer chooses some. */
export const setsKeyOf = (packageId: unknown, row?: Held) => `sets ${packageId} ${num(row?.GoodsId)}`;
const setsIn = ({ RuleId, Multiple, Products = [] }: ServerRule) => {
  const rows = Products.flatMap(({ Goods = [] }) => Goods);
  return [undefined, ...rows].map((row): [string, number] => [setsKeyOf(RuleId, row), row ? 1 : num(Multiple) || 1]);
};
/** How many pieces of each goods lie in a cart, and how many sets of each package. */
export const heldIn = (content: CartContent) => {
  const rules = rulesIn(content);
  const packages = rules.filter(({ RuleType: type }) => num(type) === RuleType.Package);
  return new Map([
    ...looseGoods(rules).map((row): [string, number] => [keyOf(row), piecesOf(row)]),
    ...packages.flatMap(setsIn),
  ]);
};

/** The counts that staff have just set, and for which customer. */
let counted = { buyerId: 0, at: 0, pieces: new Map<string, number>() };

/**
 * Remembers the counts that were sent. If the next loaded cart lacks them, the server is late; no colleague changed it.
 */
export const counting =
  <T>(buyerId: number, pieces: Iterable<[string, number]>, done: Done<T>): Done<T> =>
  (...answer) => {
    if (answer[0] || isLost(answer[1])) {
      const isNext = counted.buyerId === buyerId && Date.now() - counted.at < BEHIND;
      counted = { buyerId, at: Date.now(), pieces: new Map([...(isNext ? counted.pieces : []), ...pieces]) };
    }
    done(...answer);
  };

/** The cart that takes the goods: the buyer's own, or the one that staff fill for him. */
export function loadCart(buyerId: number, done: Done<CartContent>): void {
  const read = (told: Done<CartContent>) =>
    fillsPicking() ? PickingService.load(buyerId, told) : CartService.load(buyerId || user.fkId, told);
  const { at, pieces } = counted;
  const lacks = (content: CartContent) => {
    const held = heldIn(content);
    return [...pieces].some(([key, count]) => count !== (held.get(key) ?? 0));
  };
  catchUp(counted.buyerId === buyerId ? at : 0, read, lacks, done);
}

export const readCart = (buyerId: number | undefined, done: Done<ServerRule[]>): void =>
  loadCart(buyerId ?? 0, reading(rulesIn, done));

/**
 * A goods with what the cart holds of it: in the unit of both as far as the site's decimals can tell it, else in the larger
 * of their units that can count them.
 */
function withHeld(one: BuyGoods, held?: ServerGoods, digits = 0): BuyGoods {
  if (!held) return one;
  const pieces = num(one.cartCount) * (one.translated || 1) + num(held.AuxQty) * (num(held.AuxRate) || 1);
  const units = [
    { translated: one.translated || 1, auxUnit: one.auxUnit },
    { translated: num(held.AuxRate) || 1, auxUnit: held.AuxUnit },
  ].sort((a, b) => b.translated - a.translated);
  const countIn = (unit: { translated: number }) => toFloat(pieces / unit.translated, 6);
  const decimals = units[0].translated === units[1].translated ? digits : 0;
  const counts = (each: { translated: number }) => toFloat(countIn(each), decimals) === countIn(each);
  const unit = units.find(counts) ?? { translated: 1, auxUnit: held.Unit };
  return { ...one, ...unit, cartCount: countIn(unit) };
}

/**
 * Adds goods to a customer's cart. Staff enter how many to add, but the server takes the total: so the cart is loaded
 * first. If there was no reply, the next try sends the same totals, unless a colleague has changed the cart.
 */
export function customerCart(): typeof joinBuy {
  /** The try without a reply: the cart before it, and what each goods was to come to. */
  let doubted: { before: ServerRule[]; sums: Map<string, number> } | undefined;
  return (offered, given, done) => {
    // Read them now: while the cart is loading, staff may go on to another customer or log out.
    const options = { ...given, areaId: user.area.areaId };
    const keyFor = (one: BuyGoods) => keyOf({ GoodsId: one.goodsId, DiscountType: discountOf(one, options) });
    // Other variants of the product stay as they lie in the cart, unless the try without a reply may have changed them.
    const goods = offered.filter((one) => num(one.cartCount) > 0 || doubted?.sums.has(keyFor(one)));
    const findIn = (rules: ServerRule[]) => {
      const rows = new Map(looseGoods(rules).map((row) => [keyOf(row), row]));
      return (one: BuyGoods) => rows.get(keyFor(one));
    };
    const join = (rules: ServerRule[]) => {
      const find = findIn(rules);
      const added = goods.map((one) => {
        const held = find(one);
        return { one, held, sum: withHeld(one, held, options.quantityDigits) };
      });
      const send = () => {
        const sums = added.map(({ sum }) => sum);
        const pieces = (one: BuyGoods) => toFloat(num(one.cartCount) * (one.translated || 1), 6);
        const counts = new Map(sums.map((one) => [keyFor(one), pieces(one)]));
        doubted = { before: rules, sums: counts };
        const told: typeof done = (...answer) => {
          if (answer[0] || !isLost(answer[1])) doubted = undefined;
          if (done) mayBeDone(done)(...answer);
        };
        joinBuy(sums, options, counting(options.userId ?? 0, counts, told));
      };
      // Boxes have their own price. It is lost if the goods is now counted in bottles: ask first.
      const lines = added.flatMap(({ one, held, sum }) => {
        const boxes = [
          { count: num(held?.AuxQty), unit: held?.AuxUnit, pieces: num(held?.AuxRate) },
          { count: num(one.cartCount), unit: one.auxUnit, pieces: num(one.translated) },
        ].find(({ count, pieces }) => count > 0 && pieces > num(sum.translated));
        return boxes ? `${held?.GoodsName}：${boxes.count}${boxes.unit}改为${sum.cartCount}${sum.auxUnit}` : [];
      });
      if (!lines.length) return send();
      askFirst('单价将随单位改变', lines.join('\n'), send, () => done?.(false, ''));
    };
    const loaded: Done<ServerRule[]> = (ok, rules) => {
      if (!ok) return done?.(false, rules);
      if (!doubted) return join(rules);
      const { before, sums } = doubted;
      const [find, found] = [findIn(rules), findIn(before)];
      const isUntouched = (one: BuyGoods) =>
        [piecesOf(found(one)), sums.get(keyFor(one))].includes(piecesOf(find(one)));
      if (goods.every(isUntouched)) return join(before);
      doubted = undefined;
      done?.(false, `${wholesale.coreConfig.CartName}已有更新，请核对后再加入`);
    };
    readCart(options.userId, forThisLogin(loaded));
  };
}
