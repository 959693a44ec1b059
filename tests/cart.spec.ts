import type { Page } from '@playwright/test';
import { type App, expect, test } from './app';

const openCart = (page: Page) => page.getByRole('tab', { name: '购物车' }).click();
const plus = (page: Page) => page.getByRole('button', { name: '增加数量' });
const counts = (page: Page) => page.getByRole('spinbutton', { name: '数量' });
const settle = (page: Page) => page.getByRole('button', { name: /结算|提交中/ });

test('a press counts at once, the last count is sent, and a refused one goes back', async ({ app, page }) => {
  await page.clock.install();
  await app.open({ as: 'store' });
  await openCart(page);
  const told = async () => (await app.calls('order.cart.change')).map(({ fields }) => fields.Quantity);
  const tea = counts(page).first();
  await expect(tea).toBeVisible();
  await page.clock.pauseAt(Date.now() + 10_000);
  await plus(page).first().click({ clickCount: 3 });
  await page.clock.runFor(300);
  await expect(settle(page)).toHaveText('结算(24)');
  expect(await told()).toEqual([]);
  await page.clock.resume();
  await expect.poll(told).toEqual(['195']);

  // What is pressed while the tenant thinks follows once it has answered.
  await app.fault({ operation: 'order.cart.change', kind: 'delay' });
  await plus(page).first().click();
  await expect.poll(told).toHaveLength(2);
  await plus(page).first().click();
  await page.waitForTimeout(900);
  expect(await told()).toHaveLength(2);
  await app.release();
  await expect.poll(told).toEqual(['195', '210', '225']);

  await app.fault({ operation: 'order.cart.change', kind: 'delay' });
  await app.fault({ operation: 'order.cart.change', kind: 'refuse', message: '乌龙茶不够了', times: 1 });
  await plus(page).first().click();
  await expect(tea).toHaveValue('16');
  await app.release();
  await expect(page.getByText('乌龙茶不够了')).toBeVisible();
  await expect(tea).toHaveValue('15');
  await expect(settle(page)).toHaveText('结算(26)');

  // One without a reply is looked for, and sent again if it has not arrived. If nobody hears of that either, the cart tells
  // what it holds.
  const sent = (await told()).length;
  await app.loseReply('order.cart.change');
  await plus(page).first().click();
  await expect.poll(told).toHaveLength(sent + 1);
  await expect(settle(page)).toHaveText('结算(27)');
  await app.fault({ operation: 'order.cart.change', kind: 'garble', times: 2 });
  await plus(page).first().click();
  await expect(page.getByText('暂未收到处理结果，请稍后再试，不会重复提交')).toBeVisible();
  await expect(settle(page)).toBeEnabled();
  await expect(tea).toHaveValue('16');
  expect(await told()).toHaveLength(sent + 3);

  // Where the cart can't be read either, a count that stayed there would be missing in the order.
  await app.fault({ operation: 'order.cart.change', kind: 'garble', times: 1 });
  await app.fault({ operation: 'order.cart.newlist', kind: 'garble', times: 2 });
  await plus(page).first().click();
  await expect(page.getByText('内容未能更新')).toBeVisible();
  await expect(settle(page)).toHaveText('结算(27)');
});

