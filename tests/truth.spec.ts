import type { Locator, Page } from '@playwright/test';
import { type App, expect, test } from './app';
import { before } from './visit';

const plus = (on: Page | Locator) => on.getByRole('button', { name: '增加数量' });
const counts = (on: Page | Locator) => on.getByRole('spinbutton', { name: '数量' });
const back = (page: Page) => page.getByRole('button', { name: '返回' }).click();

/** What lies in the store's cart, as another device of his sees it: of each goods how many in which unit. */
async function cartOf(app: App) {
  const { page } = await app.beside('store');
  await page.getByRole('tab', { name: '购物车' }).click();
  await expect(counts(page).first()).toBeVisible();
  const values = await counts(page).evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value));
  await page.context().close();
  return values;
}

async function joinCart(page: Page, on: Page | Locator = page) {
  await on.getByRole('button', { name: '加入购物车', exact: true }).click();
  await expect(page.getByText('恭喜您，加入购物车成功')).toBeVisible();
}

/** The product's page shows the five that are still on their way to the cart, and one more there makes six. */
async function expectSixth(app: App, page: Page) {
  await expect(page.getByText('规格列表')).toBeVisible();
  await expect(counts(page).first()).toHaveValue('5');
  await app.release();
  await plus(page).first().click();
  await joinCart(page);
  expect(await cartOf(app)).toEqual(['6']);
}

test('a product opened at once shows what has just been counted in a list, and adds to it', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '啤酒' });
  await app.fault({ operation: 'order.speed.join', kind: 'delay' });
  for (let time = 0; time < 5; time += 1) await plus(page).first().click();
  await page.getByRole('button', { name: '冰川纯生啤酒' }).click();
  await expectSixth(app, page);
});

test('a product opened from the cart shows what has just been changed there', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductDetail', { productId: 1036 });
  await expect(page.getByText('规格列表')).toBeVisible();
  await plus(page).first().click();
  await joinCart(page);
  await page.getByRole('button', { name: /^购物车/ }).click();
  await expect(counts(page)).toHaveValue('1');
  await app.fault({ operation: 'order.cart.change', kind: 'delay' });
  await plus(page).first().click();
  await expect.poll(() => app.calls('order.cart.change')).toHaveLength(1);
  for (let time = 0; time < 3; time += 1) await plus(page).first().click();
  await page.getByText('冰川纯生啤酒').first().click();
  await expectSixth(app, page);
});

test('the panel of a bar code knows what has just been counted in a list', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await page.getByRole('tab', { name: '快速下单' }).click();
  await page.getByRole('tab', { name: '收藏' }).click();
  await expect(page.getByRole('button', { name: '冰川纯生啤酒' })).toBeVisible();
  await app.fault({ operation: 'order.speed.join', kind: 'delay' });
  const beer = page
    .getByRole('button', { name: '冰川纯生啤酒' })
    .locator('xpath=ancestor::*[.//*[@aria-label="增加数量"]][1]');
  for (let time = 0; time < 4; time += 1) await plus(beer).first().click();
  await page.getByRole('tab', { name: '扫码' }).click();
  const code = page.getByPlaceholder('请输入或扫描条码！');
  await code.fill('6938001036001');
  await code.press('Enter');
  const panel = page.getByRole('dialog');
  await expect(counts(panel)).toHaveValue('4');
  await app.release();
  await plus(panel).click();
  await joinCart(page, panel);
  expect(await cartOf(app)).toEqual(['5']);
});

test('a page that one comes back to keeps nothing from before', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductDetail', { productId: 1001 });
  await expect(page.getByText('规格列表')).toBeVisible();
  await app.show('ProductList', { keyword: '乌龙茶' });
  const list = page.getByRole('button', { name: '无糖乌龙茶' });
  await expect(list).toBeVisible();
  await plus(page).last().click();
  const panel = page.getByRole('dialog');
  for (let time = 0; time < 4; time += 1) await plus(panel).first().click();
  await joinCart(page, panel);
  await expect(panel).toBeHidden();
  await back(page);
  await expect(counts(page).first()).toHaveValue('4');
  await plus(page).nth(1).click();
  await joinCart(page);
  expect((await cartOf(app)).sort()).toEqual(['1', '4']);
});

test('what another device has put into the cart stays there', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductDetail', { productId: 1001 });
  await expect(page.getByText('规格列表')).toBeVisible();
  const other = await app.beside('store');
  await other.show('ProductDetail', { productId: 1001 });
  await expect(other.text('规格列表')).toBeVisible();
  for (let time = 0; time < 4; time += 1) await plus(other.page).first().click();
  await joinCart(other.page);
  // A page is told of all variants: of those that nobody has counted here it says what lies in the cart by now.
  await plus(page).nth(1).click();
  await joinCart(page);
  // Nothing has been counted here when it is pressed again.
  await plus(other.page).nth(2).click();
  await joinCart(other.page);
  await joinCart(page);
  await page.getByRole('button', { name: /^购物车/ }).click();
  await expect(counts(page)).toHaveCount(3);
  await expect(counts(page).first()).toHaveValue('4');

  await other.page.getByRole('button', { name: /^购物车/ }).click();
  await expect(counts(other.page).first()).toHaveValue('4');
  await plus(other.page).first().click();
  await expect.poll(() => app.calls('order.cart.change')).toHaveLength(1);
  await page.getByRole('tab', { name: '首页' }).click();
  // So long a cart is taken for what it was.
  await page.waitForTimeout(5000);
  await page.getByRole('tab', { name: '购物车' }).click();
  await expect(counts(page).first()).toHaveValue('5');
});

test('a variant taken out without a reply is taken out by the next press', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductDetail', { productId: 1001 });
  await expect(page.getByText('规格列表')).toBeVisible();
  for (const variant of [0, 1]) await plus(page).nth(variant).click();
  await joinCart(page);
  await page.getByRole('button', { name: '减少数量' }).first().click();
  // Neither the press nor the look at the cart comes through.
  await page.route('**/*', (route) =>
    /speed\.join|cart\.newlist/i.test(route.request().postData() ?? '') ? route.abort() : route.fallback(),
  );
  await page.getByRole('button', { name: '加入购物车', exact: true }).click();
  await expect(page.getByText(/^暂未收到处理结果/)).toBeVisible();
  await page.unroute('**/*');
  await app.show('ProductList', { keyword: '啤酒' });
  await plus(page).first().click();
  await expect.poll(() => app.calls('order.speed.join')).toHaveLength(2);
  await back(page);
  await joinCart(page);
  expect(await cartOf(app)).toEqual(['1', '1']);
});

