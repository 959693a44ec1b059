import type { Page } from '@playwright/test';
import { expect, test } from './app';
import { before } from './visit';

const enter = (page: Page) => page.getByRole('button', { name: '登录', exact: true });

async function type(page: Page, login: string, password: string) {
  await page.getByPlaceholder('请输入客户账号').fill(login);
  await page.getByPlaceholder('请输入密码').fill(password);
}

test('a login needs the agreement; a password of two stores lets the user choose', async ({ app, page }) => {
  await app.open({ mustLogin: true });
  const agreement = page.getByRole('checkbox', { name: '已阅读并已同意' });
  await agreement.click();
  await type(page, '13800002138', 'chengxi888');
  await enter(page).click();
  await expect(page.getByText('请阅读并同意隐私政策')).toBeVisible();
  expect(await app.calls('account.store.verify.login')).toEqual([]);

  await agreement.click();
  await enter(page).dblclick();
  await expect(page.getByRole('dialog', { name: '请选择进货商家' })).toBeVisible();
  expect(await app.calls('account.store.verify.login')).toHaveLength(1);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toBeHidden();
  await enter(page).click();
  await page.getByRole('button', { name: '禾苗母婴店' }).dblclick();
  await expect.poll(app.visited).toBe('Home');
  expect(await app.calls('account.store.token.login')).toHaveLength(1);
});

