import type { Page } from '@playwright/test';
import { expect, test } from './app';

const cards = (page: Page) => page.getByText(/^订单编号：/);
const tab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true });
const lists = 'order.order.listbybuyers';

test("the store's own tab counts its orders and leads to them", async ({ app, page }) => {
  await app.open({ as: 'store' });
  const entry = (name: string) => page.getByRole('link', { name });
  await app.fault({ operation: 'store.order.counts', kind: 'refuse', times: 1 });
  await tab(page, '我的').click();
  await expect(page.getByText('林溪便利店')).toBeVisible();
  await expect(entry('对账')).toBeVisible();
  await expect(entry('待支付')).toHaveText('待支付');

  await entry('待支付').click();
  await expect(tab(page, '待支付')).toHaveAttribute('aria-selected', 'true');
  await expect(cards(page)).toHaveCount(4);
  await app.button('取消订单').first().click();
  await app.button('确定').click();
  await expect(page.getByText('取消成功')).toBeVisible();
  await expect(cards(page)).toHaveCount(3);
  await page.goBack();
  await expect(tab(page, '我的')).toBeVisible();
  await expect(entry('待支付')).toHaveText('3待支付');
  await expect(entry('退换货')).toHaveText('5退换货');

  await entry('退换货').click();
  await page
    .getByText(/^退货单号：/)
    .first()
    .click();
  await app.button('取消申请').click();
  await app.button('确认取消').click();
  await expect(page.getByText('取消申请成功')).toBeVisible();
  await page.goBack();
  await expect(tab(page, '已取消')).toBeVisible();
  await page.goBack();
  await expect(entry('退换货')).toHaveText('4退换货');
});

test('every tab pages with the search that stands in the box', async ({ app, page }) => {
  const asked = async () =>
    (await app.calls(lists)).map(({ fields: f }) => [f.Status, f.PageIndex, f.SearchKeyword, f.ProductKeyword].join());
  await app.open({ as: 'store', scenario: 'manyOrders' });
  await app.show('OrderList', { orderStatus: 7 });
  await expect(cards(page).first()).toBeVisible();
  await tab(page, '全部').click();
  await expect(cards(page).first()).toBeVisible();

  await page.getByPlaceholder('订单号查询').fill('20250618');
  await page.getByPlaceholder('订单号查询').press('Enter');
  await expect(cards(page).first()).toContainText('订单编号：20250618');
  await tab(page, '已完成').click();
  await expect(cards(page).first()).toContainText('订单编号：20250618');
  await app.fault({ operation: lists, kind: 'garble', times: 1 });
  const toEnd = () => page.mouse.wheel(0, 20_000);
  await page.mouse.move(200, 500);
  await toEnd();
  await expect(page.getByText('点击重新加载')).toBeVisible();
  await page.getByText('点击重新加载').click();
  const [all, done, more] = ['-1,1,20250618,', '7,1,20250618,', '7,2,20250618,'];
  await expect.poll(asked).toEqual(['7,1,,', '-1,1,,', all, done, more, more]);
  await expect(async () => {
    await toEnd();
    await expect(page.getByText('已加载全部')).toBeVisible({ timeout: 300 });
  }).toPass();

  await tab(page, '全部').click();
  await app.button('筛选').click();
  await page.getByPlaceholder('请输入商品编号/名称').fill('没有的商品');
  await app.button('确定').click();
  await expect(page.getByText('没有符合条件的订单')).toBeVisible();
  // The list shows that it is narrowed.
  await page.getByRole('button', { name: '筛选', pressed: true }).click();
  await app.button('重置').click();
  await app.button('确定').click();
  await expect(cards(page).first()).toBeVisible();
  await expect(page.getByPlaceholder('订单号查询')).toHaveValue('');
  expect((await asked()).slice(-2)).toEqual(['-1,1,20250618,没有的商品', '-1,1,,']);
});

