import { type App, expect, test } from './app';
import { before } from './visit';

async function choose({ page }: App, row: RegExp, option: string) {
  await page.getByRole('button', { name: row }).click();
  await page.getByRole('option', { name: option }).click();
}

test('a box goes back: the stock has every piece of it, and the store its money', { tag: '@dialect' }, async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  const staff = await app.beside('manager');
  const product = { productId: 1013, sellerId: 8, discountType: 0, discountId: 0 };
  await app.show('ProductDetail', product);
  await expect(app.text('库存 88箱', true)).toBeVisible();

  await app.show('OrderList', { orderStatus: 7 });
  await app.button('申请售后').first().click();
  await app.button('单位：罐').first().click();
  await page.getByRole('radio', { name: /^箱/ }).click();
  await expect(app.text('单位发生变化，请注意数量')).toBeVisible();
  await page.getByRole('spinbutton').first().fill('1');
  await page.getByRole('checkbox', { name: '选择核桃乳 240ml×20罐' }).click();
  await expect(app.text('种类:1  数量:20', true)).toBeVisible();
  await page.getByLabel('详细原因描述').fill('外箱压坏');
  await choose(app, /^退款渠道/, '退款至账户余额');
  await app.loseReply('order.retreat.submit');
  await app.button('提交申请').click();
  await expect(app.text('退换货列表', true)).toBeVisible();
  const title =
    (await app
      .text(/^退货单号：/)
      .first()
      .textContent()) ?? '';
  await app.text(title, true).click();

  await staff.show('SupplierRetreatList');
  await staff.text(title, true).click();
  await expect(staff.text('林溪便利店', true)).toBeVisible();
  await staff.button('审核通过').click();
  await staff.button(/^售后仓/).click();
  await expect(staff.text('已审核', true)).toBeVisible();

  // The store's page still offers to cancel it.
  await app.button('取消申请').click();
  await app.button('确认取消').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  await app.button('确认发货').click();
  await choose(app, /^快递公司/, '顺丰速运');
  await page.getByPlaceholder('请输入快递单号').fill('SF1442');
  await app.button('确定').click();
  await expect(app.text('待收货', true)).toBeVisible();

  await staff.page.goBack();
  await staff.text(title, true).click();
  await expect(staff.text('SF1442', true)).toBeVisible();
  await staff.page.getByRole('radio', { name: '良品仓' }).click();
  // The goods are in, their stock-in is not.
  await app.fault({ operation: 'order.retreat.inventoryin', kind: 'refuse', message: '仓库盘点中', times: 1 });
  for (const [answer, said] of [
    ['确定', '入库单生成失败:仓库盘点中'],
    ['重新入库', '操作成功'],
  ]) {
    await staff.button('确认收货').click();
    await staff.button(answer).click();
    await expect(staff.text(said)).toBeVisible();
  }
  const stored = await app.calls('order.retreat.inventoryin');
  expect(stored.map(({ fields }) => /<DepotId>(\d+)</.exec(fields.Retreat)?.[1])).toEqual(['3', '3']);
  await staff.button('确认退款').click();
  await staff.page.getByPlaceholder('请输入确认退款备注').fill('已验收');
  await staff.loseReply('order.retreat.refund');
  await app.fault({ operation: 'order.retreat.get', kind: 'garble', times: 1 });
  await expect(async () => {
    if (await staff.button('确定').isVisible()) await staff.button('确定').click({ timeout: 1000 });
    await expect(staff.text('已完成', true)).toBeVisible({ timeout: 2000 });
  }).toPass();
  expect(await app.calls('order.retreat.refund')).toHaveLength(1);

  // The lists of the oldest servers are behind.
  await expect(async () => {
    await page.reload();
    await page.getByRole('tab', { name: '我的' }).click();
    await app.text('我的预存款', true).click();
    await app.button('明细').click();
    await expect(app.text('¥61.07', true)).toBeVisible({ timeout: 3000 });
  }).toPass();
  await app.show('ProductDetail', product);
  await expect(app.text('库存 89箱', true)).toBeVisible();

  // Others are exchanged: what comes instead leaves the depot that was chosen for it.
  const exchange = { oddNumber: `TH${before(2)}1029` };
  const send = async (from: App, number: string) => {
    await from.button('确认发货').click();
    await choose(from, /^快递公司/, '顺丰速运');
    await from.page.getByPlaceholder('请输入快递单号').fill(number);
    await from.button('确定').click();
  };
  await app.show('RetreatDetail', exchange);
  await send(app, 'SF1443');
  await expect(app.text('待收货', true)).toBeVisible();
  await staff.show('SupplierRetreatDetail', exchange);
  await staff.button('确认收货').click();
  await staff.button('确定').click();
  await expect(staff.text('选择发货仓库', true)).toBeVisible();
  await staff.page.getByRole('radio', { name: '良品仓' }).click();
  await send(staff, 'SF1444');
  await expect(staff.text('SF1444', true)).toBeVisible();
  const [{ fields }] = await app.calls('order.retreat.tosend');
  expect(fields.DepotId).toBe('3');
});

