import type { Page } from '@playwright/test';
import { App, expect, test } from './app';
import { before } from './visit';

/** The request itself gets lost: the tenant never hears of it. */
const loseRequest = async (page: Page, operation: string) => {
  let left = 1;
  await page.route('**/*', async (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method');
    if (!method?.toLowerCase().endsWith(operation.toLowerCase()) || left <= 0) return route.fallback();
    left -= 1;
    await route.abort();
  });
};
const FRUIT = '砂糖橘 9斤装';

const takeOut = async (app: App, quantity = '3') => {
  await app.button('商品出库').click();
  await app.page.getByRole('switch', { name: '是否草稿' }).click();
  await app.button('＋添加商品').click();
  await app.text(FRUIT, true).click();
  await app.button('保存').click();
  await expect(app.text(/^出库前数量：\d/)).toBeVisible();
  await app.page.getByRole('spinbutton').fill(quantity);
};

test('a document left before its answer came is done with: the same can be written once more', async ({ app }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOutboundList');
  await takeOut(app);
  await app.fault({ operation: 'supplier.manager.saveinventory', kind: 'delay' });
  await app.button('确认出库').click();
  await expect.poll(() => app.calls('supplier.manager.saveinventory')).toHaveLength(1);
  await app.button('返回').click();
  await app.release();
  await expect(app.text('出库成功！')).toBeVisible();
  await takeOut(app);
  await app.fault({ operation: 'supplier.manager.saveinventory', kind: 'delay' });
  await app.button('确认出库').click();
  await expect.poll(() => app.calls('supplier.manager.saveinventory')).toHaveLength(2);
  // Who comes back from another page finds no form that is done with.
  await app.show('AboutUs');
  await app.release();
  await expect(app.text('出库成功！')).toBeVisible();
  await app.button('返回').click();
  await expect(app.button('商品出库')).toBeVisible();
});

test('who meant a second document hears that it was the first one which came through', async ({ app, page }) => {
  const saved = () => app.calls('supplier.manager.saveinventory');
  await app.open({ as: 'manager' });
  await app.show('SupplierOutboundList');
  await takeOut(app);
  await app.loseReply('saveinventory', { ms: 60_000 });
  await app.button('确认出库').click();
  await expect.poll(saved).toHaveLength(1);
  await page.reload();
  for (const calls of [1, 2]) {
    await app.show('SupplierOutboundList');
    await takeOut(app);
    await app.button('确认出库').click();
    await expect(app.text('出库成功！')).toBeVisible();
    if (calls === 1) await expect(app.text('上次已提交成功，本次未重复提交')).toBeVisible();
    expect(await saved()).toHaveLength(calls);
  }
});

for (const [as, route, field, others, operation, list] of [
  [
    'manager',
    'SupplierProductAdd',
    '请输入商品名称',
    ['请选择商品目录', '饮料', '确定', '请设置单位', '请输入单位名称=瓶', '确定', '单价=3.5'],
    'mall.management.productsave',
    'mall.management.productpage',
  ],
  [
    'manager',
    'SupplierStoreAdd',
    '请输入登录账号',
    ['请输入客户名称=春风便利店', '请输入登录密码=abc123'],
    'supplier.shop.save',
    'supplier.store.list',
  ],
  [
    'store',
    'StoreManagerAdd',
    '请输入登录账号',
    ['请输入员工姓名=李小妹', '请输入登录密码=abc123'],
    'store.manager.add',
    'store.manager.list',
  ],
] as const)
  test(`${route} adds once what is put right after a lost reply`, async ({ app, page }) => {
    await app.open({ as });
    await app.show(route);
    await page.getByPlaceholder(field).fill('13911112222');
    for (const step of others) {
      const [name, text] = step.split('=');
      if (text) await page.getByPlaceholder(name).fill(text);
      else await page.getByText(name, { exact: true }).last().click();
    }
    // Nor can anybody look whether it is there.
    const meanwhile = async () => void (await app.fault({ operation: list, kind: 'refuse', times: 1 }));
    await app.loseReply(operation, { meanwhile });
    await app.button('保存').click();
    await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
    await page.getByPlaceholder(field).fill('13911113333');
    await app.button('保存').click();
    await expect(app.text('上次提交的内容已保存，请返回核对')).toBeVisible();
    expect(await app.calls(operation)).toHaveLength(1);
  });

