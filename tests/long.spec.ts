import { expect, test } from './app';

test('an order of 500 goods is shipped down to the last one', async ({ app, page }) => {
  await app.open({ as: 'manager', scenario: 'large' });
  await app.show('SupplierOrderList', { orderStatus: 5 });
  await page.getByPlaceholder('请输入订单号/客户/来源').fill('9056');
  await page.keyboard.press('Enter');
  const number = (await page.getByText(/^订单编号：\d+9056$/).textContent())?.slice(5);
  await app.show('SupplierOrderSendGoods', { oddNumber: number });
  const last = page.getByText('橘子汽水 275ml×12瓶 1504号');
  const quantities = page.getByRole('spinbutton');
  await expect(quantities.first()).toBeVisible();
  expect(await quantities.count()).toBeLessThan(50);
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 5000);
    await expect(last).toBeInViewport({ timeout: 100 });
  }).toPass({ intervals: [50] });
  await quantities.last().fill('24');
  await page.getByRole('button', { name: '确认发货', exact: true }).click();
  await page.getByRole('button', { name: '确定', exact: true }).click();
  await expect(page.getByText('发货成功')).toBeVisible();
  const [{ fields }] = await app.calls('order.goods.send');
  const sent = [...fields.Goods.matchAll(/<Quantity>(\d+)</g)].map(([, quantity]) => quantity);
  expect([sent.length, sent.at(-1)]).toEqual([500, '24']);
});

test('sixty orders that wait for a comment come as one scrolls', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'manyUncommented' });
  await app.show('CommentList');
  await expect(page.getByText(/^订单编号：/).first()).toBeVisible();
  await expect(page.getByText(/^订单编号：\d+7941$/)).toBeHidden();
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 5000);
    await expect(page.getByText(/^订单编号：\d+7941$/)).toBeInViewport({ timeout: 100 });
  }).toPass({ intervals: [50] });
});
