import { request as ask, createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import type { Locator } from '@playwright/test';
import { expect, test } from './app';

test('nothing is asked of the server before the user agrees, and once is enough', async ({ app, page }) => {
  // Not read in the tenant's log, where the last call of the journey before may come late.
  const sent: string[] = [];
  page.on('request', (request) => request.method() === 'POST' && sent.push(request.url()));
  await app.open({ agreed: false });
  const agree = page.getByRole('button', { name: '我同意' });
  await expect(agree).toBeVisible();
  expect(sent).toEqual([]);
  await agree.click();
  const resolved = () => app.calls('core.domain.getproprietordomain');
  await expect.poll(resolved).toHaveLength(1);
  await page.reload();
  await expect.poll(() => app.calls('annex.app.config.get')).toHaveLength(2);
  await expect(agree).toBeHidden();
});

test('a desktop browser shows the app in a phone, and a press on a demo account logs it in there', async ({
  app,
  page,
}) => {
  await page.request.post(`${app.url}/test/reset`, { data: {} });
  await page.setViewportSize({ width: 1280, height: 900 });
  await page.goto(app.url);
  const phone = page.frameLocator('iframe');
  const agree = phone.getByRole('button', { name: '我同意' });
  await expect(agree).toBeVisible();
  await page.getByRole('cell', { name: '13800002138' }).last().click();
  await expect(app.text('请先在应用中同意协议')).toBeVisible();
  await agree.click();
  await phone.getByRole('tab', { name: '我的' }).click();
  await expect(phone.getByText('禾苗母婴店')).toBeVisible();
  // The last press counts.
  await app.button('登录 业务员 · 百川食品批发').click();
  await app.button('登录 经理 · 百川食品批发').click();
  await expect(phone.getByText('陈经理')).toBeVisible();
});

test('in a wide window the app is a column, and menus stand beside what opens them', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('Cart');
  const unit = app.button('单位：箱').first();
  await expect(unit).toBeVisible();
  await page.setViewportSize({ width: 1440, height: 600 });
  await unit.click();
  const left = async (part: Locator) => (await part.boundingBox())?.x;
  await expect.poll(() => left(page.getByRole('dialog'))).toBe(await left(unit));
  // A mouse beside the column closes what is open, and turns the page.
  await page.mouse.click(100, 300);
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.mouse.wheel(0, 300);
  await expect(app.text('无糖乌龙茶').first()).not.toBeInViewport();
  expect(await page.getByRole('tablist').first().boundingBox()).toMatchObject({ x: 480, width: 480 });
});

test('a page whose script is late, or never comes, can be left again', async ({ app, page }) => {
  await app.open();
  let fail = () => {};
  const failed = new Promise<void>((resolve) => {
    fail = resolve;
  });
  await page.route('**/AboutUs-*.js', (script) => failed.then(() => script.abort()));
  const home = page.getByRole('tab', { name: '首页' });
  await expect(home).toBeVisible();
  await app.show('AboutUs');
  await expect(home).toBeHidden();
  await page.goBack();
  await expect(home).toBeVisible();
  await app.show('AboutUs');
  fail();
  await expect(page.getByText('页面加载失败')).toBeVisible();
  await page.getByRole('button', { name: '返回' }).click();
  await expect(home).toBeVisible();
});

test('what a newer release has taken off the server comes with that one, and so does the page wanted', async ({
  app,
  page,
}) => {
  const old = /\/(Brand|OrderList)-\w+\.js$/;
  await page.route(old, (script) => script.fulfill({ status: 404 }));
  await app.open({ as: 'store' });
  const released = (html: string) => html.replaceAll(/__start-\w+/g, '__start-00000000');
  await page.route('**/app', async (route) => {
    if (route.request().isNavigationRequest()) return route.continue();
    await route.fulfill({ body: released(await (await route.fetch()).text()) });
  });
  await page.getByRole('tab', { name: '分类' }).click();
  await expect(app.text('应用已更新')).toBeVisible();
  await app.button('点击重新加载').click();
  await expect(page.getByRole('tab', { name: '首页', selected: true })).toBeVisible();
  await app.show('OrderList', { orderStatus: 6 });
  await expect(app.text('应用已更新')).toBeVisible();
  await page.unroute(old);
  await app.button('点击重新加载').click();
  await expect(page.getByRole('tab', { name: '待收货', selected: true })).toBeVisible();
  await page.reload();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await expect(page.getByRole('tab', { name: '待收货' })).toHaveCount(0);
});

test('a start whose script got lost can be tried again', async ({ app, page }) => {
  await page.route('**/__start-*.js', (script) => script.abort(), { times: 1 });
  await app.open();
  await app.button('加载失败，点击重新加载').click();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});

test('a script that was missing while its release was being copied is found at the next try', async ({ app, page }) => {
  let missing = '__start-';
  // Routes of the browser would keep nothing; the tenant lets it keep scripts for a year.
  const host = createServer((request, response) => {
    const { url = '', method, headers } = request;
    const status = url.includes(missing) ? 404 : 200;
    const onward = ask(app.url + url, { method, headers }, (file) =>
      file.pipe(response.writeHead(status, file.headers)),
    );
    request.pipe(onward);
  });
  await new Promise<void>((resolve) => host.listen(0, '127.0.0.1', resolve));
  await app.open();
  await page.goto(`http://127.0.0.1:${(host.address() as AddressInfo).port}/app`);
  const again = app.button('加载失败，点击重新加载');
  await expect(again).toBeVisible();
  missing = 'AboutUs-';
  await again.click();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  await app.show('AboutUs');
  await expect(page.getByText('页面加载失败')).toBeVisible();
  missing = 'nothing';
  await app.button('点击重新加载').click();
  await expect(page.getByText('关于我们')).toBeVisible();
  host.close();
});

test('a page that is opened while its scripts are on their way is not broken by it', async ({ app, page }) => {
  let send = () => {};
  const sent = new Promise<void>((resolve) => {
    send = resolve;
  });
  await page.route('**/__rest-*.js', (script) => sent.then(() => script.continue()));
  const own = page.waitForResponse('**/ProductDetail-*.js');
  await app.open();
  await own;
  await app.show('ProductDetail', { productId: 1001 });
  await expect(page.getByRole('tab', { name: '首页' })).toBeHidden();
  send();
  await expect(page.getByText('商品编号：BC1001')).toBeVisible();
});

test('an agreement that can not be fetched says so, and can be fetched again', async ({ app, page }) => {
  await app.open({ agreed: false });
  await expect(app.button('我同意')).toBeVisible();
  await page.context().setOffline(true);
  await app.text('《服务协议》').click();
  await expect(app.text('加载失败')).toBeVisible();
  await page.context().setOffline(false);
  await app.button('点击重新加载').click();
  await expect(page.frameLocator('iframe').getByText('服务协议').first()).toBeVisible();
  await app.button('关闭').click();
  await app.button('我同意').click();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});