test('settling waits for the counts on their way; the goods of the order take remarks', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await openCart(page);
  const tea = counts(page).first();
  await expect(tea).toHaveAttribute('aria-valuemax', '62');
  // Others have bought nearly all.
  await page.route('**/*', async (route) => {
    if (!route.request().postData()?.includes('order.cart.newlist')) return route.fallback();
    const text = await (await route.fetch()).text();
    return route.fulfill({ body: text.replaceAll('"Stock":930', '"Stock":170') });
  });
  await app.fault({ operation: 'order.cart.change', kind: 'refuse', message: '乌龙茶不够了', times: 1 });
  await plus(page).first().click();
  await settle(page).click();
  await expect(page.getByText('乌龙茶不够了')).toBeVisible();
  await expect(settle(page)).toHaveText('结算(21)');
  await expect(tea).toHaveAttribute('aria-valuemax', '11');
  expect(await app.calls('order.trade.calc')).toEqual([]);

  await page.getByRole('checkbox', { name: '选择冰川纯生啤酒' }).click();
  await plus(page).first().click();
  await settle(page).click();
  await expect(page.getByText('数量:17')).toBeVisible();
  expect((await app.calls('order.cart.change')).at(-1)?.fields.Quantity).toBe('165');

  await page.getByText('数量:17').click();
  const remark = page.getByPlaceholder('商品备注信息（100字以内）').first();
  await remark.fill('要新日期的');
  await page.getByRole('button', { name: '返回' }).last().click();
  await expect(remark).toBeHidden();
  await page.getByText('数量:17').click();
  await expect(remark).toHaveValue('要新日期的');
});

test('an order that waits for a count when the login ends can be begun again', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await openCart(page);
  await app.fault({ operation: 'order.cart.change', kind: 'delay' });
  await plus(page).first().click();
  await settle(page).click();
  await expect.poll(() => app.calls('order.cart.change')).toHaveLength(1);
  await app.fault({ operation: 'store.address.list', kind: 'refuse', code: '4014', times: 1 });
  await app.show('AddressList');
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible();
  await app.release();
  await app.login('store');
  await app.button('返回').click();
  await expect(settle(page)).toHaveText('结算(22)');
  await settle(page).click();
  await expect(page.getByText('数量:22')).toBeVisible();
});

test('ticks and units change the sum', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await openCart(page);
  const ticks = async () =>
    (await app.calls('order.cart.updischecked')).map(({ fields }) => `${fields.CartIds} ${fields.IsChecked}`);
  await page.getByRole('checkbox', { name: '选择百川食品批发的商品' }).click();
  await expect(settle(page)).toHaveText('结算(0)');
  await settle(page).click();
  await expect(page.getByText('请选择需要购买的商品！')).toBeVisible();
  await page.getByRole('checkbox', { name: '选择黄油曲奇' }).click();
  await expect(page.getByRole('checkbox', { name: '全选' })).not.toBeChecked();
  // A white tick on white would show where a phone darkens the grounds of apps.
  const wrong = (boxes: Element[]) =>
    boxes.filter(
      (box) => box.querySelector('svg')?.checkVisibility({ opacityProperty: true }) !== (box.ariaChecked === 'true'),
    ).length;
  expect(await page.getByRole('checkbox').evaluateAll(wrong)).toBe(0);
  // What is pressed before a tick has left goes with it.
  await expect.poll(ticks).toEqual(['1,2,3 0', '3 1']);
  await page.getByRole('checkbox', { name: '全选' }).click();
  await expect(settle(page)).toHaveText('结算(21)');
  await expect.poll(ticks).toEqual(['1,2,3 0', '3 1', '1,2,3 1']);

  await page.getByRole('button', { name: '单位：箱' }).first().click();
  await page.getByRole('radio', { name: '瓶', exact: true }).click();
  await expect(page.getByRole('button', { name: '单位：瓶' })).toBeVisible();
  await expect
    .poll(async () => (await app.calls('order.cart.change')).at(-1)?.fields)
    .toMatchObject({
      AuxUnit: '瓶',
      AuxRate: '1',
      AuxQty: '10',
      Quantity: '10',
    });
});

