import type { Page } from '@playwright/test';
import { App, expect, test } from './app';

/** Soda water, as 立即购买 hands it over; with tax and freight 119 yuan for 林溪便利店. */
const productinfo = Buffer.from(
  '<Goods><goodsid>10081</goodsid><AuxRate>1</AuxRate><AuxUnit>瓶</AuxUnit><AuxQty>50</AuxQty></Goods>',
).toString('base64');

const SUBMIT = 'order.trade.submits';
const submit = (page: Page) => page.getByRole('button', { name: '提交订单' });
const back = (page: Page) => page.getByRole('button', { name: '返回' }).last().click();
const inDoubt = (page: Page) => page.getByText('暂未收到处理结果，约1分钟后可再试，不会重复提交');

const payLater = async (page: Page) => {
  await page.getByRole('button', { name: '支付方式' }).click();
  await page.getByText('货到付款').click();
};

/** The order that the app went on with is the one that was sent, and the only one. */
async function expectOne(app: App, page: Page) {
  await expect(page.getByText('应付金额：¥119.00')).toBeVisible();
  expect(await app.calls(SUBMIT)).toHaveLength(1);
}

/** Sends an order whose reply gets lost, as does the first look for it. */
async function loseOrder(app: App, page: Page) {
  await app.open({ as: 'store' });
  await app.show('OrderConfirm', { productinfo });
  await expect(submit(page)).toBeEnabled();
  await app.loseReply(SUBMIT);
  await app.fault({ operation: 'order.order.listbybuyers', kind: 'garble', times: 1 });
  await submit(page).click();
  await expect(inDoubt(page)).toBeVisible();
}

test('an order whose reply got lost is gone on with as it was placed', async ({ app, page }) => {
  await loseOrder(app, page);
  // On delivery nothing would be due now.
  await payLater(page);
  await submit(page).click();
  await expectOne(app, page);
});

test('an order that a colleague has paid since is not placed again unasked', async ({ app, page }) => {
  await loseOrder(app, page);
  await back(page);
  const office = await app.beside('subAccount');
  await office.show('OrderList');
  await office.button('立即付款').first().click();
  await office.button('立即支付').click();
  await office.page.getByPlaceholder('请输入支付密码').fill('888888');
  await office.button('确定').click();
  await expect(office.text('恭喜您，订单支付成功')).toBeVisible();
  await app.show('OrderConfirm', { productinfo });
  await app.button('查看上次订单').click();
  await expect(page.getByRole('link', { name: /^订单编号/ }).first()).toContainText('待发货');
  expect(await app.calls(SUBMIT)).toHaveLength(1);
});

test("a colleague's order for another address does not stand for one that never arrived", async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderConfirm', { productinfo });
  await expect(submit(page)).toBeEnabled();
  const kitchen = await app.beside('subAccount');
  await kitchen.show('OrderConfirm', { productinfo });
  await kitchen.text('王女士').click();
  await kitchen.text('王小林').click();
  await submit(kitchen.page).click();
  await expect(kitchen.text('应付金额：¥119.00')).toBeVisible();
  await app.fault({ operation: SUBMIT, kind: 'drop' });
  await submit(page).click();
  await expect(inDoubt(page)).toBeVisible();
});

test('an order left while it was being sent is found when the same goods are bought again', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'slowOrders' });
  await app.show('OrderConfirm', { productinfo });
  await app.fault({ operation: SUBMIT, kind: 'delay' });
  await submit(page).click();
  await expect.poll(() => app.calls(SUBMIT)).toHaveLength(1);
  await back(page);
  await app.show('OrderConfirm', { productinfo });
  await app.release();
  await expectOne(app, page);
});

test('who left an order on delivery is asked whether to order more of the same', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderConfirm', { productinfo });
  await payLater(page);
  await app.fault({ operation: SUBMIT, kind: 'delay' });
  await submit(page).click();
  await expect.poll(() => app.calls(SUBMIT)).toHaveLength(1);
  await back(page);
  await app.release();
  await app.show('OrderConfirm', { productinfo });
  await page.getByRole('button', { name: '再下一单' }).click();
  await submit(page).click();
  await expect(page.getByText('应付金额：¥119.00')).toBeVisible();
  expect(await app.calls(SUBMIT)).toHaveLength(2);
});

test('an order on delivery that is placed late does not stand for the next one', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'slowOrders' });
  await app.show('OrderConfirm', { productinfo });
  await payLater(page);
  await app.loseReply(SUBMIT);
  await submit(page).click();
  await expect(inDoubt(page)).toBeVisible();
  await back(page);
  await app.show('OrderConfirm', { productinfo });
  await submit(page).click();
  await expect(inDoubt(page)).toBeVisible();
  await app.office();
  await submit(page).click();
  await page.getByRole('button', { name: '再下一单' }).click();
  await expect.poll(() => app.calls(SUBMIT)).toHaveLength(2);
});