test('whoever has yet to agree is led to the box, and a press on it ticks it', async ({ app, page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await app.open({ mustLogin: true, agreed: false, letters: 1.3 });
  await app.button('我同意').click();
  for (const name of ['登录', '注册']) {
    await app.button(name).click();
    const agreement = page.getByRole('checkbox', { name: /^已阅读并/ });
    await expect(agreement).toBeInViewport({ ratio: 1 });
    // The mark itself: links that stand in the next line begin right below it.
    await agreement.click({ position: { x: 9, y: 16 } });
    await expect(agreement).toBeChecked();
  }
});

for (const role of ['manager', 'clerk', 'fieldClerk'] as const) {
  test(`the ${role} comes to the supplier's side`, async ({ app }) => {
    await app.open({ as: role });
    await expect.poll(app.visited).toBe('SupplierAdmin');
  });
}

test('a new store first completes its profile', async ({ app, page }) => {
  await app.open({ as: 'newStore' });
  await expect(page.getByText(/PerfectProfile|完善账户信息/)).toBeVisible();
});

test('a login that fails keeps what was typed and can be repeated', async ({ app, page }) => {
  await app.open({ mustLogin: true });
  await type(page, '13800002046', 'linxi88');
  await enter(page).click();
  await expect(page.getByText('用户名或密码错误')).toBeVisible();
  await page.getByPlaceholder('请输入客户账号').fill(' 13800002046 ');
  await page.getByPlaceholder('请输入密码').fill('linxi888');
  for (const [operation, kind, text] of [
    ['account.store.verify.login', 'garble', '操作失败，网络繁忙！请稍后重试。'],
    ['account.store.token.login', 'garble', '操作失败，网络繁忙！请稍后重试。'],
    ['account.store.token.login', 'refuse', '账号已停用'],
  ] as const) {
    await app.fault({ operation, kind, message: text, times: 1 });
    await enter(page).click();
    await expect(page.getByText(text)).toBeVisible();
  }
  await app.fault({ operation: 'account.store.verify.login', kind: 'delay' });
  await enter(page).click();
  await page.getByText('正在登录...').click();
  await app.release();
  await expect.poll(app.visited).toBe('Home');
  expect(await app.calls('account.store.verify.login')).toHaveLength(5);
});

test('only who wants to be remembered is logged in at the next start, however soon', async ({ app, page }) => {
  // On a weak line the database comes long after the first login.
  await page.route(/\.wasm$/, (route) => route.abort());
  await app.open({ mustLogin: true });
  for (const remembered of [false, true]) {
    if (!remembered) await page.getByRole('checkbox', { name: '记住账号' }).click();
    await type(page, '13800002046', 'linxi888');
    await enter(page).click();
    await expect.poll(app.visited).toBe('Home');
    await page.reload();
    await expect.poll(app.visited).toBe(remembered ? 'Home' : 'Login');
  }
});

test('a store that proves its phone gets in with the code', async ({ app, page }) => {
  await app.open({ mustLogin: true, scenario: 'smsLogin' });
  await type(page, '13800002046', 'linxi888');
  await enter(page).click();
  await page.getByText('获取验证码').click();
  await expect(page.getByText(/^\d+s后重新获取$/)).toBeVisible();
  await page.getByPlaceholder('手机验证码').fill('1111');
  await page.getByText('验证登录').click();
  await expect(page.getByText('短信验证码错误')).toBeVisible();
  expect(await app.calls('account.store.token.login')).toEqual([]);
  await page.getByPlaceholder('手机验证码').fill('2046');
  await page.getByText('验证登录').click();
  await expect.poll(app.visited).toBe('Home');
});

/** Fills in the registration page; the code of a number is its last four digits. */
async function register(page: Page, mobile: string) {
  await page.getByPlaceholder('手机号码，注册后作为登录账号').fill(mobile);
  await page.getByPlaceholder('手机验证码').focus();
  await page.getByText('获取验证码').click();
  await expect(page.getByText(/^\d+s后重新获取$/)).toBeVisible();
  await page.getByPlaceholder('手机验证码').fill(mobile.slice(-4));
  await page.getByPlaceholder('请设置登录密码').fill('xiaolin888');
  await page.getByRole('checkbox', { name: '已阅读并同意以下协议：' }).click();
}

test('a new store opens an account and is logged in', async ({ app, page }) => {
  await app.open({ mustLogin: true });
  await page.getByRole('button', { name: '注册' }).click();
  // As a phone suggests it.
  await page.getByPlaceholder('手机号码，注册后作为登录账号').fill('+86 138 0000 2046');
  await page.getByPlaceholder('请输入店铺名称').fill('小林超市');
  await expect(page.getByText('该手机号码已注册')).toBeVisible();
  await register(page, '13900001234');
  await app.fault({ operation: 'account.store.register', kind: 'garble', times: 1 });
  await page.getByText('注册订货商').click();
  await expect(page.getByText('暂未收到处理结果，请核对后再提交')).toBeVisible();
  await app.loseReply('account.store.register');
  await page.getByText('注册订货商').dblclick();
  await expect(page.getByText('恭喜您，注册成功！')).toBeVisible();
  await expect.poll(app.visited).toBe('Home');
  expect(await app.calls('account.store.register')).toHaveLength(2);
});

test('an SMS code goes to the number that stands in the field, though a phone`s press does not leave it', async ({
  app,
  page,
}) => {
  await app.open({ mustLogin: true });
  const code = page.getByText('获取验证码');
  for (const [way, field, check, operation] of [
    [
      '注册',
      '手机号码，注册后作为登录账号',
      'account.store.mobile.isexists',
      'account.store.register.validatecode.get',
    ],
    ['忘记密码', '请输入手机号码', 'account.store.mobile.getmanager', 'account.store.forget.validatecode.get'],
  ]) {
    await page.getByText(way).click();
    const numbers = way === '注册' ? ['13900001234', '13900005678'] : ['13800002046', '13800002103'];
    await page.getByPlaceholder(field).fill(numbers[0]);
    await page.getByPlaceholder(/手机验证码/).focus();
    await expect(code).toBeEnabled();
    await page.getByPlaceholder(field).fill(numbers[1]);
    // Nor does it get lost where the next field is waiting already.
    await app.fault({ operation: check, kind: 'delay' });
    await code.dispatchEvent('click');
    await page.getByPlaceholder(/手机验证码/).focus();
    await app.release();
    await expect(page.getByText(/^\d+s后重新获取$/)).toBeVisible();
    const [{ fields }] = await app.calls(operation);
    expect(fields.mobile).toContain(Buffer.from(numbers[1]).toString('hex'));
    await page.goBack();
  }
});

test('an invitation code leads to the server of its site', async ({ app, page }) => {
  await app.open({ mustLogin: true, scenario: 'platform' });
  const other = app.url.replace('127.0.0.1', 'localhost');
  await page.getByRole('button', { name: '注册' }).click();
  await page.route('**/sso/v1*', async (route) => {
    if (!route.request().postData()?.includes('shanhuo')) return route.fallback();
    const headers = { 'access-control-allow-origin': '*' };
    await route.fulfill({ headers, json: { Success: true, Code: '0', Message: '', Content: other } });
  });
  const invitation = page.getByPlaceholder('批发商为您提供的邀请码');
  await page.getByPlaceholder('手机号码，注册后作为登录账号').fill('13900001234');
  await invitation.fill('shan');
  await page.getByPlaceholder('手机验证码').focus();
  await expect(page.getByText('邀请码不存在')).toBeVisible();
  await expect(app.button('获取验证码')).toBeEnabled();
  await invitation.fill('shanhuo');
  await page.getByPlaceholder('请输入您的企业名称').fill('小林超市');
  await register(page, '13900001234');
  const sent = page.waitForRequest((request) => request.postData()?.includes('account.store.register') === true);
  // Corrected last: on a phone the press does not leave the field.
  await invitation.fill(' baichuan ');
  await page.getByText('注册订货商').dispatchEvent('click');
  expect(new URL((await sent).url()).origin).toBe(app.url);
  await expect.poll(app.visited).toBe('Home');
  const [registered] = await app.calls('account.store.register');
  expect(registered?.fields.VirtualDir).toBe('baichuan');
});

test('a forgotten password is replaced', async ({ app, page }) => {
  await app.open({ mustLogin: true });
  await page.getByText('忘记密码').click();
  const mobile = page.getByPlaceholder('请输入手机号码');
  const code = page.getByPlaceholder('请输入手机验证码');
  await mobile.fill('13900001234');
  await code.focus();
  await expect(page.getByText('该手机号码还没有注册')).toBeVisible();
  await mobile.fill('13800002046');
  await code.focus();
  await page.getByText('获取验证码').click();
  await expect(page.getByText(/^\d+s后重新获取$/)).toBeVisible();
  await code.fill('2046');
  await page.getByRole('button', { name: '验证', exact: true }).click();

  await page.getByPlaceholder('请输入新密码').fill('xinmima888');
  await page.getByPlaceholder('确认新密码').fill('xinmima88');
  await page.getByText('提交').click();
  await expect(page.getByText('两次输入不一致')).toBeVisible();
  await page.getByPlaceholder('确认新密码').fill('xinmima888');
  await app.fault({ operation: 'account.store.password.forget', kind: 'refuse', message: '新密码太简单', times: 1 });
  await page.getByText('提交').click();
  await expect(page.getByText('新密码太简单')).toBeVisible();
  await page.getByText('提交').dblclick();
  await page.getByText('去登录').click();
  expect(await app.calls('account.store.password.forget')).toHaveLength(2);
  await type(page, '13800002046', 'xinmima888');
  await enter(page).click();
  await expect.poll(app.visited).toBe('Home');
});

test('a WeChat user without a store account binds one', async ({ app, page }) => {
  await app.open({ mustLogin: true });
  const weChat = page.getByRole('button', { name: '微信登录' });
  await weChat.click();
  await page.getByRole('button', { name: '取消' }).click();
  await expect(page.getByText('取消授权')).toBeVisible();
  await weChat.click();
  await page.getByRole('button', { name: '允许' }).click();
  const mobile = page.getByPlaceholder('手机号码，绑定后作为登录账号');
  await app.fault({ operation: 'account.store.mobile.isexists', kind: 'refuse', message: '号码已被占用', times: 1 });
  await mobile.fill('13900001235');
  await mobile.blur();
  await expect(page.getByText('号码已被占用')).toBeVisible();
  await mobile.fill('13900001234');
  const picture = page.waitForResponse(/VerifyCode/);
  await page.getByRole('button', { name: '换一张图片验证码' }).click();
  await page
    .getByPlaceholder('验证码', { exact: true })
    .fill((await (await picture).headerValue('codetoken'))?.slice(-4) ?? '');
  await page.getByText('获取验证码').click();
  await expect(page.getByText(/^\d+s后重新获取$/)).toBeVisible();
  await page.getByPlaceholder('手机验证码').fill('1234');
  await page.getByPlaceholder('请设置登录密码').fill('xiaolin888');
  await page.getByText('立即绑定').click();
  await expect.poll(app.visited).toBe('Home');
});

test('a login that the server ends says why and gives way to a new one, whatever lay open', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '薯片' });
  await page.getByRole('button', { name: '增加数量' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByRole('button', { name: '增加数量' }).nth(1).click();
  await app.fault({ operation: 'order.speed.join', kind: 'refuse', code: '4014', message: '账号已在别处登录' });
  await panel.getByRole('button', { name: '加入购物车' }).click();
  await expect(page.getByText('账号已在别处登录')).toBeVisible();
  await type(page, '13800002046', 'linxi888');
  await enter(page).click();
  await expect(enter(page)).toBeHidden();
  expect((await app.calls('/visit.do')).map(({ fields }) => fields.pageKey).slice(-3)).toContain('Login');
});