test('what is counted before its special price is known costs what is shown', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.fault({ operation: 'market.product.extends', kind: 'delay' });
  await app.show('ProductList', { keyword: '港式奶茶' });
  await plus(page).first().click();
  await app.release();
  await expect(page.getByText('¥52.50').first()).toBeVisible();
  const told = async () => (await app.calls('order.speed.join')).map(({ fields }) => fields.Product);
  await expect.poll(told).toHaveLength(1);
  expect((await told())[0]).toContain('<DiscountType>2</DiscountType>');

  await app.fault({ operation: 'market.panicbuy.detail', kind: 'delay', ms: 1500 });
  await app.show('ProductDetail', { productId: 1034, discountType: 3, discountId: 3 });
  await expect(page.getByText('规格列表')).toBeVisible();
  await plus(page).first().click();
  await joinCart(page);
  expect((await told())[1]).toContain('<DiscountType>2</DiscountType>');

  await app.loseReply('market.product.extends');
  await app.show('ProductList', { keyword: '奶茶' });
  await expect(app.text('¥52.50')).toBeVisible();
});

test('what staff collect for a customer stays counted, whatever they look at meanwhile', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierRetailMain', { buyerId: 101, buyerName: '林溪便利店' });
  await page.getByRole('button', { name: '商品', exact: true }).click();
  const more = page.getByRole('button', { name: '增加' });
  const panel = page.getByRole('dialog');
  const join = async (variant: number, times: number) => {
    // While one panel closes, its goods open no other.
    await expect(async () => {
      if (!(await panel.isVisible())) await more.first().click();
      await expect(panel).toBeVisible({ timeout: 500 });
    }).toPass();
    for (let time = 0; time < times; time += 1) await plus(panel).nth(variant).click();
    await panel.getByRole('button', { name: /^加入/ }).click();
    await expect(panel).toBeHidden();
  };
  await join(0, 2);
  await expect(page.getByText('1种商品，总数2')).toBeVisible();
  await join(1, 1);
  await expect(page.getByText('2种商品，总数3')).toBeVisible();

  await more.nth(1).click();
  await more.nth(1).click();
  await expect(page.getByText('3种商品，总数5')).toBeVisible();
  await page.getByText('粮油', { exact: true }).click();
  await expect(page.getByText('柠檬红茶')).toBeHidden();
  await page.getByText('全部商品', { exact: true }).click();
  await expect(page.getByText('柠檬红茶')).toBeVisible();
  await more.nth(1).click();
  await expect(page.getByText('3种商品，总数6')).toBeVisible();

  // Each list goes on from what was counted in the other.
  await page.getByRole('tab', { name: '常购' }).click();
  await more.first().click();
  await expect(page.getByText('4种商品，总数7')).toBeVisible();
  await page.getByRole('tab', { name: '目录' }).click();
  await page.getByText('母婴', { exact: true }).click();
  const held = counts(page).first();
  await expect(held).toHaveValue('1');
  await plus(page).and(held.locator('xpath=../..').getByRole('button')).click();
  await expect(page.getByText('4种商品，总数8')).toBeVisible();
  await page.getByRole('tab', { name: '常购' }).click();
  await expect(held).toHaveValue('2');

  // The next customer begins with nothing.
  await back(page);
  await page.getByRole('button', { name: '放弃' }).click();
  await back(page);
  await app.show('SupplierRetailMain', { buyerId: 104, buyerName: '小满生活馆' });
  await page.getByRole('button', { name: '商品', exact: true }).click();
  await more.nth(1).click();
  await expect(page.getByText('1种商品，总数1')).toBeVisible();
});

test('a favourite opens at the special price that stands on its row', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductDetail', { productId: 1003 });
  await app.button('收藏').click();
  await expect(page.getByText('收藏成功！')).toBeVisible();
  await app.show('FastOrder', { tabIndex: 1 });
  await page.getByRole('tab', { name: '收藏' }).click();
  await expect(page.getByText('¥52.50').first()).toBeVisible();
  await page.getByRole('button', { name: '港式奶茶' }).first().click();
  await expect(page.getByText('规格列表')).toBeVisible();
  await plus(page).first().click();
  await joinCart(page);
  expect((await app.calls('order.speed.join'))[0].fields.Product).toContain('<DiscountType>2</DiscountType>');
});

const order = async (app: App) => {
  await expect.poll(() => app.calls('order.trade.submits')).toHaveLength(1);
  return (await app.calls('order.trade.submits'))[0].fields.order;
};

test('staff who serve one customer after the other send each order to its own', async ({ app, page, context }) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: 30.3, longitude: 120.34 });
  await app.open({ as: 'manager', scenario: 'oneVariant' });
  for (const [buyerId, buyerName] of [
    [101, '林溪便利店'],
    [104, '小满生活馆'],
  ]) {
    // An address that could not be read is asked for again: it is not where the staff are.
    await app.fault({ operation: 'store.address.getdefaultaddress', kind: 'refuse', times: 1 });
    await app.show('SupplierRetailMain', { buyerId, buyerName });
    await page.getByRole('button', { name: '商品', exact: true }).click();
    await expect(page.getByRole('button', { name: '增加' }).first()).toBeVisible();
    if (buyerId === 104) break;
    await back(page);
    await back(page);
  }
  await page.getByRole('button', { name: '增加' }).nth(1).click();
  await page.getByRole('button', { name: /^加入/ }).click();
  await page.getByRole('button', { name: /^结算/ }).click();
  await expect(page.getByText('江南大道3688号')).toBeVisible();
  await page.getByRole('button', { name: '提交订单' }).click();
  const sent = await order(app);
  expect(sent).toContain('江南大道3688号');
  expect(sent).toContain('<AreaId>330108</AreaId>');
  const areas = (await app.calls('mall.product.page')).map(({ fields }) => fields.AreaId);
  expect(areas.at(-1)).toBe('330108');
});

