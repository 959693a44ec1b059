import { expect, test } from './app';

test('a stock query tells what each depot has, and on request which have none', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierStockScan');
  await page.getByPlaceholder('商品名称/条码/编号/品牌').fill('桃罐头');
  await page.keyboard.press('Enter');
  await expect(page.getByText('良渚总仓')).toBeVisible();
  await expect(page.getByText('默认仓库')).toBeHidden();
  await page.getByRole('button', { name: '设置' }).last().click();
  await page.getByRole('switch').click();
  await page.goBack();
  await expect(page.getByText('默认仓库')).toBeVisible();
  const asked = await app.calls('supplier.stock.distribution');
  expect(asked.at(-1)?.fields).toMatchObject({ Keyword: '桃罐头', ShowNoStock: '1' });
  // The office goes on to the next goods, and nobody has to delete the last ones: they are selected a moment after the press.
  await page.getByPlaceholder('商品名称/条码/编号/品牌').click();
  await expect.poll(() => page.evaluate(() => String(getSelection()))).toBe('桃罐头');
  await page.keyboard.type('食盐');
  await page.keyboard.press('Enter');
  await expect(page.getByText('精制食盐')).toBeVisible();
});
