import type { Page } from '@playwright/test';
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
  // Sets of other goods would change those that lie in the cart.
  await expect(buy).toBeEnabled();
  await page.getByRole('checkbox', { name: '可乐' }).click();
  await buy.click();
  await expect(page.getByText('购物车中已有该套餐的其他搭配')).toBeVisible();
  await app.show('Cart');
  await expect(page.getByText('套餐', { exact: true })).toBeVisible();
  await expect(page.getByText('¥758.00').first()).toBeVisible();

  // What is bought at once never stands under the order that is open already.
  const shown = (name: string) => page.getByRole('button', { name });
  await shown('结算').click();
  await expect(shown('提交订单')).toBeVisible();
  await app.show('PackageSaleList');
  await page.getByRole('link', { name: '早餐组合' }).click();
  await shown('增加数量').click();
  await shown('立即购买').click();
  await expect(shown('提交订单')).toBeVisible();
  await expect(page.getByText('¥268.00')).toBeVisible();
});

test('a package that is ticked right after the whole cart was unticked stays ticked', async ({ app, page }) => {
  await page.clock.install();
  await app.open({ as: 'store', scenario: 'packedCart' });
  const boxes = (of: Page) => ['选择套餐早餐组合', '全选'].map((name) => of.getByRole('checkbox', { name }));
  await page.getByRole('tab', { name: '购物车' }).click();
  const [pack, all] = boxes(page);
  await expect(pack).toBeChecked();
  await page.clock.pauseAt(Date.now() + 10_000);
  for (const box of [all, pack]) {
    await box.click();
    await page.clock.runFor(40);
  }
  await page.clock.resume();
  await expect.poll(() => app.calls('order.cart.updischecked')).toHaveLength(1);

  const { page: other } = await app.beside('store');
  await other.getByRole('tab', { name: '购物车' }).click();
  const [packThere, allThere] = boxes(other);
  await expect(packThere).toBeChecked();
  await expect(allThere).not.toBeChecked();
});

test('a package that one store has chosen does not come into the cart of the next one', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('PackageSaleDetail', { packageList: [{ Id: 1 }] });
  await app.button('增加数量').first().click();
  const { length: before } = await app.calls('order.cart.newlist');
  await app.fault({ operation: 'order.cart.newlist', kind: 'delay' });
  await app.button('加入购物车').click();
  await expect.poll(() => app.calls('order.cart.newlist')).toHaveLength(before + 1);
  await app.fault({ operation: 'store.address.list', kind: 'refuse', code: '4014', times: 1 });
  await app.show('AddressList');
  await app.login('otherStore');
  const read = page.waitForResponse((one) => one.request().postData()?.includes('order.cart.newlist') === true);
  await app.release();
  await (await read).finished();
  await app.show('ProductDetail', { productId: 1001 });
  await expect(app.text('商品编号：BC1001')).toBeVisible();
  expect(await app.calls('order.cart.packed.add')).toEqual([]);
});