test('goods leave for the favourites or for good, and stay when the tenant refuses', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'staleCart' });
  await openCart(page);
  await expect(page.getByText('失效')).toHaveCount(2);
  await page.getByRole('button', { name: '管理' }).click();
  await page.getByRole('button', { name: '一键删除失效商品' }).click();
  await expect(page.getByText('失效', { exact: true })).toHaveCount(0);
  await expect(page.getByText('删除成功')).toBeVisible();

  const foot = (name: string) => page.getByRole('button', { name, exact: true }).last();
  await app.fault({ operation: 'order.cart.delete', kind: 'refuse', message: '现在不能删除', times: 1 });
  // All goods are ticked, as for ordering.
  await foot('删除').click();
  await app.button('取消').click();
  await expect(counts(page)).toHaveCount(3);
  await foot('删除').click();
  await app.button('确定').click();
  await expect(page.getByText('现在不能删除')).toBeVisible();
  await expect(counts(page)).toHaveCount(3);

  await app.fault({ operation: 'mall.favorite.add', kind: 'refuse', message: '收藏夹已满', times: 1 });
  await foot('移入收藏夹').click();
  await app.button('取消').click();
  await expect(counts(page)).toHaveCount(3);
  await foot('移入收藏夹').click();
  await app.button('确定').click();
  await expect(page.getByText('收藏夹已满')).toBeVisible();
  await expect(counts(page)).toHaveCount(1);
  expect(await app.calls('mall.favorite.add')).toHaveLength(3);
  await app.loseReply('order.cart.delete');
  await foot('移入收藏夹').click();
  await app.button('确定').click();
  await page.getByRole('button', { name: '去逛逛' }).click();
  await expect.poll(app.visited).toBe('ProductList');
});

test('goods that are removed while they are counted are not put in again', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await openCart(page);
  const told = async () =>
    (await app.calls()).map(({ operation }) => operation).filter((name) => /cart\.(change|delete)$/.test(name));
  await app.fault({ operation: 'order.cart.change', kind: 'delay' });
  await plus(page).first().click();
  await expect.poll(told).toEqual(['order.cart.change']);
  await app.button('管理').click();
  await page.getByRole('button', { name: '删除', exact: true }).last().click();
  await app.button('确定').click();
  await expect(counts(page)).toHaveCount(0);
  expect(await told()).toEqual(['order.cart.change']);
  await app.release();
  await expect(page.getByText('删除成功')).toBeVisible();
  expect(await told()).toEqual(['order.cart.change', 'order.cart.delete']);

  // Whoever comes back finds the button that orders where the one that deletes was.
  await page.getByRole('tab', { name: '首页' }).click();
  await openCart(page);
  await expect(settle(page)).toBeVisible();
});

test('a package is bought in whole sets', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'packedCart' });
  await openCart(page);
  await expect(settle(page)).toHaveText('结算(18)');
  await plus(page).nth(1).click();
  await expect(settle(page)).toHaveText('结算(22)');
  await expect.poll(async () => (await app.calls('order.cart.packed.change')).at(-1)?.fields.Multiple).toBe('3');
  // Its goods are counted with it: lists, where they are bought by themselves, know of none.
  await app.show('ProductList', { keyword: '纯牛奶' });
  await expect(plus(page)).toBeVisible();
  await expect(counts(page)).toBeHidden();
  await page.goBack();
  await page.getByRole('checkbox', { name: '选择套餐早餐组合' }).click();
  await expect(settle(page)).toHaveText('结算(10)');
  await page.getByRole('button', { name: '删除' }).last().click();
  await expect(page.getByText('早餐组合')).toBeHidden();
  await expect(page.getByText('删除成功')).toBeVisible();
});

test('what is added for a promotion stands in the cart; its seller gives coupons', async ({ app, page }) => {
  await app.open({ as: 'store' });
  // The lists at home want to know what it holds, too.
  await expect.poll(() => app.calls('order.cart.newlist')).toHaveLength(1);
  await app.fault({ operation: 'order.cart.newlist', kind: 'garble', times: 1 });
  await openCart(page);
  await page.getByRole('button', { name: '重新加载' }).click();
  await page.getByRole('button', { name: '去凑单' }).click();
  await expect.poll(app.visited).toBe('ProductList');
  // The cart is in front again before the tenant has put them in.
  await app.fault({ operation: 'order.speed.join', kind: 'delay' });
  await plus(page).last().click();
  await expect.poll(() => app.calls('order.speed.join')).toHaveLength(1);
  await page.goBack();
  await expect(settle(page)).toBeVisible();
  await app.release();
  await expect(counts(page)).toHaveCount(4);

  await page.getByRole('button', { name: '领取优惠券' }).click();
  await page.getByRole('button', { name: /领取$/ }).last().click();
  await expect(page.getByText('恭喜您，优惠券领取成功！')).toBeVisible();
  await page.getByRole('button', { name: '领取优惠券' }).click();
  await page.getByRole('button', { name: '立即使用' }).click();
  await expect.poll(async () => (await app.calls('mall.product.page')).length).toBeGreaterThan(1);
});