test('an order goes to the address as it stands now, or to the default one when it is gone', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'oneVariant' });
  await app.show('ProductList');
  await page.getByRole('button', { name: /^配送至/ }).click();
  await page.getByText('天目山路180号分店').click();
  await expect(page.getByRole('button', { name: '配送至西湖区' })).toBeVisible();
  const edit = async (name: string, deed: () => Promise<void>) => {
    await app.show('AddressList');
    await page.getByRole('button', { name: new RegExp(`^${name}`) }).click();
    await deed();
  };
  const settle = async () => {
    await app.show('Cart');
    const button = page.getByRole('button', { name: /^结算/ });
    // A cart that loads is not settled yet.
    await expect(async () => {
      if (await button.isVisible()) await button.click({ timeout: 500 });
      await expect(page.getByText('实付款：')).toBeVisible({ timeout: 1000 });
    }).toPass();
  };
  await edit('王小林', async () => {
    await page.getByLabel('详细地址').fill('新搬的地方9号');
    await page.getByRole('button', { name: '保存' }).click();
    await expect(page.getByText('修改收货地址成功')).toBeVisible();
  });
  await settle();
  await expect(page.getByText('新搬的地方9号')).toBeVisible();
  await back(page);
  await edit('王小林', async () => {
    await page.getByRole('button', { name: /删除/ }).click();
    await page.getByRole('button', { name: '确定' }).click();
    await expect(page.getByText('删除收货地址成功')).toBeVisible();
  });
  await settle();
  await expect(page.getByText('五常大道168号')).toBeVisible();
  await page.getByRole('button', { name: '提交订单' }).click();
  const sent = await order(app);
  expect(sent).toContain('五常大道168号');
  expect(sent).toContain('<AreaId>330110</AreaId>');
});

async function changeOrder(app: App, page: Page) {
  await app.show('SupplierOrderList', { orderStatus: 5 });
  await app.text(/^订单编号：\d+9056$/).click();
  await app.button('更多').click();
  await app.text('修改订单').click();
  await expect(page.getByLabel('运费：')).toBeVisible();
}
async function saveOrder(app: App) {
  await app.button('确定修改').click();
  await app.button('确定').click();
  await expect(app.text('恭喜您，修改成功')).toBeVisible();
}

test('an order that staff change costs the freight that was typed last', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await changeOrder(app, page);
  await app.fault({ operation: 'order.freight.reload', kind: 'delay' });
  await app.text('整单减价').click();
  await page.getByLabel('立减金额').fill('39');
  await page.getByLabel('运费：').fill('25');
  await app.release();
  await saveOrder(app);
  await expect(app.text('¥825.00').first()).toBeVisible();
});

test('who only looks at the goods and the addresses of an order leaves its freight and where it goes', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await changeOrder(app, page);
  await page.getByLabel('运费：').fill('25');
  await app.button(/^查看商品清单/).click();
  await expect(app.text(/^总额：/)).toBeVisible();
  await back(page);
  await app.button(/^编辑.*的地址$/).click();
  await expect(app.text('默认', true)).toBeVisible();
  await back(page);
  await saveOrder(app);
  await expect(app.text('¥864.00').first()).toBeVisible();
  const [{ fields }] = await app.calls('order.trade.adjustorder');
  expect(fields.AdjustOrder).toContain('<ConsigneeId>0</ConsigneeId>');
});

test('whom an order goes to is put right in the address book, and its freight stays', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await changeOrder(app, page);
  await page.getByLabel('运费：').fill('25');
  await app.button('编辑王女士的地址').click();
  await app.button('编辑王小林的地址').click();
  await page.getByLabel('姓名').fill('王大林');
  await app.button('保存').click();
  // The order's own address stands there twice: one of them can go.
  await app.button('+新增地址').click();
  await page.getByLabel('粘贴地址').fill('王女士，13800002046，浙江省杭州市余杭区五常大道168号1幢底商');
  await app.button('智能识别').click();
  await expect(page.getByLabel('姓名')).toHaveValue('王女士');
  await app.button('保存').click();
  await expect(app.button('编辑王女士的地址')).toHaveCount(2);
  await app.button('编辑王女士的地址').last().click();
  await app.text('删除此收货地址').click();
  await app.button('确定').click();
  await expect(app.button('编辑王女士的地址')).toHaveCount(1);
  await app.button('编辑王女士的地址').click();
  await page.getByLabel('姓名').fill('王小姐');
  // The list is read again before the answer comes.
  let answer = () => {};
  const isAnswered = new Promise<void>((resolve) => {
    answer = resolve;
  });
  await page.route(/route\.axd/i, async (route) => {
    if (!/address\.modify/i.test(route.request().postData() ?? '')) return route.fallback();
    const response = await route.fetch();
    await isAnswered;
    await route.fulfill({ response });
  });
  await app.button('保存').click();
  await back(page);
  await expect(app.button('编辑王女士的地址')).toBeVisible();
  await expect.poll(() => app.calls('store.address.modify')).toHaveLength(2);
  await app.button('搜索').click();
  await expect(app.text('王小姐')).toBeVisible();
  answer();
  await expect(app.text('修改收货地址成功')).toBeVisible();
  await back(page);
  await saveOrder(app);
  await expect(app.text('¥864.00').first()).toBeVisible();
  await expect(app.text('王小姐')).toBeVisible();
});

test('who only looks at the address book leaves the address of a saved order, and of one that staff write', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  await app.show('OrderDetail', { oddNumber: `${before(2)}9059` });
  await app.button('编辑王女士的地址').click();
  await expect(app.text('默认', true)).toBeVisible();
  await back(page);
  await app.button('提交订单').click();
  await app.button('确定').click();
  const sent = async () => (await app.calls('order.trade.submitorder')).map(({ fields }) => fields.AddressId);
  await expect.poll(sent).toEqual(['0']);

  const staff = await app.beside('manager');
  await app.fault({ operation: 'store.address.getdefaultaddress', kind: 'refuse', times: 1 });
  await staff.show('SupplierSalesOrder', { storeId: 101, storeName: '林溪便利店' });
  const phone = staff.page.getByPlaceholder('请输入联系电话');
  await phone.fill('13900000000');
  await staff.button(/^收货人/).click();
  await expect(staff.text('默认', true)).toBeVisible();
  await back(staff.page);
  await expect(phone).toHaveValue('13900000000');
  await staff.button(/^收货人/).click();
  await staff.text('王女士').click();
  await expect(phone).toHaveValue('13800002046');
  await phone.fill('13900000000');
  await staff.button(/^收货人/).click();
  await expect(staff.text('默认', true)).toBeVisible();
  await back(staff.page);
  await expect(phone).toHaveValue('13900000000');
  await staff.button(/^收货人/).click();
  await staff.button('编辑王女士的地址').click();
  await staff.page.getByLabel('电话').fill('13911112222');
  await staff.button('保存').click();
  await expect(staff.text('13911112222')).toBeVisible();
  await back(staff.page);
  await expect(phone).toHaveValue('13911112222');
});

