import { expect, test } from './app';

const DATA = 'theme.data.getpagewidgetdbdata';
const LIST = 'theme.data.widgetsdata';

test('a store owner finds offers and ways into the shop at home, and buys from there', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await expect(page.getByText('限时特价')).toBeVisible();
  const cart = page.getByRole('tab', { name: '购物车' });
  await expect(cart).not.toContainText(/\d/);

  const plus = page.getByRole('button', { name: '增加数量' });
  await plus.first().click();
  await expect(cart).toContainText('1');
  await plus.first().click({ clickCount: 3 });
  const joins = () => app.calls('order.speed.join');
  await expect.poll(joins).toHaveLength(2);
  expect((await joins()).at(-1)?.fields.Product).toContain('<AuxQty>4</AuxQty>');
  await expect(cart).toContainText('1');

  // What is written while the network is lost is tried again, then put back with a word.
  await app.fault({ operation: 'order.speed.join', kind: 'garble', times: 2 });
  await plus.first().click();
  await expect(page.getByText(/^暂未收到处理结果/)).toBeVisible();
  await plus.first().click();
  await expect.poll(joins).toHaveLength(5);
  expect((await joins()).at(-1)?.fields.Product).toContain('<AuxQty>5</AuxQty>');

  for (const [link, key] of [
    ['粮油', 'ProductList'],
    ['更多限时特价', 'PanicBuyList'],
  ]) {
    await page.getByRole('link', { name: link }).click();
    await expect.poll(app.visited).toBe(key);
    await page.goBack();
  }
  await page.getByPlaceholder('搜索商品、品牌、条码').fill('可乐');
  await page.keyboard.press('Enter');
  await expect(page.getByText('可乐 330ml×24罐')).toBeVisible();
});

test('home shows its last page at once on a slow network, and a way on when there is none', async ({ app, page }) => {
  await app.open();
  await app.fault({ operation: DATA, kind: 'refuse', message: '系统维护中', times: 1 });
  await page.reload();
  await expect(page.getByText('系统维护中')).toBeVisible();
  await page.getByRole('button', { name: '重新加载' }).click();
  const offer = page.getByText('精品西瓜 8424');
  await expect(offer).toBeVisible();
  const kept = () => page.evaluate(() => Object.keys(localStorage).some((key) => key.includes('last_page')));
  await expect.poll(kept).toBe(true);

  await app.fault({ operation: DATA, kind: 'delay' });
  await page.reload();
  await expect(offer).toBeVisible();
  await expect(page.getByText('正在更新')).toBeVisible();
  // Quantities of yesterday are nothing to count on.
  const plus = page.getByRole('button', { name: '增加数量' });
  await expect(plus).toHaveCount(0);
  await app.release();
  await expect(plus.first()).toBeVisible();

  await app.fault({ operation: DATA, kind: 'garble', times: 1 });
  await page.reload();
  await expect(page.getByText('网络繁忙，显示的是上次的页面')).toBeVisible();
  await expect(offer).toBeVisible();
  await page.getByRole('button', { name: '重新加载' }).click();
  await expect(page.getByText('网络繁忙，显示的是上次的页面')).toBeHidden();
});

test('a home page that nobody has laid out yet points to the goods', async ({ app }) => {
  await app.withNone(LIST);
  await app.open();
  await expect(app.text('页面还没有装修，请到分类中选购')).toBeVisible();
});

