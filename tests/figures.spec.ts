import type { Page } from '@playwright/test';
import { type App, expect, test } from './app';
import { opening } from './visit';

/** What stands over a name. */
const figure = (page: Page, name: string) =>
  page.getByText(name, { exact: true }).locator('xpath=preceding-sibling::*[1]');

test('the dashboard adds up the orders, and a new one has moved it at the next visit', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierDasRadar');
  await expect(figure(page, '订单数量')).toHaveText(/^\d+$/);
  const orders = Number(await figure(page, '订单数量').textContent());
  const money = Number(await figure(page, '订单金额').textContent());
  // The week holds the day, and is asked for once.
  const week = page.getByRole('radio', { name: '本周' });
  await week.click();
  await page.getByRole('radio', { name: '今日' }).click();
  await week.click();
  await expect.poll(async () => Number(await figure(page, '订单数量').textContent())).toBeGreaterThanOrEqual(orders);
  expect((await app.calls('marketing.customer.overall')).map(({ fields }) => fields.type)).toEqual(['day', 'week']);

  await page.goBack();
  const store = await app.beside('store');
  const water = '<Goods><GoodsId>10081</GoodsId><AuxRate>1</AuxRate><AuxUnit>瓶</AuxUnit><AuxQty>50</AuxQty></Goods>';
  await store.show('OrderConfirm', { productinfo: Buffer.from(water).toString('base64') });
  await store.page.getByRole('button', { name: '提交订单' }).click();
  await expect(store.page.getByRole('button', { name: '立即支付' })).toBeVisible();
  await app.show('SupplierDasRadar');
  await expect(figure(page, '订单数量')).toHaveText(String(orders + 1));
  expect(Number(await figure(page, '订单金额').textContent())).toBeGreaterThan(money);
});

test('figures of today and of this month are those of the new day in the morning', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  for (const [route, operation, name] of [
    ['SupplierDasRadar', 'marketing.customer.overall', '今日'],
    ['SupplierPurchase', 'supplier.customer.storepurchasetop', '今日'],
    ['AchievementRoyalty', 'clerk.performance.percentage', '本月提成'],
    ['AchievementReturnDetail', 'clerk.clerk.receiveddetail', '本月'],
  ]) {
    await app.show(route);
    await expect(app.text(name, true)).toBeVisible();
    await expect.poll(async () => (await app.calls(operation)).length).toBe(1);
    await page.evaluate(() => {
      const real = Date.now;
      Date.now = () => real() + 86_400_000;
      // The app comes back to the front, before a reply tells it the server's time.
      document.dispatchEvent(new Event('visibilitychange'));
    });
    await expect.poll(async () => (await app.calls(operation)).length).toBeGreaterThan(1);
  }
});

test('a phone that wakes without a network shows the new day once it has one', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const today = figure(page, '今日下单金额');
  await expect(today).toHaveText(/^¥/);
  await page.context().setOffline(true);
  await page.evaluate(() => {
    const real = Date.now;
    Date.now = () => real() + 86_400_000;
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await expect(today).toHaveText('—');
  await page.context().setOffline(false);
  await expect(today).toHaveText(/^¥/);
});

test('the owner reads no figures of the morning at noon, and those that stand there stay until the new ones', async ({
  app,
}) => {
  await app.open({ as: 'manager' });
  for (const [route, operation, shown] of [
    ['SupplierDasRadar', 'marketing.customer.overall', '订单金额'],
    ['SupplierRelationship', 'order.customer.countreport', '下单客户数'],
    ['SupplierDasWarn', 'marketing.statistics.arrears', '家欠款超过7天'],
    ['AchievementSale', 'clerk.clerk.salesperformance', '订单类型'],
    ['SupplierDasVisitDetail', 'marketing.customer.statistics', '距今未下单天数'],
  ] as const) {
    await app.show(...opening(route));
    await expect(app.text(shown, true)).toBeVisible();
    const asked = async () => (await app.calls(operation)).length;
    const before = await asked();
    await app.fault({ operation, kind: 'delay', times: 1 });
    await app.sleep();
    await expect.poll(asked).toBe(before + 1);
    await expect(app.text(shown, true)).toBeVisible({ timeout: 500 });
    await app.release();
  }
  await app.fault({ operation: 'marketing.customer.statistics', kind: 'refuse', message: '', times: 1 });
  await app.sleep();
  await expect(app.text('内容未能更新')).toBeVisible();
});

test('another kind of period is pressed where it stood before the last press', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('ShareToker');
  const [quarter, year] = ['季', '年'].map((name) => page.getByRole('radio', { name }));
  await expect(quarter).toBeVisible();
  const place = await quarter.boundingBox();
  await year.click();
  await expect(year).toBeChecked();
  expect(await quarter.boundingBox()).toEqual(place);
});