test('an order that the server has still to place is not sent again', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'slowOrders' });
  await app.show('OrderConfirm', { productinfo });
  await app.loseReply(SUBMIT);
  await submit(page).click();
  await expect(inDoubt(page)).toBeVisible();
  for (const leave of [() => back(page), () => page.reload()]) {
    await submit(page).click();
    await expect(inDoubt(page)).toBeVisible();
    await leave();
    await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
    await app.show('OrderConfirm', { productinfo });
  }
  await submit(page).click();
  await expect(inDoubt(page)).toBeVisible();
  await app.office();
  await submit(page).click();
  await expectOne(app, page);
});

test('an order pressed without a network goes out with the next press', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderConfirm', { productinfo });
  await expect(submit(page)).toBeEnabled();
  await page.context().setOffline(true);
  await submit(page).click();
  await expect(page.getByText(/网络未连接/)).toBeVisible();
  await page.context().setOffline(false);
  await submit(page).click();
  await expectOne(app, page);
});

test('who has cancelled the order that nobody had heard of can order the same again', async ({ app, page }) => {
  await loseOrder(app, page);
  await app.show('OrderList');
  await page.getByRole('button', { name: '取消订单' }).first().click();
  await page.getByRole('radio').first().click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByRole('link', { name: /^订单编号/ }).first()).toContainText('已作废');
  await app.show('OrderConfirm', { productinfo });
  await expect(submit(page)).toBeEnabled();
  // The new one gets lost on its way: the cancelled one does not stand for it.
  await app.fault({ operation: SUBMIT, kind: 'garble', times: 1 });
  await submit(page).click();
  await expect(inDoubt(page)).toBeVisible();
  // Nor does the page that has sent it call it placed.
  await back(page);
  await back(page);
  await submit(page).click();
  await expect(page.getByText('上次提交的订单已作废，仍需要请重新下单')).toBeVisible();
});

test('what was ordered from the cart is gone from it, though nobody heard of the order', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.getByRole('tab', { name: '购物车' }).click();
  await page.getByRole('button', { name: /结算/ }).click();
  await app.loseReply(SUBMIT, { ms: 1000 });
  await submit(page).click();
  await expect.poll(() => app.calls(SUBMIT)).toHaveLength(1);
  await back(page);
  await expect(page.getByText('购物车空空如也，赶快去加购吧')).toBeVisible();
});

test('who leaves an order on its way is told, and its goods leave the cart', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.getByRole('tab', { name: '购物车' }).click();
  const told = page.getByText('您已离开，但订单已发出，请核对订单');
  const leave = async (sent: number) => {
    await page.getByRole('button', { name: /结算/ }).click();
    await app.fault({ operation: SUBMIT, kind: 'delay', times: 1 });
    await submit(page).click();
    await expect.poll(() => app.calls(SUBMIT)).toHaveLength(sent);
    await back(page);
    await expect(told).toBeVisible();
  };
  await leave(1);
  await app.fault({ operation: SUBMIT, kind: 'refuse', message: '库存不足', times: 1 });
  await app.release();
  await expect(app.text('刚才的订单未提交')).toBeVisible();
  await app.button('确定').click();

  // Refused before he leaves, it is on its way no more, though its costs are still being read again.
  await page.getByRole('button', { name: /结算/ }).click();
  await expect(submit(page)).toBeEnabled();
  await app.fault({ operation: SUBMIT, kind: 'refuse', message: '库存不足', times: 1 });
  await app.fault({ operation: 'order.trade.calc', kind: 'delay', times: 1 });
  await submit(page).click();
  await expect(app.text('订单提交失败！库存不足')).toBeVisible();
  await back(page);
  await expect(app.button('正在提交')).toHaveCount(0);
  expect(await told.isVisible()).toBe(false);

  await leave(3);
  await expect(page.getByText('小计：').first()).toBeVisible();
  await app.release();
  await expect(page.getByText('购物车空空如也，赶快去加购吧')).toBeVisible();
});

test('what a list counts right after an order stays there', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.getByRole('tab', { name: '购物车' }).click();
  await page.getByRole('button', { name: /结算/ }).click();
  await submit(page).click();
  await expect(page.getByText(/^应付金额：/)).toBeVisible();
  const read = await app.calls('order.cart.count');
  await app.show('ProductList', { keyword: '纯生啤酒' });
  await app.button('增加数量').click();
  // Once the message about the order is gone. What is counted meanwhile has the cart counted again.
  await expect.poll(async () => (await app.calls('order.cart.count')).length).toBeGreaterThan(read.length);
  await expect(page.getByRole('spinbutton', { name: '数量' })).toHaveValue('1');
});