test('an order is cancelled for a reason, once, and stays when the tenant refuses', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 1 });
  const cancels = () => app.calls('order.trade.cancel');
  await app.button('取消订单').first().click();
  await page.getByRole('radio', { name: '其他' }).click();
  await app.button('确定').click();
  await expect(page.getByText('请填写取消订单的原因')).toBeVisible();
  expect(await cancels()).toEqual([]);

  await page.getByPlaceholder('请输入其他原因').fill('订错了');
  await app.fault({ operation: 'order.trade.cancel', kind: 'refuse', times: 1 });
  await app.button('确定').click();
  await expect(page.getByText('订单取消失败')).toBeVisible();
  await app.fault({ operation: 'order.trade.cancel', kind: 'delay' });
  await app.button('确定').click();
  await expect(app.button('提交中…')).toBeDisabled();
  // The sheet may be closed before the answer has come; until then the order takes nothing else.
  await page.getByRole('button', { name: '关闭' }).click();
  await expect(app.button('立即付款').first()).toBeDisabled();
  await app.release();
  await expect(cards(page)).toHaveCount(3);
  expect((await cancels()).map(({ fields: f }) => `${f.Cause} ${f.OtherCause}`)).toEqual([
    '其它原因 订错了',
    '其它原因 订错了',
  ]);
});

test('the buttons of an order do what they say, once', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 6 });
  await app.fault({ operation: 'order.trade.chkreceivingnew', kind: 'refuse', message: '稍后再试', times: 1 });
  for (const text of ['确认收货失败！稍后再试', '确认收货成功']) {
    await app.button('立即收货').first().click();
    await app.button('确定').click();
    await expect(page.getByText(text)).toBeVisible();
  }
  await expect(cards(page)).toHaveCount(2);

  await tab(page, '已作废').click();
  await app.button('删除订单').click();
  await app.button('取消').click();
  await expect(app.button('确定')).toBeHidden();
  await app.button('删除订单').click();
  await app.button('确定').click();
  await expect(page.getByText('删除成功')).toBeVisible();
  await expect(cards(page)).toBeHidden();

  await tab(page, '已完成').click();
  await app.button('立即评价').first().click();
  await expect.poll(app.visited).toBe('Comment');
  await page.goBack();
  await app.button('再次购买').first().click();
  await expect(page.getByText('加购成功！')).toBeVisible();
  await expect(page.getByRole('tab', { name: /购物车/ })).toHaveAttribute('aria-selected', 'true');

  await app.show('OrderList', { orderStatus: 1 });
  await app.fault({ operation: 'order.trade.immediatelypay', kind: 'delay' });
  await app.button('立即付款').first().dblclick();
  await app.release();
  await expect.poll(app.visited).toBe('Cashier');
  expect(await app.calls('order.trade.immediatelypay')).toHaveLength(1);
});

test('after a short outage an order can be read again by its button, or at the foot of the list', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 6 });
  await expect(cards(page)).toHaveCount(3);
  for (const [left, again] of [
    [2, app.button('立即收货').first()],
    [1, app.text('点击重新加载')],
  ] as const) {
    await app.fault({ operation: 'order.order.listbybuyers', kind: 'garble', times: 1 });
    await app.button('立即收货').first().click();
    await app.button('确定').click();
    await expect(app.text('确认收货成功')).toBeVisible();
    await again.click();
    await expect(cards(page)).toHaveCount(left);
  }
  expect(await app.calls('order.trade.chkreceivingnew')).toHaveLength(2);
});

test('an order that has changed keeps no other from being submitted', async ({ app, page }) => {
  await app.open({ as: 'store' });
  // A second one, which another device has cancelled meanwhile.
  await page.route('**/*', async (route) => {
    const sent = new URLSearchParams(route.request().postData() ?? '');
    const method = sent.get('method') ?? '';
    if (method.endsWith('order.trade.getorderinfo') && sent.get('OddNumber') === btoa('1')) {
      return route.fulfill({ json: { Success: true, Content: [{ Id: 1, OddNumber: '1', Status: 8 }] } });
    }
    if (!method.endsWith('order.order.listbybuyers')) return route.fallback();
    const response = await route.fetch();
    const json = await response.json();
    const { data } = json.Content;
    if (data.length) data.push({ ...data[0], Id: 1, OddNumber: '1' });
    await route.fulfill({ response, json });
  });
  await app.show('OrderList', { orderStatus: -5 });
  for (const at of [0, 1])
    await page
      .getByRole('checkbox', { name: /^批量提交/ })
      .nth(at)
      .click();
  await app.button('批量提交').click();
  await expect(app.text('部分订单内容已有更新，请核对后再提交')).toBeVisible();
  const [{ fields }] = await app.calls('order.trade.mergesubmit');
  expect(fields.OrderIds).toMatch(/^\d{4}$/);
});