test('a warning counts the customers to whom it leads, and they to their visits', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierDasWarn');
  const row = page.getByRole('button', { name: '家超过15天未登录' });
  const count = Number.parseInt((await row.textContent()) ?? '', 10);
  await row.click();
  await expect(page.getByText(`${count}家最近15天未登录过`)).toBeVisible();
  await expect(page.getByText('最后登录：')).toHaveCount(count);
  const first = page.getByRole('link', { name: '最后登录' }).first();
  await first.click();
  await expect(page.getByText('距今未下单天数')).toBeVisible();
  await page.getByRole('tab', { name: '商品访问统计' }).click();
  await expect(page.getByText(/商品名称：|暂无访问记录/).first()).toBeVisible();
});

test('a debt that was collected is gone from the lists that led to it', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierDasWarn');
  const row = page.getByRole('button', { name: '家欠款超过30天' });
  const count = Number.parseInt((await row.textContent()) ?? '', 10);
  await row.click();
  await app.text('欠款总金额：').first().click();
  for (const name of ['全选', '确认收款', '刷卡收款', '确定', '返回']) await app.text(name, true).click();
  await expect(app.text('欠款总金额：')).toHaveCount(count - 1);
  await page.goBack();
  await expect(row).toHaveText(new RegExp(`^${count - 1}家`));

  // From the list of customers the way leads through a customer's account to the cashier.
  await app.show('SupplierStoreList', { pageType: 1 });
  const customer = page.getByRole('button', { name: '小满生活馆' });
  await expect(customer).toContainText(/¥[1-9][\d.]*应收款/);
  for (const name of ['小满生活馆', '往来', '去收款', '全选', '确认收款', '刷卡收款', '确定', '返回'])
    await app.text(name, true).click();
  await expect(app.button('去收款')).toBeVisible();
  await page.goBack();
  await expect(app.text('进货总额（元）')).toBeVisible();
  await page.goBack();
  await expect(customer).toContainText('¥0.00应收款');
});

test('what is collected from a warning or a statement is what it names, not what was ordered since', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const collects = async (due: string) => {
    await app.text('全选').click();
    await expect(page.getByText(/^合计（/).locator('..')).toHaveText(new RegExp(`¥${due}$`));
    await page.goBack();
  };
  await app.show('SupplierDasWarn');
  await page.getByRole('button', { name: '家欠款超过30天' }).click();
  const owed = page.getByText(/^欠款总金额：/).first();
  const due = (await owed.innerText()).replace(/[^\d.]/g, '');
  await owed.click();
  await collects(due);

  const endTime = new Date(Date.now() - 30 * 86_400_000).toISOString().slice(0, 10);
  await app.show('SupplierDealingInfo', { buyerId: 125, buyerName: '湘湖农家乐', endTime });
  await app.button('去收款').click();
  await expect(app.text(`最早 至 ${endTime}`)).toBeVisible();
  await collects(due);
});

test('what a customer owes to a branch is what its bills there come to', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierDealingErp');
  await app.button('筛选').click();
  await app.text('余杭分公司').click();
  const customer = page.getByRole('link', { name: '林溪便利店' });
  await expect(customer).toContainText('往来：¥0.00');
  await customer.click();
  await expect(app.text('总未结算').locator('..')).toHaveText('总未结算¥0.00');
  await expect(app.text('林溪便利店', true)).toBeVisible();
});

test('behind what a customer owes of the chosen days stand the documents of these days', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierDealingMain');
  await app.button('筛选').click();
  await app.text('请选择开始时间').click();
  await page.getByRole('dialog', { name: '时间选择' }).getByText('确定').click();
  await app.button('确定').click();
  const [owed, days] = [page.getByText(/^应收：/), app.text(/^\d{4}-\d\d-\d\d 至 今天$/)];
  await expect(owed.first()).toBeVisible();
  await expect(days).toBeVisible();
  const due = await owed.first().innerText();
  await owed.first().click();
  await expect(app.text('对账明细')).toBeVisible();
  await expect(days).toBeVisible();
  await expect(app.text('暂无往来单据').or(owed.first())).toBeVisible();
  const amounts = (await owed.allInnerTexts()).map((text) => Number(text.replace(/[^\d.]/g, '')));
  expect(`应收：¥${amounts.reduce((sum, one) => sum + one, 0).toFixed(2)}`).toBe(due);
});