test('a store that pays no freight is asked for none, however late that is known', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  let isAsked = false;
  await page.route('**/*', async (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method')?.toLowerCase() ?? '';
    if (method.endsWith('order.freight.reload')) return route.fulfill({ json: { Success: true, Content: 13 } });
    if (!method.endsWith('store.shop.b2borderfreefreight')) return route.fallback();
    if (!isAsked) {
      isAsked = true;
      return route.abort();
    }
    await new Promise((resolve) => setTimeout(resolve, 2000));
    return route.fulfill({ json: { Success: true, Content: 1 } });
  });
  await changeOrder(app, page);
  await app.text('整单减价').click();
  await page.getByLabel('立减金额').fill('39');
  await app.button('确定修改').click();
  await expect(app.text('您确定要修改此订单信息吗？')).toBeVisible();
  await expect(page.getByLabel('运费：')).toHaveValue(/^0?$/);
});

for (const [when, ms, area] of [
  ['late', 2000, 330106],
  ['not', undefined, 0],
] as const) {
  test(`an order that is sent elsewhere names no area of its former address: the new one is ${when} told`, async ({
    app,
    page,
  }) => {
    await app.open({ as: 'manager', scenario: 'oneVariant' });
    await changeOrder(app, page);
    await app.button(/^支付方式/).click();
    await page.getByRole('option', { name: '转账汇款' }).click();
    await app.fault({ operation: 'core.regiondetail.get', kind: 'delay', ms });
    await page
      .getByRole('button', { name: /编辑|修改/ })
      .first()
      .click();
    await page.getByText('天目山路180号分店').click();
    await saveOrder(app);
    const [{ fields }] = await app.calls('order.trade.adjustorder');
    expect(fields.AdjustOrder).toContain(`<AreaId>${area}</AreaId><PayTypeId>4</PayTypeId>`);
  });
}

test('an order passes with the freight of the delivery that was chosen last, and with what is to be collected', async ({
  app,
  page,
}) => {
  const examine = async () => {
    await page.getByRole('button', { name: '审核订单' }).nth(1).click();
    await page.getByText('出库仓库').click();
    await page.getByText('良品仓').last().click();
    await page.getByRole('textbox', { name: '审核意见' }).fill('核对无误');
    await expect(app.button('通过')).toBeEnabled();
  };
  const openList = async (on: App) => {
    await on.show('SupplierOrderList', { orderStatus: 1 });
    await on.page.getByRole('tab', { name: '待审核' }).click();
  };
  await app.open({ as: 'manager', storage: true });
  await openList(app);
  await examine();
  const colleague = await app.beside('manager', { storage: true });
  await openList(colleague);
  await colleague.button('代收/核销').nth(1).click();
  await colleague.page.getByLabel('代收金额').fill('100.5');
  await colleague.button('确定').click();
  await expect(colleague.text('代收核销成功！')).toBeVisible();
  await app.button('通过').click();
  await app.button('确定').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  await examine();
  await app.fault({ operation: 'supplier.getpredictfreightbyorderid', kind: 'delay', ms: 1500 });
  await page.getByRole('radio', { name: '经济配送' }).click();
  await app.button('通过').click();
  await app.button('确定').click();
  await expect.poll(() => app.calls('order.seller.adjust')).toHaveLength(1);
  const [{ fields }] = await app.calls('order.seller.adjust');
  expect(fields).toMatchObject({ PreName: '经济配送', Predict: '30.53', CollectionMoney: '100.5' });
});

test('an order that its customer fetches passes as one that is fetched', async ({ app }) => {
  await app.open({ as: 'store', storage: true });
  const goods = '<Goods><GoodsId>10581</GoodsId><AuxRate>24</AuxRate><AuxUnit>箱</AuxUnit><AuxQty>1</AuxQty></Goods>';
  await app.show('OrderConfirm', { productinfo: Buffer.from(goods).toString('base64') });
  await app.text('自提').click();
  await app.button(/^自提点/).click();
  await app.text('良渚总仓自提点').click();
  await app.button(/^支付方式/).click();
  await app.text('线下付款').click();
  await app.button('提交订单').click();
  await expect(app.text(/提交成功！$/)).toBeVisible();

  const staff = await app.beside('manager', { storage: true });
  await staff.show('SupplierOrderList', { orderStatus: 1 });
  await staff.button('审核订单').first().click();
  await staff.page.getByLabel('审核意见').fill('同意');
  await staff.button('通过').click();
  await staff.button('确定').click();
  await expect.poll(() => app.calls('order.seller.adjust')).toHaveLength(1);
  const [{ fields }] = await app.calls('order.seller.adjust');
  expect(fields).toMatchObject({ MoveMode: 'ZT' });
});

/** Lets the app believe that so much time has passed. */
const pass = (page: Page, ms: number) =>
  page.evaluate((gone) => {
    const { now } = Date;
    Date.now = () => now() + gone;
  }, ms);
const lastJoined = async (app: App) => {
  const { Product } = (await app.calls('order.speed.join')).at(-1)?.fields ?? {};
  return ['GoodsId', 'AuxQty', 'AuxUnit', 'DiscountType'].map((name) => Product?.split(`<${name}>`)[1].split('<')[0]);
};

test('another unit that is chosen on a page is what the cart holds then', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductDetail', { productId: 1029 });
  const variants = app.text('规格列表').locator('..');
  for (let time = 0; time < 3; time += 1) await plus(variants).first().click();
  await joinCart(page);
  expect(await lastJoined(app)).toEqual(['10291', '3', '箱', '0']);
  await back(page);
  await app.show('ProductDetail', { productId: 1029 });
  await expect(counts(variants).first()).toHaveValue('3');
  await page.getByRole('radio', { name: '罐', exact: true }).first().click();
  await joinCart(page);
  expect(await lastJoined(app)).toEqual(['10291', '3', '罐', '0']);
});