test('orders are submitted and paid together', async ({ app, page }) => {
  const boxes = (name: RegExp) => page.getByRole('checkbox', { name });
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: -5 });
  await boxes(/^批量提交/).click();
  await app.button('批量提交').click();
  await expect(cards(page)).toHaveCount(0);
  await expect(app.button('批量提交')).toBeHidden();

  await tab(page, '待支付').click();
  await expect(boxes(/^合并支付/)).toHaveCount(2);
  for (const at of [0, 1])
    await boxes(/^合并支付/)
      .nth(at)
      .click();
  await boxes(/^合并支付/)
    .first()
    .click();
  await boxes(/^合并支付/)
    .first()
    .click();
  const total = (await page.getByText('合计：').locator('..').innerText()).match(/[\d.]+/g)?.join('');
  await app.button('合并支付').click();
  // The tenant has added the two orders up itself.
  await expect(page.getByText(`应付金额：¥${total}`)).toBeVisible();
});

test('an order that a colleague has cancelled keeps no other from being paid together', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList');
  await app.button('提交订单').click();
  await app.button('确定').click();
  await tab(page, '待支付').click();
  const boxes = page.getByRole('checkbox', { name: /^合并支付/ });
  await expect(boxes).toHaveCount(2);
  for (const at of [0, 1]) await boxes.nth(at).click();
  const colleague = await app.beside('subAccount');
  await colleague.show('OrderList', { orderStatus: 1 });
  await colleague.button('取消订单').first().click();
  await colleague.button('确定').click();
  await expect(colleague.text('取消成功')).toBeVisible();
  await app.button('合并支付').click();
  await expect(boxes).toHaveCount(1);
  await app.button('合并支付').click();
  await expect(app.text(/^应付金额：/)).toBeVisible();
});

test('an order that stands open shows what has been done with it elsewhere', async ({ app, page }) => {
  const number = () =>
    app
      .text(/^\d{12,}$/)
      .first()
      .innerText();
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 6 });
  // Its receipt ends once it has been opened.
  await app.fault({ operation: 'order.trade.chkreceivingnew', kind: 'delay' });
  const first = await cards(page).first().innerText();
  await app.button('立即收货').first().click();
  await app.button('确定').click();
  await expect.poll(() => app.calls('order.trade.chkreceivingnew')).toHaveLength(1);
  await app.text(first, true).click();
  await expect(app.button('立即收货')).toBeVisible();
  await app.release();
  await expect(app.text('确认收货成功')).toBeVisible();
  await expect(app.button('立即收货')).toBeHidden();
  await app.button('返回').click();

  await cards(page).last().click();
  const received = await number();
  await app.show('RetreatList');
  await app.show('OrderDetail', { oddNumber: received });
  await app.button('立即收货').click();
  await app.button('确定').click();
  await expect(app.text('确认收货成功')).toBeVisible();
  await app.button('返回').click();
  await expect(app.text('退换货列表')).toBeVisible();
  await app.button('返回').click();
  await expect(app.text(received)).toBeVisible();
  await expect(app.button('立即收货')).toBeHidden();

  await app.show('OrderList', { orderStatus: 1 });
  await cards(page).first().click();
  const oddNumber = await number();
  const other = await app.beside('store');
  await other.show('OrderDetail', { oddNumber });
  await other.button('取消订单').click();
  await other.button('确定').click();
  await expect(other.text('取消成功')).toBeVisible();
  // As a notice about it does.
  await app.show('OrderDetail', { oddNumber });
  await expect(app.button('取消订单')).toBeHidden();
  await expect(app.text('已作废')).toBeVisible();
});

test('a paid order is found among all, nowhere still to be paid, and cancelled only once its seller agrees', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  await app.show('OrderList');
  await expect(cards(page).first()).toBeVisible();
  await tab(page, '待支付').click();
  const card = cards(page).first();
  const number = await card.innerText();
  await card.click();
  await app.button('立即付款').click();
  await app.button('立即支付').click();
  const asked = async () => (await app.calls(lists)).length;
  const before = await asked();
  await page.getByPlaceholder('请输入支付密码').fill('888888');
  await app.button('确定').click();
  // The list beneath is read while the result is.
  await expect.poll(asked).toBe(before + 1);
  await app.fault({ operation: lists, kind: 'delay', times: 1 });
  await app.button('查看订单').click();
  await expect(tab(page, '全部')).toHaveAttribute('aria-selected', 'true');
  await expect(app.button('立即付款')).toBeHidden();
  await app.release();
  await expect(app.text(number)).toBeVisible();
  expect(await asked()).toBe(before + 2);

  await app.text(number).click();
  await app.button('取消订单').click();
  await app.button('确定').click();
  await expect(app.text('已向卖家申请取消，请留意订单状态')).toBeVisible();
});