test('behind what came in within a period stand the receipts of its days', async ({ app, page }) => {
  await app.open({ as: 'clerk' });
  await app.show('AchievementSale');
  for (const [period, days] of [
    ['日', /^(\S+) 至 \1$/],
    ['月', /^(\S+)-01 至 \1-(28|29|30|31)$/],
    ['季', /^(\d+)-(01-01 至 \1-03-31|04-01 至 \1-06-30|07-01 至 \1-09-30|10-01 至 \1-12-31)$/],
    ['年', /^(\d+)-01-01 至 \1-12-31$/],
  ] as const) {
    await page.getByRole('radio', { name: period, exact: true }).click();
    await app.text('回款明细').click();
    await expect(app.text(days)).toBeVisible();
    await page.goBack();
  }
});

test('behind the visits of a day stand those of that day', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierSignBook');
  await app.button('筛选').click();
  await app.text('按日').click();
  await app.button('确定').click();
  const day = (await app.text(/^统计时间：\d+-\d+-\d+$/).innerText()).slice(5);
  const clerk = page.getByRole('link').first();
  const [name] = (await clerk.innerText()).split('\n');
  await clerk.click();
  await expect(app.text('拜访记录', true)).toBeVisible();
  await expect(app.text(name, true)).toBeVisible();
  expect((await app.calls('supplier.signbook.page')).at(-1)?.fields.Condition).toContain(day);
});

test('a month with many visits never counts fewer customers than were called at', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await page.route('**/*', async (route) => {
    const fields = new URLSearchParams(route.request().postData() ?? '');
    if (!fields.get('method')?.endsWith('supplier.signbook.page')) return route.fallback();
    const before = Number(fields.get('PageIndex')) > 1 ? 20 : 0;
    const data = Array.from({ length: before ? 5 : 20 }, (_, at) => ({
      Id: before + at + 1,
      StoreId: before + at + 1,
    }));
    await route.fulfill({ json: { Success: true, Code: '200', Message: '', Content: { count: 25, data } } });
  });
  await app.show('SupplierVisitMain', { clerkId: 12 });
  await expect(app.text('拜访20家以上')).toBeVisible();
  await app.scrollTo(app.text('已加载全部'));
  await expect(app.text('拜访25家', true)).toBeVisible();
});

const FRUIT = '砂糖橘 9斤装';

/** The amount that stands with a name. */
const sum = async (app: App, name: string) => {
  const figure = app.text(name, true).first().locator('..');
  await expect(figure).toHaveText(/\d\.\d\d/);
  return Number((await figure.innerText()).replace(/[^\d.]/g, ''));
};

