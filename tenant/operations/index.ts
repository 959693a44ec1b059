/**
 * The tenant's operations. To add some:
 *
 * 1. Make a file of your subject in this folder (it is found by itself), say `cart.ts`:
 *
 *        import { type Operations, refuse } from '../call.ts';
 *        import { records, remove } from '../state.ts';
 *
 *        const carts = records((state) => [{ Id: 1, StoreId: state.stores[0].Id, GoodsId: 7, Quantity: 3 }]);
 *
 *        export const operations: Operations = {
 *          'order.cart.count': (call) => carts(call).filter((row) => row.StoreId === call.storeId).length,
 *          'order.cart.delete': (call) => {
 *            const ids = call.list('CartIds').map(Number);
 *            if (!ids.length) refuse('请选择商品');
 *            remove(carts(call), (row) => ids.includes(row.Id));
 *          },
 *        };
 *
 * 2. What a function returns is the reply's `Content`; `refuse('text', 'code')` is a refusal. The name is written
 *    without "ketu."; letter case does not matter, neither in names nor in fields.
 * 3. `call` (see `../call.ts`) reads the fields: `text`, `number`, `list`, `xml`, `page(rows)`; `call.caller` is the
 *    logged-in account (refuses without one), `call.storeId` the store that the call is about.
 * 4. Records that several subjects share stand in `../state.ts` (products, stores, staff, orders …) under the field
 *    names that the app reads. Records of one subject stay in its file, in `records(seed)` as above: they start anew
 *    at every reset. `../rows.ts` turns a product into the row that lists show.
 *
 * A running tenant takes changed files at its next start. Try one, on fresh records:
 * `npm run operation order.cart.count -- as=13800002046`.
 */
import { readdirSync } from 'node:fs';
import type { Operation, Operations } from '../call.ts';

export async function loadOperations(): Promise<Map<string, Operation>> {
  const all = new Map<string, Operation>();
  const files = readdirSync(new URL('.', import.meta.url)).filter((file) =>
    /^(?!index\.).*(?<!\.test)\.ts$/.test(file),
  );
  const modules: { operations: Operations }[] = await Promise.all(files.map((file) => import(`./${file}`)));
  modules.forEach(({ operations }, place) => {
    for (const [name, operation] of Object.entries(operations)) {
      const key = name.toLowerCase();
      if (all.has(key)) console.error(`${files[place]}: the operation ${name} stands in another file too`);
      else all.set(key, operation);
    }
  });
  return all;
}
