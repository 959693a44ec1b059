import type { Request } from '@playwright/test';
import { type App, expect, test } from './app';

/** The cart that staff fill for a customer. */
const openCart = (of: App) => of.show('SupplierRetailMain', { buyerId: 101, buyerName: '林溪便利店' });
const settle = (of: App, count: number) => of.button(`结算(${count})`);

test('staff fill a cart for a customer, agree on a price, and order at it', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await openCart(app);
  await page.getByRole('button', { name: '商品', exact: true }).click();
  const more = page.getByRole('button', { name: '增加' });
  // The second product has one variant: it is counted where it stands.
  await more.nth(1).click();
  await more.nth(1).click();
  // They count at once, also for whoever goes back at once.
  await page.goBack();
  await expect(page.getByText(/^您选购的商品确定不加入/)).toBeVisible();
  await page.getByRole('button', { name: '关闭' }).click();
  await expect(page.getByText('1种商品，总数2')).toBeVisible();
  await app.fault({ operation: 'order.picking.add', kind: 'delay' });
  await page.getByRole('button', { name: /^加入/ }).click();
  // Nothing more is taken then: it would not be sent.
  await expect(app.button('保存中……')).toBeVisible();
  await expect(more.nth(2).click({ trial: true, timeout: 1000 })).rejects.toThrow('intercepts pointer events');
  await app.release();

  await expect(page.getByText('柠檬红茶 1L×8瓶')).toBeVisible();
  await page.getByLabel('单价').fill('35');
  await page.getByRole('button', { name: '套餐', exact: true }).click();
  await page.getByText('早餐组合').click();
  await more.last().click();
  // The first reading belongs to the press.
  await app.fault({ operation: 'order.picking.cart', kind: 'delay', ms: 1, times: 1 });
  await app.fault({ operation: 'order.picking.cart', kind: 'delay' });
  await page.getByRole('button', { name: /^加入/ }).click();
  // Nothing is ordered from a cart that lacks what has just come in.
  await expect(page.getByRole('button', { name: '结算(2)' })).toBeDisabled();
  await app.release();
  // The agreed price outlives the cart that was read anew.
  await expect(page.getByText('结算(6)')).toBeVisible();
  await expect(page.getByLabel('单价')).toHaveValue('35');
  const clerk = await app.beside('clerk');
  await openCart(clerk);
  await expect(clerk.text('柠檬红茶 1L×8瓶')).toBeVisible();
  await expect(clerk.page.getByLabel('单价')).toHaveCount(0);
  await page.getByRole('checkbox', { name: '选择套餐早餐组合' }).click();
  // One more, agreed on while the cart is being looked at, is ordered as well.
  await app.fault({ operation: 'order.picking.cart', kind: 'delay', times: 1 });
  await page.getByRole('button', { name: '结算(2)' }).click();
  await page.getByRole('button', { name: '增加数量' }).first().click();
  await expect(page.getByRole('button', { name: '结算(3)' })).toBeDisabled();
  await app.release();
  await expect(page.getByText('货品总金额')).toBeVisible();
  await expect(app.text('林溪便利店', true)).toBeVisible();
  await expect(page.getByText('¥105.00').last()).toBeVisible();
  await page.getByRole('button', { name: '提交订单' }).click();
  await expect.poll(async () => (await app.calls('order.trade.submits')).length).toBe(1);
  const store = await app.beside('store');
  await store.show('OrderList');
  await expect(store.page.getByText('¥35.00').first()).toBeVisible();
});

test('a scanned can leaves boxes and their price alone until staff agree', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierRetailScanner', { buyerId: 104 });
  const add = async (code: string) => {
    await page.getByPlaceholder('请输入或扫描条码').fill(code);
    await app.button('确定').click();
    await app.button('增加数量').click();
    await app.button(/^加入/).click();
  };
  await app.fault({ operation: 'order.picking.add', kind: 'delay' });
  await add('6938001058024');
  await expect.poll(() => app.calls('order.picking.add')).toHaveLength(1);
  // Nothing more is taken then: it would not be sent.
  const more = app.button('增加数量').click({ trial: true, timeout: 1000 });
  await expect(more).rejects.toThrow('intercepts pointer events');
  await app.release();
  await expect(app.text(/成功！$/)).toBeVisible();
  await add('6938001058001');
  await expect(app.text(/1箱改为25罐/)).toBeVisible();
  await app.button('取消').click();
  expect(await app.calls('order.picking.add')).toHaveLength(1);
  const addCan = async (answer: string) => {
    await app.button(/^加入/).click();
    // The page beneath has a "确定" of its own, until the question stands there.
    await page.getByRole('alertdialog').getByRole('button', { name: answer }).click();
  };
  await app.loseReply('order.picking.add');
  await addCan('确定');
  await expect(app.text(/^暂未收到/)).toBeVisible();
  // Who hesitates before the second try adds no second can.
  await addCan('取消');
  await addCan('确定');
  await expect(app.text(/成功！$/)).toBeVisible();
  const last = (await app.calls('order.picking.add')).at(-1);
  expect(last?.fields.Product).toContain('<AuxQty>25</AuxQty>');
  // Nor does a further box become cans unasked.
  await add('6938001058024');
  await expect(app.text(/1箱改为49罐/)).toBeVisible();
});

