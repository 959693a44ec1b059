import type { Done } from '@/core/answer';
import { type CartGoods, type CartRule, cart, RuleType } from '@/models/cart';
import { CartService } from '@/services/cart/cart';
import { PackedSaleService } from '@/services/cart/packageSale';
import type { CartRows } from './rows';

/** What is ticked in a buyer's cart: it shows at once, and stays whatever the server answers. */
export function cartTicks(rows: CartRows) {
  const { sendQueue, recount } = rows;
  /** Still to be sent. */
  const waiting = new Map<number, boolean>();
  /** Rows whose ticks the server has refused or not answered. */
  const unconfirmed = new Set<number>();

  const hearing =
    (ids: readonly number[], done: () => void): Done<unknown> =>
    (ok, _) => {
      for (const id of ids) {
        if (ok) unconfirmed.delete(id);
        else unconfirmed.add(id);
      }
      done();
    };

  const send = (done: () => void) => {
    const [checked] = waiting.values();
    const ids = [...waiting].filter((tick) => tick[1] === checked).map(([id]) => id);
    for (const id of ids) waiting.delete(id);
    const callback = hearing(ids, () => {
      if (waiting.size) sendQueue.put('ticks', send);
      done();
    });
    CartService.updateCheckStatus({ buyerId: rows.buyerId, ids: ids.join(','), status: checked ? 1 : 0, callback });
  };
  const save = (ids: readonly number[], checked: boolean) => {
    for (const id of ids) waiting.set(id, checked);
    if (ids.length) sendQueue.put('ticks', send);
  };
  const savePackage = (rule: CartRule) =>
    sendQueue.put(`tick ${rule.id}`, (done) => {
      const ids = rule.products.flatMap(({ goods }) => goods.map(({ id }) => id));
      const row = { buyerId: rows.buyerId, packageId: rule.id, status: rule.isChecked ? 1 : 0 };
      PackedSaleService.changePackageChecked(row, hearing(ids, done));
    });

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
      save([goods.id], checked);
    },
    /** Ticks a seller's goods, or with 0 all of them. */
    checkAll(sellerId: number, checked: boolean): void {
      cart.selectAllStatus(rows.tree, sellerId, checked, (_, map, ids) => {
        rows.checkIds = map;
        recount();
        save(ids, checked);
      });
    },
    checkPackage(rule: CartRule, checked: boolean): void {
      cart.selectPackageStatus(rows.tree, rule.id, checked, rows.checkIds, recount);
      savePackage(rule);
    },

    /**
     * The cart has been read anew, with the server's ticks. Those that it has not taken stay as the user has set them, and
     * while he settles all of them: what stands on the screen is ordered.
     */
    keep(shown: ReadonlyMap<number, boolean>): void {
      const packages = new Set<CartRule>();
      for (const { rule, goods } of rows.sections.flatMap(({ data }) => data)) {
        const checked = shown.get(goods.id) ?? isChecked(goods);
        const isKept = rows.isSettling || unconfirmed.has(goods.id);
        const canBeBought = !goods.isExpire && goods.shelved === 1;
        // Without a reply it may have been taken all the same.
        if (checked === isChecked(goods)) unconfirmed.delete(goods.id);
        else if (isKept && canBeBought) {
          set(goods, checked);
          if (rule.discountType === RuleType.Package) packages.add(Object.assign(rule, { isChecked: checked }));
          else waiting.set(goods.id, checked);
        }
      }
      if (waiting.size) sendQueue.put('ticks', send);
      packages.forEach(savePackage);
    },
    clear(): void {
      waiting.clear();
      unconfirmed.clear();
    },
  };
}