test('a guest who is asked to log in goes on where he was, also after a logout', async ({ app, page }) => {
  await app.open();
  const like = async () => {
    await app.show('ProductDetail', { productId: 1001 });
    await app.button('收藏').click();
  };
  await like();
  await app.login('store');
  await expect(app.text('商品编号：BC1001')).toBeVisible();
  await app.button('收藏').click();
  await expect(app.text('收藏成功！')).toBeVisible();

  await app.show('StoreSetting');
  await app.text('退出登录').click();
  await app.button('确定').click();
  await app.text('暂不登录，先逛逛').click();
  await like();
  await app.login('otherStore');
  await expect(app.text('商品编号：BC1001')).toBeVisible();
  await app.button('返回').click();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});

test('a post outlasts a login that the server ends, for whoever wrote it', async ({ app, page }) => {
  await app.open({ as: 'officeManager' });
  const content = page.getByPlaceholder('说点什么吧');
  const lose = async () => {
    await app.fault({ operation: 'market.interaction.save', kind: 'refuse', code: '4014', times: 1 });
    await app.button('发布').click();
  };
  // An order that he took for a customer before is over, though the cart still lies beneath it.
  await app.show('MessageList');
  await app.show('SupplierRetailMain', { buyerId: 101, buyerName: '林溪便利店' });
  await app.button('选择商品').waitFor();
  await app.show('SupplierOrderDetail', { oddNumber: `${before(8)}9056` });
  await expect(app.text('订单详情')).toBeVisible();
  await app.show('InteractionAdd');
  const chooser = page.waitForEvent('filechooser');
  await app.button('添加图片').click();
  await (await chooser).setFiles({ name: '1.png', mimeType: 'image/png', buffer: await page.screenshot() });
  await expect(app.button('删除第1张图片')).toBeVisible();
  await content.fill('周四到货');
  await lose();
  await app.login('officeManager');
  await expect(content).toHaveValue('周四到货');
  await lose();
  await app.login('manager');
  await expect.poll(app.visited).toBe('SupplierAdmin');
  await expect(content).toHaveCount(0);
});

