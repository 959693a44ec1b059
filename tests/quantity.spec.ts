import type { Page } from '@playwright/test';
import { expect, test } from './app';

const fields = (page: Page) => page.getByRole('spinbutton', { name: '数量' });
const shown = (page: Page) =>
  fields(page).evaluateAll((all) => all.map((field) => (field as HTMLInputElement).value).join(' '));
/** Types without leaving the field. */
const type = async (page: Page, at: number, text: string) => {
  await fields(page).nth(at).click();
  await page.keyboard.type(text);
};

test('looking changes nothing, and the cart orders what its fields show, however hastily its buttons are pressed', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store', scenario: 'limits' });
  await app.show('ProductList', { keyword: '每日坚果' });
  await expect(fields(page)).toHaveValue('4');
  await app.show('Cart');
  const told = async () =>
    (await app.calls('order.cart.change')).map(({ fields }) => `${fields.ProductId}:${fields.AuxQty}`).sort();
  // It was filled with 2 bags of rice, 4 boxes of nuts and 20 of biscuits. By now other limits hold for what is ordered.
  await expect.poll(() => shown(page)).toBe('1 2 4 20');
  await app.button(/^结算/).click();
  await expect(page.getByText(/^数量已按购买限制修改/)).toBeVisible();
  expect(await shown(page)).toBe('1 5 6 12');
  await expect.poll(told).toEqual(['1015:5', '1023:12', '1025:6']);
  expect(await app.calls('order.speed.join')).toEqual([]);

  await type(page, 1, '9');
  await app.button('取消修改').click();
  await type(page, 3, '11');
  await page.keyboard.press('Enter');
  expect(await shown(page)).toBe('1 5 6 11');
  // The first row grows by the line with its sum: the button below it is hit all the same.
  await type(page, 0, '20');
  await app.button('增加数量').first().click();
  await expect(page.getByText('已达到最大数量：8罐')).toBeVisible();
  expect(await shown(page)).toBe('8 6 6 11');

  // Nobody gets what he has struck out, unless he reads that it is still there.
  for (const [key, why] of [
    ['0', '数量不能填0'],
    ['Delete', '没有填数量'],
  ] as const) {
    await fields(page).nth(3).click();
    await page.keyboard.press(key);
    await app.button(/^结算/).click();
    await expect(page.getByText(`${why}，已恢复原数量`)).toBeVisible();
    await expect.poll(() => shown(page)).toBe('8 6 6 11');
  }

  await app.fault({ operation: 'order.cart.change', kind: 'delay' });
  await type(page, 2, '7');
  await app.button(/^结算/).click();
  await expect(page.getByText('输入的数量不是3的倍数，请重新输入')).toBeVisible();
  await app.button(/^结算/).click();
  await app.release();
  await expect(page.getByText('数量:34')).toBeVisible();
  expect((await told()).slice(-2)).toEqual(['1026:8', '1025:9'].sort());
});

test('lists and product pages buy the number that has just been typed', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'limits' });
  // On a slow machine the first press on plus is sent before the number has been typed.
  const joined = async () =>
    (await app.calls('order.speed.join'))
      .map(({ fields }) => /<AuxQty>(.*?)</.exec(fields.Product)?.[1])
      .filter((count) => count !== '1');
  await page.getByRole('tab', { name: '购物车' }).click();
  await expect(fields(page)).toHaveCount(4);
  await app.show('ProductList', { keyword: '洗发露' });
  await expect(app.button('增加数量')).toHaveCount(1);
  await app.button('增加数量').click();
  await type(page, 0, '300');
  await app
    .button(/去屑洗发露/)
    .first()
    .click();
  await expect.poll(joined).toEqual(['300']);

  await app.show('ProductDetail', { productId: 1015 });
  await expect(page.getByText('规格列表')).toBeVisible();
  // Nobody gets more than he has typed, unless he has read it.
  await type(page, 0, '3');
  await app.button('加入购物车').click();
  await expect(page.getByText('最少购买5袋')).toBeVisible();
  expect(await joined()).toEqual(['300']);
  await app.button('加入购物车').click();
  await expect.poll(joined).toEqual(['300', '5']);

  // The cart, read before, tells what has become of goods without a reply.
  await app.loseReply('order.speed.join');
  await type(page, 0, '7');
  await app.button('加入购物车').click();
  await expect(page.getByText('暂未收到处理结果，请稍后再试，不会重复提交')).toBeVisible();
  for (const _ of ['the product', 'the one before', 'the list']) await app.button('返回').last().click();
  await expect.poll(() => shown(page)).toContain(' 7');
});