test('what was counted after an order that nobody had heard of stays counted', async ({ app, page }) => {
  const tab = (name: string) => page.getByRole('tab', { name }).click();
  const plus = app.button('增加数量').first();
  const quantity = page.getByRole('spinbutton', { name: '数量' });
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await tab('快速下单');
  await app.text('乳品').click();
  await expect(app.text('高钙奶')).toBeVisible();
  await plus.click();
  await tab('购物车');
  await app.button(/^结算/).click();
  await expect(submit(page)).toBeEnabled();
  await app.loseReply(SUBMIT);
  await app.fault({ operation: 'order.order.listbybuyers', kind: 'garble', times: 1 });
  await submit(page).click();
  await expect(inDoubt(page)).toBeVisible();
  await back(page);
  await tab('快速下单');
  await expect(quantity).toHaveCount(0);
  await plus.click();
  await tab('购物车');
  await app.button(/^结算/).click();
  // They may be meant for another kitchen.
  await expect(app.button('再下一单')).toBeVisible();
  await app.button('查看上次订单').click();
  await expect(page.getByText(/^应付金额：/)).toBeVisible();
  await back(page);
  await app.button('确定').click();
  await tab('快速下单');
  await expect(quantity).toHaveValue('1');
});

test('the order is found in another tab and after a reload', async ({ app, page }) => {
  await loseOrder(app, page);
  const other = new App(await page.context().newPage(), app.url);
  await other.page.goto(page.url());
  await expect(other.page.getByRole('tab', { name: '首页' })).toBeVisible();
  await other.show('OrderConfirm', { productinfo });
  await expectOne(app, other.page);
  await submit(page).click();
  await expectOne(app, page);

  await app.show('OrderConfirm', { productinfo });
  await expect(submit(page)).toBeEnabled();
  await app.loseReply(SUBMIT, { ms: 60_000 });
  await submit(page).click();
  await expect.poll(() => app.calls(SUBMIT)).toHaveLength(2);
  await page.reload();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  // Requests are signed with their second: asked again within it, the tenant repeats what it said to the page before.
  await page.waitForTimeout(1000);
  await app.show('OrderConfirm', { productinfo });
  await expect(page.getByText('应付金额：¥119.00')).toBeVisible();
  expect(await app.calls(SUBMIT)).toHaveLength(2);
});

test('a cart that another tab has ordered is not ordered again', async ({ app, page }) => {
  const settle = async (on: Page) => {
    await on.getByRole('tab', { name: '购物车' }).click();
    await on.getByRole('button', { name: /结算/ }).click();
    await expect(submit(on)).toBeEnabled();
  };
  await app.open({ as: 'store' });
  await settle(page);
  const tab = await page.context().newPage();
  await tab.goto(page.url());
  await settle(tab);
  await submit(page).click();
  await expect(page.getByText(/^应付金额：/)).toBeVisible();
  await submit(tab).click();
  await tab.getByRole('button', { name: '取消' }).click();
  expect(await app.calls(SUBMIT)).toHaveLength(1);
  await submit(tab).click();
  await tab.getByRole('button', { name: '继续提交' }).click();
  await expect(tab.getByText('订单提交失败！商品已不在购物车中，请重新结算')).toBeVisible();
  await back(tab);
  await expect(tab.getByText('购物车空空如也，赶快去加购吧')).toBeVisible();
});

test('goods that a notice led to are not ordered again on the page beneath', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderConfirm', { productinfo });
  await expect(submit(page)).toBeEnabled();
  await app.show('ProductDetail', { productId: 1008 });
  await app.button('增加数量').first().click();
  await app.button('立即购买').click();
  await submit(page).click();
  await app.button('立即支付').click();
  await page.getByPlaceholder('请输入支付密码').fill('888888');
  await app.button('确定').click();
  await app.button('查看订单').click();
  await expect(app.text('订单列表')).toBeVisible();
  await back(page);
  await expect(app.text('商品详情')).toBeVisible();
  await back(page);
  await expect(app.text('上次的订单已提交成功，请先核对')).toBeVisible();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});

test('a double tap presses what it met, and nothing that comes up beneath it', async ({ app, page }) => {
  const order = page.getByRole('link', { name: /^订单编号/ }).first();
  await app.open({ as: 'store' });
  await app.show('OrderList');
  await order.click();
  await expect(app.text('订单详情')).toBeVisible();
  await app.button('返回').dblclick({ delay: 40 });
  await expect(app.text('订单列表')).toBeVisible();
  await app.button('取消订单').first().dblclick({ delay: 40 });
  await page.getByRole('radio').first().click();
  await app.button('确定').click();
  await expect(order).toContainText('已作废');
});
