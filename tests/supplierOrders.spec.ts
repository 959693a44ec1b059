import { expect, test } from './app';
import { before, opening } from './visit';

test('staff examine an order once, and the list, its tabs and the home follow', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await page.getByRole('link', { name: /待审核/ }).click();
  await expect(page.getByRole('tab', { name: '待审核', selected: true })).toBeVisible();
  const cards = page.getByText(/^订单编号：/);
  await expect(cards.first()).toBeVisible();
  // The first one's money has still to be booked.
  const number = ((await cards.nth(1).textContent()) ?? '').slice(5);

  await page.getByRole('button', { name: '审核订单' }).nth(1).click();
  await page.getByRole('button', { name: '通过' }).click();
  await expect(page.getByText('请输入审核意见', { exact: true })).toBeVisible();
  await page.getByRole('textbox', { name: '审核意见' }).fill('核对无误');
  // Thought better of, the opinion stands there still, and is not dropped by a press beside the sheet.
  await page.getByRole('button', { name: '通过' }).click();
  await app.button('取消').click();
  await page.mouse.click(195, 60);
  await app.button('继续填写').click();
  // Who may not read the order's page examines it all the same.
  await app.fault({ operation: 'order.trade.getorderinfo', kind: 'refuse', message: '没有权限', times: 1 });
  await page.getByRole('button', { name: '通过' }).dblclick();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText(`订单编号：${number}`, { exact: true })).toBeHidden();
  const [audit, ...more] = await app.calls('order.seller.adjust');
  expect(audit.fields).toMatchObject({ ConfirmStatus: '1', ConfirmRemark: '核对无误' });
  expect(more).toEqual([]);
});

test('an order that may not be seen is left for good, and one refusal takes no changes along', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const of = { oddNumber: `${before(8)}9056`, storeId: 101 };
  const refuse = () =>
    app.fault({ operation: 'order.trade.getorderinfo', kind: 'refuse', message: '没有权限', times: 1 });
  await refuse();
  await app.show('SupplierOrderModify', of);
  await expect(app.text('订单列表')).toBeVisible();
  await app.button('返回').click();
  await expect(app.text('订单处理')).toBeVisible();

  await app.show('SupplierOrderList');
  await app.show('SupplierOrderModify', of);
  await page.getByLabel('订单备注').fill('请轻放');
  await refuse();
  await app.button('确定修改').click();
  await app.button('确定').click();
  await expect(app.text('没有权限')).toBeVisible();
  await expect(page.getByLabel('订单备注')).toHaveValue('请轻放');
});

test('the filter narrows the tab that is shown and keeps what it was given', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { isToday: true });
  // What stands in the box counts, though nobody has searched for it yet.
  await page.getByPlaceholder('请输入订单号/客户/来源').fill('手机端');
  await page.getByRole('button', { name: '筛选' }).click();
  await page.getByLabel('客户名称').fill('林溪 ');
  await page.getByLabel('收货人手机').fill('138 0000 2046');
  await page.getByText('支付类型').click();
  await page.getByText('在线支付').click();
  await page.getByRole('button', { name: '确定' }).last().click();
  await expect
    .poll(async () => (await app.calls('order.order.listbybuyers')).at(-1)?.fields)
    .toMatchObject({
      SearchKeyword: '手机端',
      CustomerName: '林溪',
      Mobile: '13800002046',
      PayTypeId: '2',
      PageIndex: '1',
    });
  await page.getByRole('button', { name: '筛选', pressed: true }).click();
  await app.button('重置').click();
  await app.button('确定').click();
  await expect
    .poll(async () => Object.keys((await app.calls('order.order.listbybuyers')).at(-1)?.fields ?? {}))
    .not.toContain('PayTypeId');
});

test('a tab never passes off an earlier search as all that there is', async ({ app, page }) => {
  const box = page.getByPlaceholder('请输入订单号/客户/来源');
  const other = page.getByText('四季青便民店');
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 5 });
  await expect(other).toBeVisible();
  await box.fill('林溪');
  await page.keyboard.press('Enter');
  await expect(other).toBeHidden();
  await page.getByRole('tab', { name: '已完成' }).click();
  await box.fill('');
  await page.keyboard.press('Enter');
  await page.getByRole('tab', { name: '待发货' }).click();
  await expect(other).toBeVisible();
});

test('a question that lies over the row of its order says whose and which it is', async ({ app, page }) => {
  await app.open({ as: 'manager', storage: true });
  await app.show('SupplierOrderList', { storeId: 101 });
  for (const [step, role] of [
    ['确认收货', 'alertdialog'],
    ['取消订单', 'dialog'],
    ['代收/核销', 'dialog'],
  ] as const) {
    await app.button(step).first().click();
    await expect(page.getByRole(role)).toContainText(/林溪便利店 ?¥[\d.]+\s*订单编号：?\d/);
    await app.button('取消').click();
  }
});

