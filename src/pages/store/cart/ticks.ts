import type { Done } from '@/core/answer';
import { thisLogin } from '@/core/flow/thisLogin';
import { type CartGoods, type CartRule, cart, RuleType } from '@/models/cart';
import { CartService } from '@/services/cart/cart';
import { PackedSaleService } from '@/services/cart/packageSale';
import type { CartRows } from './rows';

/** Ticks are sent once they show: for a full cart that takes a while. */
const SHOWN = 100;

/** What is ticked in a buyer's cart: it shows at once, and stays whatever the server answers. */
export function cartTicks(rows: CartRows) {
  const { sendQueue, recount } = rows;
  /** Still to be sent. */
  const waiting = new Map<number, boolean>();
  /** What the user has chosen, until the server has taken it. */
  const unconfirmed = new Map<number, boolean>();

  const hearing =
    (ids: readonly number[], checked: boolean, done: () => void): Done<unknown> =>
    (ok, _) => {
      if (ok) for (const id of ids) if (unconfirmed.get(id) === checked) unconfirmed.delete(id);
      done();
    };

  const send = (done: () => void) => {
    if (!waiting.size) return done();
    const [checked = false] = waiting.values();
    const ids = [...waiting].filter((tick) => tick[1] === checked).map(([id]) => id);
    for (const id of ids) waiting.delete(id);
    const isSameLogin = thisLogin();
    const callback = hearing(ids, checked, () => {
      // Sent now, the others would go out in the name of who has logged in meanwhile.
      if (isSameLogin()) sendWaiting();
      done();
    });
    CartService.updateCheckStatus({ buyerId: rows.buyerId, ids: ids.join(','), status: checked ? 1 : 0, callback });
  };
  const sendWaiting = () => {
    if (waiting.size) sendQueue.put('ticks', send, SHOWN);
  };
  const choose = (ids: readonly number[], checked: boolean) => {
    for (const id of ids) {
      waiting.set(id, checked);
      unconfirmed.set(id, checked);
    }
  };
  const savePackage = (rule: CartRule) => {
    const ids = rule.products.flatMap(({ goods }) => goods.map(({ id }) => id));
    for (const id of ids) {
      unconfirmed.set(id, rule.isChecked);
      // An earlier tick that is still to be sent would come after this one.
      waiting.delete(id);
    }
    sendQueue.put(`tick ${rule.id}`, (done) => {
      const { isChecked: checked } = rule;
      const row = { buyerId: rows.buyerId, packageId: rule.id, status: checked ? 1 : 0 };
      PackedSaleService.changePackageChecked(row, hearing(ids, checked, done));
    });
  };

  const isChecked = ({ id }: CartGoods) => rows.checkIds[id] === true;
  const set = (goods: CartGoods, checked: boolean) => {
    goods.isChecked = checked ? 1 : 0;
    rows.checkIds[goods.id] = checked;
  };

  return {
    isChecked,
    check(goods: CartGoods, checked: boolean): void {
      set(goods, checked);
      recount();
      choose([goods.id], checked);
      sendWaiting();
    },
    /** Ticks a seller's goods, or with 0 all of them. */
    checkAll(sellerId: number, checked: boolean): void {
      cart.selectAllStatus(rows.tree, sellerId, checked, (_, map, ids) => {
        rows.checkIds = map;
        recount();
        choose(ids, checked);
        sendWaiting();
      });
    },
    checkPackage(rule: CartRule, checked: boolean): void {
      cart.selectPackageStatus(rows.tree, rule.id, checked, rows.checkIds, recount);
      savePackage(rule);
    },

    /**
     * The cart has been loaded again, with the server's ticks. Ticks that the server has not confirmed stay as the user set
     * them. While he is ordering all of them stay: what the screen shows is ordered.
     */
    keep(shown: ReadonlyMap<number, CartGoods>): void {
      const packages = new Set<CartRule>();
      for (const { rule, goods } of rows.sections.flatMap(({ data }) => data)) {
        if (goods.isExpire || goods.shelved !== 1 || !rule.isWhole) continue;
        const before = shown.get(goods.id);
        // Another set was added, which ticks the package.
        if (before && goods.multiple > before.multiple) unconfirmed.delete(goods.id);
        const ordered = rows.isSettling && before && !before.isExpire ? before.isChecked === 1 : undefined;
        const checked = unconfirmed.get(goods.id) ?? ordered ?? isChecked(goods);
        // The server shows what the user wants: the change came through, even if there was no reply.
        const isTold = checked === isChecked(goods);
        set(goods, checked);
        if (isTold) unconfirmed.delete(goods.id);
        else {
          if (rule.discountType === RuleType.Package) packages.add(Object.assign(rule, { isChecked: checked }));
          else choose([goods.id], checked);
        }
      }
      sendWaiting();
      packages.forEach(savePackage);
    },
    /** The user has added more of it on another page: the server ticks it then, and an old untick no longer counts. */
    forget: ({ id }: CartGoods): void => void unconfirmed.delete(id),
    clear(): void {
      waiting.clear();
      unconfirmed.clear();
    },
  };
}
