/**
 * The tenant's operations. To add some:
 *
 * 1. Write them into the folder of their subject, in a file whose name ends in `Operations.ts` (it is found by itself),
 *    say `cart/cartOperations.ts`:
 *
 *        import { type Operations, refuse } from '../call.ts';
 *        import { records, remove } from '../records.ts';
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
 * 3. `call` (see `call.ts`) reads the fields: `text`, `number`, `list`, `xml`. `call.counted(rows)` answers with the page
 *    of a list that is asked for; `call.caller` is the logged-in account (refuses without one), `call.storeId` the store
 *    that the call is about.
 * 4. Records carry the field names that the app reads. `records(seed)`, as above, starts them anew at every reset; a
 *    subject exports what others need too. Products, stores, staff, orders and what else most subjects read stand in
 *    `call.state`, put together in `state.ts` from the subjects' `seed.ts`.
 * 5. Another state of the records for tests is a function in the subject's `scenarios.ts` (found by itself as well).
 *
 * A running tenant takes changed files at its next start. Try one, on fresh records:
 * `npm run operation order.cart.count -- as=store`.
 */
import type { Operation, Operations } from './call.ts';
import { loadFromSubjects } from './subjects.ts';

export async function loadOperations(): Promise<Map<string, Operation>> {
  const all = new Map<string, Operation>();
  for (const { file, module } of await loadFromSubjects<{ operations: Operations }>(/Operations\.ts$/)) {
    for (const [name, operation] of Object.entries(module.operations)) {
      const key = name.toLowerCase();
      if (all.has(key)) console.error(`${file}: the operation ${name} stands in another file too`);
      else all.set(key, operation);
    }
  }
  return all;
}