test('staff who refuse an order whose money is on its way are told of it', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 3 });
  await expect(app.button('确认入账').first()).toBeVisible();
  await app.button('审核订单').first().click();
  await page.getByRole('textbox', { name: '审核意见' }).fill('缺货');
  await app.button('拒绝').click();
  await expect(app.text(/客户的汇款还未入账/)).toBeVisible();
});

test('an examined order leaves the list though the reply got lost', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 3 });
  const card = page.getByText(/^订单编号：/).nth(1);
  const number = (await card.textContent()) ?? '';
  await page.getByRole('button', { name: '审核订单' }).nth(1).click();
  await page.getByRole('textbox', { name: '审核意见' }).fill('核对无误');
  await app.loseReply('order.seller.adjust');
  await page.getByRole('button', { name: '通过' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('暂未收到处理结果，请核对后再试')).toBeVisible();
  // Sent once more, it would be refused as if the first had failed.
  await expect(page.getByRole('textbox', { name: '审核意见' })).toBeHidden();
  await expect(page.getByText(number, { exact: true })).toBeHidden();
});

test('what staff have collected is no longer owed on the pages beneath the cashier', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 6 });
  await page.getByPlaceholder('请输入订单号/客户/来源').fill('9050');
  await page.keyboard.press('Enter');
  await expect(app.button('收款')).toHaveCount(1);
  await page.getByText(/^订单编号：\d+9050$/).click();
  await app.button('更多').click();
  await page.getByText('确认收款').click();
  await app.button('立即收款').click();
  await page.getByPlaceholder('请输入现金金额').fill('99999');
  await app.button('确定').click();
  await expect(page.getByText('恭喜您，收款成功！')).toBeVisible();
  await app.button('返回').last().click();
  await expect(app.button('确认收货')).toHaveCount(1);
  await expect(app.button('收款')).toBeHidden();
});

test('on a slow line, too, the order opens that was meant last', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 5 });
  await app.fault({ operation: 'order.trade.mergepay', kind: 'delay' });
  // The wrong one, and then the next, of 1780 yuan.
  await app.button('收款').first().click();
  await app.button('收款').nth(1).click();
  await expect.poll(() => app.calls('order.trade.mergepay')).toHaveLength(2);
  await app.release();
  await expect(app.text(/^应付金额/)).toContainText('1780.00');
  await expect(app.text('乔司惠民超市')).toBeVisible();

  for (const [list, operation, button, busy] of [
    ['SupplierSendList', 'order.adjust.getshippedquantity', '确认送货', '确认送货'],
    ['SupplierReceivableList', 'order.trade.mergepay', '立即收款', '提交中...'],
  ]) {
    await app.show(list, { storeId: 101 });
    await app.fault({ operation, kind: 'delay' });
    await page.getByRole('checkbox', { name: /9050$/ }).click();
    await app.button(button).click();
    await expect(app.button(busy)).toBeDisabled();
    const other = page.getByRole('checkbox').first();
    await other.click({ force: true });
    await expect(other).not.toBeChecked();
  }
});

test('who comes too late to ship or to collect reads why, and then what is to be done', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 5 });
  await app.text(/^订单编号：\d+9057$/).click();
  await app.button('确认发货').click();
  await expect(app.text('选择发货仓库')).toBeVisible();
  const store = await app.beside('store');
  await store.show('OrderList', { orderStatus: 4 });
  await store.text(/^订单编号：\d+9057$/).click();
  await store.button('取消订单').last().click();
  await store.page.getByRole('radio').first().click();
  await store.button('确定').click();
  await expect(store.button('取消订单')).toBeHidden();
  await app.loseReply('getorderinfo');
  await app.button('确认发货').click();
  await expect(app.text('操作失败，网络繁忙！请稍后重试。')).toBeVisible();
  await app.button('确认发货').click();
  await expect(app.text('客户已申请取消此订单，请先审核')).toBeVisible();
  expect(await app.calls('order.goods.send')).toHaveLength(0);
  await page.goBack();
  await expect(app.button('审核取消')).toBeVisible();
  // No part of it leaves either.
  await app.text('发货信息', true).click();
  await app.text('确认发货', true).first().click();
  await expect(app.text('子单单号：')).toBeVisible();
  await app.button('确认发货').click();
  await expect(app.text('客户已申请取消此订单，请先审核')).toBeVisible();
  expect(await app.calls('order.goods.send')).toHaveLength(0);
  await page.goBack();
  await app.button('审核取消').click();
  await page.getByRole('textbox', { name: '审核意见' }).fill('还没装车');
  await app.button('通过').click();
  await app.button('确定').click();
  await expect(app.text('已作废', true)).toBeVisible();

  const colleague = await app.beside('manager');
  for (const one of [app, colleague]) {
    await one.show('SupplierOrderList', { orderStatus: 6 });
    await one.page.getByPlaceholder('请输入订单号/客户/来源').fill('9050');
    await one.page.keyboard.press('Enter');
    await expect(one.button('收款')).toHaveCount(1);
  }
  await colleague.button('收款').click();
  await colleague.button('立即收款').click();
  await colleague.page.getByPlaceholder('请输入现金金额').fill('99999');
  await colleague.button('确定').click();
  await expect(colleague.text('恭喜您，收款成功！')).toBeVisible();
  await app.button('收款').click();
  await expect(app.button('收款')).toBeHidden();
  await expect(app.button('确认收货')).toBeVisible();
});

