import type { Locator, Page } from '@playwright/test';
import { expect, test } from './app';

const plus = (on: Page | Locator) => on.getByRole('button', { name: '增加数量' });
const joined = /<GoodsId>(\d+)<.*?<DiscountType>(\d)<.*?<AuxUnit>(.*?)<.*?<AuxQty>(.*?)</g;

test('a product is opened from a list, counted in another unit, and joins the cart', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '薯片' });
  await page.getByRole('button', { name: '原切薯片' }).click();
  await app.button('加入购物车').click();
  await expect(page.getByText('请确定需要购买的货品数量！')).toBeVisible();
  const variants = page.getByText('规格列表').locator('..');
  await expect(plus(variants).first()).toBeInViewport();

  await page.getByRole('radio', { name: '罐', exact: true }).nth(1).click();
  for (const at of [1, 1, 2]) await plus(variants).nth(at).click();
  await app.fault({ operation: 'order.speed.join', kind: 'refuse', message: '薯片限购', times: 1 });
  await app.button('加入购物车').click();
  await expect(page.getByText('薯片限购')).toBeVisible();
  await app.button('加入购物车').click();
  await expect(page.getByText('恭喜您，加入购物车成功')).toBeVisible();
  const told = [...((await app.calls('order.speed.join')).at(-1)?.fields.Product.matchAll(joined) ?? [])];
  expect(told.map((row) => row.slice(1).join(' '))).toEqual(['10292 0 罐 2', '10293 0 箱 1']);
  await page.getByRole('button', { name: /^购物车\s*2$/ }).click();
  await expect(page.getByRole('button', { name: '结算(3)' })).toBeVisible();
});

test('what was chosen outlasts a login that the server ends, but for what has run out', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductDetail', { productId: 1029 });
  const variants = page.getByText('规格列表').locator('..');
  const counts = variants.getByRole('spinbutton', { name: '数量' });
  for (const at of [0, 1, 1]) await plus(variants).nth(at).click();
  await app.fault({ operation: 'order.speed.join', kind: 'refuse', code: '4014', message: '请重新登录', times: 1 });
  await app.button('加入购物车').click();
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible();
  // By now the first variant has been sold.
  await page.route('**/*', async (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method') ?? '';
    if (!method.endsWith('mall.product.instantinfo')) return route.fallback();
    const json = await (await route.fetch()).json();
    Object.assign(json.Content.Goods[0], { Stock: 0, StockText: '0箱' });
    return route.fulfill({ json });
  });
  await app.login('store');
  await expect(page.getByText('原味库存不足')).toBeVisible();
  await expect(counts.first()).toHaveValue('2');
  await app.button('加入购物车').click();
  await expect(page.getByText('恭喜您，加入购物车成功')).toBeVisible();
  const told = [...((await app.calls('order.speed.join')).at(-1)?.fields.Product.matchAll(joined) ?? [])];
  expect(told.map((row) => row.slice(1).join(' '))).toEqual(['10292 0 箱 2']);
});

test('one variant of a group buy is picked and goes to its own order', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('ProductDetail', { productId: '1044', discountType: '1', discountId: '103' });
  await page.getByRole('radio', { name: '百合' }).click();
  await app.button('一键拼团').click();
  await expect(page.getByText('请确定需要购买的货品数量！')).toBeVisible();
  await plus(page).click();
  await app.button('一键拼团').click();
  await expect(page.getByText('数量:4')).toBeVisible();
  await page.goBack();
  await app.button('单独购买').click();
  await expect(page.getByText('¥119.60/箱')).toBeVisible();

  await app.show('ProductDetail', { productId: 1047, discountType: 2, discountId: 203 });
  await app.button('即将开始').click();
  await expect(page.getByText(/^\d{4}-\d\d-\d\d 08:00 开始，敬请关注！/)).toBeVisible();
});

test('a special price holds as long as its activity, whatever the phone says', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const hour = 3_600_000;
  await page.clock.install({ time: Date.now() + 20 * hour });
  await app.loseReply('market.panicbuy.detail');
  await app.show('ProductDetail', { productId: 1034, discountType: 3, discountId: 3 });
  await app.button('重新加载').click();
  await expect(page.getByText('¥86.50/包')).toBeVisible();
  await plus(page).first().click();
  await app.button('加入购物车').click();
  await expect.poll(() => app.calls('order.speed.join')).toHaveLength(1);
  expect((await app.calls('order.speed.join'))[0].fields.Product).toContain('<DiscountType>2</DiscountType>');
  const count = page.getByRole('spinbutton', { name: '数量' });
  await count.fill('7');

  await page.route(/route\.axd/i, async (route) => {
    const response = await route.fetch();
    const date = new Date(Date.now() + 8.02 * hour).toUTCString();
    await route.fulfill({ response, headers: { ...response.headers(), date } });
  });
  await page.clock.fastForward('08:01:00');
  await expect(page.getByText('¥98.00/包')).toBeVisible();
  await expect(page.getByText('距特价结束还剩')).toBeHidden();
  await expect(count).toHaveValue('7');
});

