import { expect, test } from './app';

test('staff write an order with a price of their own and a gift, and it stands there once', async ({ app, page }) => {
  await app.open({ as: 'manager', storage: true });
  await app.show('SupplierStoreList', { pageType: 3 });
  await page.getByPlaceholder('请输入客户名称或电话').fill('林溪');
  await page.keyboard.press('Enter');
  await app.text('林溪便利店').click();
  await app.button('＋添加商品').click();
  await expect(app.text('还没有商品')).toBeVisible();
  await app.button('＋添加商品').click();
  await app.text('豆豉鲮鱼罐头 227g×24罐').click();
  await app.text('橘子罐头 248g×24罐').click();
  await app.button('保存').click();

  // A box of 24 cans weighs more than one.
  await expect(app.text('重量：7.68kg')).toBeVisible();

  const price = page.getByLabel('单价');
  await price.first().fill('');
  await app.text('类型：无').last().click();
  await page.getByRole('option', { name: '样品' }).click();
  await expect(price).toHaveValue('348');
  await price.fill('300.5');
  await app.button('增加数量').first().click();
  await app.button('确定').click();
  await expect(app.text('种类:2')).toBeVisible();
  await app.text('不需要').click();
  await page.getByLabel('优惠').fill('1000');
  await expect(app.text('¥-399.00')).toBeVisible();
  await page.getByLabel('优惠').fill('1.5');

  await app.loseReply('supplier.submit.order');
  await app.button('保存').dblclick();
  await expect(app.text('保存成功！')).toBeVisible();
  expect(await app.calls('supplier.submit.order')).toHaveLength(1);

  await app.show('Login');
  await app.login('store');
  await app.show('OrderList', { orderStatus: -1 });
  await app
    .text(/^订单编号：/)
    .first()
    .click();
  await expect(app.text('¥599.50').first()).toBeVisible();
  await expect(app.text('销售开单')).toBeVisible();
});