test('the numbers on the store’s own tab follow what others have done with its orders', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const other = await app.beside('store');
  const unpaid = page.getByRole('link', { name: '待支付' });
  await tab(page, '我的').click();
  await expect(unpaid).toHaveText('4待支付');
  await other.show('OrderList');
  await other.button('取消订单').first().click();
  await other.button('确定').click();
  await expect(other.text('取消成功')).toBeVisible();
  await tab(page, '首页').click();
  await tab(page, '我的').click();
  await expect(unpaid).toHaveText('3待支付');
});

test('a phone that has slept in a pocket shows what others have done with the orders and the cart meanwhile', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  const other = await app.beside('subAccount');
  const cancel = async () => {
    await app.sleep(async () => {
      await other.button('取消订单').first().click();
      await other.button('确定').click();
      await expect(other.text('取消成功')).toBeVisible();
    });
  };
  await tab(page, '我的').click();
  const unpaid = page.getByRole('link', { name: '待支付' });
  await expect(unpaid).toHaveText('4待支付');
  await other.show('ProductList', { keyword: '柠檬红茶' });
  await other.button('增加数量').click();
  await expect.poll(() => app.calls('order.speed.join')).toHaveLength(1);
  await other.show('OrderList', { orderStatus: 1 });
  await cancel();
  await expect(unpaid).toHaveText('3待支付');
  await expect(page.getByRole('tab', { name: '购物车' })).toContainText('4');

  await app.show('OrderList', { orderStatus: 1 });
  await expect(cards(page)).toHaveCount(3);
  await cards(page).first().click();
  await expect(app.button('取消订单')).toBeVisible();
  // Nobody has asked for what is read then: a refusal leaves the order open.
  const reads = () => app.calls('order.trade.getorderinfo');
  const before = (await reads()).length;
  await app.fault({ operation: 'order.trade.getorderinfo', kind: 'refuse', message: '系统繁忙', times: 1 });
  await app.sleep();
  await expect.poll(reads).toHaveLength(before + 1);
  // It wakes before it has found a network.
  await page.context().setOffline(true);
  await cancel();
  await expect(app.button('取消订单')).toBeVisible();
  await page.context().setOffline(false);
  await expect(app.text('已作废')).toBeVisible();
  await app.button('返回').click();
  await expect(cards(page)).toHaveCount(2);
});

test('a store whose phone has slept reads what a colleague has paid meanwhile', async ({ app }) => {
  await app.open({ as: 'store', scenario: 'arrears' });
  const other = await app.beside('subAccount');
  for (const [route, figure, debts, ...steps] of [
    ['Recharge', '1725.00', 'Arrears', '立即付款'],
    ['Arrears', '订单号:202611018801', 'Arrears', '立即付款'],
    // The page that names the sum has a button of the same name.
    ['Credit', '部分还清', 'CreditList', '立即还款', '还款单号', '立即还款'],
  ] as const) {
    await app.show(route);
    const shown = app.text(figure).last();
    await expect(shown).toBeVisible();
    await app.sleep(async () => {
      await other.show(debts);
      await other.page.getByRole('checkbox', { name: /^选择/ }).last().click();
      for (const step of steps) await other.text(step, true).last().click();
      await other.text('预存款支付').click();
      await other.page.getByPlaceholder('请输入支付密码').fill('888888');
      await other.button('确定').click();
      await expect(other.text(/支付成功$/).last()).toBeVisible();
    });
    await expect(shown).toBeHidden();
  }
});

test('a distributor whose phone has slept reads what a colleague has withdrawn meanwhile', async ({ app }) => {
  await app.open({ as: 'store' });
  const other = await app.beside('subAccount');
  const left = app.text('可提现金额').locator('..');
  const sleep = async () => {
    const before = `${await left.textContent()}`;
    await app.sleep(async () => {
      await other.show('DistributionMain');
      await other.button('一键提现').click();
      await other.page.getByLabel('提现金额：').fill('200');
      await other.button('提交申请').click();
      await expect(other.button('提交申请')).toBeHidden();
    });
    await expect(left).not.toHaveText(before);
  };
  await app.show('DistributionMain');
  await sleep();
  await app.button('一键提现').click();
  await sleep();
});