test('what a colleague has counted in a cart, or ordered from it, is neither undone nor ordered again', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('officeManager');
  const more = (of: App, at = 0) => of.button('增加数量').nth(at).click();
  await openCart(app);
  for (const at of [1, 3]) {
    await app.button('商品').click();
    await page.getByRole('button', { name: '增加' }).nth(at).click();
    await app.button(/^加入/).click();
  }
  await expect(settle(app, 2)).toBeEnabled();
  await openCart(colleague);
  await expect(settle(colleague, 2)).toBeEnabled();
  await more(colleague, 1);
  await expect.poll(() => app.calls('order.picking.change')).toHaveLength(1);

  // Whether it is counted on or ordered, the cart is shown as it is now, also in its other rows.
  await more(app);
  await expect(settle(app, 4)).toBeEnabled();
  await more(colleague);
  await expect(colleague.text(/已有更新/)).toBeVisible();
  await expect(settle(colleague, 4)).toBeEnabled();
  await more(app);
  await expect.poll(() => app.calls('order.picking.change')).toHaveLength(3);
  await settle(colleague, 4).click();
  await expect(colleague.text(/已有更新/)).toBeVisible();
  await expect(settle(colleague, 5)).toBeEnabled();

  // Also where the cart that is shown then, without what is gone, comes before the one that the order is compared with.
  await app.button('删除').nth(1).click();
  await expect.poll(() => app.calls('order.picking.delete')).toHaveLength(1);
  const isRead = (request: Request) => request.postData()?.includes('order.picking.cart') === true;
  let reads = 0;
  await colleague.page.route('**/*', async (route) => {
    if (isRead(route.request())) reads += 1;
    if (isRead(route.request()) && reads === 2) {
      await colleague.page.waitForResponse((reply) => isRead(reply.request()));
    }
    await route.fallback();
  });
  await more(colleague, 1);
  await settle(colleague, 6).click();
  await expect(colleague.text(/已有更新/)).toBeVisible();
  await colleague.page.unrouteAll();
  await settle(colleague, 3).click();
  await colleague.button('提交订单').click();
  await expect.poll(() => app.calls('order.trade.submits')).toHaveLength(1);
  await more(app);
  await expect(app.text('购物车空空如也，赶快去加购吧')).toBeVisible();
});

test('sets of a package that a colleague has counted are not undone, nor are those that he has ordered ordered again', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('officeManager');
  await openCart(app);
  await app.button('套餐').click();
  await page.getByRole('link', { name: '早餐组合' }).click();
  await app.button('增加数量').click();
  await app.button('加入购物车').click();
  await expect(settle(app, 4)).toBeEnabled();
  await openCart(colleague);
  for (const sets of [2, 3]) {
    await colleague.button('增加数量').click();
    await expect(settle(colleague, 4 * sets)).toBeEnabled();
  }
  await expect.poll(async () => (await app.calls('order.picking.packed.change')).at(-1)?.fields.Multiple).toBe('3');
  await app.button('增加数量').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(settle(app, 12)).toBeEnabled();

  await settle(colleague, 12).click();
  await colleague.button('提交订单').click();
  await expect.poll(() => app.calls('order.trade.submits')).toHaveLength(1);
  await settle(app, 12).click();
  await expect(app.text('购物车空空如也，赶快去加购吧')).toBeVisible();
});

