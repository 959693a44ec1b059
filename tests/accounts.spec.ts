import { App, expect, test } from './app';

test('a remembered account starts without its password, and another one is a press away', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('Login');
  await app.login('store');
  await app.show('Accounts');
  await expect(page.getByRole('heading')).toHaveText(['账户切换', '客户', '管理员']);
  await page.getByRole('button', { name: '陈经理' }).click();
  await expect(page.getByText('恭喜您，切换账户成功')).toBeVisible();
  await expect.poll(app.visited).toBe('SupplierAdmin');

  await page.reload();
  await expect.poll(app.visited).toBe('SupplierAdmin');
  expect(await app.calls('account.supplier.verify.login')).toHaveLength(1);

  // Who makes way for somebody else is asked for at the next start, and stays in the list.
  await app.show('Accounts');
  await app.button('换个新账号登录').click();
  await app.button('确定').click();
  await expect(page.getByPlaceholder('请输入管理员账号')).toBeVisible();
  await page.reload();
  await app.login('store');
  await app.show('Accounts');
  await expect(app.text('陈经理')).toBeVisible();
});

test('an account of another wholesaler brings the tabs of that one', async ({ app, page }) => {
  const tab = (name: string) => page.getByRole('tab', { name });
  await page.route(/route\.axd/i, async (route) => {
    const sent = new URLSearchParams(route.request().postData() ?? '');
    const isFor = (operation: string) => sent.get('method')?.toLowerCase().endsWith(operation);
    const isSecond = Buffer.from(sent.get('PassportToken')?.slice(5) ?? '', 'hex').includes('13800002103');
    if (isFor('store.token.login') && isSecond) {
      const response = await route.fetch();
      const body = (await response.text()).replaceAll('"ProprietorId":8', '"ProprietorId":9');
      return route.fulfill({ response, body });
    }
    if (!isFor('gettabbarwidgetdata') || sent.get('Sid') !== '9') return route.fallback();
    const Content = [{ IsSelected: 1, Link: 'home', Alias: '山货' }];
    await route.fulfill({ json: { Success: true, Code: '0', Message: '', Content } });
  });
  await app.open({ as: 'store' });
  await expect(tab('首页')).toBeVisible();
  await app.show('Login');
  await app.login('otherStore');
  for (const [login, own, other] of [
    ['13800002046', '首页', '山货'],
    ['13800002103', '山货', '首页'],
  ] as const) {
    await expect(tab(other)).toBeVisible();
    await app.show('Accounts');
    await page.getByRole('button', { name: login }).click();
    await expect(tab(own)).toBeVisible();
    await expect(tab(other)).toHaveCount(0);
  }
  // Ended, a login would want its password on the way back.
  expect(await app.calls('store.logout')).toEqual([]);
});

test('who was logged in at a server that has moved since can log in at its new address', async ({ app, page }) => {
  // An app for one site stays with its server anyway.
  const serve = (host: string) =>
    page.route('**/route.axd', async (route) => {
      const response = await route.fetch();
      const body = (await response.text()).replaceAll('127.0.0.1', host).replace('"IsAlone":1', '"IsAlone":0');
      await route.fulfill({ response, body });
    });
  await serve('localhost');
  await app.open({ as: 'manager' });
  await app.show('Login');
  await app.login('store');
  await expect.poll(app.visited).toBe('Home');
  await page.unroute('**/route.axd');
  await serve('127.0.0.1');
  await page.route('http://localhost:*/**', (route) => route.abort());
  await page.reload();
  await app.button('暂不登录').click();
  await app.login('store');
  await page.reload();
  await expect.poll(app.visited).toBe('Home');
  // His other accounts are still kept at the former one.
  await app.show('Accounts');
  await app.button(/陈经理/).click();
  await app.button('重新登录').click();
  await app.login('manager');
  await expect.poll(app.visited).toBe('SupplierAdmin');
});

