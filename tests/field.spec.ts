import type { Page } from '@playwright/test';
import { type App, expect, test } from './app';

test.use({ permissions: ['geolocation'], geolocation: { longitude: 120.03, latitude: 30.25 } });

const open = (page: Page, name: string) =>
  page
    .getByRole('link', { name: new RegExp(name) })
    .first()
    .click();

async function find(app: App, name: string) {
  const search = app.page.getByPlaceholder('请输入客户名称或电话');
  await search.fill(name);
  await search.press('Enter');
  await app.text(name, true).first().click();
  await expect(app.text('最近一次下单', true).or(app.text('订单数（笔）', true)).first()).toBeVisible();
}

async function photo(app: App, name: string) {
  const camera = app.page.waitForEvent('filechooser');
  await app.button('添加拍照').click();
  const buffer = Buffer.from('R0lGODlhAQABAAAAACwAAAAAAQABAAA=', 'base64');
  await (await camera).setFiles({ name, mimeType: 'image/gif', buffer });
}

/** Takes the money in the cashier that has opened, and comes back. */
async function cash(app: App, amount: string) {
  await expect(app.text(/^应付金额：/).first()).toBeVisible();
  await expect(app.text(`¥${amount}`, true).first()).toBeVisible();
  await app.button('立即收款').click();
  await app.page.getByPlaceholder('请输入现金金额').fill(amount);
  await app.button('确定').click();
  await expect(app.text(/^恭喜您，(收款|订单支付)成功/)).toBeVisible();
  await app.button('返回').last().click();
  await expect(app.text(/^恭喜您，(收款|订单支付)成功/)).toBeHidden();
}

test('a salesman adds a customer where he stands and visits it; he delivers short and collects what is owed', async ({
  app,
  page,
}) => {
  await app.open({ as: 'clerk' });
  await app.show('SupplierStoreList', { pageType: 1 });
  await app.loseReply('store.level.list');
  await app.button('＋添加客户').click();
  await page.getByLabel('客户名称', { exact: true }).fill('文一路小站');
  await page.getByPlaceholder('请输入登录账号').fill('13900005678');
  await expect(page.getByLabel('联系电话')).toHaveValue('13900005678');
  await expect(app.text('浙江省 杭州市 余杭区', true)).toBeVisible();
  await app.button('保存').click();
  await expect(page.getByText('密码只能是6-20位英文、数字或者下划线以及点')).toBeVisible();
  await page.getByPlaceholder('请输入登录密码').fill('xiaozhan88');
  await expect(page.getByText('密码只能是6-20位英文、数字或者下划线以及点')).toBeHidden();
  // Without the usual level he would pay other prices.
  await app.button('保存').click();
  await expect(app.button('客户等级 普通客户')).toBeVisible();
  await app.button('保存').click();
  await expect(page.getByText('恭喜您，新增客户成功！')).toBeVisible();

  await find(app, '文一路小站');
  // As in a cellar, where nobody can say which street it is.
  await app.fault({ operation: '/v3/geocode/regeo', kind: 'refuse', times: 1 });
  await open(page, '拜访');
  await expect(page.getByText('已定位，暂无街道名称')).toBeVisible();
  await photo(app, 'door.gif');
  await photo(app, 'shelf.gif');
  await expect(page.getByText('拜访拍照(2/9)')).toBeVisible();
  await page.getByPlaceholder('请输入拜访内容').fill('新店开业，介绍配送时间');
  await app.fault({ operation: '/upload', kind: 'garble', times: 1 });
  await app.button('提交拜访').click();
  await expect(page.getByText('图片上传失败')).toBeVisible();
  expect(await app.calls('supplier.signbook.add')).toEqual([]);
  await app.loseReply('supplier.signbook.add');
  await app.button('提交拜访').click();
  await expect(app.text('最近一次拜访', true)).toBeVisible();
  await expect(app.text('新店开业，介绍配送时间', true)).toBeVisible();
  await expect(page.getByLabel(/^查看第\d张图片/)).toHaveCount(2);
  const visits = await app.calls('supplier.signbook.add');
  expect(visits.map(({ fields }) => fields.Address)).toEqual([expect.stringContaining('文一西路')]);

  // Nobody waits there for a map that doesn't answer.
  await app.fault({ operation: '/v3/geocode/regeo', kind: 'refuse', times: 1 });
  await open(page, '拜访');
  await expect(page.getByText('已定位，暂无街道名称')).toBeVisible();
  await app.fault({ operation: '/v3/geocode/regeo', kind: 'delay' });
  await page.getByPlaceholder('请输入拜访内容').fill('送来样品');
  await app.button('提交拜访').click();
  await expect.poll(() => app.calls('supplier.signbook.add'), { timeout: 10_000 }).toHaveLength(2);
  await expect(app.text('最近一次拜访', true)).toBeVisible();
  await app.release();
  await page.goBack();

  await find(app, '林溪便利店');
  await expect(page.getByRole('link', { name: '3 送货' })).toBeVisible();
  await open(page, '送货');
  await page.getByRole('checkbox', { name: /9050$/ }).click();
  await app.button('确认送货').click();
  await page.getByLabel('减少').first().click();
  await app.button('确认收货并收款').click();
  await app.button('确定').click();
  await cash(app, '637.96');

  await expect(page.getByRole('link', { name: '2 送货' })).toBeVisible();
  await open(page, '收款');
  await page.getByText('全选').click();
  await app.button('立即收款').click();
  await cash(app, '9752.80');
  await expect(page.getByRole('link', { name: /^收款$/ })).toBeVisible();
});