test('a phone that was never closed shows home with the offers of the day', async ({ app, page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await page.clock.install();
  await app.open({ as: 'store' });
  await expect(app.text('限时特价')).toBeVisible();
  await app.scrollTo(app.text('已加载全部'));
  const last = app.text('番茄鸡蛋面').last();
  await expect(last).toBeInViewport();
  const asked = async () => (await app.calls('theme.data.getpagewidgetdbdata')).length;
  const before = await asked();
  await page.clock.fastForward('24:00:00');
  await expect.poll(asked).toBeGreaterThan(before);
  await expect(page.getByText('正在更新')).toBeHidden();
  // Whoever has scrolled down is still there.
  await expect(last).toBeInViewport();
});

test('who logs in sees home with prices of their own', async ({ app, page }) => {
  await app.open();
  await page.getByText('请登录后查看价格').first().click();
  const before = (await app.calls(LIST)).length;
  await app.login('store');
  await expect(page.getByText('请登录后查看价格')).toHaveCount(0);
  await expect(page.getByRole('button', { name: '增加数量' }).first()).toBeVisible();
  expect((await app.calls(LIST)).length).toBe(before + 1);
});

test('a campaign page loads its parts while it is read', async ({ app, page }) => {
  await app.open();
  await app.show('CustomPage', { pageId: 1 });
  await expect(page.getByText('年货节')).toBeVisible();
  const asked = async () => (await app.calls(DATA)).map(({ fields }) => fields.Widgets);
  await expect
    .poll(asked)
    .toContain('festival|Picture,groups|GroupBuy,presales|PreSale,packages|PackedSale,shelves|PictureSet,hot|Products');
  await app.fault({ operation: DATA, kind: 'garble', times: 1 });
  await app.scrollTo(page.getByText('点击重新加载'), 600);
  await page.getByText('点击重新加载').click();
  // Its price doesn't hold yet.
  const presale = page.getByText('去屑洗发露 750ml');
  await app.scrollTo(presale, 600);
  await expect(presale.locator('../..')).toContainText('即将开始');
  await app.scrollTo(page.getByText('每日清晨六点，良渚总仓开始装车'), 600);
});

test('a notice opens in full, and again after a failure', async ({ app, page }) => {
  await app.open();
  await app.fault({ operation: 'cms.notice.detail', kind: 'garble', times: 1 });
  await page.getByText('春节期间除夕至初三停止送货').first().click();
  await expect(page.getByText('很抱歉，网络繁忙，获取数据失败！请稍后重试。')).toBeVisible();
  await page.getByRole('button', { name: '重新加载' }).click();
  await expect(page.frameLocator('iframe').getByText('请各门店提前备足饮料')).toBeVisible();
});

test('a picture of rich text is shown in full once it is pressed', async ({ app, page }) => {
  await app.open();
  await app.show('ProductDetail', { productId: 1001 });
  await page.getByTitle('内容').scrollIntoViewIfNeeded();
  await page.frameLocator('iframe').locator('img').nth(1).click();
  await expect(app.text(/^2\/\d$/)).toBeVisible();
  await page.goBack();
  await expect(app.text(/^2\/\d$/)).toHaveCount(0);
  await expect(app.text('商品编号：BC1001')).toBeVisible();
});

test('a file to which a notice leads is saved, and the notice stays', async ({ app, page }) => {
  const saved: string[] = [];
  page.on('download', (file) => saved.push(file.suggestedFilename()));
  await app.open();
  const Content =
    '<p>请提前备货</p><a href="/prices.zip">价目表</a><a href="http://mall.test/plan.zip">排期</a><a href="http://mall.test/">活动</a>';
  await page.route('**/*', async (route) => {
    const url = route.request().url();
    if (url.endsWith('.zip')) return route.fulfill({ contentType: 'application/zip', body: 'PK' });
    if (url === 'http://mall.test/')
      return route.fulfill({ contentType: 'text/html', body: 'welcome<img src="/late">' });
    // Its picture never comes.
    if (url === 'http://mall.test/late') return;
    if (!/cms\.notice\.detail/i.test(route.request().postData() ?? '')) return route.fallback();
    const response = await route.fetch();
    const answer = await response.json();
    await route.fulfill({ response, json: { ...answer, Content: [{ ...answer.Content[0], Content }] } });
  });
  await app.text('春节期间除夕至初三停止送货').first().click();
  const frame = page.frameLocator('iframe').first();
  for (const [at, name] of ['价目表', '排期', '排期'].entries()) {
    await frame.getByText(name).click();
    await expect.poll(() => saved).toHaveLength(at + 1);
  }
  expect(saved).toEqual(['prices.zip', 'plan.zip', 'plan.zip']);
  await expect(frame.getByText('请提前备货')).toBeVisible();
  await frame.getByText('活动').click();
  await expect(frame.getByText('welcome')).toBeVisible();
});

test('a script in rich text opens nothing by itself, and what a pressed link opens sees nothing of the login', async ({
  app,
  page,
}) => {
  await app.open();
  const thief = `<p id="loot"></p><script>
    try { loot.textContent = '读到' + parent.localStorage.length } catch { loot.textContent = '读不到' }</script>`;
  await page.route('**/thief.html', (route) => route.fulfill({ contentType: 'text/html; charset=utf-8', body: thief }));
  const guest =
    '<p id="said"></p><script>localStorage.setItem("visit", "欢迎"); said.textContent = localStorage.visit</script>';
  await page.route('http://mall.test/', (route) =>
    route.fulfill({ contentType: 'text/html; charset=utf-8', body: guest }),
  );
  const script = `document.body.append('请输入密码'); const open = document.links[1].href;
    parent.postMessage({ open }, '*'); ReactNativeWebView.postMessage(open);
    const picture = JSON.stringify({ type: 'onclick', currentImg: '/images/site.png' });
    setInterval(() => ReactNativeWebView.postMessage(picture), 100)`;
  const Content = `<a href="/supplier/product/detail?pid=1001">商品</a><a href="/thief.html">赠品</a><a href="#">目录</a><a href="http://mall.test/">活动</a><img src="/images/site.png" usemap="#shelf"><map name="shelf"><area shape="default" href="/supplier/product/list"></map><script>${script}</script>`;
  await page.route('**/*', async (route) => {
    if (!/cms\.notice\.detail/i.test(route.request().postData() ?? '')) return route.fallback();
    const response = await route.fetch();
    const answer = await response.json();
    await route.fulfill({ response, json: { ...answer, Content: [{ ...answer.Content[0], Content }] } });
  });
  await app.text('春节期间除夕至初三停止送货').first().click();
  const frame = page.frameLocator('iframe').first();
  await frame.getByText('目录').click();
  await expect(frame.getByText('请输入密码')).toBeHidden();
  await frame.getByText('商品').click();
  await expect.poll(app.visited).toBe('ProductDetail');
  await page.goBack();
  await frame.locator('img').click();
  await expect.poll(app.visited).toBe('ProductList');
  await page.goBack();
  await frame.getByText('赠品').click();
  await expect(frame.getByText('读不到')).toBeVisible();
  await page.goBack();
  await app.text('春节期间除夕至初三停止送货').first().click();
  await frame.getByText('活动').click();
  await expect(frame.getByText('欢迎')).toBeVisible();
});