test('what staff have unticked stays so, whether the server has heard of it or not, and agreed prices go only when asked', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await openCart(app);
  const add = async (at: number, times = 1) => {
    await app.button('商品').click();
    for (let i = 0; i < times; i += 1) await page.getByRole('button', { name: '增加' }).nth(at).click();
    await app.button(/^加入/).click();
  };
  await add(1);
  await expect(app.button('结算(1)')).toBeEnabled();
  await app.fault({ operation: 'order.picking.checked', kind: 'refuse', times: 1 });
  await page.getByRole('checkbox').first().click();
  await expect(app.button('结算(0)')).toBeVisible();
  await add(3);
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(1);
  await expect(app.button('结算(1)')).toBeEnabled();
  // Who puts in more of it wants to order it.
  await add(1);
  await expect(app.button('结算(3)')).toBeEnabled();
  // A lower count that is refused puts nothing in.
  await app.fault({ operation: 'order.picking.checked', kind: 'refuse', times: 1 });
  await app.fault({ operation: 'order.picking.change', kind: 'delay' });
  await app.fault({ operation: 'order.picking.change', kind: 'refuse', times: 1 });
  await page.getByRole('checkbox').first().click();
  await app.button('减少数量').first().click();
  await expect(page.getByLabel('数量', { exact: true }).first()).toHaveValue('1');
  await app.release();
  await expect(page.getByLabel('数量', { exact: true }).first()).toHaveValue('2');
  await expect(app.button('结算(1)')).toBeEnabled();

  await page.getByLabel('单价').last().fill('33');
  await app.button('返回').click();
  await app.button('继续填写').click();
  // Phones end the app during a call.
  await page.reload();
  await openCart(app);
  await expect(page.getByLabel('单价').last()).toHaveValue('33');
  // It was agreed on for that many.
  await add(3, 4);
  await expect(page.getByLabel('单价').last()).toHaveValue('93');
  await page.getByLabel('单价').last().fill('90');
  // What the server says of the last count comes after he has left.
  await app.fault({ operation: 'order.picking.change', kind: 'refuse', message: '库存不足', times: 1 });
  await app.button('增加数量').last().click();
  await app.button('返回').click();
  await app.button('放弃').click();
  await expect(page.getByLabel('单价')).toHaveCount(0);
  await expect(app.text('库存不足')).toBeVisible();
  await openCart(app);
  await expect(page.getByLabel('单价').last()).toHaveValue('93');
});

test('a price that was agreed on goes with its order, also if the phone ends the app then', async ({ app, page }) => {
  const price = page.getByLabel('单价');
  const add = async () => {
    await openCart(app);
    await app.button('商品').click();
    await page.getByRole('button', { name: '增加' }).nth(1).click();
    await app.button(/^加入/).click();
  };
  await app.open({ as: 'manager' });
  await add();
  await price.fill('30');
  await settle(app, 1).click();
  await app.button('提交订单').click();
  await expect(app.text('订单提交成功！')).toBeVisible();
  await page.reload();
  await add();
  await expect(price).toHaveValue('36.8');
});

test('a price that was agreed on outlasts an order of other goods, and a login that the server ends', async ({
  app,
  page,
}) => {
  const price = page.getByLabel('单价');
  await app.open({ as: 'manager' });
  await openCart(app);
  for (const at of [1, 3]) {
    await app.button('商品').click();
    await page.getByRole('button', { name: '增加' }).nth(at).click();
    await app.button(/^加入/).click();
  }
  await expect(price).toHaveCount(2);
  await price.last().fill('90');
  await page.getByRole('checkbox').nth(1).click();
  await settle(app, 1).click();
  await app.button('提交订单').click();
  await app.text('返回', true).click();
  await expect(price).toHaveCount(0);
  await openCart(app);
  await expect(price).toHaveValue('90');
  // Who has only looked is not asked to give it up.
  await app.button('返回').click();
  await expect(price).toHaveCount(0);
  await openCart(app);
  await expect(price).toHaveValue('90');

  await app.fault({ operation: 'order.picking.change', kind: 'refuse', code: '4014', times: 1 });
  await app.button('增加数量').click();
  await app.login('manager');
  await openCart(app);
  await expect(price).toHaveValue('90');
});

test('a cart that is left and opened again shows what was counted, also while that is on its way', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await openCart(app);
  await app.button('商品').click();
  await page.getByRole('button', { name: '增加' }).nth(1).click();
  // Also what was still being put in when its page was left.
  await app.fault({ operation: 'order.picking.add', kind: 'delay' });
  await app.button(/^加入/).click();
  await expect.poll(() => app.calls('order.picking.add')).toHaveLength(1);
  await app.button('返回').click();
  await app.button('选择商品').waitFor();
  await app.release();
  await expect(app.button('结算(1)')).toBeEnabled();
  await app.fault({ operation: 'order.picking.cart', kind: 'delay', times: 1 });
  await app.button('增加数量').click();
  await app.button('返回').click();
  await expect(app.button('增加数量')).toHaveCount(0);
  // Also where another customer is served in between.
  await app.show('SupplierRetailMain', { buyerId: 104, buyerName: '西城广场便利店' });
  await app.button('选择商品').waitFor();
  await app.button('返回').click();
  await openCart(app);
  await expect(app.text('客户：林溪便利店')).toBeVisible();
  await app.release();
  await expect(app.button('结算(2)')).toBeEnabled();
});