test('a gift stands in a cart as long as its goods earn it', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await openCart(page);
  const gift = (of: App) => of.text(/^冰川纯生啤酒.* x1$/);
  await counts(page).nth(1).fill('10');
  await app.button('确定数量').click();
  await expect(gift(app)).toBeVisible();
  await app.button('减少数量').nth(1).click();
  await expect(gift(app)).toBeHidden();

  const staff = await app.beside('manager');
  await staff.show('SupplierRetailMain', { buyerId: 101, buyerName: '林溪便利店' });
  await staff.button('商品').click();
  await staff.page.getByPlaceholder(/^商品名称/).fill('冰川纯生');
  await staff.page.keyboard.press('Enter');
  await staff.button('增加数量').click();
  await counts(staff.page).fill('10');
  await staff.button(/^加入/).click();
  await expect(gift(staff)).toBeVisible();
  await staff.button('减少数量').click();
  await expect(gift(staff)).toBeHidden();
});

test('goods at two prices keep their own counts, and go on from what their page has added', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  // An activity has begun since it was put in.
  await app.withoutSales();
  await app.show('ProductDetail', { productId: 1003 });
  // Goods like it may stand there first.
  await expect(app.text('规格列表')).toBeVisible();
  for (const _ of [1, 2]) await plus(page).first().click();
  await app.button('加入购物车').click();
  await expect(app.text('恭喜您，加入购物车成功')).toBeVisible();
  await page.unrouteAll({ behavior: 'wait' });
  await app.show('ProductList', { keyword: '港式奶茶' });
  await expect(app.text('¥52.50')).toBeVisible();
  await plus(page).click();
  await app.show('Cart');
  await expect(counts(page)).toHaveCount(2);
  const values = () => counts(page).evaluateAll((all) => all.map((one) => (one as HTMLInputElement).value));
  await expect.poll(values).toEqual(['2', '1']);

  await app
    .button(/港式奶茶/)
    .last()
    .click();
  await expect(app.text('规格列表')).toBeVisible();
  await plus(page).first().click();
  await app.button('加入购物车').click();
  await expect(app.text('恭喜您，加入购物车成功')).toBeVisible();
  await app.fault({ operation: 'order.cart.newlist', kind: 'delay' });
  await app.button('返回').click();
  await plus(page).last().click();
  await expect.poll(values).toEqual(['2', '3']);
  await app.release();
  await expect.poll(async () => (await app.calls('order.cart.change')).at(-1)?.fields.AuxQty).toBe('3');

  // Another device adds to one of them: lists, which hear their sum, have the cart tell them apart.
  const other = await app.beside('store');
  await other.show('ProductList', { keyword: '港式奶茶' });
  await expect(counts(other.page)).toHaveValue('3');
  await plus(other.page).click();
  await expect.poll(async () => (await app.calls('order.speed.join')).at(-1)?.fields.Product).toContain('<AuxQty>4<');
  await app.show('ProductList', { keyword: '港式' });
  await expect(counts(page)).toHaveValue('4');
});

test('the cart takes off to the cent what its order does, also where a share ends on half a cent', async ({
  app,
  page,
}) => {
  await app.open({ as: 'otherStore' });
  await openCart(page);
  await page.getByRole('spinbutton', { name: '数量' }).fill('10');
  await settle(page).click();
  await expect(app.text('¥28.53')).toBeVisible();
  await app.button('返回').click();
  await expect(app.text('总额:570.70 已减28.53元')).toBeVisible();
});
