import { expect, test } from 'vitest';
import { Call, tokenOf } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { createState } from '../state.ts';
import { operations } from './documentOperations.ts';
import { documents } from './documents.ts';
import { receivePurchases } from './purchases.ts';
import { freeIn, stockIn } from './stock.ts';

const TEA = 10011;

function start() {
  const state = createState();
  const account = state.accounts.find((one) => one.role === 'manager');
  const call = (fields: Record<string, string> = {}) =>
    new Call({ Token: account ? tokenOf(account) : '', ...fields }, state);
  const goods = findGoods(state, TEA)?.goods;
  if (!goods) throw new Error('There is no tea.');
  return { state, call, goods, lies: () => [1, 2, 3].map((depot) => stockIn(goods, depot)) };
}

test('documents move what they name as quantity, drafts nothing, and nobody takes out more than there is', () => {
  const { call, goods, lies } = start();
  const [main = 0, branch = 0, long = 0] = lies();
  const onSale = goods.Stock;
  const save = (IsOut: number, IsDraft: number, Quantity: number, InStorageId = '') =>
    operations['supplier.manager.saveinventory']?.(
      call({
        Inventory: `<IsOut>${IsOut}</IsOut><Mode>1</Mode><DepotId>2</DepotId><IsDraft>${IsDraft}</IsDraft>`,
        Goods: `<Good><GoodsId>${TEA}</GoodsId><PreStock>7</PreStock><AfterStock>9999</AfterStock><Quantity>${Quantity}</Quantity></Good>`,
        InStorageId,
      }),
    );
  save(0, 1, 40);
  expect(lies()).toEqual([main, branch, long]);
  const draft = String(documents(call())[0]?.Id);
  save(0, 0, 30, draft);
  expect(lies()).toEqual([main, branch + 30, long]);
  expect(() => save(0, 0, 30, draft)).toThrow('单据状态已变化');
  expect(() => save(1, 0, branch + 31)).toThrow('库存不足');
  save(1, 0, 10);
  expect(goods.Stock).toBe(onSale + 20);
  // By weight, too.
  save(1, 0, branch + 20);
  for (const weight of [0.1, 0.7]) save(0, 0, weight);
  save(1, 0, 0.8);
  expect(lies()).toEqual([main, 0, long]);
});

test('the mall sells the sum of what is free in the depots, also once purchases have come', () => {
  const { state, call } = start();
  const all = state.products.flatMap((one) => one.Goods);
  const free = () => all.map((goods) => state.depots.reduce((sum, { Id }) => sum + freeIn(goods, Id), 0));
  expect(free()).toEqual(all.map((goods) => goods.Stock));
  const before = free();
  receivePurchases(call());
  expect(free()).toEqual(all.map((goods) => goods.Stock));
  const [filed] = documents(call());
  const come = free().reduce((sum, one, at) => sum + one - (before[at] ?? 0), 0);
  expect(filed).toMatchObject({ IsOut: 0, Mode: 8 });
  expect(come).toBe(filed?.Items.reduce((sum, one) => sum + one.Quantity, 0));
});