test('a lost reply ends no login: it is tried again before anybody is asked for a password', async ({ app, page }) => {
  await app.open({ as: 'store' });
  for (const way of ['重试', '暂不登录']) {
    await app.fault({ operation: 'account.store.exchangefor.token', kind: 'garble', times: 1 });
    await page.reload();
    await expect(app.text('自动登录失败，请检查手机网络!')).toBeVisible();
    await app.button(way).click();
    await expect.poll(app.visited).toBe(way === '重试' ? 'Home' : 'Login');
  }
  await page.reload();
  await expect.poll(app.visited).toBe('Home');

  await app.show('Login');
  await app.login('manager');
  await app.fault({ operation: 'account.store.token.login', kind: 'garble', times: 1 });
  await app.show('Accounts');
  await page.getByRole('button', { name: '13800002046' }).click();
  await app.button('重试').click();
  await expect(app.text('恭喜您，切换账户成功')).toBeVisible();
});

test('a remembered account is known in every tab, whichever closes first', async ({ app, page, context }) => {
  await app.open({ as: 'store' });
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  const second = await context.newPage();
  await second.goto(`${app.url}/app`);
  const home = second.getByRole('tab', { name: '首页' });
  await expect(home).toBeVisible();
  await page.close();
  await second.reload();
  await expect(home).toBeVisible();
});

test('a tab that is loaded again is still for its own shop', async ({ app, page, context }) => {
  await app.open({ as: 'store' });
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  const other = new App(await context.newPage(), app.url);
  await other.page.goto(`${app.url}/app`);
  await other.show('Login');
  await other.login('otherStore');
  for (const [tab, shop] of [
    [page, '林溪便利店'],
    [other.page, '老街坊超市'],
  ] as const) {
    await tab.reload();
    await tab.getByRole('tab', { name: '我的' }).click();
    await expect(tab.getByText(shop)).toBeVisible();
  }

  // Who makes way for somebody else does so in every tab.
  await other.show('Accounts');
  await other.page.getByRole('button', { name: '13800002046' }).click();
  await expect(other.page.getByRole('tab', { name: '首页' })).toBeVisible();
  const leave = async () => {
    await other.show('Accounts');
    await other.button('换个新账号登录').click();
    await other.button('确定').click();
  };
  await leave();
  await other.login('otherStore');
  await page.reload();
  await expect(page.getByText('忘记密码')).toBeVisible();
  // And nobody takes the place of who has left.
  await leave();
  await app.login('store');
  await other.page.reload();
  await expect(other.text('忘记密码')).toBeVisible();
});

test('who is not remembered does not find the shop of another tab in his own', async ({ app, page, context }) => {
  await app.open({ mustLogin: true });
  await app.text('记住账号').click();
  await app.login('store');
  const other = new App(await context.newPage(), app.url);
  await other.page.goto(`${app.url}/app`);
  await other.login('otherStore');
  await page.reload();
  await expect(app.text('忘记密码')).toBeVisible();
});

test('a start that fails says so and goes on once, with its picture', async ({ app, page }) => {
  await app.open({ scenario: 'startPicture', agreed: false });
  const site = { operation: 'core.domain.getproprietordomain', times: 1 };
  await app.fault({ ...site, kind: 'garble' });
  await app.fault({ ...site, kind: 'refuse', message: '商城维护中，预计8点恢复' });
  await page.getByRole('button', { name: '我同意' }).click();
  await expect(page.getByText('暂时连接不上服务器')).toBeVisible();
  await app.button('重试').click();
  await expect(app.text('商城维护中，预计8点恢复')).toBeVisible();
  await page.getByRole('button', { name: '重试' }).dblclick();
  await expect(page.getByRole('button', { name: /^跳过 [23]s$/ })).toBeVisible();
  await expect(page.getByRole('button', { name: /^跳过 [12]s$/ })).toBeVisible();
  expect(await app.calls('core.domain.getproprietordomain')).toHaveLength(3);
});

for (const [as, seen] of [
  ['store', '正在抢购'],
  ['newStore', '完善账户信息'],
] as const)
  test(`a start picture leads on once it is known who has pressed it: the ${as}`, async ({ app, page }) => {
    await app.open({ as, scenario: 'startPicture' });
    await page.reload();
    await page.getByRole('link').click();
    await expect(app.text(seen)).toBeVisible();
  });