test('nobody is taken for whoever was entered by his number before', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const meanwhile = async () => void (await app.fault({ operation: 'store.manager.list', kind: 'refuse', times: 1 }));
  await app.loseReply('store.manager.add', { meanwhile });
  for (const [name, answer] of [
    ['李小妹', /^暂未收到处理结果/],
    ['王小明', '该登录账号已存在'],
  ] as const) {
    await app.show('StoreManagerAdd');
    await page.getByPlaceholder('请输入登录账号').fill('13911112222');
    await page.getByPlaceholder('请输入登录密码').fill('abc123');
    await page.getByPlaceholder('请输入员工姓名').fill(name);
    await app.button('保存').click();
    await expect(app.text(answer)).toBeVisible();
    await page.reload();
  }
});

test('a refusal is told wherever the user is by then', async ({ app }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOutboundList');
  await takeOut(app);
  const save = 'supplier.manager.saveinventory';
  await app.fault({ operation: save, kind: 'delay' });
  await app.fault({ operation: save, kind: 'refuse', message: '库存不足啊' });
  await app.button('确认出库').click();
  await expect.poll(() => app.calls(save)).toHaveLength(1);
  await app.button('返回').click();
  await app.release();
  await expect(app.text(/库存不足/)).toBeVisible();
});

test('an order received without a reply is shown as it is', async ({ app }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 6 });
  await expect(app.button('立即收货').first()).toBeVisible();
  const before = await app.button('立即收货').count();
  await app.loseReply('order.trade.chkreceivingnew');
  await app.button('立即收货').first().click();
  await app.button('确定').click();
  await expect(app.text(/网络繁忙|暂未收到/)).toBeVisible();
  await expect(app.text(/操作失败/)).toHaveCount(0);
  await expect(app.button('立即收货')).toHaveCount(before - 1);
});

test('a button that was refused is gone once its order is another one', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList');
  await expect(app.button('取消订单').first()).toBeVisible();
  const before = await app.button('取消订单').count();
  const other = await app.beside('store');
  await other.show('OrderList');
  await other.button('取消订单').first().click();
  await other.page.getByRole('radio').first().click();
  await other.button('确定').click();
  await expect(other.button('取消订单')).toHaveCount(before - 1);
  await app.button('取消订单').first().click();
  await page.getByRole('radio').first().click();
  await app.button('确定').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(app.button('取消订单')).toHaveCount(before - 1);
});

const ship = async (app: App, quantity: string) => {
  await app.page.getByRole('spinbutton').fill(quantity);
  await app.button('确认发货').click();
  await app.button('确定').click();
};

test("a colleague's shipment is not taken for one's own", async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 5 });
  const number = (await app.text(/^订单编号：\d+9056$/).textContent())?.slice(5) ?? '';
  const other = await app.beside('officeManager');
  await app.show('SupplierOrderSendGoods', { oddNumber: number });
  await other.show('SupplierOrderSendGoods', { oddNumber: number });
  await expect(page.getByRole('spinbutton')).toBeVisible();
  await ship(other, '22');
  await expect(other.text('发货成功')).toBeVisible();
  await loseRequest(page, 'order.goods.send');
  await ship(app, '88');
  // The first press finds that 22 have gone, the second gets lost on its way, the third arrives. Each is asked about: what
  // was a part of the order is now its rest.
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(page.getByRole('spinbutton')).toHaveValue('88');
  await ship(app, '88');
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  await ship(app, '88');
  await expect(app.text('发货成功')).toBeVisible();
  const sent = await app.calls('order.goods.send');
  expect(sent.map(({ fields }) => /<Quantity>(\d+)</.exec(fields.Goods)?.[1])).toEqual(['22', '88']);
});

test('who fetches goods from the shelves with a phone that sleeps reads what a colleague has shipped', async ({
  app,
}) => {
  await app.open({ as: 'manager' });
  const oddNumber = await toShip(app);
  const other = await app.beside('officeManager');
  for (const one of [app, other]) await one.show('SupplierOrderSendGoods', { oddNumber });
  const count = app.page.getByRole('spinbutton');
  await expect(count).toHaveValue('110');
  await app.sleep(async () => {
    await ship(other, '22');
    await expect(other.text('发货成功')).toBeVisible();
  });
  await expect(count).toHaveValue('88');
  // What was fetched may be more: it does not go at once.
  await app.button('确认发货').click();
  await expect(app.button('确定')).toBeVisible();
  // Nor does what has changed under the question.
  await app.sleep(async () => {
    await other.show('SupplierOrderSendGoods', { oddNumber });
    await ship(other, '22');
    await expect(other.text('发货成功')).toBeVisible();
  });
  await expect(count).toHaveValue('66');
  await app.button('确定').click();
  await expect(app.text(/已有更新/)).toBeVisible();
});