test('what is counted before the activities are known stays when the list is sorted', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.fault({ operation: 'market.product.extends', kind: 'delay' });
  await app.show('ProductList', { keyword: '港式奶茶' });
  for (let time = 0; time < 3; time += 1) await plus(page).first().click();
  await app.text('销量').click();
  const asked = async () =>
    (await app.calls('market.product.extends')).filter((one) => one.fields.productIds === '1003');
  await expect.poll(asked).toHaveLength(2);
  await expect(counts(page).first()).toHaveValue('3');
  await plus(page).first().click();
  await app.release();
  await expect.poll(() => lastJoined(app)).toEqual(['10031', '4', '箱', '2']);
  await expect(counts(page).first()).toHaveValue('4');
});

test('a count goes into the cart although nobody hears of the activities', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.fault({ operation: 'market.product.extends', kind: 'delay' });
  await app.show('ProductList', { keyword: '港式奶茶' });
  await plus(page).first().click();
  await expect.poll(() => app.calls('order.speed.join'), { timeout: 10_000 }).toHaveLength(1);
  expect(await cartOf(app)).toEqual(['1']);
  // At its special price there is none yet.
  await app.release();
  await app.show('ProductDetail', { productId: 1003 });
  await expect(app.text('¥52.50').first()).toBeVisible();
  await plus(app.text('规格列表').locator('..')).first().click();
  await joinCart(page);
  expect(await cartOf(app)).toEqual(['1', '1']);
});

test('what staff count for one customer never reaches the next', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.fault({ operation: 'market.product.extends', kind: 'delay' });
  const more = page.getByRole('button', { name: '增加' });
  await app.show('SupplierRetailProductList', { buyerId: 101 });
  await more.nth(1).click();
  await expect(app.text('1种商品，总数1')).toBeVisible();
  await back(page);
  await app.button('放弃').click();
  await app.show('SupplierRetailProductList', { buyerId: 104 });
  await expect(more.first()).toBeVisible();
  await app.release();
  await more.nth(2).click();
  await expect(app.text('1种商品，总数1')).toBeVisible();
});

test('the cart is settled while it looks whether another device has changed it', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.getByRole('tab', { name: '购物车' }).click();
  const settle = page.getByRole('button', { name: /^结算/ });
  await expect(settle).toBeEnabled();
  await app.text('冰川纯生啤酒').first().click();
  await expect(app.text('规格列表')).toBeVisible();
  await pass(page, 10_000);
  const read = async () => (await app.calls('order.cart.newlist')).length;
  const before = await read();
  await app.fault({ operation: 'order.cart.newlist', kind: 'delay' });
  await back(page);
  await expect.poll(read).toBeGreaterThan(before);
  await settle.click();
  await expect(app.text('实付款：')).toBeVisible();
});

test('a cart that has stood open is ordered with what its promotions give', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.getByRole('tab', { name: '购物车' }).click();
  await expect(app.text('总额:776.40 已减10.00元')).toBeVisible();
  await pass(page, 60_000);
  await app.fault({ operation: 'order.cart.promotions', kind: 'delay', ms: 1000, times: 1 });
  await page.getByRole('button', { name: /^结算/ }).click();
  await expect(app.text('优惠金额').locator('..')).toContainText('¥10.00');
});

test('a cart that has become dearer while it stood open is not ordered unsaid', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.getByRole('tab', { name: '购物车' }).click();
  await expect(app.text('总额:776.40 已减10.00元')).toBeVisible();
  const manager = await app.beside('manager');
  await manager.show('SupplierProductDetail', { productId: 1023 });
  const shelf = manager.page.getByRole('switch', { name: '上架销售' });
  await shelf.click();
  await manager.button('编辑').click();
  await manager.page.getByPlaceholder('单价').first().fill('31.90');
  await shelf.click();
  await manager.button('保存').click();
  await expect(manager.text('保存成功')).toBeVisible();

  await pass(page, 60_000);
  const settle = page.getByRole('button', { name: /^结算/ });
  await settle.click();
  await expect(app.text('商品金额已更新，请核对')).toBeVisible();
  await expect(app.text('总额:794.40 已减10.00元')).toBeVisible();
  await settle.click();
  await expect(app.text('货品总金额').locator('..')).toContainText('¥794.40');
});

test('a package is not sold without what has been taken off the shelf', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'packedCart' });
  await page.getByRole('tab', { name: '购物车' }).click();
  const settle = page.getByRole('button', { name: /^结算/ });
  await expect(settle).toHaveText('结算(18)');
  const manager = await app.beside('manager');
  await manager.show('SupplierProductDetail', { productId: 1031 });
  const shelf = manager.page.getByRole('switch', { name: '上架销售' });
  await shelf.click();
  await expect(shelf).not.toBeChecked();

  await pass(page, 60_000);
  await settle.click();
  await expect(app.text('已下架')).toBeVisible();
  await expect(settle).toHaveText('结算(10)');
});

test('goods whose promotions are not known are not ordered without them unasked', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const asked = () => app.calls('order.cart.promotions');
  await app.fault({ operation: 'order.cart.promotions', kind: 'garble', times: 1 });
  await page.getByRole('tab', { name: '购物车' }).click();
  await expect.poll(asked).toHaveLength(1);
  await app.fault({ operation: 'order.cart.promotions', kind: 'delay' });
  const settle = page.getByRole('button', { name: /^结算/ });
  await settle.click();
  await expect(app.text('订单可能没有促销优惠，是否继续结算？')).toBeVisible();
  await app.button('取消').click();
  await app.release();
  await settle.click();
  await expect(app.text('优惠金额').locator('..')).toContainText('¥10.00');
});

test('nobody is asked about promotions where nothing is ordered anyway', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const other = await app.beside('subAccount');
  await other.show('ProductList', { keyword: '柠檬红茶' });
  await page.getByRole('tab', { name: '购物车' }).click();
  await expect(app.text('总额:776.40 已减10.00元')).toBeVisible();
  await plus(other.page).click();
  await expect.poll(() => app.calls('order.speed.join')).toHaveLength(1);
  await pass(page, 60_000);
  await app.fault({ operation: 'order.cart.promotions', kind: 'delay' });
  const settle = page.getByRole('button', { name: /^结算/ });
  await settle.click();
  await expect(app.text('购物车已在别处修改，请核对')).toBeVisible();
  await settle.click();
  await page.getByRole('tab', { name: '首页' }).click();
  const asked = expect(app.text('促销信息获取失败')).toBeVisible({ timeout: 5000 });
  await expect(asked).rejects.toThrow();
});

