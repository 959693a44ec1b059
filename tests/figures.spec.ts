import type { Page } from '@playwright/test';
import { expect, test } from './app';

/** What stands over a name. */
const figure = (page: Page, name: string) =>
  page.getByText(name, { exact: true }).locator('xpath=preceding-sibling::*[1]');

test('the dashboard adds up the orders, and a new one has moved it at the next visit', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierDasRadar');
  await expect(figure(page, '订单数量')).toHaveText(/^\d+$/);
  const orders = Number(await figure(page, '订单数量').textContent());
  const money = Number(await figure(page, '订单金额').textContent());
  // The week holds the day, and is asked for once.
  const week = page.getByRole('radio', { name: '本周' });
  await week.click();
  await page.getByRole('radio', { name: '今日' }).click();
  await week.click();
  await expect.poll(async () => Number(await figure(page, '订单数量').textContent())).toBeGreaterThanOrEqual(orders);
  expect((await app.calls('marketing.customer.overall')).map(({ fields }) => fields.type)).toEqual(['day', 'week']);

  await page.goBack();
  const store = await app.beside('store');
  const water = '<Goods><GoodsId>10081</GoodsId><AuxRate>1</AuxRate><AuxUnit>瓶</AuxUnit><AuxQty>50</AuxQty></Goods>';
  await store.show('OrderConfirm', { productinfo: Buffer.from(water).toString('base64') });
  await store.page.getByRole('button', { name: '提交订单' }).click();
  await expect(store.page.getByRole('button', { name: '立即支付' })).toBeVisible();
  await app.show('SupplierDasRadar');
  await expect(figure(page, '订单数量')).toHaveText(String(orders + 1));
  expect(Number(await figure(page, '订单金额').textContent())).toBeGreaterThan(money);
});

test('a warning counts the customers to whom it leads, and they to their visits', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierDasWarn');
  const row = page.getByRole('button', { name: '家超过15天未登录' });
  const count = Number.parseInt((await row.textContent()) ?? '', 10);
  await row.click();
  await expect(page.getByText(`${count}家最近15天未登录过`)).toBeVisible();
  await expect(page.getByText('最后登录：')).toHaveCount(count);
  const first = page.getByRole('link', { name: '最后登录' }).first();
  await first.click();
  await expect(page.getByText('距今未下单天数')).toBeVisible();
  await page.getByRole('tab', { name: '商品访问统计' }).click();
  await expect(page.getByText(/商品名称：|暂无访问记录/).first()).toBeVisible();
});