test('whoever had to log in for a start picture can be led on from notices and from the page around the app', async ({
  app,
}) => {
  await app.open({ mustLogin: true, scenario: 'startPicture' });
  await app.page.getByRole('link').click();
  await app.login('store');
  await app.show('Group');
  await expect(app.page.getByRole('heading', { name: '我的拼团' })).toBeVisible();
});

test('a tab that has no way out keeps its login when back is pressed twice', async ({ app, page, context }) => {
  await app.open({ as: 'store' });
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  const opened = context.waitForEvent('page');
  await page.evaluate((url) => void window.open(url), `${app.url}/app`);
  const tab = await opened;
  await tab.getByRole('tab', { name: '我的' }).click();
  await expect(tab.getByText('全部订单')).toBeVisible();
  await tab.goBack();
  await expect(tab.getByText('再按一次退出应用')).toBeVisible();
  await tab.goBack();
  await tab.getByRole('tab', { name: '购物车' }).click();
  await expect(tab.getByText('结算')).toBeVisible();
});

test('what one store has begun on a phone is never done for the next one', async ({ app, page }) => {
  const tab = (name: string) => page.getByRole('tab', { name }).click();
  const photo = page.getByRole('img', { name: '第1张图片' });
  await app.open({ as: 'otherStore' });
  await app.show('Login');
  await app.login('store');
  await tab('快速下单');
  await tab('拍照');
  const chooser = page.waitForEvent('filechooser');
  await app.button('添加照片').click();
  await (await chooser).setFiles('tenant/pictures/shelf-drinks.svg');
  await expect(photo).toBeVisible();

  // A count waits until it is known whether the cart, which has stood open, is still the same.
  await tab('购物车');
  const plus = app.button('增加数量').first();
  await expect(plus).toBeVisible();
  await page.evaluate(() => {
    const { now } = Date;
    Date.now = () => now() + 40_000;
  });
  await app.fault({ operation: 'order.cart.newlist', kind: 'delay' });
  await plus.click();
  await app.show('Accounts');
  await page.getByRole('button', { name: '13800002103' }).click();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await app.release();

  await tab('快速下单');
  await tab('拍照');
  await expect(app.text('您可以拍照或从相册选择照片')).toBeVisible();
  await expect(photo).toHaveCount(0);
  await tab('购物车');
  // Its only line.
  const counts = page.getByRole('spinbutton', { name: '数量' });
  await expect(counts).toHaveValue('3');

  // Nor does a count or a tick that waits for the one before it, where the store logs out.
  for (const name of ['change', 'updischecked']) await app.fault({ operation: `order.cart.${name}`, kind: 'delay' });
  const ticked = () => app.calls('order.cart.updischecked');
  for (const _ of ['off', 'on']) {
    await page.getByRole('checkbox').last().click();
    await expect.poll(ticked).toHaveLength(1);
  }
  await plus.click();
  const changed = () => app.calls('order.cart.change');
  await expect.poll(changed).toHaveLength(1);
  await plus.click();
  await app.show('Accounts');
  await app.button('换个新账号登录').click();
  await app.button('确定').click();
  await app.login('store');
  await app.release();
  await tab('购物车');
  await expect(counts).toHaveCount(3);
  expect(await changed()).toHaveLength(1);
  expect(await ticked()).toHaveLength(1);

  // Nor do goods that are on their way to the favourites get into those of the next store.
  await app.fault({ operation: 'mall.favorite.add', kind: 'delay' });
  await app.text('管理').click();
  await app.text('移入收藏夹').click();
  await app.button('确定').click();
  const kept = () => app.calls('mall.favorite.add');
  await expect.poll(kept).toHaveLength(1);
  await app.show('Accounts');
  await app.button('换个新账号登录').click();
  await app.button('确定').click();
  await app.login('otherStore');
  await app.release();
  await tab('购物车');
  await expect(counts).toHaveCount(1);
  expect(await kept()).toHaveLength(1);
});
