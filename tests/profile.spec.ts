import type { Page } from '@playwright/test';
import { expect, test } from './app';

const row = (page: Page, name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) });
const confirm = (page: Page) => page.getByText('确定', { exact: true }).last().click();

async function photo(page: Page, name: string) {
  const chooser = page.waitForEvent('filechooser');
  await page.getByText('添加图片').click();
  const buffer = Buffer.from('R0lGODlhAQABAAAAACwAAAAAAQABAAA=', 'base64');
  await (await chooser).setFiles({ name, mimeType: 'image/gif', buffer });
}

test('a new store completes its profile, is let in and lands in the mall', async ({ app, page }) => {
  await app.open({ mustLogin: true });
  // The regions don't come while the form opens.
  await app.fault({ operation: 'core.region.get', kind: 'garble', times: 1 });
  await app.login('newStore');
  await page.getByLabel('店铺名称').fill('学府<小>超市 & 水果');
  await page.getByLabel('联系人').fill('吴师傅');
  await app.button('返回').click();
  await app.button('继续填写').click();
  await page.getByLabel('详细地址').fill('文三路9号');
  await page.getByText('冷冻柜').click();
  await row(page, '所在地区').click();
  await confirm(page);
  // Ticks outlive a search.
  await row(page, '经营范围').click();
  await page.getByRole('checkbox', { name: '调味品' }).click();
  await page.getByPlaceholder('输入关键字搜索').fill('茶叶');
  await page.getByPlaceholder('输入关键字搜索').press('Enter');
  await expect(page.getByRole('checkbox', { name: '调味品' })).toBeHidden();
  await page.getByRole('checkbox', { name: '茶叶' }).click();
  await confirm(page);
  await expect(row(page, '经营范围')).toContainText('茶叶,调味品');
  await photo(page, 'licence.gif');

  const save = page.getByText('保存并提交');
  await save.click();
  await expect(page.getByText('请选择营业执照到期日期').nth(1)).toBeVisible();
  await page.getByText('请选择营业执照到期日期').first().click();
  await confirm(page);
  await app.fault({ operation: 'material.upload.images', kind: 'refuse', message: '图片太大', times: 1 });
  await save.click();
  await expect(page.getByText('图片太大')).toBeVisible();
  expect(await app.calls('credit.profile.save')).toEqual([]);
  // The server has it, though nobody hears so.
  await app.loseReply('credit.profile.save');
  await save.dblclick();
  await expect(page.getByText('注册资料已提交，请等待审核')).toBeVisible();
  const [{ fields }, ...others] = await app.calls('credit.profile.save');
  expect(others).toEqual([]);
  expect(fields.Customize).toContain('<item_1>学府&lt;小&gt;超市 &amp; 水果</item_1>');
  expect(fields.Customize).toMatch(/<item_5>1,2,3<.*<item_9>16,2<.*<item_10_time>[\d-]+<.*<item_10>\S+</);

  await page.getByLabel('返回').click();
  await app.login('newStore');
  await expect(page.getByText('注册资料已提交，请等待审核')).toBeVisible();
  await app.sleep(app.office);
  await expect.poll(app.visited).toBe('Home');
});

test('a password change ends the login; the payment password can be set anew without the old one', async ({
  app,
  page,
}) => {
  const save = async () => {
    const picture = page.waitForResponse(/VerifyCode/);
    await page.getByLabel('换一张图片验证码').last().click();
    const code = (await (await picture).headerValue('codetoken'))?.slice(-4) ?? '';
    await page.getByPlaceholder('请输入右侧验证码').last().fill(code);
    await page.getByText('保存', { exact: true }).last().click();
  };
  await app.open({ as: 'store' });
  await app.show('ModifyPayPassword');
  await page.getByText('忘记支付密码？').click();
  await page.getByText('获取验证码').click();
  await expect(page.getByText(/^\d+s后重新获取$/)).toBeVisible();
  await page.getByPlaceholder('请输入手机验证码').fill('1111');
  await page.getByText('下一步').click();
  await expect(page.getByText('短信验证码错误')).toBeVisible();
  await page.getByPlaceholder('请输入手机验证码').fill('2046');
  await page.getByText('下一步').click();
  await page.getByPlaceholder('请输入新密码').fill('linxi123');
  await page.getByPlaceholder('确认新密码').fill('linxi123');
  await page.getByText('下一步').click();
  await page.getByText('返回', { exact: true }).click();

  await page.getByPlaceholder('请输入登录密码').fill('linxi888');
  await page.getByPlaceholder('请输入旧支付密码').fill('linxi123');
  await page.getByPlaceholder('请输入新支付密码').fill('linxi456');
  await page.getByPlaceholder('请再次输入新支付密码').fill('linxi456');
  await app.loseReply('account.store.paypwd.modify');
  await save();
  await expect(page.getByText('修改支付密码成功！')).toBeVisible();

  await app.show('StoreModifyPassword');
  await page.getByPlaceholder('请输入旧密码').fill('linxi888');
  await page.getByPlaceholder('请输入新密码').fill('linxi999');
  await page.getByPlaceholder('请再次输入新密码').fill('linxi999');
  await app.loseReply('account.store.password.modify');
  await save();
  await expect(page.getByText('修改密码成功')).toBeVisible();
  await expect(page.getByPlaceholder('请输入客户账号')).toBeVisible();
});