test('what a colleague has changed is not undone unseen', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 5 });
  const number = (await app.text(/^订单编号：\d+9056$/).textContent())?.slice(5) ?? '';
  const other = await app.beside('officeManager');
  await app.show('SupplierOrderModify', { oddNumber: number, storeId: 104 });
  await expect(page.getByLabel('订单备注')).toBeVisible();
  await other.show('SupplierOrderModify', { oddNumber: number, storeId: 104 });
  await other.text('整单减价').click();
  await other.page.getByLabel('立减金额').fill('38.5');
  await other.button('确定修改').click();
  await other.button('确定').click();
  await expect(other.text('恭喜您，修改成功')).toBeVisible();
  await page.getByLabel('订单备注').fill('请轻放');
  await app.button('确定修改').click();
  await app.button('确定').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  expect(await app.calls('order.trade.adjustorder')).toHaveLength(1);
});

test('money that was checked on another device is not checked twice', async ({ app, page }) => {
  await app.open({ as: 'manager', storage: true });
  const other = new App(await page.context().newPage(), app.url);
  await other.page.goto(page.url());
  const fill = async (p: Page, amount: string) => {
    await p.getByRole('button', { name: '代收/核销' }).first().click();
    await p.getByLabel('代收金额').fill('100.5');
    await p.getByLabel('核销金额').fill(amount);
  };
  await app.show('SupplierOrderList', { orderStatus: 6 });
  await fill(page, '40');
  await other.show('SupplierOrderList', { orderStatus: 6 });
  await fill(other.page, '60.5');
  await other.page.getByRole('button', { name: '确定' }).click();
  await expect(other.page.getByText('代收核销成功！')).toBeVisible();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText(/已有更新/)).toBeVisible();
  await expect(page.getByLabel('核销金额')).toHaveCount(0);
  await page.getByRole('button', { name: '代收/核销' }).first().click();
  await expect(page.getByText('已核销金额').locator('../..')).toContainText('60.50');
  expect(await app.calls('order.supplier.orderverifycollectionmoney')).toHaveLength(1);
});

test('a return that a colleague has refused is not called let through', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierRetreatList');
  await page.getByRole('tab', { name: '待审核' }).click();
  const title =
    (await app
      .text(/^退货单号：/)
      .first()
      .textContent()) ?? '';
  await app.text(title).first().click();
  await expect(app.button('审核通过')).toBeVisible();
  const other = await app.beside('officeManager');
  await other.show('SupplierRetreatDetail', { oddNumber: title.slice(5) });
  await other.button(/^拒绝/).click();
  await other.page.getByPlaceholder('请输入拒绝理由').fill('超过期限');
  await app.button('审核通过').click();
  await expect(app.button(/^售后仓/)).toBeVisible();
  await other.button('确定').click();
  await expect(other.text('操作成功')).toBeVisible();
  await app.button(/^售后仓/).click();
  await expect(app.text(/已有更新/)).toBeVisible();
  expect(await app.calls('order.retreat.accept')).toHaveLength(0);
});

test('an application that staff have refused is not called given up', async ({ app, page }) => {
  const oddNumber = `TH${before(1)}1030`;
  await app.open({ as: 'store' });
  await app.show('RetreatDetail', { oddNumber });
  const cancel = async () => {
    await app.button('取消申请').click();
    await app.button('确认取消').click();
  };
  await loseRequest(page, 'order.retreat.cancel');
  await cancel();
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  const staff = await app.beside('manager');
  await staff.show('SupplierRetreatDetail', { oddNumber });
  await staff.button(/^拒绝/).click();
  await staff.page.getByPlaceholder('请输入拒绝理由').fill('超过期限');
  await staff.button('确定').click();
  await expect(staff.text('操作成功')).toBeVisible();
  await cancel();
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(app.text('审核失败')).toBeVisible();
});

test('a refused withdrawal shows what can be withdrawn now', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('DistributionMain');
  await app.button('一键提现').click();
  await expect(app.text('可提现金额').first()).toBeVisible();
  const other = await app.beside('store');
  await other.show('DistributionMain');
  await other.button('一键提现').click();
  const apply = async (on: Page) => {
    await on.getByLabel('提现金额').fill('9000');
    await on.getByText('提现方式').click();
    await on.getByText('提现至账户余额').click();
    await on.getByRole('button', { name: '提交申请' }).click();
  };
  await apply(other.page);
  await expect(other.text(/提交申请成功/)).toBeVisible();
  // It goes into the balance, not to the bank account that was offered first.
  const [{ fields }] = await other.calls('distribution.distributor.distributionwithdrawadd');
  expect(fields.CashAccountId).toBe('0');
  await apply(page);
  await expect(app.text(/不能超过|不足/)).toBeVisible();
  // What there was to withdraw differs with the day.
  await expect(app.text(/^¥\d{3}\.\d\d$/)).toBeVisible();
});