test('a visit takes place where it is written, not where its page was opened before the phone slept', async ({
  app,
  page,
  context,
}) => {
  await context.setGeolocation(null);
  await app.open({ as: 'clerk' });
  await app.show('SupplierVisitAdd', { storeId: 101, storeName: '林溪便利店' });
  await expect(app.text('请定位拜访地址')).toBeVisible();
  await app.sleep(() => context.setGeolocation({ longitude: 120.03, latitude: 30.25 }));
  await expect(app.text(/^浙江杭州余杭区/)).toBeVisible();
  await page.getByPlaceholder('请输入拜访内容').fill('谈了春节备货');
  await app.sleep();
  await app.button('提交拜访').click();
  await expect(app.text('拜访成功！')).toBeVisible();
  expect(await app.calls('/v3/geocode/regeo')).toHaveLength(1);
});

test('a visit goes to nobody only if that is meant', async ({ app, page }) => {
  await app.open({ as: 'clerk' });
  await app.show('SupplierVisitAdd');
  await page.getByPlaceholder('请输入拜访内容').fill('对过账');
  await app.button('提交拜访').click();
  await app.button('选择客户').click();
  await app.text('老街坊超市').click();
  await app.button('提交拜访').click();
  await expect(page.getByText('拜访成功！')).toBeVisible();
  const sent = await app.calls('supplier.signbook.add');
  expect(sent.map(({ fields }) => fields.ClientId)).toEqual(['102']);

  // Who has gone on to the next shop hears that the last visit is missing, until he has read it. One that may have arrived
  // he looks for before he writes it anew.
  const operation = 'supplier.signbook.add';
  for (const [fault, title, why] of [
    [{ kind: 'refuse', message: '拜访客户已停用', times: 1 }, '刚才的“拜访”未保存', '拜访客户已停用'],
    [{ kind: 'drop' }, '刚才的“拜访”', '暂未收到处理结果，请核对后再试'],
  ] as const) {
    const before = (await app.calls(operation)).length;
    await app.fault({ operation, kind: 'delay' });
    await app.show('SupplierVisitAdd', { storeId: 101 });
    await page.getByPlaceholder('请输入拜访内容').fill('新货架');
    await expect(app.text(/^浙江杭州/)).toBeVisible();
    await app.button('提交拜访').click();
    await expect.poll(async () => (await app.calls(operation)).length).toBe(before + 1);
    await page.goBack();
    await expect(page.getByPlaceholder('请输入拜访内容')).toBeHidden();
    await app.fault({ operation, ...fault });
    await app.release();
    await expect(app.text(title, true)).toBeVisible();
    await expect(app.text(why)).toBeVisible();
    await app.button('确定').click();
  }
});
