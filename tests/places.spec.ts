import type { Page } from '@playwright/test';
import { expect, test } from './app';

const HANGZHOU = { longitude: 120.03, latitude: 30.25 };

/** Opens a page as another page does that waits for a choice; `chosen` tells what it was handed. */
async function choose(page: Page, route: string, params: object = {}) {
  await page.evaluate(
    ([name, given]) => {
      const host = window as Window & { tessaly?: { open(route: string, params: object): void }; chosen?: unknown };
      const keep = (...handed: unknown[]) => {
        if (handed.at(-1) !== 'get') host.chosen = handed.at(-1);
      };
      host.tessaly?.open(name, { ...given, onCallBackEvent: keep, callback: keep });
    },
    [route, params] as const,
  );
}
const chosen = (page: Page) => page.evaluate(() => (window as Window & { chosen?: unknown }).chosen);

test.use({ permissions: ['geolocation'], geolocation: HANGZHOU });

test('a region is the one at which its wheel comes to rest, however early it is confirmed', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('AddressAdd');
  await page.getByRole('button', { name: /浙江省-杭州市/ }).click();
  await page.getByRole('spinbutton', { name: '省' }).hover();
  await page.mouse.wheel(0, 80);
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByRole('button', { name: /江苏省-南京市/ })).toBeVisible();

  await page.getByLabel('粘贴地址').fill('临平区南苑街道迎宾路88号 陈老板 188-6881-2345');
  await app.button('智能识别').click();
  await expect(page.getByRole('button', { name: /浙江省-杭州市-临平区/ })).toBeVisible();
  await expect(page.getByLabel('姓名')).toHaveValue('陈老板');

  // The next one leaves out its city.
  for (const place of ['上海市黄浦区', '普陀区']) {
    await page.getByLabel('粘贴地址').fill(`${place}武宁路5号 陈老板 18868812345`);
    await app.button('智能识别').click();
    await expect(page.getByRole('button', { name: new RegExp(`上海市-${place.slice(-3)}`) })).toBeVisible();
  }
});

test('a new address takes its place from the map, is saved once, listed and chosen', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await expect.poll(app.visited).not.toBe('Login');
  await choose(page, 'AddressList');
  await app.button('+新增地址').click();
  await expect(page.getByLabel('详细地址')).toHaveValue(/^五常街道/);

  await page.getByLabel('姓名').fill('王小溪');
  await page.getByLabel('电话').fill('123');
  await app.button('保存').click();
  await expect(page.getByText('请输入正确的电话，仅支持手机号')).toBeVisible();
  await page.getByLabel('电话').fill('13812345678');

  await page.getByLabel('在地图上选择').click();
  await expect(page.getByRole('heading', { name: '当前位置' })).toBeVisible();
  await page.route(/geocode/, (route) => route.abort());
  await page.mouse.move(300, 500);
  await page.mouse.down();
  for (let turn = 0; turn < 30; turn += 1) await page.mouse.move(300 - turn * 9, 500);
  await page.mouse.up();
  await page.getByText('完成').click();
  // The place before it is not meant.
  await expect(app.text('未能获取该位置的地址，请稍后重试')).toBeVisible();
  await page.unroute(/geocode/);
  await app.fault({ operation: '/v3/geocode/regeo', kind: 'delay' });
  await page.getByText('完成').click();
  await app.release();
  await expect(page.getByLabel('详细地址')).toBeVisible();
  const [located, moved] = (await app.calls('/v3/geocode/regeo')).slice(-2).map(({ fields }) => fields.location);
  expect(moved).not.toBe(located);

  await app.fault({ operation: 'store.address.add', kind: 'garble', times: 1 });
  await app.button('保存').click();
  await expect(page.getByText('暂未收到处理结果，请核对后再提交')).toBeVisible();
  await expect(page.getByLabel('姓名')).toHaveValue('王小溪');
  await page.getByRole('switch', { name: '设为默认' }).click();
  await app.loseReply('store.address.add');
  await app.button('保存').click();
  await expect(page.getByRole('button', { name: /^王小溪，13812345678/ })).toContainText('默认');
  await page.getByRole('button', { name: /^王小溪，13812345678/ }).click();
  // It is handed over once the list has closed.
  const address = { name: '王小溪', mobile: '13812345678', area: '余杭区' };
  await expect.poll(() => chosen(page)).toMatchObject(address);
});

test('pick-up points come back after a refusal, and the tapped one is handed over', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await expect.poll(app.visited).not.toBe('Login');
  await app.fault({ operation: 'annex.pickpoint.page', kind: 'refuse', message: '自提点维护中', times: 1 });
  await choose(page, 'PickPointList', { defaultId: 1 });
  await expect(page.getByText('自提点维护中')).toBeVisible();
  await page.getByText('点击重新加载').click();
  await expect(page.getByRole('radio', { checked: true })).toContainText('良渚总仓自提点');
  await page.getByRole('radio', { name: /文三路服务站/ }).click();
  expect(await chosen(page)).toMatchObject({ Name: '文三路服务站' });
  const asked = (await app.calls('annex.pickpoint.page')).map(({ fields }) => fields.PageIndex);
  expect(asked).toEqual(['1', '1']);
});

test('a place is shown on the map with the way there', async ({ app, page, context }) => {
  await context.route(/amap\.com/, (route) => route.fulfill({ body: 'map' }));
  await app.open({ as: 'store' });
  const place = { longitude: 120.12, latitude: 30.27 };
  await app.show('AMap', { pageType: 2, title: '林溪便利店', address: '文三路1号 A&B座', ...place });
  await page.getByRole('button', { name: '导航' }).click();
  const opened = context.waitForEvent('page');
  await page.getByRole('button', { name: '高德地图' }).click();
  const address = new URL((await opened).url());
  expect(address.searchParams.get('to')).toBe('120.12,30.27,文三路1号 A&B座');
  expect(await app.calls('/v3/geocode/regeo')).toEqual([]);
});

test('an address that two people edit keeps what both have changed', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const other = await app.beside('store');
  for (const one of [app, other]) {
    await one.show('AddressList');
    await one.page.getByText('王小林').click();
  }
  await page.getByPlaceholder(/^详细地址/).fill('天目山路188号');
  await other.page.getByPlaceholder('请输入手机号码').fill('13900002047');
  await other.button('保存').click();
  await expect(other.text('修改收货地址成功')).toBeVisible();
  await app.button('保存').click();
  await expect(app.text('内容已有更新，请核对后再提交')).toBeVisible();
  await app.loseReply('store.address.modify');
  await app.button('保存').click();
  await expect(app.text('修改收货地址成功')).toBeVisible();
  await expect(app.text('13900002047')).toBeVisible();
  await expect(app.text('天目山路188号')).toBeVisible();

  // One that is gone can't be saved, and has not failed to go.
  const remove = async (one: typeof app) => {
    await one.text('删除此收货地址').click();
    await one.button('确定').click();
    await expect(one.text('删除收货地址成功')).toBeVisible();
  };
  for (const one of [app, other]) await one.page.getByText('王小林').click();
  await remove(other);
  await app.button('保存').click();
  await expect(app.text('该收货地址已被删除')).toBeVisible();
  await remove(app);
});