test('messages deleted without a reply are gone, and nothing is called failed', async ({ app }) => {
  await app.open({ as: 'store' });
  await app.show('MessageList');
  await app.loseReply('info.info.deleteAll');
  await app.button('全部删除').click();
  await app.text('确认', true).click();
  await expect(app.text(/失败|暂未收到/)).toBeVisible();
  await expect(app.text(/失败/)).toHaveCount(0);
  await expect(app.button('全部删除')).toBeDisabled();
});

test('a second device does not wipe out the report of today', async ({ app, page }) => {
  await app.open({ as: 'officeManager' });
  const other = await app.beside('officeManager');
  const write = async (on: Page, words: string) => {
    await on.getByLabel('今日工作').fill(words);
    await on.getByRole('button', { name: /^汇报给/ }).click();
    await on.getByPlaceholder('请输入姓名搜索').fill('刘洋');
    await on.getByPlaceholder('请输入姓名搜索').press('Enter');
    await on.getByRole('checkbox', { name: '刘洋' }).click();
    await on.getByRole('button', { name: /^确定/ }).click();
  };
  await app.show('ReportAdd');
  await write(page, '平板');
  await other.show('ReportAdd');
  await write(other.page, '手机');
  await other.page.getByRole('button', { name: '提交', exact: true }).click();
  await expect(other.text('保存成功！')).toBeVisible();
  await app.button('提交').click();
  await expect(app.text('今日日报已在别处提交')).toBeVisible();
  await app.text('查看已提交的').click();
  await expect(page.getByLabel('今日工作')).toHaveValue('手机');
  expect(await app.calls('oa.record.update')).toHaveLength(0);
});

const toShip = async (app: App) => {
  await app.show('SupplierOrderList', { orderStatus: 5 });
  return (await app.text(/^订单编号：\d+9056$/).textContent())?.slice(5) ?? '';
};

test('a shipment that is still on its way counts on the next page', async ({ app }) => {
  await app.open({ as: 'manager' });
  const oddNumber = await toShip(app);
  await app.fault({ operation: 'order.goods.send', kind: 'delay', times: 1 });
  await app.show('SupplierOrderSendGoods', { oddNumber });
  await ship(app, '22');
  await expect.poll(() => app.calls('order.goods.send')).toHaveLength(1);
  await app.button('返回').click();
  await app.show('SupplierOrderSendGoods', { oddNumber });
  await app.release();
  await expect(app.text(/已发：22/)).toBeVisible();
  await ship(app, '44');
  await expect(app.text(/已发：66|发货成功/).first()).toBeVisible();
  const sent = await app.calls('order.goods.send');
  expect(sent.map(({ fields }) => /<Quantity>(\d+)</.exec(fields.Goods)?.[1])).toEqual(['22', '44']);
});

test('a depot that is pressed again leaves what was typed', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderSendGoods', { oddNumber: await toShip(app) });
  await page.getByRole('spinbutton').fill('22');
  await page.getByRole('radio', { checked: true }).click();
  await app.button('确认发货').click();
  await app.button('确定').click();
  await expect(app.text('发货成功')).toBeVisible();
  const [{ fields }] = await app.calls('order.goods.send');
  expect(fields.Goods).toContain('<Quantity>22<');
});

test('a discount that is still on its way comes off once', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const of = { oddNumber: await toShip(app), storeId: 104 };
  const save = async () => {
    await app.text('整单减价').click();
    await page.getByLabel('立减金额').fill('38.5');
    await app.button('确定修改').click();
    await app.button('确定').click();
  };
  await app.fault({ operation: 'order.trade.adjustorder', kind: 'delay', times: 1 });
  await app.show('SupplierOrderModify', of);
  await save();
  await expect.poll(() => app.calls('order.trade.adjustorder')).toHaveLength(1);
  await app.button('返回').click();
  await app.show('SupplierOrderModify', of);
  await app.release();
  // ¥30 had come off before.
  await expect(app.text('-¥68.50')).toBeVisible();
  await page.getByLabel('订单备注').fill('请轻放');
  await app.button('确定修改').click();
  await app.button('确定').click();
  await expect(app.text('恭喜您，修改成功')).toBeVisible();
  await app.show('SupplierOrderModify', of);
  await expect(page.getByLabel('订单备注')).toHaveValue('请轻放');
  await expect(app.text('-¥68.50')).toBeVisible();
});

