import { expect, test } from './app';

test('two sets of a package cost in the cart what their page shows', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('PackageSaleList');
  await page.getByRole('link', { name: '收银台小食' }).click();
  const buy = page.getByRole('button', { name: '加入购物车' });
  await buy.click();
  await expect(page.getByText('请输入套餐数量')).toBeVisible();
  await page.getByRole('checkbox', { name: '可乐' }).click();
  await page.getByText('原味', { exact: true }).click();
  await page.getByText(/烧烤/).click();
  await page.getByRole('spinbutton', { name: '数量' }).fill('2');
  // What stands in the field counts, whatever is pressed next; and once, though the reply gets lost.
  await app.loseReply('order.cart.packed.add');
  await buy.click();
  await expect(page.getByText('加入购物车成功！')).toBeVisible();
  await expect(page.getByText('¥758.00')).toBeVisible();
  await app.show('Cart');
  await expect(page.getByText('套餐', { exact: true })).toBeVisible();
  await expect(page.getByText('¥758.00').filter({ visible: true }).first()).toBeVisible();
});