test('what staff may no longer do is not offered by a phone that has slept meanwhile', async ({ app }) => {
  await app.open({ as: 'manager' });
  const entry = app.text('退货', true);
  await entry.click();
  await app.text(/：TH\d+1027$/).click();
  await expect(app.button('确认退款')).toBeVisible();
  await app.sleep(async () => {
    await app.withhold('XS_TH_TK', 'YD_M_TH');
  });
  await expect(app.button('确认退款')).toBeHidden();
  for (let pages = 2; pages > 0; pages -= 1) await app.button('返回').click();
  await expect(app.text('送货', true)).toBeVisible();
  await expect(entry).toBeHidden();
});

test('staff whose phone has slept read what stores have done meanwhile', async ({ app }) => {
  await app.open({ as: 'manager' });
  const store = await app.beside('store');
  await store.show('OrderList', { orderStatus: 1 });
  for (const [route, name, left] of [
    ['SupplierDasRadar', '订单金额', 3],
    ['SupplierMain', '待收款金额', 2],
  ] as const) {
    await app.show(route);
    const amount = app.text(name, true).locator('xpath=preceding-sibling::*[1]');
    await expect(amount).toHaveText(/\d/);
    const before = await amount.innerText();
    await app.sleep(async () => {
      await store.button('取消订单').first().click();
      await store.button('确定').click();
      await expect(cards(store.page)).toHaveCount(left);
    });
    await expect(amount).not.toHaveText(before);
  }
  await app.show('SupplierRetreatList');
  const waiting = app.text('待审核', true);
  await expect(app.text(/^退货单号：/).first()).toBeVisible();
  const before = await waiting.count();
  await app.sleep(async () => {
    await store.show('RetreatList');
    await store.text(/^退货单号：TH\d+1030$/).click();
    await store.button('取消申请').click();
    await store.button('确认取消').click();
    await expect(store.text('已取消', true)).toBeVisible();
  });
  await expect(waiting).toHaveCount(before - 1);
});

test('who looks at the phone again reads what a customer still owes, not what a colleague has collected', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const desk = await app.beside('manager');
  /** On a PC the app's window stays in sight beside the one in which somebody works for an hour. */
  const workElsewhere = async (meanwhile: () => Promise<void>) => {
    await page.evaluate(() => dispatchEvent(new Event('blur')));
    await meanwhile();
    await page.evaluate(() => {
      const { now } = Date;
      Date.now = () => now() + 3_600_000;
      dispatchEvent(new Event('focus'));
    });
  };
  for (const [route, storeId, owed, leave] of [
    ['SupplierDealingMain', 101, /^应收：/, (meanwhile: () => Promise<void>) => app.sleep(meanwhile)],
    ['SupplierReceivableList', 102, /^订单号/, workElsewhere],
  ] as const) {
    await app.show(route, { storeId });
    const before = await app.text(owed).first().innerText();
    await leave(async () => {
      await desk.show('SupplierReceivableList', { storeId });
      for (const name of ['全选', '立即收款', '刷卡收款', '确定']) await desk.text(name, true).click();
      await expect(desk.button('管理中心')).toBeVisible();
    });
    await expect(app.text(before, true)).toHaveCount(0);
  }
});

test('a clerk whose phone has slept reads at the customer what is still to be paid and delivered', async ({
  app,
  page,
}) => {
  await app.open({ as: 'clerk' });
  const store = await app.beside('store');
  const meanwhile = async (orderStatus: number, press: string) => {
    await store.show('OrderList', { orderStatus });
    await app.sleep(async () => {
      await store.button(press).first().click();
      await store.button('确定').click();
      await expect(store.text(/成功/).first()).toBeVisible();
    });
  };
  await app.show('SupplierStoreSummary', { storeId: 101 });
  await expect(page.getByRole('link', { name: '7 收款' })).toBeVisible();
  // Nobody has done anything that could have failed.
  await app.fault({ operation: 'supplier.order.customerdetailnumber', kind: 'refuse', message: '', times: 1 });
  await meanwhile(1, '取消订单');
  await expect(app.text('内容未能更新')).toBeVisible();
  await expect(page.getByRole('link', { name: '6 收款' })).toBeVisible();
  await app.show('SupplierSendList', { storeId: 101 });
  await expect(page.getByRole('checkbox')).toHaveCount(3);
  await meanwhile(6, '立即收货');
  await expect(page.getByRole('checkbox')).toHaveCount(2);
});