test('staff get a login once though its reply got lost, and a refused switch goes back', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('StoreManagerList');
  await page.getByText('添加子账号').click();
  await page.getByPlaceholder('请输入登录账号').fill('13911112222');
  await page.getByPlaceholder('请输入登录密码').fill('abc123');
  await page.getByPlaceholder('请输入员工姓名').fill('李小妹');
  await app.loseReply('store.manager.add');
  await page.getByText('保存', { exact: true }).click();
  await expect(page.getByText('添加子账号成功')).toBeVisible();
  const access = page.getByRole('switch', { name: '启用 李小妹' });
  await app.fault({ operation: 'store.manager.update', kind: 'refuse', message: '请稍后再试', times: 1 });
  await access.click();
  await expect(page.getByText('请稍后再试')).toBeVisible();
  await expect(access).toBeChecked();
  const clerk = await app.beside('registered');
  await clerk.show('Credit');
  await expect(clerk.button('立即还款')).toBeVisible();
  await access.click();
  await expect(access).not.toBeChecked();
  expect(await app.calls('store.manager.add')).toHaveLength(1);
  await clerk.button('立即还款').click();
  await expect(clerk.text('登录已失效，请重新登录')).toBeVisible();
});

test('a store changes its phone, and a look at the map leaves its place as it was', async ({ app, page }) => {
  await page.context().grantPermissions(['geolocation']);
  // Nobody has told yet where it lies: the map begins anywhere.
  await page.route(/route\.axd/i, async (route) => {
    if (!/shop\.getinfo/i.test(route.request().postData() ?? '')) return route.fallback();
    const response = await route.fetch();
    const body = (await response.text()).replace(/"(Latitude|Longitude)":[\d.]+/g, '"$1":0');
    await route.fulfill({ response, body });
  });
  await app.open({ as: 'store' });
  await app.show('StoreAccountEdit');
  await page.getByRole('button', { name: /^所在地区/ }).click();
  await page.getByText('完成').click();
  await page.getByLabel('联系电话').fill('13911112222');
  await page.getByText('保存', { exact: true }).click();
  await expect(page.getByText('保存成功')).toBeVisible();
  const [{ fields }] = await app.calls('store.shop.edit');
  const place = { Province: '浙江省', City: '杭州市', Area: '余杭区', Latitude: '0', Longitude: '0' };
  expect(fields).toMatchObject({ Tel: '13911112222', ...place });
});

test('an account edited without a reply, or on another device, is edited as it is now', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const other = await app.beside('store');
  await app.show('StoreAccountEdit');
  await expect(page.getByPlaceholder('请输入联系电话')).toHaveValue(/^1/);
  await app.loseReply('store.shop.edit');
  await page.getByPlaceholder('请输入联系电话').fill('13912345678');
  await app.button('保存').click();
  await expect(app.text('保存成功')).toBeVisible();
  await other.show('StoreAccountEdit');
  const mobile = other.page.getByPlaceholder('请输入联系电话');
  await expect(mobile).toHaveValue('13912345678');

  await app.show('StoreAccountEdit');
  await page.getByPlaceholder('请输入店铺详细地址').fill('文三路8号');
  await mobile.fill('13812345678');
  await other.button('保存').click();
  await expect(other.text('保存成功')).toBeVisible();
  await app.button('保存').click();
  await expect(app.text('内容已有更新，请核对后再提交')).toBeVisible();
  await expect(page.getByPlaceholder('请输入联系电话')).toHaveValue('13812345678');
  await app.button('保存').click();
  await expect(app.text('保存成功')).toBeVisible();
  expect((await app.calls('store.shop.edit')).at(-1)?.fields.Address).toBe('文三路8号');
  await other.show('StoreManagerList');

  await app.show('StoreManagerList');
  await app.text('修改', true).first().click();
  const name = await page.getByPlaceholder('请输入员工姓名').inputValue();
  const isOn = other.page.getByRole('switch', { name: `启用 ${name}` });
  await expect(isOn).toBeChecked();
  await isOn.click();
  await expect.poll(() => app.calls('store.manager.update')).toHaveLength(1);
  await page.getByPlaceholder('请输入昵称').fill('小二');
  await app.button('保存').click();
  await expect(app.text('修改子账号成功')).toBeVisible();
  expect((await app.calls('store.manager.update')).map(({ fields }) => fields.Status)).toEqual(['0', '0']);
});

test('a store whose profile was turned down opens it again, and reads why that was refused', async ({ app }) => {
  await app.open({ mustLogin: true, scenario: 'rejectedProfile' });
  await app.login('newStore');
  await expect(app.text('营业执照不清晰')).toBeVisible();
  await app.fault({ operation: 'credit.profile.reapply', kind: 'refuse', message: '资料正在复核', times: 1 });
  await app.button('重新提交').click();
  await expect(app.text('资料正在复核')).toBeVisible();
  await app.loseReply('credit.profile.reapply');
  await app.button('重新提交').click();
  await expect(app.button('保存并提交')).toBeVisible();
});
