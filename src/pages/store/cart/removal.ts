import { type Done, isLost, reasonOf } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { thisLogin } from '@/core/flow/thisLogin';
import { CartDiscount, type CartGoods, type CartRule, cart, RowStatus } from '@/models/cart';
import { CartService } from '@/services/cart/cart';
import { PackedSaleService } from '@/services/cart/packageSale';
import { ProductService } from '@/services/goods/product';
import { type CartRows, countKey, globalProductNumberNotice, setsKey } from './rows';

/**
 * Removes rows from a buyer's cart, or moves them to the favourites. They disappear at once, and come back if the
 * server refuses. If there is no reply, `readAnew` loads the cart again.
 */
export function rowRemoval(rows: CartRows, readAnew: () => void) {
  const { sendQueue, known } = rows;
  /** Rows that are being removed, as they were before. */
  const before = new Map<CartGoods, Pick<CartGoods, 'showStatus' | 'isExpire' | 'isChecked'>>();

  const hide = (leaving: readonly CartGoods[]) => {
    for (const goods of leaving) {
      const { showStatus, isExpire } = goods;
      before.set(goods, { showStatus, isExpire, isChecked: rows.checkIds[goods.id] ? 1 : 0 });
      Object.assign(goods, { showStatus: RowStatus.Hidden, isExpire: true, isChecked: 0 });
      delete rows.checkIds[goods.id];
      const key = countKey(goods);
      if (sendQueue.waits(key)) Object.assign(goods, known.get(key));
      sendQueue.drop(key);
    }
    rows.rearrange();
  };

  const bringBack = (staying: readonly CartGoods[]) => {
    for (const goods of staying) {
      Object.assign(goods, before.get(goods));
      if (goods.isChecked) rows.checkIds[goods.id] = true;
      before.delete(goods);
    }
    if (staying.length) rows.rearrange();
  };

  /** Hides the rows. Their removal is sent after all changed counts, since a late count would add the goods again. */
  const remove = (leaving: readonly CartGoods[], send: (done: () => void) => void) => {
    hide(leaving);
    sendQueue.afterAll(
      () => sendQueue.put(`remove ${leaving[0]?.id}`, send),
      () => bringBack(leaving),
    );
  };

  const forget = (gone: readonly CartGoods[]) => {
    for (const goods of gone) before.delete(goods);
    const ids = gone.map((goods) => goods.id);
    cart.removeCart(rows.tree, ids, rows.rearrange);
    for (const { sellerId, productId, goodsId, auxRate, discountType } of gone) {
      // The same goods may also be in the cart without the package: that row stays.
      if (discountType !== CartDiscount.Package) {
        globalProductNumberNotice({ sellerId, productId, goodsId, auxRate, discountType });
      }
    }
  };

  /** Called with the server's reply to a removal. */
  const removed =
    (leaving: readonly CartGoods[], success: string, failure: string, done: () => void): Done<unknown> =>
    (ok, answer) => {
      if (ok) {
        forget(leaving);
        if (success) feedback.success(success);
      } else {
        bringBack(leaving);
        if (isLost(answer)) readAnew();
        else if (answer) feedback.error(reasonOf(answer) || failure);
      }
      done();
    };

  const sendDeletion = (leaving: readonly CartGoods[], callback: Done<unknown>) => {
    const ids = leaving.map((goods) => goods.id).join(',');
    CartService.delCart({ buyerId: rows.buyerId, ids, callback });
  };

  return {
    delete(leaving: readonly CartGoods[]): void {
      remove(leaving, (done) => sendDeletion(leaving, removed(leaving, '删除成功', '删除失败', done)));
    },
    deletePackage(rule: CartRule): void {
      const leaving = rule.products.flatMap((product) => product.goods);
      sendQueue.drop(setsKey(rule));
      remove(leaving, (done) => {
        const request = { buyerId: rows.buyerId, packageId: rule.id };
        PackedSaleService.deletePackageInCart(request, removed(leaving, '删除成功', '删除失败', done));
      });
    },
    /** Moves rows to the favourites. A row leaves the cart only after its product has become a favourite. */
    favour(leaving: readonly CartGoods[]): void {
      const wanted = new Map(leaving.map(({ productId, sellerId }) => [productId, sellerId]));
      remove(leaving, (done) => {
        let reason = '';
        const added = new Set<number>();
        const isSameLogin = thisLogin();
        const next = () => {
          // Another account has logged in: the others would become favourites of its own.
          if (!isSameLogin()) return done();
          const [product] = wanted;
          if (!product) return end();
          const [productId, sellerId] = product;
          wanted.delete(productId);
          ProductService.keepFavorite(productId, sellerId, (ok, answer) => {
            if (ok) added.add(productId);
            else reason = reasonOf(answer) || '操作失败';
            next();
          });
        };
        const end = () => {
          const kept = leaving.filter((goods) => added.has(goods.productId));
          bringBack(leaving.filter((goods) => !added.has(goods.productId)));
          if (reason) feedback.error(reason);
          if (!kept.length) return done();
          pushCommander('refresh_favorite_product');
          sendDeletion(kept, removed(kept, reason ? '' : '操作成功', '操作失败', done));
        };
        next();
      });
    },
    clear: (): void => before.clear(),
  };
}
