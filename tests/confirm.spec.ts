import type { Page } from '@playwright/test';
import { expect, test } from './app';

type Line = [goodsId: number, count: number, rate: number, unit: string];

/** The goods as the cart hands them over. */
const productinfo = (...lines: Line[]) => {
  const goods = lines.map(
    ([id, count, rate, unit]) =>
      `<Goods><GoodsId>${id}</GoodsId><AuxRate>${rate}</AuxRate><AuxUnit>${unit}</AuxUnit><AuxQty>${count}</AuxQty></Goods>`,
  );
  return Buffer.from(goods.join('')).toString('base64');
};
/** Soda water for 100 yuan, in two flavours. */
const water = productinfo([10081, 30, 1, '瓶'], [10082, 20, 1, '瓶']);

const amount = (page: Page, name: string) => page.getByText(name, { exact: true }).locator('..');
const due = (page: Page) => page.getByText('实付款：').locator('..');
const submit = (page: Page) => page.getByRole('button', { name: '提交订单' });

test('freight of two suppliers and tax are part of what is paid', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.route('**/*', async (route) => {
    const sent = new URLSearchParams(route.request().postData() ?? '');
    if (sent.get('method')?.endsWith('order.freight.get')) {
      return route.fulfill({ json: { Success: true, Content: sent.get('FKId') === '9' ? 8 : 5 } });
    }
    if (!sent.get('method')?.endsWith('order.trade.calc')) return route.fallback();
    const response = await route.fetch();
    const json = await response.json();
    const [all] = json.Content.Suppliers;
    const [product] = all.Products;
    json.Content.Suppliers = [8, 9].map((SupplierId, at) => ({
      ...all,
      SupplierId,
      Products: [{ ...product, Goods: [product.Goods[at]] }],
    }));
    await route.fulfill({ response, json });
  });
  await app.show('OrderConfirm', { productinfo: water });
  await expect(amount(page, '运费')).toContainText('¥13.00');
  await expect(amount(page, '税费')).toContainText('¥6.00');
  await expect(due(page)).toContainText('¥119.00');
  await submit(page).click();
  await expect.poll(app.visited).toBe('Cashier');
  expect(await app.calls('order.trade.submits')).toHaveLength(1);
});