test('a store whose phone has slept over night reads what goods cost by now', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await tab(page, '快速下单').click();
  await expect(app.text('¥36.80')).toBeVisible();
  await tab(page, '常购').click();
  await app.button(/苹果汁/).click();
  await expect(app.text('¥52.50/箱').first()).toBeVisible();
  await app.sleep(async () => {
    const boss = await app.beside('manager');
    for (const [productId, price] of [
      [1002, '5'],
      [1006, '4'],
    ] as const) {
      await boss.show('SupplierProductAdd', { productId });
      await boss.page.getByPlaceholder('单价').fill(price);
      await boss.button('保存').click();
      await expect(boss.text('保存成功')).toBeVisible();
    }
  }, 86_400_000);
  await expect(app.text('¥60.00/箱').first()).toBeVisible();
  await app.button('返回').click();
  await expect(app.text('¥60.00')).toBeVisible();
  await tab(page, '目录').click();
  await expect(app.text('¥40.00')).toBeVisible();
});

test('goods on their page stay as they are until all that applies to them by now is known', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  const wake = async () => {
    await app.sleep();
  };
  const asked = async (operation: string) => (await app.calls(operation)).length;
  /** Whoever wakes the phone with this fault reads what stood there, and nothing of the fault. */
  const staysWith = async (operation: string, kind: 'refuse' | 'delay', ...shown: string[]) => {
    const before = await asked(operation);
    await app.fault({ operation, kind, times: 1 });
    await wake();
    await expect.poll(() => asked(operation)).toBeGreaterThan(before);
    await page.waitForTimeout(300);
    const isThere = await Promise.all([...shown, /失败/].map((one) => app.text(one).first().isVisible()));
    expect(isThere).toEqual([...shown.map(() => true), false]);
    await app.release();
  };
  await app.show('ProductDetail', { productId: 1003 });
  const variants = app.text('规格列表').locator('..');
  const count = variants.getByRole('spinbutton').first();
  await variants.getByRole('button', { name: '增加数量' }).first().click();
  for (const [operation, kind] of [
    ['mall.product.instantinfo', 'refuse'],
    ['mall.product.instantinfo', 'delay'],
    ['market.panicbuy.detail', 'delay'],
  ] as const) {
    await staysWith(operation, kind, '¥52.50/箱', '距特价结束还剩');
    await expect(count).toHaveValue('1');
  }
  // A phone asks a few things at once: first what the page in front shows.
  const known = (await app.calls()).length;
  await wake();
  const askedSince = async () => (await app.calls()).slice(known).map(({ operation }) => operation);
  await expect.poll(askedSince).toContain('order.cart.count');
  const order = await askedSince();
  expect(order.indexOf('mall.product.instantinfo')).toBeLessThan(order.indexOf('order.cart.count'));
});

test('who has scrolled far down keeps his place while the phone sleeps', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList');
  await expect(cards(page).first()).toBeVisible();
  await page.mouse.move(200, 500);
  const pages = async () => (await app.calls(lists)).map(({ fields }) => Number(fields.PageIndex));
  const scroll = (count: number) =>
    expect(async () => {
      await page.mouse.wheel(0, 20_000);
      expect((await pages()).length).toBeGreaterThanOrEqual(count);
    }).toPass();
  await scroll(12);
  await app.sleep();
  await scroll((await pages()).length + 2);
  const asked = await pages();
  expect(asked).toEqual(asked.map((_, at) => at + 1));
});

test('a list says of an order what its page has just said', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'manyOrders' });
  await app.show('OrderList');
  await expect(app.button('立即付款').first()).toBeVisible();
  await page.mouse.move(200, 500);
  await expect(async () => {
    await page.mouse.wheel(0, 20_000);
    expect((await app.calls(lists)).length).toBeGreaterThan(1);
  }).toPass();
  await page.mouse.wheel(0, -90_000);
  const other = await app.beside('store');
  await other.show('OrderList');
  await other.button('取消订单').first().click();
  await other.button('确定').click();
  await expect(other.text('取消成功')).toBeVisible();
  let again = 0;
  page.on('request', (request) => {
    if (request.postData()?.includes(lists)) again += 1;
  });
  await cards(page).first().click();
  await expect(app.text('已作废')).toBeVisible();
  await app.button('返回').click();
  await expect(app.button('再次购买').first()).toBeVisible();
  // Only its page is read again: whoever has scrolled far keeps his place.
  expect(again).toBe(1);
});