test('staff who look at another order while they take one begin anew after a login', async ({ app }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierRetailMain', { buyerId: 101, buyerName: '林溪便利店' });
  await app.button('选择商品').click();
  await expect(app.text('全部商品')).toBeVisible();
  await app.show('SupplierOrderDetail', { oddNumber: `${before(8)}9056` });
  await expect(app.text('订单详情')).toBeVisible();
  await app.fault({ operation: 'order.trade.getorderinfo', kind: 'refuse', code: '4014', times: 1 });
  await app.show('SupplierOrderModify', { oddNumber: `${before(8)}9056`, storeId: 101 });
  await app.login('manager');
  await expect.poll(app.visited).toBe('SupplierAdmin');
});

test('staff who log in again find the buttons of the orders that lay open', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 3 });
  const examine = app.button('审核订单').first();
  await examine.click();
  await page.getByPlaceholder('审核意见').fill('可以');
  await app.fault({ operation: 'order.trade.getorderinfo', kind: 'refuse', code: '4014', times: 1 });
  await app.button('通过').click();
  await app.button('确定').click();
  await app.login('manager');
  await expect(examine).toBeVisible();
});

test('who logs out in one tab of a browser is logged out in all', async ({ app, page, context }) => {
  await app.open({ as: 'store' });
  const other = await context.newPage();
  await other.goto(`${app.url}/app`);
  await other.getByRole('tab', { name: '我的' }).click();
  await expect(other.getByText('13800002046')).toBeVisible();
  await app.show('StoreSetting');
  await app.text('退出登录').click();
  await app.button('确定').click();
  for (const tab of [page, other]) await expect(enter(tab)).toBeVisible();
  await expect(other.getByText('13800002046')).toBeHidden();
});

test('a question that stands open when a login ends keeps no order from its buttons', async ({ app, page }) => {
  await app.open({ as: 'store' });
  let end = () => {};
  let isOver = false;
  const isAsked = new Promise<void>((resolve) => {
    end = resolve;
  });
  await app.show('OrderList', { orderStatus: 6 });
  await expect(app.button('立即收货').first()).toBeVisible();
  await page.route('**/*', async (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method');
    if (isOver || !method?.endsWith('order.order.listbybuyers')) return route.fallback();
    await isAsked;
    isOver = true;
    await route.fulfill({ json: { Success: false, Code: '4014', Message: '账号已在别处登录' } });
  });
  // Opened again, it reads itself anew.
  await app.show('OrderList', { orderStatus: 6 });
  await app.button('立即收货').first().click();
  await expect(app.button('确定')).toBeVisible();
  end();
  await app.login('store');
  await app.button('立即收货').first().click();
  await expect(app.button('确定')).toBeVisible();
});

for (const [operation, route, params, content] of [
  ['info.info.detail', 'MessageDetail', { messageId: 1 }, '预计明日送达'],
  ['order.order.listbybuyers', 'OrderList', {}, '订单编号'],
] as const)
  test(`what the end of a login cuts off is read once its owner is back: ${route}`, async ({ app }) => {
    await app.open({ as: 'store' });
    await app.fault({ operation, kind: 'refuse', code: '4014', times: 1 });
    await app.show(route, params);
    await app.login('store');
    await expect(app.text(content).first()).toBeVisible();
  });