test('what was typed while a colleague changed the order stays, the rest is taken over', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const of = { oddNumber: await toShip(app), storeId: 104 };
  const other = await app.beside('officeManager');
  const save = async (by: App) => {
    await by.button('确定修改').click();
    await by.button('确定').click();
  };
  await app.show('SupplierOrderModify', of);
  await page.getByLabel('订单备注').fill('请轻放');
  await other.show('SupplierOrderModify', of);
  await other.page.getByLabel('采购单号').fill('CG7');
  await save(other);
  await expect(other.text('恭喜您，修改成功')).toBeVisible();
  await save(app);
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(page.getByLabel('订单备注')).toHaveValue('请轻放');
  await expect(page.getByLabel('采购单号')).toHaveValue('CG7');
  await save(app);
  await expect(app.text('恭喜您，修改成功')).toBeVisible();
  await other.show('SupplierOrderModify', of);
  await expect(other.page.getByLabel('采购单号')).toHaveValue('CG7');
  await expect(other.page.getByLabel('订单备注')).toHaveValue('请轻放');
});

test('money that is still being checked is checked once', async ({ app, page }) => {
  await app.open({ as: 'manager', storage: true });
  const check = async () => {
    await app.show('SupplierOrderList', { orderStatus: 6 });
    await app.button('代收/核销').first().click();
    await page.getByLabel('代收金额').fill('100.5');
    await page.getByLabel('核销金额').fill('40');
    await app.button('确定').click();
  };
  const verified = () => app.calls('order.supplier.orderverifycollectionmoney');
  await app.fault({ operation: 'order.supplier.orderverifycollectionmoney', kind: 'delay', times: 1 });
  await check();
  await expect.poll(verified).toHaveLength(1);
  await app.button('取消').click();
  await app.button('返回').click();
  await check();
  await app.release();
  await expect(app.text('代收核销成功！').first()).toBeVisible();
  await app.button('代收/核销').first().click();
  await expect(app.text('已核销金额').locator('../..')).toContainText('40.00');
  expect(await verified()).toHaveLength(1);
});

test('after a refusal or a lost reply only the order itself is read again', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList');
  // It stands there as long as an order is ticked.
  const together = app.button('合并支付');
  await page
    .getByRole('checkbox', { name: /^合并支付/ })
    .first()
    .click();
  const receive = async () => {
    await app.button('立即收货').first().click();
    await app.button('确定').click();
  };
  await app.fault({ operation: 'order.trade.chkreceivingnew', kind: 'refuse', message: '仓库盘点中', times: 1 });
  await receive();
  await expect(app.text(/仓库盘点中/)).toBeVisible();
  await expect(together).toBeVisible();
  const before = await app.button('立即收货').count();
  await app.loseReply('order.trade.chkreceivingnew');
  await app.fault({ operation: 'order.order.listbybuyers', kind: 'delay' });
  await receive();
  await expect(app.text(/^暂未收到/)).toBeVisible();
  await expect(app.button('立即收货').first()).toBeDisabled();
  await app.release();
  await expect(app.button('立即收货')).toHaveCount(before - 1);
  await expect(together).toBeVisible();
});

/** A part of an order is on its way to the customer. */
const sendPart = async (app: App) => {
  const oddNumber = await toShip(app);
  await app.show('SupplierOrderSendGoods', { oddNumber });
  await ship(app, '22');
  await expect(app.text('发货成功')).toBeVisible();
  return { oddNumber, storeId: 104, dispatchId: 90561 };
};
const deliver = async (app: App) => {
  await app.button('确认收货并收款').click();
  await app.button('确定').click();
};

test('a delivery that ended its order without a reply goes on from there', async ({ app }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierSendSure', await sendPart(app));
  await app.loseReply('order.adjust.confirm');
  await deliver(app);
  await expect(app.text(/^暂未收到/)).toBeVisible();
  await deliver(app);
  await expect.poll(app.visited).toBe('Cashier');
});

test('a part that was delivered without a reply is paid for while another one is under way', async ({ app }) => {
  await app.open({ as: 'manager' });
  const first = await sendPart(app);
  await sendPart(app);
  await app.show('SupplierSendSure', first);
  await app.loseReply('order.trade.chkreceiving');
  await deliver(app);
  await expect.poll(app.visited).toBe('Cashier');
});