test('goods whose stock-in got no reply are not stored again unasked, though the return looks as before', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  // Some servers show it a while later.
  await page.route(/./, async (route) => {
    if (!route.request().postData()?.includes('order.retreat.get&')) return route.fallback();
    const response = await route.fetch();
    const reply = await response.json();
    reply.Content.Retreat.Status = 20;
    await route.fulfill({ response, json: reply });
  });
  await app.show('SupplierRetreatDetail', { oddNumber: `TH${before(3)}1028` });
  await app.loseReply('order.retreat.inventoryin');
  await app.button('确认收货').click();
  await app.button('确定').click();
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  await app.button('确认收货').click();
  await expect(app.text(/^入库单可能未生成，请先核对入库记录/)).toBeVisible();
});

test('goods that came back wait for their stock-in, though the app was closed and a colleague has refunded them', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const office = await app.beside('manager');
  const document = { oddNumber: `TH${before(3)}1028` };
  await app.show('SupplierRetreatDetail', document);
  await app.fault({ operation: 'order.retreat.inventoryin', kind: 'refuse', message: '仓库盘点中', times: 1 });
  await app.button('确认收货').click();
  await app.button('确定').click();
  await expect(app.text('入库单生成失败:仓库盘点中')).toBeVisible();

  await office.show('SupplierRetreatDetail', document);
  await office.button('确认退款').click();
  await office.page.getByPlaceholder('请输入确认退款备注').fill('已验收');
  await office.button('确定').click();
  await expect(office.text('已完成', true)).toBeVisible();

  await page.reload();
  await app.show('SupplierRetreatDetail', document);
  await app.button('确认收货').click();
  await app.button('已入库').click();
  await expect(app.text('已完成', true)).toBeVisible();
  await expect(app.button('确认收货')).toHaveCount(0);
});

test('staff enter what a customer gives back of his orders: in boxes, once, and more can be added', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const add = async (name: RegExp) => {
    await app.button('＋选品退货').click();
    await page.getByRole('checkbox', { name }).first().click();
    await app.button(/^确定选择/).click();
  };
  await app.show('SupplierRetreatApply', { storeId: 102, storeName: '老街坊超市' });
  await app.button(/^客户/).click();
  await page.getByPlaceholder('请输入客户名称或电话').fill('林溪');
  await page.keyboard.press('Enter');
  await app.text('林溪便利店').click();
  await choose(app, /^退货方式/, '按订单商品退货');
  await add(/^核桃乳/);
  await app.button('单位：罐').click();
  await page.getByRole('radio', { name: /^箱/ }).click();
  await expect(app.text('单位发生变化，请注意数量')).toBeVisible();
  await page.getByRole('spinbutton').fill('2');
  await add(/^苏打饼干/);
  // Goods of orders are none of the others: they stay unless the user means it.
  await choose(app, /^退货方式/, '普通退货');
  await app.button('取消').click();
  // 2 boxes of 20 at 3.053625, and the 24 bags that are left at 7.683333.
  await expect(app.text('种类:2  数量:26', true)).toBeVisible();
  // The money goes to the customer who was chosen last.
  await choose(app, /^退款渠道/, '退款至银行卡');
  await expect(app.text('6228480320001002046', true)).toBeVisible();
  await app.loseReply('order.manual.retreat');
  await app.fault({ operation: 'order.retreat.list', kind: 'garble', times: 1 });
  await expect(async () => {
    await app.button('提交申请').click({ timeout: 1000 });
    await expect(app.text('您的申请提交成功，我们会尽快为您处理！', true)).toBeVisible({ timeout: 2000 });
  }).toPass();
  const sent = await app.calls('order.manual.retreat');
  expect(sent.map(({ fields }) => [fields.Amount, fields.RefundType])).toEqual([['306.55', '2']]);
  expect(sent[0].fields.Items).toMatch(/<Quantity>40<.*<Price>3.053625<.*<Quantity>24</);
});

