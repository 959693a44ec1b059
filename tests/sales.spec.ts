import { type App, expect, test } from './app';

test('staff write an order with a price of their own and a gift, and it stands there once', async ({ app, page }) => {
  await app.open({ as: 'manager', storage: true });
  await app.show('SupplierStoreList', { pageType: 3 });
  await app.text('青山湖湖畔小店').click();
  // What is to be collected from one customer is not asked of the next, nor is his order credited to the same clerk.
  const collection = page.getByLabel('代收货款');
  await collection.fill('50');
  await app.button(/^所属业务员/).click();
  await page.getByRole('option').last().click();
  await app.button(/^客户/).click();
  await page.getByPlaceholder('请输入客户名称或电话').fill('林溪');
  await page.keyboard.press('Enter');
  await app.text('林溪便利店').click();
  await expect(collection).toHaveValue('0');
  await app.button('＋添加商品').click();
  await expect(app.text('还没有商品')).toBeVisible();
  await app.button('＋添加商品').click();
  // What a box costs, and how many cans there are.
  const tins = page.getByRole('checkbox').filter({ hasText: '豆豉鲮鱼罐头' });
  await expect(tins).toContainText(/348\.00\/箱\s*库存：720罐/);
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
  // They would go with the customer.
  await app.button(/^客户/).click();
  await app.button('取消').click();
  await app.text('不需要').click();
  await page.getByLabel('优惠').fill('1000');
  await expect(app.text('-¥399.00')).toBeVisible();
  await page.getByLabel('优惠').fill('1.5');
  await collection.fill('80.5');
  await app.text('线下付款', true).click();
  await page.getByRole('switch', { name: '是否免邮' }).click();
  await app.button(/^出库仓库/).click();
  await page.getByRole('option', { name: '良品仓' }).click();
  await page.getByRole('radio', { name: '次日达' }).click();
  // It is promised for another district, too.
  await app.button(/^收货人/).click();
  await app.text(/天目山路180号分店/).click();
  await expect(page.getByRole('radio', { name: '次日达' })).toBeChecked();

  await app.loseReply('supplier.submit.order');
  await app.button('保存').dblclick();
  await expect(app.text('保存成功！')).toBeVisible();
  const sent = await app.calls('supplier.submit.order');
  const told = /<(?:ClerkId|PayTypeId|IsFreight|CollectionMoney)>(.*?)</g;
  expect(sent.map(({ fields }) => [...JSON.stringify(fields).matchAll(told)].map(([, of]) => of))).toEqual([
    ['-1', '5', '1', '80.5'],
  ]);

  // Whoever examines it finds the depot and the delivery time that the customer was promised.
  await app.show('SupplierOrderList', { orderStatus: 1 });
  for (const name of ['getprescriptionbyorderid', 'getpredictfreightbyorderid']) await app.loseReply(name);
  await app.button('审核订单').first().click();
  // A lost reply says neither that nothing was promised, nor that it costs nothing; who fetches his goods needs neither.
  const lost = app.button('获取失败，请点击重试');
  await expect(lost).toBeVisible();
  for (const [way, count] of [
    ['自提', 0],
    ['配送', 1],
  ] as const) {
    await app.button(/^运送方式/).click();
    await page.getByRole('option', { name: way }).click();
    await expect(lost).toHaveCount(count);
  }
  await lost.click();
  await expect(app.text('预估运费')).toBeVisible();
  await lost.click();
  await page.getByLabel('审核意见').fill('同意');
  await app.button('通过').click();
  await app.button('确定').click();
  await expect.poll(() => app.calls('order.seller.adjust')).toHaveLength(1);
  const [{ fields }] = await app.calls('order.seller.adjust');
  expect(fields).toMatchObject({ DepotId: '3', PreName: '次日达', Predict: '27.78' });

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

/** Opens the form for 林溪便利店 with a box of tins in it. */
async function sellTins(app: App, sum = '¥117.02', price = '110.4') {
  await app.show('SupplierSalesOrder', { storeId: 101, storeName: '林溪便利店' });
  await app.button('＋添加商品').click();
  await app.button('＋添加商品').click();
  await app.text('橘子罐头 248g×24罐').click();
  await app.button('保存').click();
  await app.page.getByLabel('单价').fill(price);
  await app.button('确定').click();
  await expect(app.text(sum)).toBeVisible();
}

test('staff who leave the app open charge the tax of today', async ({ app, page }) => {
  await app.open({ as: 'manager', storage: true });
  await sellTins(app);
  await app.button('返回').click();
  await app.button('放弃').click();
  await page.route(/route\.axd/i, async (route) => {
    if (!route.request().postData()?.includes('core.proprietor.wholesale.get')) return route.fallback();
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replace(/("PTInvoiceRate":)"6"/, '$1"3"') });
  });
  await app.sleep();
  await sellTins(app, '¥113.71');
});