test('who can not collect after a delivery reads that the money is still due', async ({ app }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierSendSure', await sendPart(app));
  await app.fault({ operation: 'order.trade.mergepay', kind: 'drop' });
  await deliver(app);
  await expect(app.text(/^已确认收货，货款尚未收取/)).toBeVisible();
});

test('staff who receive goods for a customer read whether the money is still due', async ({ app }) => {
  await app.open({ as: 'manager' });
  for (const [oddNumber, words] of [
    [`${before(10)}9055`, '确认收货成功'],
    [`${before(20)}9050`, /^已确认收货，货款尚未收取/],
  ] as const) {
    await app.show('SupplierOrderDetail', { oddNumber });
    await app.button('确认收货').click();
    await app.button('确定').click();
    await expect(app.text(words)).toBeVisible();
  }
});

test('who leaves a delivery before the cashier stands there reads that the money is still due', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  for (const [operation, oddNumber, storeId, storeName, dispatchId] of [
    ['order.trade.chkreceiving', `${before(20)}9050`, 101, '林溪便利店', 90501],
    ['order.trade.mergepay', `${before(21)}9035`, 102, '老街坊超市', 90351],
  ] as const) {
    await app.show('SupplierSendSure', { oddNumber, storeId, storeName, dispatchId });
    await app.fault({ operation, kind: 'delay' });
    await deliver(app);
    await expect.poll(() => app.calls(operation)).toHaveLength(1);
    await expect(app.button('正在提交')).toBeDisabled();
    await page.goBack();
    await expect(app.button('正在提交')).toBeHidden();
    await app.release();
    await expect(app.text(`${storeName}：已确认收货，货款尚未收取`)).toBeVisible();
  }
});

test('who delivers what the customer has paid meanwhile reads so', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const of = await sendPart(app);
  await app.show('SupplierSendSure', of);
  await expect(app.text('应送货数量：22')).toBeVisible();
  let paid = 1;
  await page.route('**/*', async (route) => {
    if (!route.request().postData()?.includes('order.trade.orderinfo')) return route.fallback();
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replaceAll('"PayStatus":0', `"PayStatus":${paid}`) });
  });
  await deliver(app);
  await expect(app.text(/^客户已付款/)).toBeVisible();
  expect(await app.calls('order.adjust.save')).toHaveLength(0);
  await page.goBack();
  await expect(app.button('确认收货并收款')).toBeHidden();
  // The office has still to book what he has remitted.
  paid = 2;
  await app.show('SupplierSendSure', of);
  await app.button('确认收货并收款').click();
  await expect(app.text(/客户已提交汇款，订单待入账/)).toBeVisible();
});

test('what a colleague has handed over is not handed over again', async ({ app }) => {
  await app.open({ as: 'manager' });
  const of = await sendPart(app);
  const other = await app.beside('officeManager');
  await app.show('SupplierSendSure', of);
  await expect(app.text('应送货数量：22')).toBeVisible();
  await other.show('SupplierSendSure', of);
  // The reply to the last step is looked for.
  await other.loseReply('order.trade.chkreceiving');
  await deliver(other);
  await expect.poll(other.visited).toBe('Cashier');
  await deliver(app);
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(app.text(/^已确认收货，货款尚未收取/)).toBeVisible();
  expect(await app.calls('order.adjust.save')).toHaveLength(1);
});

test('a return that a colleague has received is not put into stock again', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const other = await app.beside('officeManager');
  const open = async (by: App) => {
    await by.show('SupplierRetreatList');
    await by.text('待收货', true).first().click();
    await by
      .text(/^退货单号：/)
      .first()
      .click();
  };
  const receive = async (by: App) => {
    await by.button('确认收货').click();
    await by.button('确定').click();
  };
  await open(app);
  await loseRequest(page, 'order.retreat.toreceive');
  await receive(app);
  await expect(app.text(/^暂未收到/)).toBeVisible();
  await open(other);
  await receive(other);
  await expect(other.button('确认退款')).toBeVisible();
  await receive(app);
  await expect(app.text('待发货/退款', true)).toBeVisible();
  await app.button('确认收货').click();
  await app.button('已入库').click();
  await expect(app.button('确认退款')).toBeVisible();
  expect(await app.calls('order.retreat.inventoryin')).toHaveLength(1);
});