test('a price that was agreed on for returned goods holds, however many there are', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierRetreatApply', { storeId: 101, storeName: '林溪便利店' });
  await app.button('＋选品退货').click();
  await app.text('午餐肉罐头 340g×24罐', true).click();
  await app.button('保存').click();
  const price = page.getByLabel(/的单价$/);
  // After a slip the price follows the number as before, also where it was put right by hand.
  for (const [slip, corrected, count, own] of [
    ['30,6', '30,6', '5', '306'],
    ['3065', '306', '1', '312'],
  ]) {
    await price.fill(slip);
    await price.fill(corrected);
    await page.getByRole('spinbutton').fill(count);
    await page.keyboard.press('Enter');
    await expect(price).toHaveValue(own);
  }
  // What five of them cost: it holds for fewer, too.
  await price.fill('306');
  for (const count of ['5', '3']) {
    await page.getByRole('spinbutton').fill(count);
    await page.keyboard.press('Enter');
    await expect(app.text(`种类:1  数量:${count}`, true)).toBeVisible();
    await expect(price).toHaveValue('306');
  }
  // What a box costs is no price of a can.
  await app.button('单位：箱').click();
  await page.getByRole('radio', { name: /^罐/ }).click();
  await expect(price).toHaveValue('13.65');
  // Nor is an emptied field a price.
  await price.fill('');
  await page.getByRole('spinbutton').fill('4');
  await page.keyboard.press('Enter');
  await expect(price).toHaveValue('13.65');
});

async function prepare(by: App) {
  await by.show('OrderList', { orderStatus: 7 });
  await by.button('申请售后').first().click();
  await by.page.getByRole('checkbox', { name: /^选择/ }).first().click();
  await by.page.getByLabel('详细原因描述').fill('外箱压坏');
  await choose(by, /^退款渠道/, '退款至账户余额');
}

test('the money for a return goes to the chosen bank account', async ({ app }) => {
  await app.open({ as: 'store' });
  await prepare(app);
  await choose(app, /^退款渠道/, '退款至银行卡');
  await choose(app, /^银行账号/, '农业银行');
  await app.button('提交申请').click();
  await expect(app.text('退换货列表', true)).toBeVisible();
  const [{ fields }] = await app.calls('order.retreat.submit');
  expect(fields.ContextXml).toMatch(/<RefundType>1<.*<Account>6228480320001002046</);
});

test('staff enter no more than the store has left to give back', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierRetreatApply', { storeId: 101, storeName: '林溪便利店' });
  await choose(app, /^退货方式/, '按订单商品退货');
  await app.button('＋选品退货').click();
  await page
    .getByRole('checkbox', { name: /^核桃乳/ })
    .first()
    .click();
  await app.button(/^确定选择/).click();
  await expect(page.getByRole('spinbutton')).toHaveValue('220');
  const store = await app.beside('store');
  await prepare(store);
  await store.page.getByRole('spinbutton').first().fill('20');
  await store.button('提交申请').click();
  await expect(store.text('退换货列表', true)).toBeVisible();
  await app.button('提交申请').click();
  await expect(app.text('退换数量不正确')).toBeVisible();
  await expect(page.getByRole('spinbutton')).toHaveValue('200');
  await app.button('提交申请').click();
  await expect(app.text('您的申请提交成功，我们会尽快为您处理！', true)).toBeVisible();
});

test('what another phone has given back is not given back again, and a return that was refused tells why', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  const other = await app.beside('store');
  await prepare(app);
  await prepare(other);
  for (const on of [other.page, page]) await on.getByRole('spinbutton').first().fill('1');
  await other.button('提交申请').click();
  await expect(other.text('退换货列表', true)).toBeVisible();

  await app.button('提交申请').click();
  await expect(app.text('内容已有更新，请核对后再提交')).toBeVisible();
  await expect(app.text(/^已退换货数量：1/)).toBeVisible();
  await page.getByRole('checkbox', { name: /^选择/ }).first().click();
  await page.getByRole('spinbutton').first().fill('1');
  await app.fault({ operation: 'order.retreat.submit', kind: 'refuse', message: '退换数量不正确', times: 1 });
  await app.button('提交申请').click();
  await expect(app.text('退换数量不正确')).toBeVisible();
  // It never arrived, and what the other phone gives back since is not taken for it.
  await app.fault({ operation: 'order.retreat.submit', kind: 'garble', times: 1 });
  await app.button('提交申请').click();
  await expect(app.text('暂未收到处理结果，请核对后再提交')).toBeVisible();
  await prepare(other);
  await other.page.getByRole('spinbutton').first().fill('2');
  await other.button('提交申请').click();
  await expect(other.text('退换货列表', true)).toBeVisible();
  await app.button('提交申请').click();
  await app.button('再次提交').click();
  await expect(app.text('内容已有更新，请核对后再提交')).toBeVisible();
  await page.getByRole('checkbox', { name: /^选择/ }).first().click();
  await page.getByRole('spinbutton').first().fill('1');
  // Nobody knows whether it has arrived: what was chosen stands there for the next press, which finds it.
  await app.loseReply('order.retreat.submit');
  await app.fault({ operation: 'order.retreat.getproductinfo', kind: 'refuse', times: 2 });
  await app.button('提交申请').click();
  await expect(app.text('暂未收到处理结果，请稍后再试，不会重复提交')).toBeVisible();
  await app.button('提交申请').click();
  await expect(app.text('退换货列表', true)).toBeVisible();
  expect(await app.calls('order.retreat.submit')).toHaveLength(5);
});