test('a special price gives way to the ordinary one also where nothing has named its activity', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  await page.clock.install();
  await app.show('ProductDetail', { productId: 1034 });
  await expect(page.getByText('¥86.50/包')).toBeVisible();
  await page.route('**/*', async (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method') ?? '';
    if (!/market\.product\.extends$/i.test(method)) return route.fallback();
    const json = await (await route.fetch()).json();
    return route.fulfill({ json: { ...json, Content: { ...json.Content, PanicBuy: {} } } });
  });
  await page.clock.fastForward('08:01:00');
  await expect(page.getByText('¥98.00/包')).toBeVisible();
  await expect(page.getByText('库存 57包')).toBeVisible();
  await page.unrouteAll({ behavior: 'wait' });
});

test('where one variant is chosen at a time, prices, pictures and stock follow', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'oneVariant' });
  await app.show('ProductDetail', { productId: 1001 });
  const saved: string[] = [];
  page.on('download', (file) => saved.push(file.suggestedFilename()));
  await app.button('下载陈列图.png').click();
  await app.button('已保存，打开陈列图.png').waitFor();
  await app.button('下载出厂检验报告.pdf').click();
  await expect.poll(() => saved).toEqual(['shelf-drinks.png', 'report.pdf']);
  await page.getByRole('radio', { name: '桂花' }).click();
  await page.getByRole('radio', { name: '瓶', exact: true }).click();
  await expect(page.getByText('¥2.94/瓶')).toBeVisible();
  const area = async () => (await app.calls('mall.goods.getstockbyarea')).at(-1)?.fields.AreaId;
  await expect.poll(area).toBe('330110');
  await page.getByRole('link', { name: /^配送至/ }).click();
  await page.getByText('天目山路180号分店').click();
  await expect.poll(area).toBe('330106');
  await plus(page).first().click();
  await app.button('立即购买').click();
  await expect(page.getByText('数量:1')).toBeVisible();
});

test('the star ends as it was last pressed, and falls back when it is refused', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('ProductDetail', { productId: 1003 });
  const star = app.button('收藏');
  await app.fault({ operation: 'mall.favorite.add', kind: 'delay' });
  await star.click();
  await star.click();
  await app.release();
  await expect(page.getByText('取消收藏成功！')).toBeVisible();
  await expect(star).toHaveAttribute('aria-pressed', 'false');
  await app.fault({ operation: 'mall.favorite.add', kind: 'refuse', message: '收藏夹已满', times: 1 });
  await star.click();
  await expect(page.getByText('收藏夹已满')).toBeVisible();
  await expect(star).toHaveAttribute('aria-pressed', 'false');
  await star.click();
  await expect(page.getByText('收藏成功！', { exact: true })).toBeVisible();
  // Nobody has told its id, and for once nobody can be asked.
  await app.fault({ operation: 'mall.product.instantinfo', kind: 'refuse', message: '', times: 2 });
  await star.click();
  await expect(page.getByText('取消收藏失败，请稍后重试')).toBeVisible();
  await expect(star).toHaveAttribute('aria-pressed', 'true');
  await star.click();
  await expect(page.getByText('取消收藏成功！')).toBeVisible();
});

test('what cannot be shown says why, and a bad network may be tried again', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.fault({ operation: 'mall.product.baseinfo', kind: 'garble', times: 1 });
  await app.fault({ operation: 'mall.product.instantinfo', kind: 'garble', times: 1 });
  await app.show('ProductDetail', { productId: 1036 });
  await app.button('点击重新加载').click();
  await expect(page.getByText('价格和库存暂时没有加载出来')).toBeVisible();
  await app.button('加入购物车').click();
  await expect(app.button('重新加载')).toBeInViewport();
  await app.button('重新加载').click();
  await expect(page.getByText('¥39.60/箱').first()).toBeVisible();

  await app.show('ProductDetail', { productId: 99 });
  await expect(page.getByText('您暂无权限访问该商品').last()).toBeVisible();
  await app.button('回到首页').click();
  await app.show('ProductDetail', { productId: 0 });
  await page.getByText('返回', { exact: true }).last().click();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();
});