test('after a busy day both sides read the same of it on every page', async ({ app, page }) => {
  // Two people's whole day.
  test.slow();
  const goods = '<Goods><GoodsId>10081</GoodsId><AuxRate>1</AuxRate><AuxUnit>瓶</AuxUnit><AuxQty>50</AuxQty></Goods>';
  const of = { storeId: 101, storeName: '林溪便利店' };
  await app.open({ as: 'store' });
  const desk = await app.beside('manager');
  const press = async (one: App, ...names: (string | RegExp)[]) => {
    for (const name of names) await one.button(name).last().click();
  };

  // The store orders fifty bottles, and staff take five yuan off.
  await app.show('OrderConfirm', { productinfo: Buffer.from(goods).toString('base64') });
  await app.text('在线支付').click();
  await app.text('货到付款').click();
  await press(app, '提交订单');
  await expect(app.button('查看订单')).toBeVisible();
  await desk.show('SupplierOrderList', { orderStatus: 5, ...of });
  const number = (
    (await desk
      .text(/^订单编号：/)
      .first()
      .textContent()) ?? ''
  ).slice(5);
  await desk.text(number).click();
  await press(desk, '更多');
  await desk.text('修改订单').click();
  await desk.text('整单减价').click();
  await desk.page.getByLabel('立减金额').fill('5');
  await press(desk, '确定修改', '确定');
  await expect(desk.text('¥113.70').first()).toBeVisible();

  // They ship them all, hand over forty and take the money for these.
  await desk.show('SupplierOrderSendGoods', { oddNumber: number });
  await desk.page.getByRole('spinbutton').fill('50');
  await press(desk, '确认发货');
  await expect(desk.text('发货成功')).toBeVisible();
  await desk.show('SupplierSendList', of);
  await desk.page.getByRole('checkbox', { name: new RegExp(`${number}$`) }).click();
  await press(desk, '确认送货');
  await desk.page.getByRole('spinbutton').fill('40');
  await press(desk, '确认收货并收款', '确定', '立即收款');
  await desk.page.getByPlaceholder('请输入现金金额').fill('93.56');
  await press(desk, '确定');
  await expect(desk.text(/^恭喜您，/)).toBeVisible();

  // The store gives ten of them back.
  await app.show('OrderList', { orderStatus: 7 });
  await app.button('申请售后').first().click();
  await page.getByRole('spinbutton').fill('10');
  await page.getByRole('checkbox', { name: /^选择/ }).first().click();
  await page.getByLabel('详细原因描述').fill('多订了');
  await press(app, /^退款渠道/);
  await page.getByRole('option', { name: '退款至银行卡' }).click();
  await press(app, /^银行账号/);
  await page.getByRole('option').first().click();
  await press(app, '提交申请');
  await app
    .text(/^退货单号：/)
    .first()
    .click();
  await desk.show('SupplierRetreatList', of);
  await desk
    .text(/^退货单号：/)
    .first()
    .click();
  await press(desk, '审核通过', /^售后仓/);
  await expect(desk.text('已审核')).toBeVisible();
  await press(app, '返回');
  await app
    .text(/^退货单号：/)
    .first()
    .click();
  await press(app, '确认发货', /^快递公司/);
  await page.getByRole('option', { name: '顺丰速运' }).click();
  await page.getByPlaceholder('请输入快递单号').fill('SF1442');
  await press(app, '确定');
  await expect(app.text('待收货')).toBeVisible();
  await press(desk, '返回');
  await desk
    .text(/^退货单号：/)
    .first()
    .click();
  await press(desk, '确认收货', '确定', '确认退款');
  await desk.page.getByPlaceholder('请输入确认退款备注').fill('已验收');
  await press(desk, '确定');
  await expect(desk.text('已完成')).toBeVisible();

  // It tops up its balance and asks for a part of its commission, and goods come in.
  await app.show('Recharge');
  await page.getByLabel('充值金额', { exact: true }).fill('500');
  await press(app, '去充值');
  await page.getByRole('radio', { name: '微信支付' }).click();
  await press(app, '立即支付');
  await page.getByRole('dialog', { name: '微信支付' }).getByText('立即支付').click();
  await expect(app.button('查看预存款')).toBeVisible();
  await app.show('DistributionMain');
  const commission = await sum(app, '可提现金额');
  await press(app, '一键提现');
  await page.getByLabel('提现金额：').fill('100');
  await press(app, '提交申请');
  await expect(app.text('提交申请成功，审核通过后到账')).toBeVisible();
  await desk.show('SupplierStorageList');
  await press(desk, '商品入库', '＋添加商品');
  await desk.text(FRUIT).click();
  await press(desk, '保存');
  await desk.page.getByRole('spinbutton').first().fill('24');
  await desk.page.getByRole('switch', { name: '是否草稿' }).click();
  await press(desk, '确认入库');
  await expect(desk.text('入库成功！')).toBeVisible();

  const read = async (one: App, route: string, name: string) => {
    await one.show(route, of);
    return sum(one, name);
  };
  expect(await read(app, 'DistributionMain', '可提现金额')).toBeCloseTo(commission - 100);
  const [owes, prepaid] = [await read(app, 'StoreDealingMain', '应付金额'), await sum(app, '预付金额')];
  expect(await read(desk, 'StoreDealingMain', '应收金额')).toBe(owes);
  expect(await sum(desk, '预收金额')).toBe(prepaid);
  const bought = await read(desk, 'SupplierStoreSummary', '进货总额（元）');
  expect(await sum(desk, '退款总额（元）')).toBe(19);
  await desk.show('SupplierStoreDetail', of);
  await desk.text('客户分析').click();
  expect([await sum(desk, '交易金额'), await sum(desk, '应收金额')]).toEqual([bought, owes]);

  // What the home adds up is what its list and the page behind a customer collect.
  const all = await read(desk, 'SupplierDealingMain', '应收金额');
  expect(await read(desk, 'SupplierMain', '待收款金额')).toBe(all);
  await desk.text('待收款金额').click();
  await desk.page.getByPlaceholder('请输入客户名称或电话').fill(of.storeName);
  await desk.page.keyboard.press('Enter');
  await desk.text(`金额：¥${owes.toFixed(2)}`).click();
  await desk.text('全选').click();
  await expect(desk.text(`¥${owes.toFixed(2)}`)).toBeVisible();

  await desk.show('SupplierStockList', { barCode: FRUIT });
  const lies = (name: string) => desk.text(name).locator('..').innerText();
  await expect(desk.text('其中已订未发')).toBeVisible();
  const [promised = 0, ...depots] = (
    await Promise.all(['其中已订未发', '良渚总仓', '下沙分仓', '良品仓'].map(lies))
  ).map((text) => Number(text.replace(/\D/g, '')));
  const free = depots.reduce((left, one) => left + one, -promised);
  // Opened from a promotion it shows all that can be sold, not only what is left at the special price.
  await app.show('ProductDetail', { productId: 1062, sellerId: 8, ruleId: 1 });
  await expect(app.text(`库存 ${free}箱`)).toBeVisible();
});