test('money collected on delivery is checked off once, and the next amount comes on top', async ({ app, page }) => {
  const verify = page.getByRole('button', { name: '代收/核销' }).first();
  await app.open({ as: 'manager', storage: true });
  await app.show('SupplierOrderList', { orderStatus: 6 });
  await verify.click();
  await page.getByLabel('核销金额').pressSequentially('12,5');
  await app.button('确定').click();
  await expect(app.text('请输入正确的数据')).toBeVisible();
  await expect(page.getByLabel('核销金额')).toHaveValue('0');
  await page.getByLabel('核销金额').fill('12');
  await page.mouse.click(195, 60);
  await app.button('继续填写').click();
  await expect(page.getByLabel('核销金额')).toHaveValue('12');
  await app.button('取消').click();
  await app.loseReply('order.supplier.orderverifycollectionmoney');
  for (const [amount, checked] of [
    ['40', '¥0.00'],
    ['60.5', '¥40.00'],
  ]) {
    await verify.click();
    await expect(page.getByText('已核销金额').locator('../..')).toContainText(checked);
    await page.getByLabel('代收金额').fill('100.5');
    await page.getByLabel('核销金额').fill(amount);
    await page.getByRole('button', { name: '确定' }).click();
    await expect(page.getByText('代收核销成功！')).toBeVisible();
  }
  const sent = () => app.calls('order.supplier.orderverifycollectionmoney');
  await expect
    .poll(async () => (await sent()).map((call) => call.fields.VerifyCollectionMoney))
    .toEqual(['40', '60.5']);
});

test('what staff read under an order stays there while it is read again', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList');
  await page.getByPlaceholder('请输入订单号/客户/来源').fill('9009');
  await page.keyboard.press('Enter');
  await app.text(/^订单编号：\d+9009$/).click();
  await app.text('发货信息', true).click();
  const parcel = app.text('发货单号').first();
  await expect(parcel).toBeVisible();
  await app.fault({ operation: 'order.assign.info', kind: 'delay' });
  await app.text(/^种类/).click();
  await app.button('返回').click();
  await expect.poll(() => app.calls('order.assign.info')).toHaveLength(2);
  await expect(parcel).toBeVisible({ timeout: 2000 });
});

test('pages offer staff nothing that they have no right to', async ({ app }) => {
  const order = { ...opening('OrderConfirm')[1], worker: 1, user: { buyerId: 101 } };
  const offers = [
    ['XS_DD_ZDH', 'SupplierOrderModify', { oddNumber: `${before(2)}9059`, storeId: 101 }, '整单优惠', '应付总金额：'],
    ['XS_DD_ZDH', 'OrderConfirm', order, '整单优惠', '实付款：'],
    // Of an order that was paid in part only the rest is owed.
    ['XS_DD_SK', 'SupplierReceivableList', { storeId: 101 }, '立即收款', '¥75.20'],
    ['XS_DD_SK', 'SupplierDealingInfo', { buyerId: 101 }, '去收款', /¥/],
    ['KH_LB_XG', 'SupplierStoreAdd', { storeId: 101 }, '保存', '客户标签'],
    ['KH_SH_M', 'SupplierStoreAdd', { storeId: 130, passed: 0 }, '审核', '客户标签'],
    ['XS_TH_FH', 'SupplierRetreatDetail', { oddNumber: `TH${before(3)}1028` }, '确认收货', '选择收货仓库'],
  ] as const;
  await app.open({ as: 'manager' });
  for (const [, route, of, offer] of offers) {
    await app.show(route, of);
    await expect(app.text(offer, true)).toBeVisible();
  }
  await app.withhold(...offers.map(([right]) => right));
  await app.show('Login');
  await app.login('manager');
  for (const [, route, of, offer, rest] of offers) {
    await app.show(route, of);
    await expect(app.text(rest).first()).toBeVisible();
    await expect(app.text(offer, true)).toBeHidden();
  }
});