test('who leaves an order while its pictures go up hears that it was not sent', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const goods = '<Goods><GoodsId>10081</GoodsId><AuxRate>1</AuxRate><AuxUnit>瓶</AuxUnit><AuxQty>30</AuxQty></Goods>';
  await app.show('OrderConfirm', { productinfo: Buffer.from(goods).toString('base64') });
  const picture = { name: 'a.png', mimeType: 'image/png', buffer: await page.screenshot() };
  const chooser = page.waitForEvent('filechooser');
  await app.button('添加图片').click();
  await (await chooser).setFiles(picture);
  await app.fault({ operation: '/upload', kind: 'delay', times: 1 });
  await app.button('提交订单').click();
  await expect(app.button('提交订单')).toBeHidden();
  await app.button('返回').click();
  await expect(app.text('您已离开，订单没有提交')).toBeVisible();
});

test('an assignment that was refused still ships from the depot that was chosen', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await toShip(app);
  await app.show('SupplierOrderSendGoods', { assignId: 90562 });
  await app.button(/^发货仓库/).click();
  await page.getByRole('option', { name: '良渚总仓' }).click();
  await app.fault({ operation: 'order.goods.send', kind: 'refuse', message: '仓库盘点中', times: 1 });
  await ship(app, '22');
  await expect(app.text(/仓库盘点中/)).toBeVisible();
  await app.button('确认发货').click();
  await app.button('确定').click();
  await expect(app.text('发货成功')).toBeVisible();
  const [refused, sent] = (await app.calls('order.goods.send')).map(({ fields }) => fields);
  expect(sent.Goods).toBe(refused.Goods);
  expect(sent.Goods).toContain('<DepotId>1<');
  // As the order's own goods they would leave once more with the assignment.
  expect(sent.AssignId).toBe('90562');
});

const saveOrder = async (by: App) => {
  await by.button('确定修改').click();
  await by.button('确定').click();
};

test('no part of an order leaves for an address that it no longer goes to', async ({ app }) => {
  await app.open({ as: 'manager' });
  const office = await app.beside('officeManager');
  const oddNumber = `${before(6)}9057`;
  await app.show('SupplierOrderSendGoods', { oddNumber, assignId: 90571 });
  await expect(app.text(/五常大道168号/)).toBeVisible();
  await office.show('SupplierOrderModify', { oddNumber, storeId: 101 });
  await office.button('编辑王女士的地址').click();
  await office.text(/天目山路180号/).click();
  await saveOrder(office);
  await expect(office.text('恭喜您，修改成功')).toBeVisible();
  await app.button('确认发货').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(app.text(/天目山路180号/)).toBeVisible();
  expect(await app.calls('order.goods.send')).toEqual([]);
});

test('nobody acts on an order as it was before', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const staff = await app.beside('manager');
  const expectChanged = async (by: App, operation: string) => {
    await expect(by.text(/已有更新/)).toBeVisible();
    expect(await app.calls(operation)).toHaveLength(0);
  };
  // A parcel that has just been sent would count as received.
  const partly = { oddNumber: `${before(12)}9054` };
  await app.show('OrderDetail', partly);
  await app.button(/^发货信息/).click();
  const parcels = app.text('发货单号');
  await expect(parcels).toHaveCount(1);
  await app.button('部分收货').click();
  // Of several, one may have arrived.
  await expect(app.text(/会全部确认/)).toBeVisible();
  await staff.show('SupplierOrderSendGoods', partly);
  await staff.button('确认发货').click();
  await expect(staff.text('发货成功')).toBeVisible();
  await app.button('确定').click();
  await expectChanged(app, 'order.trade.chkreceivingnew');
  await expect(parcels).toHaveCount(2);
  await app.button('立即收货').click();
  await app.button('确定').click();
  await expect(app.text('确认收货成功')).toBeVisible();

  // What has been paid costs no other amount.
  const open = { oddNumber: `${before(0)}9060`, storeId: 101 };
  await staff.show('SupplierOrderModify', open);
  await staff.text('整单减价').click();
  await staff.page.getByLabel('立减金额').fill('10');
  await app.show('OrderDetail', open);
  await app.button('立即付款').click();
  await app.button('立即支付').click();
  await page.getByPlaceholder('请输入支付密码').fill('888888');
  await app.button('确定').click();
  await expect(app.text('恭喜您，订单支付成功')).toBeVisible();
  await saveOrder(staff);
  await expectChanged(staff, 'order.trade.adjustorder');
  await expect(staff.text('整单减价')).toBeHidden();

  // All that was ordered when the page opened is not all any more.
  const toSend = { oddNumber: `${before(8)}9056`, storeId: 101 };
  await staff.show('SupplierOrderSendGoods', toSend);
  await staff.page.getByRole('radio', { name: '下沙分仓' }).click();
  await expect(staff.page.getByRole('spinbutton')).toHaveValue('110');
  await staff.show('SupplierOrderModify', toSend);
  await staff.text(/^种类/).click();
  await staff.page.getByRole('spinbutton').fill('6');
  await staff.button('确定').click();
  await saveOrder(staff);
  await expect(staff.text('恭喜您，修改成功')).toBeVisible();
  const sent = await app.calls('order.goods.send');
  await staff.button('确认发货').click();
  await expect(staff.text(/已有更新/)).toBeVisible();
  expect(await app.calls('order.goods.send')).toEqual(sent);
});