test('the goods that are ticked on the screen are ordered, whatever the server holds', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.getByRole('tab', { name: '购物车' }).click();
  await app.fault({ operation: 'order.cart.updischecked', kind: 'refuse', times: 1 });
  await page.getByRole('checkbox', { name: '选择冰川纯生啤酒' }).click();
  const settle = page.getByRole('button', { name: /^结算/ });
  await expect(settle).toHaveText('结算(16)');
  await pass(page, 60_000);
  await settle.click();
  await expect(app.text('数量:16')).toBeVisible();
  await back(page);
  await expect(settle).toHaveText('结算(16)');

  // Who puts in more of it wants to buy it.
  await app.fault({ operation: 'order.cart.updischecked', kind: 'refuse', times: 1 });
  await page.getByRole('checkbox', { name: '选择无糖乌龙茶' }).click();
  await expect(settle).toHaveText('结算(6)');
  await app.show('ProductDetail', { productId: 1001 });
  await expect(app.text('规格列表')).toBeVisible();
  await plus(page).first().click();
  await joinCart(page);
  await back(page);
  await expect(settle).toHaveText('结算(17)');
});

test('a list that is seen again shows what another device has put into the cart', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '冰川纯生啤酒' });
  await page.getByRole('button', { name: '冰川纯生啤酒' }).click();
  await expect(app.text('规格列表')).toBeVisible();
  const other = await app.beside('store');
  await other.show('ProductDetail', { productId: 1036 });
  await expect(other.text('规格列表')).toBeVisible();
  for (let time = 0; time < 4; time += 1) await plus(other.page).first().click();
  await joinCart(other.page);
  await pass(page, 60_000);
  await back(page);
  await expect(counts(page).first()).toHaveValue('4');
  await plus(page).first().click();
  await expect.poll(() => app.calls('order.speed.join')).toHaveLength(2);
  expect(await cartOf(app)).toEqual(['5']);
});

test('what another device has changed since is shown before anything counts on', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  const other = await app.beside('subAccount');
  const changed = app.text('购物车已在别处修改，请核对');
  /** On the other device one more is counted, while this page stands open for a minute. */
  const standOpen = async () => {
    const sent = (await app.calls('order.speed.join')).length;
    await plus(other.page).first().click();
    await expect.poll(() => app.calls('order.speed.join')).toHaveLength(sent + 1);
    await pass(page, 60_000);
  };
  for (const one of [app, other]) {
    await one.show('ProductList', { keyword: '冰川纯生啤酒' });
    await expect(plus(one.page)).toBeVisible();
  }
  await standOpen();
  await plus(page).click();
  await expect(changed).toBeVisible();
  await expect(counts(page)).toHaveValue('1');

  await app.button(/冰川纯生啤酒/).click();
  const variants = app.text('规格列表').locator('..');
  await expect(counts(variants)).toHaveValue('1');
  await standOpen();
  for (let time = 0; time < 3; time += 1) await plus(variants).click();
  await app.button('加入购物车').click();
  await expect(changed).toBeVisible();
  await expect(counts(variants)).toHaveValue('2');

  await app.button(/^购物车/).click();
  await expect(counts(page)).toHaveValue('2');
  await standOpen();
  await plus(page).click();
  await expect(changed).toBeVisible();
  await expect(counts(page)).toHaveValue('3');
  await standOpen();
  await app.button(/^结算/).click();
  await expect(changed).toBeVisible();
  await expect(counts(page)).toHaveValue('4');
  await app.button(/^结算/).click();
  await expect(app.text('实付款：')).toBeVisible();
});

test('a press in a cart that has stood open shows all that has changed, and nothing pressed or typed is lost', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  const other = await app.beside('subAccount');
  for (const one of [app, other]) {
    await one.page.getByRole('tab', { name: '购物车' }).click();
    await expect(counts(one.page)).toHaveCount(3);
  }
  for (const at of [1, 2]) await plus(other.page).nth(at).click();
  await other.page.getByRole('checkbox', { name: '选择黄油曲奇' }).click();
  await expect.poll(() => app.calls('order.cart.change')).toHaveLength(2);
  await expect.poll(() => app.calls('order.cart.updischecked')).toHaveLength(1);
  await pass(page, 60_000);

  // While the cart is read on the first press, another one follows, and a number is typed.
  const read = async () => (await app.calls('order.cart.newlist')).length;
  const before = await read();
  await app.fault({ operation: 'order.cart.newlist', kind: 'delay' });
  await plus(page).first().click();
  await expect.poll(read).toBe(before + 1);
  await plus(page).nth(2).click();
  await counts(page).nth(1).click();
  await page.keyboard.type('25');
  await app.release();
  const values = () => counts(page).evaluateAll((all) => all.map((one) => (one as HTMLInputElement).value));
  await expect(app.text('购物车已在别处修改，请核对')).toBeVisible();
  expect(await values()).toEqual(['11', '25', '7']);
  await expect(page.getByRole('checkbox', { name: '选择黄油曲奇' })).not.toBeChecked();
  await page.keyboard.press('Enter');
  await plus(page).nth(2).click();
  const sent = async () => (await app.calls('order.cart.change')).slice(2).map(({ fields }) => fields.AuxQty);
  await expect.poll(async () => (await sent()).sort()).toEqual(['11', '25', '8']);
});

/** Opens the cart on two phones of a store, and gives the second. */
async function openCarts(app: App): Promise<App> {
  await app.open({ as: 'store' });
  const other = await app.beside('store');
  for (const { page: on } of [other, app]) {
    await on.getByRole('tab', { name: '购物车' }).click();
    await expect(plus(on).first()).toBeVisible();
  }
  return other;
}

test('one more in the cart puts nothing back that another phone has just ordered', async ({ app, page }) => {
  await page.clock.install();
  const other = await openCarts(app);
  // One of the three stays there.
  await other.page.getByRole('checkbox', { name: '选择黄油曲奇' }).click();
  await other.button(/^结算/).click();
  await other.button('提交订单').click();
  await expect(other.text(/^应付金额：/)).toBeVisible();

  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000);
  const looked = page.waitForResponse((reply) => !!reply.request().postData()?.includes('order.cart.count'));
  await plus(page).first().click();
  await (await looked).finished();
  await page.clock.runFor(1000);
  await page.clock.resume();
  await expect(app.text('购物车已在别处修改，请核对')).toBeVisible();
  await expect(counts(page)).toHaveValue('6');
  expect(await app.calls('order.cart.change')).toHaveLength(0);
});

