import { expect, test } from './app';

test('guests look around; the cart asks for a login and leads back', async ({ app, page }) => {
  const tab = (name: string) => page.getByRole('tab', { name });
  await app.open();
  await tab('分类').click();
  await tab('购物车').click();
  await app.login('store');
  await expect(tab('分类')).toHaveAttribute('aria-selected', 'true');
  await tab('购物车 3').click();
  await expect(tab('购物车')).toHaveAttribute('aria-selected', 'true');
});

test('the tabs are reached from every page and keep what they showed', async ({ app, page }) => {
  const tab = (name: string) => page.getByRole('tab', { name });
  await app.open({ as: 'store' });
  await tab('分类').click();
  await page.getByText('饮料', { exact: true }).click();
  await expect(page.getByText('推荐分类')).toBeVisible();
  for (const [route, name] of [
    ['Cart', '购物车'],
    ['Home', '首页'],
    ['Brand', '分类'],
  ] as const) {
    await app.show('ProductList', { keyword: '薯片' });
    await expect(tab(name)).toBeHidden();
    await app.show(route);
    await expect(tab(name)).toHaveAttribute('aria-selected', 'true');
  }
  await expect(page.getByText('推荐分类')).toBeVisible();
  expect(await app.calls('theme.data.gettabbarwidgetdata')).toHaveLength(1);
  // A slow finger opens one as well.
  await tab('我的').click({ delay: 700 });
  await expect(tab('我的')).toHaveAttribute('aria-selected', 'true');
});

test('an advert and then a package of coupons greet the store, which takes it once', async ({ app, page }) => {
  await page.clock.install();
  await app.open({ as: 'store', scenario: 'greeting' });
  const shown = () => app.calls('market.promotion.updcount');
  await page.getByRole('button', { name: '关闭' }).click();
  await expect.poll(shown).toHaveLength(1);
  await page.clock.runFor(5000);
  const take = page.getByRole('button', { name: '立即领取' });
  await app.fault({ operation: 'market.coupon.receivecoupongift', kind: 'garble', times: 1 });
  await take.click();
  await expect(page.getByText('暂未收到处理结果')).toBeVisible();
  await app.loseReply('market.coupon.receivecoupongift');
  await take.dblclick();
  await expect(page.getByText('恭喜您，领取成功！')).toBeVisible();
  await page.clock.runFor(1000);
  await expect(take).toBeHidden();
  expect(await app.calls('market.coupon.receivecoupongift')).toHaveLength(2);
});

test('messages lead to what they tell of and are read, or deleted, for good', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.fault({ operation: 'info.info.list', kind: 'garble', times: 1 });
  await app.show('MessageList');
  await page.getByText('点击重新加载').click();
  await page.getByText('订单已发货').click();
  await expect.poll(app.visited).toBe('BuyOrderDetail');
  await page.goBack();
  await expect(page.getByText('未读')).toHaveCount(1);
  // Once that is gone, there is a way back from the list to which it leads.
  await app.fault({ operation: 'order.trade.getorderinfo', kind: 'refuse' });
  await page.getByText('订单已发货').click();
  await expect(page.getByText('您没有权限查看此订单信息！')).toBeVisible();
  await expect(page.getByRole('heading', { name: '订单列表' })).toBeVisible();
  await app.button('返回').click();
  await page.getByText('春节送货安排').click();
  await expect(page.getByText('除夕至初三停止送货，初四起恢复，请提前备货。')).toBeVisible();
  await page.goBack();

  await page.getByRole('button', { name: '标记全部已读' }).click();
  await page.getByText('确认').click();
  await expect(page.getByText('未读')).toHaveCount(0);
  await page.getByRole('button', { name: '全部删除' }).click();
  await page.getByText('确认').click();
  await expect(page.getByRole('button', { name: '全部删除' })).toBeDisabled();
});

test('a web page opens pages of the app, and a payment page reports its end once', async ({ app, page }) => {
  await app.open();
  const say = `ReactNativeWebView.postMessage(JSON.stringify({method:'MicroPay.onPayComplete',params:{no:7},callback:'pay.done'}))`;
  await page.route('**/pay.html', (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<title>企业付款</title><script>var pay={done:function(a){document.title=a.message}}</script>
        <a href="/supplier/product/list.aspx?keyword=薯片">商品</a><button onclick="${say};${say}">付款</button>`,
    }),
  );
  await app.show('Home');
  const paid: unknown[] = [];
  await page.exposeFunction('paid', (params: unknown) => paid.push(params));
  await page.evaluate((url) => {
    const host = window as unknown as Record<'paid', () => void> & {
      tessaly: { open: (r: string, p: object) => void };
    };
    host.tessaly.open('TransferContainer', { url, title: '付款', callback: host.paid });
  }, `${app.url}/pay.html`);
  await expect(page.getByRole('heading', { name: '企业付款' })).toBeVisible();
  const frame = page.frameLocator('iframe[title="网页"]');
  await frame.getByText('商品').click();
  await expect.poll(app.visited).toBe('ProductList');
  await page.goBack();
  await frame.getByText('付款').click();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
  expect(paid).toEqual([{ no: 7 }]);
});
