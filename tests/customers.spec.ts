import type { Page } from '@playwright/test';
import { expect, test } from './app';

test.use({ permissions: ['geolocation'], geolocation: { longitude: 120.03, latitude: 30.25 } });

const shops = (page: Page) => page.getByText(/(Km|km|\dm)$/);
const found = (page: Page, text: string) => page.getByText(text, { exact: true });

test('the manager narrows the customers down, and keeps that while he looks at those who wait', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierStoreList', { pageType: 1 });
  await expect(found(page, '半山校园超市')).toBeVisible();

  await page.getByLabel('筛选').click();
  await page.getByRole('button', { name: /^客户等级/ }).click();
  await page.getByText('金牌客户').click();
  await page.getByRole('button', { name: /^客户标签/ }).click();
  await page.getByRole('checkbox', { name: '社区' }).click();
  await page.getByRole('button', { name: '确定' }).last().click();
  await expect(page.getByRole('button', { name: /^客户标签/ })).toContainText('社区');
  await page.getByRole('switch', { name: '欠款客户' }).click();
  await page.getByRole('button', { name: '确定' }).last().click();
  await expect(found(page, '林溪便利店')).toBeVisible();
  await expect(found(page, '半山校园超市')).toBeHidden();

  // What stands in the search field counts, by whatever press; the number is pasted from the call.
  await page.getByPlaceholder('请输入客户名称或电话').fill('138 0000 2046');
  await page.getByLabel('排序').click();
  await page.getByText('应收金额降序排列').click();
  await expect(shops(page)).toHaveCount(1);
  await page.getByRole('tab', { name: '待审核客户' }).click();
  await expect(page.getByText('没有符合条件的客户')).toBeVisible();

  await page.getByLabel('筛选').click();
  await page.getByRole('button', { name: '重置' }).click();
  await page.getByRole('button', { name: '确定' }).last().click();
  await expect(page.getByText('联系人：祝小龙（13800002388）')).toBeVisible();
  await page.getByRole('tab', { name: '正式客户' }).click();
  await expect(found(page, '湘湖农家乐')).toBeVisible();
});

test('a page that needs a customer is handed the pressed one, once', async ({ app, page }) => {
  await app.open({ as: 'clerk' });
  await app.show('SupplierStoreList', { pageType: 4 });
  await expect(found(page, '待送货客户')).toBeVisible();
  // The nearest comes first.
  await expect(shops(page).first()).toHaveText(/\dm$/);
  await page.goBack();

  await page.evaluate(() => {
    const host = window as unknown as { tessaly: { open(route: string, params: object): void }; chosen: unknown[] };
    host.chosen = [];
    host.tessaly.open('SupplierStoreList', { pageType: 0, callback: (one: unknown) => host.chosen.push(one) });
  });
  await found(page, '老街坊超市').dblclick();
  await expect(found(page, '老街坊超市')).toBeHidden();
  const chosen = await page.evaluate(() => (window as unknown as { chosen: unknown[] }).chosen);
  expect(chosen).toEqual([expect.objectContaining({ Id: 102, ShopName: '老街坊超市' })]);
});

test('whoever collects, delivers or compares accounts reads whose he has opened', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const customer = { buyerId: 128, buyerName: '大关东便利' };
  for (const [route, params, press, title] of [
    ['SupplierStoreList', { pageType: 2 }, '大关东便利', '待收款订单'],
    ['SupplierDealingInfo', customer, '去收款', '收款'],
    ['StoreDealingMain', { storeId: 128, storeName: '大关东便利' }, '点击查看线下往来', '对账查询'],
    ['SupplierStoreList', { pageType: 4 }, '大关东便利', '待送货订单'],
  ] as const) {
    await app.show(route, params);
    await found(page, press).click();
    await expect(app.text(title, true)).toBeVisible();
    await expect(found(page, '大关东便利')).toBeVisible();
  }
  await page.getByRole('checkbox').click();
  await app.button('确认送货').click();
  await expect(app.text('实际送货数量：').first()).toBeVisible();
  await expect(found(page, '大关东便利')).toBeVisible();
});

