import { expect, test } from './app';

const joined = /<AuxQty>(.*?)<.*<AuxRate>(.*?)</;

test('a store owner fills the cart from the list, in any unit that the stock allows', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'fewLeft' });
  await app.show('ProductCategory', { keyword: '每日坚果' });
  /** What the cart was told: how many of which unit. */
  const told = async () =>
    (await app.calls('order.speed.join')).map(({ fields }) => joined.exec(fields.Product)?.slice(1).join('×'));
  const plus = page.getByRole('button', { name: '增加数量' });
  await plus.click();
  await expect.poll(told).toEqual(['1×1']);
  await plus.click({ clickCount: 3 });
  await expect.poll(told).toEqual(['1×1', '4×1']);

  const unit = page.getByRole('button', { name: '单位：' });
  await unit.click();
  await page.getByRole('radio', { name: '组' }).click();
  await expect(page.getByText('库存不足，无法切换到单位')).toBeVisible();
  await unit.click();
  await page.getByRole('radio', { name: '双' }).click();
  await expect.poll(told).toEqual(['1×1', '4×1', '4×2']);
  expect((await app.calls('order.speed.join')).at(-1)?.fields.Product).toContain('<Quantity>8</Quantity>');

  // On a slow network nothing that is pressed meanwhile is lost.
  await app.fault({ operation: 'order.speed.join', kind: 'delay' });
  const minus = page.getByRole('button', { name: '减少数量' });
  await minus.click();
  await expect.poll(told).toHaveLength(4);
  await minus.click();
  await app.release();
  await expect.poll(told).toEqual(['1×1', '4×1', '4×2', '3×2', '2×2']);
});

test('two columns beside the categories of a small phone take one press after the other', async ({ app, page }) => {
  await page.setViewportSize({ width: 360, height: 800 });
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '柠檬红茶', showCategory: true });
  await app.button('大图显示').click();
  const plus = app.button('增加数量');
  await expect(plus).toBeInViewport({ ratio: 1 });
  const { x, y } = (await plus.boundingBox()) ?? { x: 0, y: 0 };
  // The finger stays where it is.
  for (const _ of [1, 2, 3]) await page.mouse.click(x + 14, y + 14);
  await expect(page.getByRole('spinbutton', { name: '数量' })).toHaveValue('3');
  await expect(plus).toBeInViewport({ ratio: 1 });
});

test('a product of several variants is bought in its panel', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  await app.show('ProductList', { keyword: '薯片' });
  await page.getByRole('button', { name: '增加数量' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByRole('button', { name: '加入购物车' }).click();
  await expect(page.getByText('请确定需要购买的货品数量！')).toBeVisible();
  await panel.getByRole('button', { name: '增加数量' }).nth(1).click();
  await panel.getByRole('button', { name: '加入购物车' }).click();
  await expect(panel).toBeHidden();
  await expect(page.getByRole('spinbutton', { name: '数量' })).toHaveValue('1');
  expect(await app.calls('order.speed.join')).toHaveLength(1);
});

test('the last category pressed is the one shown, with its filter', async ({ app, page }) => {
  await app.open();
  await app.show('ProductCategory');
  const category = (name: string) => page.getByRole('treeitem', { name, exact: true });
  const product = (name: string) => page.getByRole('button', { name });
  await category('饮料').click();
  await expect(product('可乐')).toBeVisible();
  await app.fault({ operation: 'mall.product.page', kind: 'delay', ms: 800, times: 1 });
  await category('茶饮料').click();
  await category('果汁').click();
  await expect(product('苹果汁')).toBeVisible();
  await page.waitForTimeout(900);
  await expect(product('柠檬红茶')).toBeHidden();

  await page.getByRole('button', { name: '筛选' }).click();
  await page.getByRole('checkbox', { name: '50-100' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(product('冰糖雪梨')).toBeHidden();
  await expect(product('苹果汁')).toBeVisible();
  // A search asks all categories, without their filter.
  const search = page.getByPlaceholder('商品名称/条码/编号/品牌');
  await search.fill('东北');
  await page.keyboard.press('Enter');
  await expect(product('东北珍珠米')).toBeVisible();
  // Nobody has to delete it first: it is selected a moment after the press.
  await search.click();
  await expect.poll(() => page.evaluate(() => String(getSelection()))).toBe('东北');
  await page.keyboard.type('酱油');
  await page.keyboard.press('Enter');
  await expect(product('酿造酱油')).toBeVisible();
});

test('the way through categories and brands leads to their products, also after lost replies', async ({
  app,
  page,
}) => {
  await app.open();
  for (const operation of ['mall.category.tree', 'mall.brand.getBrandList'])
    await app.fault({ operation, kind: 'garble', times: 1 });
  await app.show('Brand', { showTitleBar: 1 });
  await app.button('点击重新加载').click();
  await app.button('加载失败，点击重试').click();
  await page.getByRole('button', { name: '牧野' }).click();
  await expect(page.getByRole('button', { name: '纯牛奶' })).toBeVisible();
  await page.goBack();
  await page.getByRole('treeitem', { name: '粮油' }).click();
  await page.getByRole('button', { name: '大米' }).first().click();
  await expect(page.getByRole('button', { name: '长粒香米' })).toBeVisible();
});

test('a mall without brands points to its categories', async ({ app }) => {
  await app.withNone('mall.brand.getbrandlist');
  await app.open();
  await app.show('Brand');
  await expect(app.text('暂无品牌，请选择左侧分类')).toBeVisible();
});
