import { join } from 'node:path';
import type { Page } from '@playwright/test';
import axe from 'axe-core';
import { expect, test } from './app';
import { before, cutFigures, listPages, opening, visit } from './visit';

const pages = listPages(join(__dirname, '..'));

/** How many browser pages share the routes for each role. */
const PARTS = 8;

/** What keeps people with a screen reader, a keyboard or weak eyes from using the page. */
async function barriers(page: Page): Promise<string[]> {
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source);
  const look = async () => {
    // The page itself is enough, and takes half the time: frames with rich text belong to the sellers. What scrolls and has
    // no button gets the keyboard from the browser itself.
    const { violations } = await page.evaluate(() =>
      (window as unknown as { axe: typeof axe }).axe.run({
        iframes: false,
        resultTypes: ['violations'],
        rules: { 'scrollable-region-focusable': { enabled: false } },
      }),
    );
    return violations
      .filter(({ impact }) => impact === 'serious' || impact === 'critical')
      .map(({ help, nodes }) => `${help}: ${nodes[0].html.replace(/ (class|style)="[^"]*"/g, '').slice(0, 160)}`);
  };
  let found = await look();
  // What is still on its way in is too pale to read.
  for (let turn = 0; found.length && turn < 10; turn += 1) found = await look();
  return found;
}

for (const as of ['store', 'manager'] as const)
  for (let part = 0; part < PARTS; part += 1)
    test(`pages open for the ${as} (${part + 1} of ${PARTS})`, async ({ app, page }) => {
      test.slow();
      const faults: string[] = [];
      let current = '';
      const note = (fault: string) => faults.push(`${current}: ${fault}`);
      page.on('pageerror', (error) => note(error.message));
      await app.open({ as });
      await app.show('AboutUs');
      for (const { route, as: owner } of pages.filter((_, at) => at % PARTS === part)) {
        if (route === 'StartUp') continue;
        current = route;
        const known = faults.length;
        if ((await page.evaluate(visit, opening(route))).waits) note('waits without end');
        // Each page is judged once, with the account that it is for.
        if (owner === as) for (const barrier of await barriers(page)) note(barrier);
        for (const operation of (await app.unknown()) as string[]) note(`the tenant does not know ${operation}`);
        if (faults.length === known) continue;
        // What is broken now must not hide the pages that follow; the login outlasts the new start.
        await page.goto('about:blank');
        await app.open();
        await app.show('AboutUs');
      }
      expect(faults).toEqual([]);
    });

/** One of each kind: choices and a list beside their buttons, a panel, a list in a sheet. */
const ABOVE: [route: string, button: string | RegExp][] = [
  ['SupplierRetailProductList', /^单位/],
  ['SupplierStoreList', '排序'],
  ['SupplierStoreList', '筛选'],
  ['SupplierStoreAdd', /^客户等级/],
];

test('what opens above a page has a name, and keeps nobody from using it', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('AboutUs');
  for (const [route, name] of ABOVE) {
    await page.evaluate(visit, opening(route));
    await app.button(name).first().click();
    await expect(page.getByRole('dialog', { name: /./ })).toBeVisible();
    expect.soft(await barriers(page), `${name}`).toEqual([]);
    await page.keyboard.press('Escape');
  }
});

test('a key does what a press does, and the next one is meant for what that opens', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.getByRole('tab', { name: '购物车' }).click();
  const all = page.getByRole('checkbox', { name: '全选' });
  await expect(all).toBeChecked();
  await all.press('Enter');
  await expect(all).not.toBeChecked();
  await all.press('Space');
  await expect(all).toBeChecked();

  const opener = app.button('领取优惠券');
  await opener.focus();
  // A busy phone gets them before it has shown the sheet.
  const keys = ['Enter', 'Enter', 'Tab'];
  await Promise.all(keys.flatMap((key) => [page.keyboard.down(key), page.keyboard.up(key)]));
  await expect(app.button('关闭')).toBeFocused();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(opener).toBeFocused();

  // A row's buttons are disabled while its sheet is open.
  await app.show('OrderList', { orderStatus: 1 });
  const cancel = app.button('取消订单').first();
  await cancel.press('Enter');
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(cancel).toBeFocused();

  await app.show(...opening('OrderConfirm'));
  const points = page.getByRole('switch', { name: '积分抵扣' });
  await points.press('Space');
  await expect(points).toBeChecked();
  await page.getByRole('link', { name: /^王女士/ }).press('Enter');
  await expect.poll(app.visited).toBe('AddressList');
});

test('a double press that closes a sheet reaches nothing beneath', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show(...opening('OrderConfirm'));
  await app.button(/^快递公司/).click();
  const place = await app.button('取消').boundingBox();
  // 联系管家 leads to another page.
  await app.text('联系管家').evaluate((button, y) => {
    let list: Element | null = button;
    while (list && !/auto|scroll/.test(getComputedStyle(list).overflowY)) list = list.parentElement;
    list?.scrollBy(0, button.getBoundingClientRect().y - y);
  }, place?.y ?? 0);
  await app.button('取消').dblclick();
  await app.button(/^快递公司/).click();
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('what a menu has led to, or came late, gives the focus back to its button', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderDetail', { oddNumber: `${before(8)}9056` });
  const more = app.button('更多');
  await more.press('Enter');
  await app.button('取消订单').click();
  await expect(page.getByRole('dialog', { name: '请选择取消订单的原因' })).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(more).toBeFocused();

  // Disabled while its order is read again, the button has lost the focus before the question comes.
  await app.show('SupplierOrderList');
  const receive = app.button('确认收货').first();
  await receive.press('Enter');
  await expect(page.getByRole('alertdialog')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(receive).toBeFocused();
});

const MAIN = {
  store: `Home ProductList ProductDetail FastOrder OrderConfirm OrderList OrderDetail TradePay Recharge Credit CreditList
    StoreDealingMain RetreatList RetreatDetail PackageSaleDetail PanicBuy Coupon Arrears`,
  manager: `SupplierHome SupplierMain SupplierOrderList SupplierOrderDetail SupplierOrderModify SupplierOrderSendGoods
    SupplierProductList SupplierRetailProductList SupplierStoreSummary SupplierDealingMain SupplierDealingPay
    SupplierStorageList SupplierPurchaseApply SupplierRecycleApply SupplierRetreatList SupplierRetailOrderList
    DistributionMain SupplierStockList`,
};

for (const as of ['store', 'manager'] as const)
  test(`the ${as}'s figures stay whole with the largest letters on the smallest phone`, async ({ app, page }) => {
    await page.setViewportSize({ width: 360, height: 640 });
    await app.open({ as, letters: 1.5 });
    await app.show('AboutUs');
    const cut: Record<string, string[]> = {};
    for (const route of MAIN[as].split(/\s+/)) {
      await page.evaluate(visit, opening(route));
      const figures = await page.evaluate(cutFigures);
      if (figures.length) cut[route] = figures;
    }
    expect(cut).toEqual({});
  });