test('the list comes without a position, and its next page is measured like the first', async ({
  app,
  page,
  context,
}) => {
  await app.open({ as: 'manager', scenario: 'manyCustomers' });
  await app.show('SupplierStoreList', { pageType: 1 });
  await expect(shops(page).first()).toBeVisible();
  await context.setGeolocation({ longitude: 121.5, latitude: 31.2 });
  await shops(page).first().hover();
  const pages = async () => (await app.calls('supplier.store.list')).map(({ fields }) => fields);
  await expect(async () => {
    await page.mouse.wheel(0, 4000);
    expect((await pages()).at(-1)?.PageIndex).toBe('2');
  }).toPass();
  const [first, second] = (await pages()).slice(-2);
  expect(second.Condition).toBe(first.Condition);

  // One who stands far down is edited, and the list stays there.
  let name = '';
  await expect(async () => {
    // The list may still be scrolling.
    name = await page.getByText(/号店$/).last().innerText();
    await found(page, name).click({ timeout: 1000 });
  }).toPass();
  await page.getByRole('button', { name }).click();
  const field = page.getByLabel('客户名称', { exact: true });
  await expect(field).toHaveValue(name);
  await field.fill(`${name}总店`);
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('恭喜您，编辑客户成功！')).toBeVisible();
  await expect(field).toBeHidden();
  await page.goBack();
  await expect(found(page, `${name}总店`)).toBeInViewport();

  await page.goBack();
  await context.clearPermissions();
  await app.show('SupplierStoreList', { pageType: 0 });
  await expect(page.getByText('浙江省').first()).toBeVisible();
});

test('a contact and a note come to a customer once, though their replies get lost', async ({ app, page }) => {
  await app.open({ as: 'clerk' });
  await app.show('SupplierStoreDetail', { storeId: 102 });
  await page.getByRole('tab', { name: '联系人' }).click();
  await app.button('新增联系人').click();
  await page.getByLabel('姓名：').fill('沈小梅');
  await page.getByLabel('电话：').fill('13900001111');
  await app.loseReply('scrm.add.linkman');
  await app.button('保存').click();
  await expect(page.getByText('添加联系人成功')).toBeVisible();
  await expect(found(page, '沈小梅（13900001111）')).toBeVisible();

  await page.getByRole('tab', { name: '跟进记录' }).click();
  await app.button('＋添加跟进记录').click();
  await app.button('跟进类型： 请选择').click();
  await page.getByText('催款对账', { exact: true }).click();
  await app.button('跟进联系人： 请选择').click();
  await page.getByText('沈小梅', { exact: true }).click();
  await page.getByPlaceholder('请输入跟进描述').fill('月底前付清');
  await app.loseReply('scrm.add.followrecord');
  await app.button('添加').click();
  await expect(page.getByText('添加成功！')).toBeVisible();
  await expect(page.getByText(/【催款对账】.*沈小梅.* 月底前付清$/)).toBeVisible();
  // The details say so too.
  await expect.poll(async () => (await app.calls('scrm.head.info')).length).toBe(2);
  for (const write of ['scrm.add.linkman', 'scrm.add.followrecord']) expect(await app.calls(write)).toHaveLength(1);

  // Who has closed the sheet meanwhile hears of a refusal until he has read it.
  const operation = 'scrm.add.followrecord';
  await app.fault({ operation, kind: 'delay' });
  await app.button('＋添加跟进记录').click();
  await app.button('跟进类型： 请选择').click();
  await app.text('电话沟通', true).click();
  await page.getByPlaceholder('请输入跟进描述').fill('周五再来');
  await app.button('添加').click();
  await expect.poll(async () => (await app.calls(operation)).length).toBe(2);
  await app.button('关闭').click();
  await app.fault({ operation, kind: 'refuse', message: '客户已停用' });
  await app.release();
  await expect(app.text('刚才的跟进记录未保存')).toBeVisible();
  await app.button('确定').click();
});

test('whoever marks the usual contact or address leaves what a colleague has changed in it', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const other = await app.beside('officeManager');
  for (const tab of ['联系人', '收货地址']) {
    for (const one of [app, other]) {
      await one.show('SupplierStoreDetail', { storeId: 101 });
      await one.page.getByRole('tab', { name: tab }).click();
      await expect(one.button(/^编辑 /).first()).toBeVisible();
    }
    await other
      .button(/^编辑 /)
      .first()
      .click();
    await expect(other.page.getByLabel(/^姓名/)).toHaveValue('王女士');
    await other.page.getByLabel(/^电话/).fill('13900001111');
    await other.button('保存').click();
    await expect(other.text(/^修改.+成功$/)).toBeVisible();
    await page.getByRole('switch').first().click();
    await expect(app.button('编辑 王女士（13900001111）')).toBeVisible();
  }
});

