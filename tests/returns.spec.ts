import type { Page } from '@playwright/test';
import { expect, test } from './app';

const seen = (page: Page) => ({
  button: (name: string | RegExp) => page.getByRole('button', { name, exact: true }),
  text: (value: string | RegExp) => page.getByText(value, { exact: true }),
  choose: async (row: RegExp, option: string) => {
    await page.getByRole('button', { name: row }).click();
    await page.getByRole('option', { name: option }).click();
  },
});

test('a box goes back: the stock has every piece of it, and the store its money', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const store = seen(page);
  const desk = await app.beside('manager');
  const staff = seen(desk.page);
  const product = { productId: 1013, sellerId: 8, discountType: 0, discountId: 0 };
  await app.show('ProductDetail', product);
  await expect(store.text('库存 88箱')).toBeVisible();

  await app.show('OrderList', { orderStatus: 7 });
  await store.button('申请售后').first().click();
  await store.button('单位：罐').first().click();
  await page.getByRole('radio', { name: /^箱/ }).click();
  await page.getByRole('spinbutton').first().fill('1');
  await page.getByRole('checkbox', { name: '选择核桃乳 240ml×20罐' }).click();
  await expect(store.text('种类:1  数量:20')).toBeVisible();
  await page.getByLabel('详细原因描述').fill('外箱压坏');
  await store.choose(/^退款渠道/, '退款至账户余额');
  await app.loseReply('order.retreat.submit');
  await store.button('提交申请').click();
  await expect(store.text('退换货列表')).toBeVisible();
  const title =
    (await store
      .text(/^退货单号：/)
      .first()
      .textContent()) ?? '';
  await store.text(title).click();

  await desk.show('SupplierRetreatList');
  await staff.text(title).click();
  await staff.button('审核通过').click();
  await staff.button(/^售后仓/).click();
  await expect(staff.text('已审核')).toBeVisible();

  // The store's page still offers to cancel it.
  await store.button('取消申请').click();
  await expect(store.text(/已有更新/)).toBeVisible();
  await store.button('确认发货').click();
  await store.choose(/^快递公司/, '顺丰速运');
  await page.getByPlaceholder('请输入快递单号').fill('SF1442');
  await store.button('确定').click();
  await expect(store.text('待收货')).toBeVisible();

  await desk.page.goBack();
  await staff.text(title).click();
  await expect(staff.text('SF1442')).toBeVisible();
  await staff.button('确认收货').click();
  await staff.button('确定').click();
  await staff.button('确认退款').click();
  await desk.page.getByPlaceholder('请输入确认退款备注').fill('已验收');
  await desk.loseReply('order.retreat.refund');
  await app.fault({ operation: 'order.retreat.get', kind: 'garble', times: 1 });
  await expect(async () => {
    await staff.button('确定').click({ timeout: 1000 });
    await expect(staff.text('已完成')).toBeVisible({ timeout: 2000 });
  }).toPass();
  expect(await app.calls('order.retreat.refund')).toHaveLength(1);

  await page.reload();
  await page.getByRole('tab', { name: '我的' }).click();
  await store.text('我的预存款').click();
  await store.button('明细').click();
  await expect(store.text('¥61.07')).toBeVisible();
  await app.show('ProductDetail', product);
  await expect(store.text('库存 89箱')).toBeVisible();
});

test('staff enter what a customer gives back of his orders: in boxes, once, and more can be added', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const { button, text, choose } = seen(page);
  const add = async (name: RegExp) => {
    await button('＋选品退货').click();
    await page.getByRole('checkbox', { name }).first().click();
    await button(/^确定选择/).click();
  };
  await app.show('SupplierRetreatApply', { storeId: 101, storeName: '林溪便利店' });
  await choose(/^退货方式/, '按订单商品退货');
  await add(/^核桃乳/);
  await button('单位：罐').click();
  await page.getByRole('radio', { name: /^箱/ }).click();
  await page.getByRole('spinbutton').fill('2');
  await add(/^苏打饼干/);
  // 2 boxes of 20 at 3.053625, and the 24 bags that are left at 7.683333.
  await expect(text('种类:2  数量:26')).toBeVisible();
  await app.loseReply('order.manual.retreat');
  await app.fault({ operation: 'order.retreat.list', kind: 'garble', times: 1 });
  await expect(async () => {
    await button('提交申请').click({ timeout: 1000 });
    await expect(text('您的申请提交成功，我们会尽快为您处理！')).toBeVisible({ timeout: 2000 });
  }).toPass();
  const sent = await app.calls('order.manual.retreat');
  expect(sent.map(({ fields }) => fields.Amount)).toEqual(['306.55']);
  expect(sent[0].fields.Items).toMatch(/<Quantity>2<.*<Radix>20<.*<Quantity>24<.*<Radix>1</);
});
