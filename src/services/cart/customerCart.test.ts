import { expect, test, vi } from 'vitest';
import { flags } from '@/core/context/flags';
import { ask, loginManager, withTenant } from '@/services/testTenant';
import { customerCart, heldIn, loadCart, readCart } from './customerCart';
import { PickingService } from './picking';
import type { BuyGoods } from './quickBuy';

const { fault } = withTenant();

const held = async () => {
  const rules = await ask(readCart, 101);
  return rules.flatMap(({ Products = [] }) => Products.flatMap(({ Goods = [] }) => Goods));
};

test('what staff add comes on top of what the customer has in the cart, once', async () => {
  await loginManager();
  const put = customerCart();
  const add = (goods: BuyGoods) => ask(put, [goods], { userId: 101 });
  const tea = { fkFlag: 2, fkId: 8, productId: 1002, goodsId: 10021 };
  await add({ ...tea, cartCount: 2, translated: 8, auxUnit: '箱' });
  await add({ ...tea, cartCount: 1, translated: 8, auxUnit: '箱' });
  expect(await held()).toMatchObject([{ AuxQty: 3, AuxUnit: '箱' }]);
  const bottle = { ...tea, cartCount: 1, translated: 1, auxUnit: '瓶' };
  await fault({ operation: 'order.picking.add', kind: 'garble', times: 1 });
  await expect(add(bottle)).rejects.toThrow('不会重复提交');
  await add(bottle);
  expect(await held()).toMatchObject([{ AuxQty: 25, AuxUnit: '瓶' }]);

  // The first try may have arrived.
  await fault({ operation: 'order.picking.add', kind: 'garble', times: 1 });
  await expect(add(bottle)).rejects.toThrow('不会重复提交');
  await ask(customerCart(), [bottle], { userId: 101 });
  await add(bottle);
  expect(await held()).toMatchObject([{ AuxQty: 26, AuxUnit: '瓶' }]);

  // A colleague who adds more before the second try keeps what he has added.
  await fault({ operation: 'order.picking.add', kind: 'garble', times: 1 });
  await expect(add(bottle)).rejects.toThrow('不会重复提交');
  await ask(customerCart(), [{ ...bottle, cartCount: 5 }], { userId: 101 });
  const [{ AuxQty }] = await held();
  await expect(add(bottle)).rejects.toThrow('已有更新');
  expect(await held()).toMatchObject([{ AuxQty }]);
});

test.each([
  [1, { AuxQty: 3.5, AuxUnit: '箱' }],
  // Where nothing is counted in parts, they would become a whole box.
  [0, { AuxQty: 84, AuxUnit: '瓶' }],
])('a box that comes to parts of boxes, where counts have %i decimals', async (quantityDigits, line) => {
  await loginManager();
  const water = { fkFlag: 2, fkId: 8, productId: 1007, goodsId: 10071, translated: 24, auxUnit: '箱' };
  await ask(customerCart(), [{ ...water, cartCount: 2.5 }], { userId: 102, quantityDigits: 1 });
  await ask(customerCart(), [{ ...water, cartCount: 1 }], { userId: 102, quantityDigits });
  const [{ Products: [{ Goods }] = [] }] = await ask(readCart, 102);
  expect(Goods).toMatchObject([line]);
});

test('the other variants of a product stay as they lie there: unticked, and as many', async () => {
  await loginManager();
  const put = customerCart();
  const add = (...counts: number[]) => {
    const variant = { fkFlag: 2, fkId: 8, productId: 1001, translated: 15, auxUnit: '箱' };
    const goods = counts.map((cartCount, at) => ({ ...variant, goodsId: 10011 + at, cartCount }));
    return ask(put, goods, { userId: 101, isStepper: true });
  };
  await add(2, 3);
  const [, { Id }] = await held();
  await ask((done) => PickingService.updateCheckStatus({ buyerId: 101, ids: `${Id}`, status: 0, callback: done }));
  await add(1, 0);
  expect(await held()).toMatchObject([{ AuxQty: 3 }, { AuxQty: 3, IsChecked: 0 }]);
  // One that may have been added, and is not wanted any more, goes back.
  await fault({ operation: 'order.picking.add', kind: 'garble', times: 1 });
  await expect(add(0, 2)).rejects.toThrow('不会重复提交');
  await add(1, 0);
  expect(await held()).toMatchObject([{ AuxQty: 4 }, { AuxQty: 3 }]);
});

test('what staff have just added is in the sum, though the cart does not tell it yet', async () => {
  await loginManager();
  const tea = { fkFlag: 2, fkId: 8, productId: 1002, goodsId: 10021, cartCount: 2, translated: 8, auxUnit: '箱' };
  const before = await ask(PickingService.load, 101);
  vi.useFakeTimers({ toFake: ['Date'] });
  await ask(customerCart(), [tea], { userId: 101 });
  vi.spyOn(PickingService, 'load').mockImplementationOnce((_, done) => done?.(true, before));
  await ask(customerCart(), [tea], { userId: 101 });
  expect([...heldIn(await ask(loadCart, 101)).values()]).toEqual([32]);
  vi.useRealTimers();
});

test('what staff add ends with their login', async () => {
  await loginManager();
  const tea = { fkFlag: 2, fkId: 8, productId: 1002, goodsId: 10021, cartCount: 2, translated: 8 };
  const adding = ask(customerCart(), [tea], { userId: 104 });
  flags.loginCount += 1;
  await expect(adding).rejects.toThrow();
  expect(await ask(readCart, 104)).toEqual([]);
});
