import type { Page } from '@playwright/test';
import { type App, expect, test } from './app';

const sheet = (page: Page) => page.getByRole('dialog');

/** From the search to the cart, with a box of one variant and a bottle of another. */
async function fillCart(app: App, page: Page, joinAgain = false) {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await page.getByPlaceholder('搜索商品、品牌、条码').fill('乌龙茶');
  await page.keyboard.press('Enter');
  await expect(app.button('返回')).toBeVisible();
  await app.button('增加数量').last().click();
  const panel = sheet(page);
  await panel.getByText('瓶', { exact: true }).nth(1).click();
  for (const at of [0, 1]) await panel.getByRole('button', { name: '增加数量' }).nth(at).click();
  await app.button('加入购物车').click();
  if (joinAgain) {
    await expect(page.getByText('暂未收到处理结果，请稍后再试，不会重复提交')).toBeVisible();
    await app.button('加入购物车').click();
  }
  await expect(panel).toBeHidden();
  await app.button('返回').last().click();
  await page.getByRole('tab', { name: '购物车' }).click();
}

async function pay(app: App) {
  await app.button('立即支付').click();
  await app.page.getByPlaceholder('请输入支付密码').fill('888888');
  await app.button('确定').click();
  await expect(app.page.getByText('支付成功', { exact: true })).toBeVisible();
}

test('a store owner finds goods, orders, pays and sees the order, pressing what is on the screen', {
  tag: '@dialect',
}, async ({ app, page }) => {
  await fillCart(app, page);
  await app.button('领取优惠券').click();
  await sheet(page).getByRole('button', { name: /领取/ }).click();
  await expect(page.getByText('恭喜您，优惠券领取成功')).toBeVisible();
  await app.button('增加数量').last().click();
  await app.button('结算(3)').click();
  await app.button(/^送货时间/).click();
  await app.button('确定').click();
  await app.button(/^发票信息/).click();
  await sheet(page).getByText('增值税发票').click();
  await app.button('开增值税发票').click();
  await expect(app.button(/^发票信息/)).toContainText('13%');
  // 42 and twice 2.94 of goods, 13 of freight, 6.22 of tax.
  await expect(page.getByText('实付款：').locator('..')).toContainText('¥67.10');
  await app.button('提交订单').click();
  await pay(app);
  await app.button('查看订单').click();
  await expect(page.getByText('待发货').nth(1)).toBeVisible();
  // The tenant counts its orders. The lists of the oldest servers are behind.
  const placed = page.getByText(/^订单编号：\d+9061$/);
  await expect(async () => {
    await app.show('OrderList');
    await expect(placed).toBeVisible({ timeout: 2000 });
  }).toPass();
  await placed.click();
  await expect(page.getByText('订单总金额').locator('..')).toContainText('¥67.10');
});

test('with replies late, out of order and lost, the same goods are ordered and paid once', async ({ app, page }) => {
  const lost = new Set<string>();
  let calls = 0;
  await page.route('**/*', async (route) => {
    const operation = new URLSearchParams(route.request().postData() ?? '').get('method');
    if (!operation) return route.fallback();
    calls += 1;
    const late = ((calls * 7) % 5) * 120;
    const isWrite = /order\.speed\.join|order\.trade\.submits|payment\.prepay\.pay$/.test(operation);
    const response = await route.fetch();
    await new Promise((resolve) => setTimeout(resolve, late));
    if (!isWrite || lost.has(operation)) return route.fulfill({ response }).catch(() => {});
    lost.add(operation);
    await route.abort();
  });
  await fillCart(app, page, true);
  await app.button('结算(2)').click();
  await app.button('提交订单').click();
  await expect.poll(app.visited).toBe('Cashier');
  await pay(app);
  expect(lost.size).toBe(3);
  await app.button('查看订单').click();
  // The tenant counts its orders: the next after 9060 is there, and none after it.
  await expect(page.getByText(/^订单编号：\d+9061$/)).toBeVisible();
  await expect(page.getByText(/^订单编号：\d+9062$/)).toBeHidden();
});
