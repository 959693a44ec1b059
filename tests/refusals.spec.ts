import { type App, expect, test } from './app';
import { before } from './visit';

interface Step {
  page: string;
  params?: object;
  /** What is refused, and the buttons that lead to it. */
  operation: string;
  press: string[];
  /** The server gives no reason. */
  isWordless?: boolean;
  /** What is read, where it isn't the server's own reason. */
  said?: string;
}

const steps: Record<'store' | 'manager', Step[]> = {
  store: [
    {
      page: 'OrderList',
      params: { orderStatus: 1 },
      operation: 'order.trade.immediatelypay',
      press: ['立即付款'],
      said: '订单支付失败',
    },
    {
      page: 'OrderList',
      params: { orderStatus: 6 },
      operation: 'order.trade.chkreceivingnew',
      press: ['立即收货', '确定'],
    },
    { page: 'CouponList', operation: 'market.coupon.receive', press: ['继续领取'] },
    { page: 'StoreAccountEdit', operation: 'store.shop.edit', press: ['保存'] },
    {
      page: 'ForgetPayPwd',
      operation: 'account.store.get.initiator.mobile',
      press: [],
      isWordless: true,
      said: '获取预留手机号码失败',
    },
    { page: 'AddBankAccount', operation: 'finance.bankcode.list', press: [] },
    // Its sheet stays open for another try.
    {
      page: 'OrderList',
      params: { orderStatus: 1 },
      operation: 'order.trade.cancel',
      press: ['取消订单', '确定'],
      said: '订单取消失败',
    },
  ],
  manager: [
    {
      page: 'SupplierOrderList',
      params: { orderStatus: 6 },
      operation: 'order.trade.chkreceiving',
      press: ['确认收货', '确定'],
    },
    { page: 'SupplierAccountEdit', operation: 'supplier.supplier.edit', press: ['保存'] },
    {
      page: 'ReportAdd',
      operation: 'oa.record.automaticallyrecord',
      press: ['自动生成日报'],
      isWordless: true,
      said: '生成失败，请稍后再试',
    },
    {
      page: 'SupplierStockList',
      operation: 'supplier.depot.list',
      press: [],
      isWordless: true,
      said: '仓库信息加载失败',
    },
    {
      page: 'SupplierSalesOrder',
      params: { storeId: 101, storeName: '林溪便利店' },
      operation: 'store.address.getdefaultaddress',
      press: [],
    },
    // A list, alone and under tabs.
    { page: 'ReportMain', operation: 'oa.record.myreceive.get', press: [] },
    { page: 'SupplierOrderList', operation: 'order.order.listbybuyers', press: [] },
    // Its sheet stays open, too.
    {
      page: 'SupplierOrderList',
      params: { orderStatus: 1 },
      operation: 'order.trade.cancel',
      press: ['取消订单', '确定'],
      said: '订单取消失败:order.trade.cancel维护中',
    },
  ],
};

async function meet(app: App, { page, params, operation, press, isWordless, said }: Step) {
  // Of its own: what the step before said may still stand there.
  const message = isWordless ? '' : `${operation}维护中`;
  await app.fault({ operation, kind: 'refuse', message, times: 1 });
  await app.show(page, params);
  for (const name of press) await app.button(name).first().click();
  await expect(app.text(said ?? message), `${page}: ${operation}`).toBeVisible();
}

for (const as of ['store', 'manager'] as const) {
  test(`whoever asked as a ${as} reads why it was refused`, async ({ app }) => {
    await app.open({ as });
    for (const step of steps[as]) await meet(app, step);
  });
}