test('a customer whom a colleague has let in is not refused by whoever decides after him', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('officeManager');
  for (const one of [app, colleague]) {
    await one.show('SupplierStoreList', { pageType: 1 });
    await one.page.getByRole('tab', { name: '待审核客户' }).click();
    await one.text(/祝小龙/).click();
    await one.button('审核').click();
    await one.page.getByPlaceholder('输入审核意见').fill('已电话核实');
  }
  await colleague.button('通过').click();
  await expect(colleague.text('审核成功！')).toBeVisible();
  await app.button('拒绝').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(app.text('编辑客户')).toBeVisible();
  await expect(app.button('保存')).toBeVisible();
  // What was typed beside the colleague's change stays.
  await page.getByPlaceholder('请输入联系人').fill('祝师傅');
  const [{ fields }] = await app.calls('supplier.shop.save');
  // Nobody has chosen a level yet, which sets prices.
  expect(fields.LevelId).toBe('0');
  await colleague.show('SupplierStoreAdd', { storeId: fields.Id });
  await colleague.page.getByPlaceholder('请输入联系电话').fill('13900009999');
  await colleague.button('保存').click();
  await expect(colleague.text('恭喜您，编辑客户成功！')).toBeVisible();
  await app.button('保存').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(page.getByPlaceholder('请输入联系电话')).toHaveValue('13900009999');
  await expect(page.getByPlaceholder('请输入联系人')).toHaveValue('祝师傅');
  for (const [row, name] of [
    [/^客户类型/, '母婴店'],
    [/^客户等级/, '金牌客户'],
  ] as const) {
    await app.button(row).click();
    await app.text(name, true).click();
  }
  await app.button('保存').click();
  await expect(app.text('恭喜您，编辑客户成功！')).toBeVisible();
  expect((await app.calls('supplier.shop.save')).at(-1)?.fields).toMatchObject({ TypeId: '4', LevelId: '3' });
});

test("a colleague's note with the same words is not taken for one's own", async ({ app }) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('officeManager');
  for (const one of [app, colleague]) {
    await one.show('SupplierStoreDetail', { storeId: 102 });
    await one.page.getByRole('tab', { name: '跟进记录' }).click();
    await one.button('＋添加跟进记录').click();
    await one.button('跟进类型： 请选择').click();
    await one.text('电话沟通', true).click();
    await one.page.getByPlaceholder('请输入跟进描述').fill('已联系');
  }
  await app.fault({ operation: 'scrm.add.followrecord', kind: 'garble', times: 1 });
  await app.button('添加').click();
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  await colleague.button('添加').click();
  await expect(colleague.text('添加成功！')).toBeVisible();
  await app.button('添加').click();
  await expect(app.text(/【电话沟通】 已联系$/)).toHaveCount(2);
});

test('a store that has registered is let in, with the opinion that a refusal had sent back', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  // The clerk who had brought it has left. Nobody has said yet where it lies.
  await page.route(/route\.axd/i, async (route) => {
    if (!route.request().postData()?.includes('store.shop.getinfo')) return route.fallback();
    const response = await route.fetch();
    const json = await response.json();
    const nowhere = { Province: '-1', City: '-1', Area: '-1', Address: '', Longitude: 0, Latitude: 0 };
    Object.assign(json.Content, nowhere, { ClerkId: 99 });
    await route.fulfill({ response, json });
  });
  await app.show('SupplierStoreList', { pageType: 1 });
  await page.getByRole('tab', { name: '待审核客户' }).click();
  await found(page, '仓前热食站').click();
  await app.fault({ operation: 'supplier.shop.save', kind: 'refuse', message: '请稍后审核', times: 1 });
  await app.button('审核').click();
  await page.getByRole('textbox', { name: '审核意见' }).fill('已实地核实');
  await app.button('通过').click();
  await expect(app.text('请稍后审核')).toBeVisible();
  await app.button('审核').click();
  await expect(page.getByRole('textbox', { name: '审核意见' })).toHaveValue('已实地核实');
  await app.button('通过').click();
  await expect(app.text('审核成功！')).toBeVisible();
  // Nor does it lie where the desk stands at which that was decided.
  const saved = expect.objectContaining({ ClerkId: '0', Area: '', Longitude: '0' });
  expect((await app.calls('supplier.shop.save')).map(({ fields }) => fields)).toEqual([saved, saved]);
  await expect(found(page, '仓前热食站')).toHaveCount(0);
});

for (const [as, where, address] of [
  ['fieldClerk', 'where a clerk stands', /./],
  ['manager', 'somewhere in the region of a desk', ''],
] as const) {
  test(`a new customer lies ${where}`, async ({ app, page }) => {
    await app.open({ as });
    await app.show('SupplierStoreAdd');
    await expect(app.text('浙江省 杭州市 余杭区')).toBeVisible();
    await expect(page.getByPlaceholder('请输入详细地址')).toHaveValue(address);
  });
}

test('a visit of another year is not taken for one of last week', async ({ app, page }) => {
  await page.route(/route\.axd/i, async (route) => {
    if (!route.request().postData()?.includes('clerk.custom.last')) return route.fallback();
    const json = await (await route.fetch()).json();
    json.Content.Record.AddTime = '2024-12-28 09:31:00';
    return route.fulfill({ json });
  });
  await app.open({ as: 'manager' });
  await app.show('SupplierStoreSummary', { storeId: 101 });
  await expect(page.getByText('2024-12-28 09:31')).toBeVisible();
});