test('products like the one on show are bought in place', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductDetail', { productId: 1002 });
  const strip = page.getByText('相关商品').locator('..');
  // The pictures above push it down while they come: a mouse could miss it.
  await plus(strip).nth(1).press('Enter');
  await expect(page.getByRole('button', { name: /^购物车\s*1$/ })).toBeVisible();
  await strip.getByRole('button', { name: '港式奶茶' }).press('Enter');
  await expect(page.getByText('规格列表').last()).toBeVisible();
  await expect(page.getByRole('spinbutton', { name: '数量' }).last()).toHaveValue('1');
});

test('the way back from the goods of a coupon leads to their list', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('ProductDetail', { productId: 1001, sellerId: 8 });
  await page.getByText('领券').first().click();
  await page.getByText('立即使用').first().click();
  for (const name of ['无糖乌龙茶 500ml×15瓶', '柠檬红茶 1L×8瓶']) {
    await page.getByText(name).last().click();
    await expect(page.getByRole('button', { name: '加入购物车' })).toBeVisible();
    await page.getByRole('button', { name: '返回' }).last().click();
    await expect(page.getByText('以下商品可使用如下优惠券')).toBeVisible();
  }
});

test('an attachment with a script is kept as a file, and never opened as a page of the app', async ({ app, page }) => {
  const [saved, opened]: string[][] = [[], []];
  page.on('download', (file) => saved.push(file.suggestedFilename()));
  page.on('popup', (tab) => opened.push(tab.url()));
  await app.open({ as: 'store' });
  const body = '<script>document.title = localStorage.length</script>';
  await page.route('**/report.pdf', (route) => route.fulfill({ contentType: 'application/pdf, text/html', body }));
  await page.route('**/shelf-drinks.png', (route) =>
    route.fulfill({ contentType: 'image/png, image/png; charset=utf-8', body: '' }),
  );
  await app.show('ProductDetail', { productId: 1001 });
  await app.button('下载陈列图.png').click();
  await app.button('已保存，打开陈列图.png').click();
  await expect.poll(() => opened).toHaveLength(1);
  await app.button('下载出厂检验报告.pdf').click();
  await app.button('已保存，打开出厂检验报告.pdf').click();
  await expect.poll(() => saved).toEqual(['shelf-drinks.png', 'report.pdf', 'report.pdf']);
  expect(opened).toHaveLength(1);
});

test('a product has one lowest price, and more than there is of it is said before it is bought', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '乌龙' });
  await expect(app.text('¥38.80起/箱')).toBeVisible();
  await page.getByRole('button', { name: '无糖乌龙茶' }).click();
  await expect(app.text('¥38.80/箱')).toBeVisible();
  await plus(page).first().click();
  await page.getByRole('spinbutton', { name: '数量' }).first().fill('900');
  await app.button('立即购买').click();
  await expect(app.text('已达到最大数量：62箱')).toBeVisible();
  await app.button('立即购买').click();
  await expect(app.text('数量:62')).toBeVisible();
});

test('a poster of a product without a suggested retail price names none', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.route('**/*', async (route) => {
    if (!route.request().postData()?.includes('mall.product.baseinfo')) return route.fallback();
    const response = await route.fetch();
    const body = (await response.text()).replace(/"Price":[\d.]+/g, '"Price":0');
    return route.fulfill({ response, body });
  });
  await app.show('ProductDetail', { productId: 1005 });
  await app.button('分享').click();
  await app.text('分享海报').click();
  const poster = app.text('扫描/长按识别').locator('../..');
  await expect(poster).toContainText('鲜橙汁 1L×12盒');
  await expect(poster).not.toContainText('¥');
});

test('a poster of a group buy promises its lowest price to nobody', async ({ app }) => {
  await app.open({ as: 'store' });
  await app.show('ProductDetail', { productId: 1015, discountId: 101, discountType: 1 });
  // So little only once 150 bags have been joined.
  await expect(app.text('¥50.00').first()).toBeVisible();
  await app.button('分享').click();
  await app.text('分享海报').click();
  await expect(app.text('¥47.00起/袋')).toBeVisible();
});

test('a poster whose pictures the browser may not save is called no success', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.route('**/images/**', (picture) =>
    picture.request().resourceType() === 'fetch' ? picture.abort() : picture.continue(),
  );
  await app.show('ProductDetail', { productId: 1001 });
  await app.button('分享').click();
  await app.text('分享海报').click();
  await app.text('保存图片').click();
  await expect(app.text('图片不允许保存，请截屏')).toBeVisible();
});