test('an order takes nothing along that another phone has counted since it was settled', async ({ app, page }) => {
  const other = await openCarts(app);
  await app.button(/^结算/).click();
  await expect(app.text('实付款：')).toBeVisible();
  for (const _ of [6, 7]) await plus(other.page).nth(1).click();
  await expect.poll(() => app.calls('order.cart.change')).toHaveLength(1);

  await app.button('提交订单').click();
  await expect(app.text('购物车已在别处修改')).toBeVisible();
  await app.button('取消').click();
  expect(await app.calls('order.trade.submits')).toHaveLength(0);
  await back(page);
  await expect(counts(page).nth(1)).toHaveValue('7');
  await app.button(/^结算/).click();
  await app.button('提交订单').click();
  await expect.poll(app.visited).toBe('Cashier');
});

test('a cart that is slow to answer keeps no order, and asks nothing of whoever has left it', async ({ app, page }) => {
  const other = await openCarts(app);
  const submit = async () => {
    await app.button(/^结算/).click();
    await expect(app.button('提交订单')).toBeEnabled();
    if (!(await app.calls('order.cart.change')).length) await plus(other.page).nth(1).click();
    await expect.poll(() => app.calls('order.cart.change')).toHaveLength(1);
    await app.fault({ operation: 'order.cart.newlist', kind: 'delay', times: 1 });
    const asked = page.waitForRequest((request) => !!request.postData()?.includes('order.cart.newlist'));
    await app.button('提交订单').click();
    await asked;
  };
  await submit();
  await back(page);
  await expect(app.text('您已离开，订单没有提交')).toBeVisible();
  await app.release();
  await expect(counts(page).nth(1)).toHaveValue('6');
  await submit();
  await expect.poll(app.visited).toBe('Cashier');
});

test('a count without a reply puts nothing back that another phone has ordered since', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  const other = await app.beside('store');
  const order = async () => {
    await other.show('Cart');
    await expect(counts(other.page)).toHaveValue('2');
    await other.button(/^结算/).click();
    await other.button('提交订单').click();
    await expect(other.text(/^应付金额：/)).toBeVisible();
  };
  for (const [route, operation, told] of [
    ['ProductList', 'order.speed.join', '购物车已在别处修改，请核对'],
    ['Cart', 'order.cart.change', '暂未收到处理结果，请稍后再试，不会重复提交'],
  ] as const) {
    await app.show('ProductList', { keyword: '冰川纯生啤酒' });
    await plus(page).click();
    await expect.poll(() => lastJoined(app)).toEqual(['10361', '1', '箱', '0']);
    await app.show(route, { keyword: '冰川纯生啤酒' });
    await expect(counts(page)).toHaveValue('1');

    const sent = (await app.calls(operation)).length;
    await app.loseReply(operation, { meanwhile: order });
    await plus(page).click();
    await expect(app.text(told)).toBeVisible();
    expect(await app.calls(operation)).toHaveLength(sent + 1);
  }
});

test('two quick presses in a list that has stood open undo nothing of another device', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const other = await app.beside('subAccount');
  for (const one of [app, other]) {
    await one.show('ProductList', { keyword: '啤酒' });
    await expect(counts(one.page)).toHaveValue('5');
  }
  for (const _ of [6, 7]) await plus(other.page).first().click();
  await expect.poll(() => lastJoined(app)).toEqual(['10361', '7', '箱', '0']);
  await pass(page, 60_000);
  const read = async () => (await app.calls('order.cart.newlist')).length;
  const before = await read();
  await app.fault({ operation: 'order.cart.newlist', kind: 'delay' });
  await plus(page).last().click();
  await plus(page).first().click();
  await expect.poll(read).toBe(before + 2);
  await app.release();
  await expect(app.text('购物车已在别处修改，请核对')).toBeVisible();
  await expect(counts(page).first()).toHaveValue('7');
  await expect.poll(() => lastJoined(app)).toEqual(['10371', '1', '箱', '0']);
});

test('a press that found no network is no reason to undo what another device has changed', async ({
  app,
  page,
  context,
}) => {
  await app.open({ as: 'store' });
  const other = await app.beside('subAccount');
  await other.show('ProductList', { keyword: '冰川纯生啤酒' });
  for (const [route, beer, held] of [
    ['ProductList', 0, '7'],
    ['Cart', 1, '9'],
  ] as const) {
    await app.show(route, { keyword: '冰川纯生啤酒' });
    await expect(counts(page).nth(beer)).toBeVisible();
    for (const _ of ['one', 'two']) await plus(other.page).click();
    await expect.poll(() => lastJoined(app)).toEqual(['10361', held, '箱', '0']);
    await pass(page, 60_000);
    await context.setOffline(true);
    await plus(page).nth(beer).click();
    await expect(app.text('网络未连接，请连接网络后重试')).toBeVisible();
    await context.setOffline(false);
    await plus(page).nth(beer).click();
    await expect(app.text('购物车已在别处修改，请核对')).toBeVisible();
    await expect(counts(page).nth(beer)).toHaveValue(held);
  }
});

test('what has been ordered from the cart is counted in no list any more', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '冰川纯生啤酒' });
  for (let time = 0; time < 2; time += 1) await plus(page).click();
  await app.show('Cart');
  await app.button(/^结算/).click();
  await app.button('提交订单').click();
  await expect.poll(app.visited).toBe('Cashier');
  await app.show('ProductList', { keyword: '啤酒' });
  await plus(page).first().click();
  await expect(counts(page)).toHaveValue('1');
  await expect.poll(() => lastJoined(app)).toEqual(['10361', '1', '箱', '0']);
});