test('what staff have counted is not sent any more once they have logged out', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await openCart(app);
  await app.button('商品').click();
  await page.getByRole('button', { name: '增加' }).nth(1).click();
  await app.button(/^加入/).click();
  await expect(app.button('结算(1)')).toBeEnabled();
  const more = app.button('增加数量').first();
  const counted = async () => (await app.calls('order.picking.change')).map(({ fields }) => fields.AuxQty);
  await app.fault({ operation: 'order.picking.change', kind: 'delay' });
  await more.click();
  await expect.poll(counted).toEqual(['2']);
  // It waits for the one before it.
  await more.click();
  await app.show('Accounts');
  await app.button('换个新账号登录').click();
  await app.button('确定').click();
  await app.login('officeManager');
  await app.release();
  await openCart(app);
  await expect(app.button('结算(2)')).toBeEnabled();
  expect(await counted()).toEqual(['2']);
});

test('staff see what came of a refused repeat, and are asked before they order without promotions', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager', scenario: 'staleCart' });
  await openCart(app);
  await app.button('复购').click();
  await app.button('再次购买').first().click();
  await expect(app.text('淡味黄油 454g已下架')).toBeVisible();
  await page.goBack();
  await expect(settle(app, 15)).toBeVisible();
  await app.button('商品').click();
  await page.getByRole('button', { name: '增加' }).nth(1).click();
  await app.fault({ operation: 'order.picking.promotions', kind: 'garble', times: 1 });
  await app.button(/^加入/).click();
  await settle(app, 16).click();
  await expect(app.text('订单可能没有促销优惠，是否继续结算？')).toBeVisible();
  // Read anew, they are known.
  await app.button('取消').click();
  await settle(app, 16).click();
  await expect(page.getByText('货品总金额')).toBeVisible();
});

test('staff who have told a customer the sum hear of it before they order at a higher price', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await openCart(app);
  await app.button('商品').click();
  await page.getByRole('button', { name: '增加' }).nth(1).click();
  await app.button(/^加入/).click();
  const price = page.getByLabel('单价');
  await expect(price).toHaveValue('36.8');
  // What was counted where nothing gets an answer is not taken back without a word.
  await page.context().setOffline(true);
  await app.button('增加数量').click();
  await expect(app.text('网络繁忙，内容未能更新')).toBeVisible();
  await expect(settle(app, 2)).toBeEnabled();
  await page.context().setOffline(false);
  await app.button('商品').click();
  await page.getByRole('button', { name: '增加' }).nth(1).click();
  // Without an answer about the promotions staff would first be asked.
  const promotions = page.waitForResponse((one) => !!one.request().postData()?.includes('order.picking.promotions'));
  await app.button(/^加入/).click();
  await expect(app.text(/已有更新/)).toBeVisible();
  await (await promotions).finished();
  // It goes as soon as there is an answer, so that nobody seems to have counted the cart anew.
  await page.context().setOffline(true);
  await app.button('增加数量').click();
  await expect(app.text('网络繁忙，内容未能更新')).toBeVisible();
  await expect(settle(app, 3)).toBeEnabled();
  await page.context().setOffline(false);
  await settle(app, 3).click();
  await expect(app.text('货品总金额')).toBeVisible();
  expect((await app.calls('order.picking.change')).at(-1)?.fields.AuxQty).toBe('3');
  await page.goBack();
  // What could not be deleted is not deleted later: more of it may have been added since.
  await page.context().setOffline(true);
  await app.button('删除').last().click();
  await expect(app.text('点击重新加载')).toBeVisible();
  await page.context().setOffline(false);
  await app.button('商品').click();
  await page.getByRole('button', { name: '增加' }).nth(1).click();
  await app.button(/^加入/).click();
  await expect(settle(app, 4)).toBeEnabled();
  const colleague = await app.beside('officeManager');
  await colleague.show('SupplierProductAdd', { productId: 1002 });
  await colleague.page.getByPlaceholder('单价').fill('5');
  await colleague.button('保存').click();
  await expect(colleague.text('保存成功')).toBeVisible();
  await settle(app, 4).click();
  await expect(app.text('商品金额已更新，请核对')).toBeVisible();
  await expect(price).toHaveValue('40');
  await settle(app, 4).click();
  await expect(app.text('货品总金额').locator('..')).toContainText('¥160.00');
});