test('whoever is asked for something is led to it', async ({ app, page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await app.open({ as: 'store' });
  await app.show('ProductDetail', { productId: 1008 });
  const count = page.getByRole('spinbutton', { name: '数量' }).first();
  await expect(count).not.toBeInViewport();
  await app.button('加入购物车').click();
  await expect(app.text('请确定需要购买的货品数量！')).toBeVisible();
  await expect(count).toBeInViewport({ ratio: 1 });

  await app.show('Login');
  await app.login('manager');
  await app.show('ReportAdd');
  await page.getByPlaceholder('请输入其他事项（800字以内）').fill('无\n'.repeat(40));
  await app.button('提交').click();
  await expect(page.getByPlaceholder('请输入今日工作（800字以内）')).toBeInViewport();
  await page.getByPlaceholder('请输入今日工作（800字以内）').fill('拜访客户');
  await app.button('提交').click();
  await expect(app.text('请选择汇报对象！')).toBeVisible();
  await expect(app.text('汇报给')).toBeInViewport({ ratio: 1 });
});

test('a page that has been read again does not close any more', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.clock.install();
  for (const [list, operation, name, own] of [
    ['PackageSaleList', 'market.packedsaleproduct.widget', '早餐组合', '立即购买'],
    ['CommentList', 'mall.comments.getwaitcommentorderinfo', '立即评价', '添加图片'],
  ]) {
    await app.show(list);
    await app.fault({ operation, kind: 'refuse', message: '系统繁忙', times: 1 });
    await app.button(name).or(page.getByRole('link', { name })).first().click();
    await app.button('点击重新加载').click();
    await expect(app.button(own).first()).toBeVisible();
    await page.clock.runFor(3000);
    await expect(app.button(own).first()).toBeVisible();
  }
});

test('whoever leaves a typed report is asked first, whichever way he goes', async ({ app, page }) => {
  await app.open({ as: 'officeClerk' });
  await app.show('ReportAdd');
  const work = page.getByLabel('今日工作');
  await work.fill('拜访客户');
  for (const [leave, stay] of [
    [() => app.button('返回').click(), () => app.button('继续填写').click()],
    [() => page.goBack(), () => page.keyboard.press('Escape')],
  ]) {
    await leave();
    await expect(app.text('离开后填写的内容不会保留')).toBeVisible();
    await stay();
    await expect(app.text('离开后填写的内容不会保留')).toBeHidden();
    await expect(work).toHaveValue('拜访客户');
  }
  await app.button('返回').click();
  await app.button('放弃').click();
  await expect(work).toBeHidden();
});

test('a number that was typed last is asked about, too, when the back key leaves its form', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierPurchaseApply', { inventoryId: 324 });
  const count = page.getByRole('spinbutton');
  await count.fill('18');
  await page.goBack();
  await app.button('继续填写').click();
  await expect(count).toHaveValue('18');
});

test('whoever has only looked at a form just leaves it, who has changed one thing there is asked first', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  for (const [route, given, name, text] of [
    ['SupplierOrderModify', { oddNumber: `${before(2)}9059`, storeId: 101 }, '采购单号', 'CG1'],
    ['SupplierAddStorage', { inventoryId: 598 }, '详细地址', '文三路1号'],
    ['SupplierPurchaseApply', { inventoryId: 324 }, '备注', '易碎'],
    ['SupplierGiftModify', { giftId: 7 }, '备注', '易碎'],
    ['SupplierProductAdd', { productId: 1001 }, '包装规格', '散装'],
    ['SupplierProductAdd', {}, '包装规格', '散装'],
    ['SupplierStoreAdd', { storeId: 101 }, '联系人', '李雷'],
    ['StoreContactAdd', { storeId: 101 }, '职务：', '店长'],
    ['ClockInRuleAdd', { ruleId: 1 }, '规则名称', '总部'],
    ['SupplierAccountEdit', {}, '地址：', '文三路1号'],
  ] as const) {
    const field = page.getByLabel(name).last();
    await app.show(route, given);
    await expect(field).toBeVisible();
    await app.button('返回').click();
    await expect(field).toBeHidden();
    await app.show(route, given);
    await field.fill(text);
    await app.button('返回').click();
    await app.button('放弃').click();
    await expect(field).toBeHidden();
  }
});

test('a list to choose from that could not be read is asked for again, and reaches the open sheet', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  const couriers = { operation: 'annex.logistics.list' };
  await app.fault({ ...couriers, kind: 'refuse', message: '系统正在维护', times: 2 });
  await app.show('Cart');
  await app.button(/^结算/).click();
  await app.button('提交订单').click();
  await expect(app.text('请选择快递公司')).toBeVisible();
  await app.button(/^快递公司/).click();
  await expect(app.text('系统正在维护')).toBeVisible();
  await app.fault({ ...couriers, kind: 'delay', times: 1 });
  await app.button(/点击重新加载/).click();
  await expect(app.text('正在加载…')).toBeVisible();
  await app.release();
  await page.getByRole('option', { name: '顺丰速运' }).click();
  await app.button('提交订单').click();
  await expect.poll(app.visited).toBe('Cashier');
});