test('who opens a phone that has slept reads what has become of a return', async ({ app }) => {
  await app.open({ as: 'store' });
  const staff = await app.beside('manager');
  for (const [one, list] of [[app, 'RetreatList'] as const, [staff, 'SupplierRetreatList'] as const]) {
    await one.show(list);
    await one.text(/^退货单号：.*1030$/).click();
    await expect(one.text('待审核', true)).toBeVisible();
  }
  await app.button('取消申请').click();
  await app.sleep(async () => {
    await staff.button('审核通过').click();
    await staff.button(/^售后仓/).click();
    await expect(staff.text('已审核', true)).toBeVisible();
  });
  await expect(app.text('已审核', true)).toBeVisible();
  // He was asked about one that nobody had looked at yet.
  await app.button('确认取消').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  expect(await app.calls('order.retreat.cancel')).toHaveLength(0);
});

test('a return whose refund was changed after a lost reply is not called sent as it stands', async ({ app }) => {
  await app.open({ as: 'store' });
  await prepare(app);
  await app.loseReply('order.retreat.submit');
  await app.fault({ operation: 'order.retreat.getproductinfo', kind: 'refuse', times: 2 });
  await app.button('提交申请').click();
  await expect(app.text('暂未收到处理结果，请稍后再试，不会重复提交')).toBeVisible();
  await choose(app, /^退款渠道/, '退款至银行卡');
  await choose(app, /^银行账号/, '王女士');
  await app.button('提交申请').click();
  await expect(app.text('上次提交的内容已保存，请返回核对')).toBeVisible();
  expect(await app.calls('order.retreat.submit')).toHaveLength(1);
});

test('who has no bank account yet adds one where it would be chosen for the refund', async ({ app, page }) => {
  await page.route('**/*', (route) =>
    /method=ketu\.finance\.cashaccount\.list/i.test(route.request().postData() ?? '')
      ? route.fulfill({ json: { Success: true, Code: '0', Message: '', Content: [] } })
      : route.fallback(),
  );
  await app.open({ as: 'store' });
  await prepare(app);
  await choose(app, /^退款渠道/, '退款至银行卡');
  await app.button(/^银行账号/).click();
  await expect(page.getByRole('heading', { name: '添加帐号' })).toBeVisible();
});

test('a bank account put right after a lost reply stands where it was to be chosen, as it was saved', async ({
  app,
}) => {
  await app.open({ as: 'store' });
  await prepare(app);
  await choose(app, /^退款渠道/, '退款至银行卡');
  await app.button('添加帐号').click();
  await app.page.getByLabel('姓名').fill('王小一');
  await app.page.getByLabel('账号', { exact: true }).fill('6222 0212 0200 9998 888');
  await choose(app, /^账户属性/, '私人');
  await choose(app, /^货币类型/, '人民币');
  await choose(app, /^银行名称/, '杭州银行');
  await choose(app, /^账号类型/, '银行卡');
  await app.loseReply('finance.cashaccount.distributionadd');
  await app.fault({ operation: 'Finance.cashaccount.list', kind: 'refuse', times: 1 });
  await app.button('保存账户').click();
  await expect(app.text('暂未收到处理结果，请稍后再试，不会重复提交')).toBeVisible();
  await app.page.getByLabel('姓名').fill('王小二');
  await app.button('保存账户').click();
  await expect(app.text('上次提交的内容已保存，请返回核对')).toBeVisible();
  await app.button('返回').click();
  await app.button('放弃').click();
  await expect(app.button(/^银行账号/)).toContainText('王小一');
});