test('what is left in the cart beside an ordered package stays counted', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'packedCart' });
  await page.getByRole('tab', { name: '快速下单' }).click();
  await app.text('乳品').click();
  await expect(app.text('高钙奶')).toBeVisible();
  for (let time = 0; time < 2; time += 1) await plus(page).first().click();
  await page.getByRole('tab', { name: '购物车' }).click();
  await page.getByRole('checkbox', { name: /纯牛奶/, disabled: false }).click();
  await app.button(/^结算/).click();
  await app.button('提交订单').click();
  await expect.poll(app.visited).toBe('Cashier');
  await app.button('返回').click();
  await app.button('确定').click();
  await page.getByRole('tab', { name: '快速下单' }).click();
  await plus(page).first().click();
  await expect.poll(() => lastJoined(app)).toEqual(['10311', '3', '箱', '0']);
});

test('a special price holds from its first minute, also for who has read the list before', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.withoutSales();
  await app.show('ProductList', { keyword: '港式奶茶' });
  await expect(app.text('¥58.50')).toBeVisible();
  await page.unrouteAll({ behavior: 'wait' });
  await app.button(/港式奶茶/).click();
  await expect(app.text('¥52.50').first()).toBeVisible();
  await plus(app.text('规格列表').locator('..')).first().click();
  await joinCart(page);
  expect(await lastJoined(app)).toEqual(['10031', '1', '箱', '2']);
});

test('goods that are to fill a promotion open at the price that counts for it', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { ruleId: 11 });
  await app.button(/港式奶茶/).click();
  await plus(app.text('规格列表').locator('..')).first().click();
  await joinCart(page);
  expect(await lastJoined(app)).toEqual(['10031', '1', '箱', '0']);
});

test('a product costs its special price, whoever has opened it', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.fault({ operation: 'market.product.extends', kind: 'delay' });
  await app.show('ProductList', { keyword: '港式奶茶' });
  await page.getByRole('button', { name: '港式奶茶' }).click();
  await expect(app.text('商品评价')).toBeVisible();
  await app.release();
  await expect(app.text('¥52.50').first()).toBeVisible();

  await app.show('ProductDetail', { productId: 1003 });
  await plus(app.text('规格列表').locator('..')).first().click();
  await expect(app.text('¥52.50').first()).toBeVisible();
  await joinCart(page);
  expect(await lastJoined(app)).toEqual(['10031', '1', '箱', '2']);

  // An old link names an earlier activity.
  await app.show('ProductDetail', { productId: 1034, discountType: 3, discountId: 99 });
  await expect(app.text('¥86.50/包')).toBeVisible();

  // A group buy sells it too.
  await app.withSales({ Group: { '2_8': [{ Id: 101, FKFlag: 2, FKId: 8, ProductId: 1062, Price: 30 }] } });
  await app.show('ProductDetail', { productId: 1062 });
  await expect(app.text('¥32.00/箱')).toBeVisible();
  await page.unrouteAll({ behavior: 'wait' });
});

test('what the cart still holds from an activity that is over is not counted on at the ordinary price', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '港式奶茶' });
  await expect(app.text('¥52.50')).toBeVisible();
  for (const _ of [1, 2]) await plus(page).click();
  await expect.poll(() => lastJoined(app)).toEqual(['10031', '2', '箱', '2']);

  const later = await app.beside('store');
  await later.withoutSales();
  await later.show('ProductDetail', { productId: 1003 });
  const variants = later.text('规格列表').locator('..');
  await expect(counts(variants)).toHaveValue('0');
  await plus(variants).click();
  await joinCart(later.page);
  await later.show('ProductList', { keyword: '港式奶茶' });
  await expect(counts(later.page)).toHaveValue('1');
  await plus(later.page).click();
  await expect.poll(() => lastJoined(app)).toEqual(['10031', '2', '箱', '0']);
  expect(await cartOf(app)).toEqual(['2', '2']);

  // Until the price is known all four are counted, but one more is only one more at its own.
  await app.fault({ operation: 'market.product.extends', kind: 'delay' });
  await app.show('ProductList', { keyword: '港式' });
  await expect(counts(page)).toHaveValue('4');
  await plus(page).click();
  await app.release();
  await expect.poll(() => lastJoined(app)).toEqual(['10031', '3', '箱', '2']);
  await expect(counts(page)).toHaveValue('3');
});

test('what lies in the cart at a special price stays counted while a list still asks for its prices', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '港式奶茶' });
  await expect(app.text('¥52.50')).toBeVisible();
  for (const _ of [1, 2]) await plus(page).click();
  await expect.poll(() => lastJoined(app)).toEqual(['10031', '2', '箱', '2']);

  const later = await app.beside('store');
  await app.fault({ operation: 'market.product.extends', kind: 'delay' });
  await later.show('ProductList', { keyword: '港式奶茶' });
  await expect(counts(later.page)).toHaveValue('2');
  const read = async () => (await app.calls('order.cart.newlist')).length;
  const before = await read();
  await later.button(/港式奶茶/).click();
  await expect(later.text('商品评价')).toBeVisible();
  await pass(later.page, 60_000);
  await back(later.page);
  await expect.poll(read).toBeGreaterThan(before);
  await plus(later.page).click();
  await app.release();
  await expect.poll(() => lastJoined(app)).toEqual(['10031', '3', '箱', '2']);
});

test('a list goes on from what another page is still putting into the cart', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '冰川纯生啤酒' });
  const join = async (more: number) => {
    await app.button(/冰川纯生啤酒/).click();
    const variants = app.text('规格列表').locator('..');
    for (let time = 0; time < more; time += 1) await plus(variants).click();
    await app.button('加入购物车').click();
  };
  await app.fault({ operation: 'order.speed.join', kind: 'delay' });
  await join(2);
  await back(page);
  await expect(counts(page)).toHaveValue('2');
  await plus(page).click();
  await app.release();
  await expect.poll(() => lastJoined(app)).toEqual(['10361', '3', '箱', '0']);
  await expect(counts(page)).toHaveValue('3');

  await app.fault({ operation: 'order.speed.join', kind: 'refuse', message: '啤酒限购', times: 1 });
  await join(1);
  await expect(app.text('啤酒限购')).toBeVisible();
  await back(page);
  await expect(counts(page)).toHaveValue('3');

  await app.show('ProductList', { keyword: '啤酒' });
  await expect(counts(page)).toHaveValue('3');
  await app.fault({ operation: 'order.speed.join', kind: 'delay' });
  await plus(page).first().click();
  await back(page);
  await expect(counts(page)).toHaveValue('4');
  await plus(page).click();
  await app.release();
  await expect.poll(() => lastJoined(app)).toEqual(['10361', '5', '箱', '0']);
});