test('no order of others, nor a cancelled one, is taken for the one that staff have written', async ({ app }) => {
  await app.open({ as: 'manager', storage: true });
  await sellTins(app);
  for (const operation of ['supplier.submit.order', 'order.order.listbybuyers']) await app.loseReply(operation);
  await app.button('保存').click();
  await expect(app.text(/^暂未收到/)).toBeVisible();
  // A colleague takes it for a mistake.
  const colleague = await app.beside('officeManager');
  await colleague.show('SupplierOrderList');
  await colleague.button('取消订单').first().click();
  await colleague.text('错误或重复下单').click();
  await colleague.button('确定').click();
  await expect(colleague.text('已作废', true).first()).toBeVisible();

  const store = await app.beside('store');
  const goods = '<Goods><GoodsId>10581</GoodsId><AuxRate>24</AuxRate><AuxUnit>箱</AuxUnit><AuxQty>1</AuxQty></Goods>';
  await store.show('OrderConfirm', { productinfo: Buffer.from(goods).toString('base64') });
  await store.text('自提').click();
  await store.button(/^自提点/).click();
  await store.text('良渚总仓自提点').click();
  await expect(store.text('¥117.02')).toBeVisible();
  await store.button('提交订单').click();
  await expect.poll(store.visited).toBe('Cashier');

  // Nor is that of a colleague.
  await sellTins(colleague);
  await colleague.button('保存').click();
  await expect(colleague.text('保存成功！')).toBeVisible();

  await app.button('保存').click();
  await expect(app.text('保存成功！')).toBeVisible();
  expect(await app.calls('supplier.submit.order')).toHaveLength(3);
});

test('an order entered again after a lost reply is the same one', async ({ app }) => {
  await app.open({ as: 'manager', storage: true, scenario: 'threePriceDigits' });
  // The site rounds each line to the cent, and comes to 117.02.
  await sellTins(app, '¥117.03', '110.404');
  for (const operation of ['supplier.submit.order', 'order.order.listbybuyers']) await app.loseReply(operation);
  await app.button('保存').click();
  await expect(app.text(/^暂未收到/)).toBeVisible();
  await app.button('返回').click();
  await app.button('放弃').click();
  await sellTins(app, '¥117.03', '110.404');
  await app.button('保存').click();
  await expect(app.text('保存成功！')).toBeVisible();
  expect(await app.calls('supplier.submit.order')).toHaveLength(1);
});

test('an address that is still being corrected reaches the order that staff write', async ({ app, page }) => {
  await app.open({ as: 'manager', storage: true });
  await app.show('SupplierSalesOrder', { storeId: 101, storeName: '林溪便利店' });
  const mobile = page.getByLabel('联系电话');
  await expect(mobile).toHaveValue('13800002046');
  await app.button(/^收货人/).click();
  await app.button('编辑王女士的地址').click();
  await page.getByLabel('电话').fill('13900001111');
  await app.fault({ operation: 'store.address.modify', kind: 'delay' });
  await app.button('保存').click();
  await expect.poll(() => app.calls('store.address.modify')).toHaveLength(1);
  await app.button('返回').click();
  await expect(app.button('+新增地址')).toBeVisible();
  await app.button('返回').click();
  await expect(mobile).toHaveValue('13800002046');
  await app.release();
  await expect(mobile).toHaveValue('13900001111');
});

test('an order of many odd amounts is taken as its form adds them up', async ({ app, page }) => {
  await page.setViewportSize({ width: 390, height: 1600 });
  await app.open({ as: 'manager', storage: true });
  for (const operation of ['getpaytypebystoreid', 'isinvice']) await app.loseReply(operation);
  await app.show('SupplierSalesOrder', { storeId: 101, storeName: '林溪便利店' });
  await expect(app.button('重新加载')).toHaveCount(2);
  await app.button('重新加载').first().click();
  await expect(app.text('授信支付')).toBeVisible();
  await app.button('＋添加商品').click();
  await app.button('＋添加商品').click();
  for (const name of [/^豆豉鲮鱼罐头/, /^橘子罐头/, /^砂糖橘/, /^精品西瓜/]) await app.text(name).click();
  await app.button('保存').click();
  const prices = page.getByLabel('单价');
  await expect(prices).toHaveCount(4);
  for (const price of await prices.all()) await price.fill('3.335');
  await app.button('确定').click();
  await expect(app.text('¥13.36').first()).toBeVisible();
  // It goes without its tax only if the user says so.
  await app.fault({ operation: 'supplier.submit.order', kind: 'refuse', times: 1 });
  await app.button('保存').click();
  await app.button('继续保存').click();
  await expect.poll(() => app.calls('supplier.submit.order')).toHaveLength(1);
  await app.button('保存').click();
  await app.button('重新加载').last().click();
  await expect(app.text('¥14.16')).toBeVisible();
  await app.button('保存').click();
  await expect(app.text('保存成功！')).toBeVisible();
});