test('goods that were added without a reply stand in the order once', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderModify', { oddNumber: await toShip(app), storeId: 104 });
  await app.text(/^种类/).click();
  await app.button('新增').click();
  await app.text(FRUIT, true).click();
  await app.button('保存').click();
  await app.button('确定').click();
  const saved = () => app.calls('order.trade.adjustorder');
  await app.loseReply('order.trade.adjustorder');
  await app.fault({ operation: 'order.trade.adjustorder', kind: 'delay', times: 1 });
  await saveOrder(app);
  await expect.poll(saved).toHaveLength(1);
  // Nor does anybody hear whether they are there.
  await app.fault({ operation: 'order.trade.getorderinfo', kind: 'garble', times: 1 });
  await app.release();
  await expect(app.text(/^暂未收到/)).toBeVisible();
  await page.getByLabel('订单备注').fill('请轻放');
  await saveOrder(app);
  await expect(app.text(/已有更新/)).toBeVisible();
  await saveOrder(app);
  await expect(app.text('恭喜您，修改成功')).toBeVisible();
  const [first, second] = (await saved()).map(({ fields }) =>
    Object.values(fields)
      .join()
      .match(/<GoodsId>/g),
  );
  expect(second).toEqual(first);
});

test('who presses a step on a return is asked at once, and nowhere else', async ({ app }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierRetreatList');
  const title = (await app.text(/^退货单号：\d*TH\d+1028$/).textContent()) ?? '';
  await app.show('SupplierRetreatDetail', { oddNumber: title.slice(5) });
  await expect(app.button('确认收货')).toBeVisible();
  await app.fault({ operation: 'order.retreat.get', kind: 'delay', times: 1 });
  await app.button('确认收货').click();
  await app.button('确定').click();
  await expect(app.button('确认收货')).toBeDisabled();
  await app.button('返回').click();
  await app.release();
  await expect(app.text('操作成功')).toBeVisible();
});

test('a discount stays although a colleague has lowered the order', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const of = { oddNumber: await toShip(app), storeId: 104 };
  const other = await app.beside('officeManager');
  await app.show('SupplierOrderModify', of);
  await app.text('整单减价').click();
  await page.getByLabel('立减金额').fill('20');
  await other.show('SupplierOrderModify', of);
  await other.text(/^种类/).click();
  await other.page.getByRole('spinbutton').fill('3');
  await other.button('确定').click();
  await saveOrder(other);
  await expect(other.text('恭喜您，修改成功')).toBeVisible();
  await saveOrder(app);
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(page.getByLabel('立减金额')).toHaveValue('20');
  await expect(app.text('¥483.40')).toBeVisible();
});

test('after a success a page rests until it has read itself anew, and calls nothing failed', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierRetreatList');
  const title = (await app.text(/^退货单号：TH\d+1028$/).textContent()) ?? '';
  await app.show('SupplierRetreatDetail', { oddNumber: title.slice(5) });
  await app.fault({ operation: 'order.retreat.toreceive', kind: 'delay', times: 1 });
  await app.button('确认收货').click();
  await app.button('确定').click();
  await expect.poll(() => app.calls('order.retreat.toreceive')).toHaveLength(1);
  await app.loseReply('order.retreat.get', { ms: 60_000 });
  await app.release();
  await expect(app.text('操作成功')).toBeVisible();
  await expect(app.button('确认收货')).toBeDisabled();

  await app.show('SupplierProductDetail', { productId: 1013 });
  const shelf = page.getByRole('switch', { name: '上架销售' });
  await expect(shelf).toBeChecked();
  await app.fault({ operation: 'mall.management.productinfo', kind: 'garble' });
  await shelf.click();
  await expect(app.text(/下架商品成功/)).toBeVisible();
  await expect(shelf).not.toBeChecked();

  await app.fault({ operation: 'mall.management.setshelved', kind: 'garble' });
  await shelf.click();
  await expect(app.text(/^暂未收到/)).toBeVisible();
  await expect(app.text('网络繁忙，内容未能更新')).toBeVisible();
});
