import type { Route } from '@playwright/test';
import { type App, expect, test } from './app';

test('a new product is written once, and seen by a store', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierProductList');
  await page.getByRole('button', { name: '＋新增商品' }).click();
  await page.getByLabel('商品名称', { exact: true }).fill('高山绿茶');
  // As packages have it. Who puts its beginning right goes on where he types.
  await page.getByLabel('商品条码').fill('38001 066001');
  await page.getByLabel('商品条码').press('Home');
  await page.keyboard.type('6 9');
  await page.getByText('请选择商品目录').click();
  await page.getByRole('treeitem', { name: '饮料' }).click();
  await page.getByRole('treeitem', { name: '茶饮料' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('饮料 / 茶饮料')).toBeVisible();

  await page.getByText('请设置单位').click();
  await page.getByLabel('基础单位').fill('瓶');
  await page.getByRole('switch', { name: '多单位' }).click();
  await page.getByLabel('辅助单位1', { exact: true }).fill('箱');
  await page.getByLabel('辅助单位1的换算关系').fill('12');
  await page.getByRole('radiogroup', { name: '默认销售单位' }).getByText('箱').click();
  await page.getByRole('button', { name: '确定' }).click();

  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('阶梯销售价中，设置的价格格式不正确！仅支持2位小数')).toBeVisible();
  await page.getByPlaceholder('单价').fill('3.5');
  await page.getByRole('switch', { name: '上架销售' }).click();
  await app.loseReply('mall.management.productsave');
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保存成功')).toBeVisible();
  // The list beneath has it.
  await expect(page.getByText('上架 66')).toBeVisible();
  const [saved, ...others] = await app.calls('mall.management.productsave');
  // As it is looked for.
  expect(JSON.parse(saved.fields.product).BarCode).toBe('6938001066001');
  expect(others).toEqual([]);

  const store = await app.beside('store');
  await store.show('ProductDetail', { productId: 1066, sellerId: 8 });
  await expect(store.page.getByText('高山绿茶').first()).toBeVisible();
  await expect(store.page.getByText('¥42.00').first()).toBeVisible();
  // Nobody has judged it yet.
  await expect(store.page.getByText('（0人）')).toBeVisible();
  await expect(store.page.getByText(/好评率/)).toHaveCount(0);
});

test('a known product gets another picture and loses one', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierProductAdd', { productId: 1007 });
  await app.button('删除第1张图片').click();
  const chooser = page.waitForEvent('filechooser');
  await app.button('添加图片').click();
  // A large picture takes its time, and is saved all the same.
  await page.evaluate(() => {
    window.createImageBitmap = () => new Promise((_, refuse) => setTimeout(refuse, 1000));
  });
  await (await chooser).setFiles({ name: '1.png', mimeType: 'image/png', buffer: Buffer.alloc(200_000) });
  // The network goes before the reply comes: the next press finds one's own work there, not a colleague's.
  let isSent = false;
  const lose = async (route: Route) => {
    if (!/productsave/i.test(route.request().postData() ?? '')) return isSent ? route.abort() : route.fallback();
    await route.fetch();
    isSent = true;
    return route.abort();
  };
  await page.route('**/*', lose);
  await app.button('保存').click();
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  await page.unroute('**/*', lose);
  await app.button('保存').click();
  await expect(app.text('保存成功')).toBeVisible();
  const [{ fields }, ...more] = await app.calls('mall.management.productsave');
  expect(more).toEqual([]);
  const paths = JSON.parse(fields.product).Pics.map(({ Content }: { Content: string }) => Content);
  expect(paths).toEqual(['/images/water-2.png', '/images/water-near.png', expect.stringMatching(/^\/upload\//)]);
});

test('goods that also cost points still do after their prices were changed for all variants', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierProductAdd', { productId: 1064 });
  const open = async () => {
    await app.button(/^批量设置/).click();
    await page.getByRole('tab', { name: '阶梯销售价' }).click();
  };
  const price = page.getByPlaceholder('单价').first();
  await open();
  await page.getByPlaceholder('以上').first().fill('10');
  await price.fill('10.9');
  // Who takes 确定 for the button that applies the price would leave with the old ones.
  await app.button('确定').click();
  await expect(app.text('请先点击“应用全部规格”，或清空批量设置的价格')).toBeVisible();
  // Once it is cleared, a range without a price keeps nobody there.
  await price.fill('');
  await app.button('确定').click();
  await open();
  await price.fill('10.9');
  await app.button('应用全部规格').click();
  await app.button('确定').click();
  await app.button('保存').click();
  await expect(app.text('保存成功')).toBeVisible();
  await app.show('SupplierProductDetail', { productId: 1064 });
  await expect(app.text('¥10.90+30积分')).toHaveCount(2);
});

test('goods that stayed open on a phone are what a colleague has made of them since', async ({ app }) => {
  await app.open({ as: 'manager' });
  const other = await app.beside('officeManager');
  const shelf = ({ page }: App) => page.getByRole('switch', { name: '上架销售' });
  for (const one of [app, other]) {
    await one.show('SupplierProductDetail', { productId: 1001 });
    await expect(shelf(one)).toBeChecked();
  }
  await app.sleep(async () => {
    await shelf(other).click();
    await expect(shelf(other)).not.toBeChecked();
  });
  await expect(shelf(app)).not.toBeChecked();
  // Who has only looked into its form may think that it is on sale again.
  await app.button('编辑').click();
  await expect(app.button('保存')).toBeVisible();
  await app.button('返回').click();
  await expect(app.text('商品未上架')).toBeVisible();
});

test("a poster that staff share gives no box's price for a can", async ({ app }) => {
  await app.open({ as: 'clerk' });
  await app.show('SupplierProductDetail', { productId: 1009 });
  await app.button('分享').click();
  await app.text('分享海报').click();
  await expect(app.text('¥46.80')).toBeVisible();
  await expect(app.text('¥46.80/罐')).toHaveCount(0);
});

test('gifts stay bound to a product while another one is looked for', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierProductDetail', { productId: 1001 });
  await page.getByText('赠品', { exact: true }).click();
  await expect(page.getByText('美白牙膏 120g×3支')).toBeVisible();
  await page.getByRole('button', { name: '新增' }).click();
  await expect(page.getByRole('checkbox', { name: /牙膏/, checked: true })).toBeVisible();
  await page.getByPlaceholder('按赠品名称查询').last().fill('雨伞');
  await page.getByRole('button', { name: '搜索' }).last().click();
  await page.getByRole('checkbox', { name: /雨伞/ }).click();
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('设置成功！')).toBeVisible();
  for (const name of [/牙膏/, /牙刷/, /雨伞/]) await expect(page.getByText(name)).toBeVisible();
});

test('who may not manage products gives none of them a gift', async ({ app, page }) => {
  await app.withhold('SP_S_M');
  await app.open({ as: 'manager' });
  await app.scrollTo(page.getByText('入库单列表', { exact: true }));
  await expect(page.getByText('赠品列表')).toHaveCount(0);
  await app.show('SupplierProductDetail', { productId: 1001 });
  await expect(page.getByText('商品编号')).toBeVisible();
  await expect(page.getByText('赠品', { exact: true })).toHaveCount(0);
});

test('a product in two colours and two sizes has four variants', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierProductAdd', { productId: 0 });
  await page.getByRole('switch', { name: '多规格' }).click();
  await page.getByText('请选择商品规格').click();
  for (const value of ['红色', '蓝色', '500ml', '1L']) await page.getByRole('checkbox', { name: value }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('4种')).toBeVisible();
  await page.getByText('批量设置').click();
  await page.getByPlaceholder('请输入统一条码').fill('6 938001 066001');
  await page.getByPlaceholder('请输入商品条码').last().fill('6 938001 066902');
  await page.getByRole('tab', { name: '阶梯销售价' }).click();
  const [ends, prices] = [page.getByPlaceholder('以上'), page.getByPlaceholder('单价')];
  await prices.first().fill('0');
  await page.getByRole('button', { name: '应用全部规格' }).click();
  await expect(prices.last()).toHaveValue('0');
  await prices.first().fill('8');
  await ends.first().fill('10');
  await ends.first().press('Enter');
  await prices.nth(1).fill('7');
  await ends.nth(1).fill('5');
  // The press that drops an end before its start says so, and the next one goes on.
  await page.getByRole('button', { name: '应用全部规格' }).click();
  await expect(page.getByText('最大数量不能小于最小数量')).toBeVisible();
  await expect(prices.nth(2)).toHaveValue('0');
  await page.getByRole('button', { name: '应用全部规格' }).click();
  await expect(prices.nth(2)).toHaveValue('8');
  await page.getByRole('tab', { name: '市场价' }).click();
  await page.getByPlaceholder('请输入市场价').first().pressSequentially('15.5');
  await page.getByPlaceholder('请输入市场价').last().click();
  await expect(page.getByPlaceholder('请输入市场价').last()).toHaveValue('15.5');
  // What was set for all stays once the field is empty again, and is not dropped unasked.
  await page.getByPlaceholder('请输入市场价').first().fill('');
  await app.button('关闭').click();
  await app.button('继续填写').click();
  await expect(page.getByPlaceholder('请输入市场价').last()).toHaveValue('15.5');
  await page.getByRole('button', { name: '确定' }).click();
  // Nor is a price range that was removed, or a number that is still being typed.
  for (const write of [
    () => app.button('删除').last().click(),
    async () => {
      await page.getByRole('tab', { name: '市场价' }).click();
      await page.getByPlaceholder('请输入市场价').first().pressSequentially('9');
    },
  ]) {
    await app.button(/^批量设置/).click();
    await page.getByRole('tab', { name: '阶梯销售价' }).click();
    await write();
    await page.keyboard.press('Escape');
    await app.button('放弃').click();
  }
  await page.getByLabel('商品名称', { exact: true }).fill('随手杯');
  await page.getByText('请选择商品目录').click();
  await page.getByRole('treeitem', { name: '日化' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await page.getByText('请设置单位').click();
  await page.getByLabel('基础单位').fill('只');
  await page.getByRole('button', { name: '确定' }).click();
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保存成功（商品未上架）')).toBeVisible();
  await app.show('SupplierProductDetail', { productId: 1066 });
  await expect(page.getByText(/^规格：(红色|蓝色) (500ml|1L)$/)).toHaveCount(4);
});

test('gifts whose answer got lost are made once', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierGiftList');
  await page.getByRole('button', { name: '新增赠品' }).click();
  await page.getByText('＋选择商品').click();
  await page.getByText('精品西瓜 8424').click();
  await page.getByRole('button', { name: '保存' }).last().click();
  await expect(page.getByText('库存：88')).toBeVisible();
  // Its name may tell another one: "24罐".
  await expect(app.text('个', true)).toBeVisible();
  await app.loseReply('market.gift.addgift');
  await page.getByRole('button', { name: '保存' }).click();
  await expect(page.getByText('保存成功！')).toBeVisible();
  const gift = page.getByText('精品西瓜 8424');
  await expect(gift).toHaveCount(1);
  expect(await app.calls('market.gift.addgift')).toHaveLength(1);

  // Its card slides aside and uncovers what can be done with it.
  const { x = 0, y = 0 } = (await gift.boundingBox()) ?? {};
  await page.mouse.move(x + 100, y);
  await page.mouse.down();
  await page.mouse.move(x - 60, y, { steps: 8 });
  await page.mouse.up();
  await app.text('删除').last().click();
  await expect(page.getByRole('alertdialog')).toBeVisible();
});

test('a gift that is disabled just now stays bound when another one comes', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const turn = async () => {
    await app.show('SupplierGiftModify', { giftId: 7 });
    await page.getByRole('switch', { name: '状态' }).click();
    await app.button('保存').click();
    await expect(app.text('保存成功！')).toBeVisible();
  };
  await turn();
  await app.show('SupplierProductGiftList', { productId: 1001 });
  await app.button('新增').click();
  await page.getByRole('checkbox', { name: /雨伞/ }).click();
  await app.button('保存').click();
  await expect(app.text('设置成功！')).toBeVisible();
  await turn();
  expect((await app.calls('market.gift.updategift')).map(({ fields }) => fields.Status)).toEqual(['0', '1']);
  await app.show('SupplierProductGiftList', { productId: 1001 });
  for (const name of [/牙膏/, /牙刷/, /雨伞/]) await expect(app.text(name)).toBeVisible();
});

test('a gift that a colleague binds meanwhile stays bound', async ({ app }) => {
  await app.open({ as: 'manager' });
  const other = await app.beside('officeManager');
  for (const one of [app, other]) {
    await one.show('SupplierProductGiftList', { productId: 1001 });
    await one.button('新增').click();
  }
  for (const [one, name] of [
    [other, /雨伞/],
    [app, /硬糖/],
  ] as const) {
    await one.page.getByRole('checkbox', { name }).click();
    await one.button('保存').click();
    await expect(one.text('设置成功！')).toBeVisible();
  }
  for (const name of [/牙膏/, /雨伞/, /硬糖/]) await expect(app.text(name)).toBeVisible();
});

for (const [route, given, field, operation] of [
  ['SupplierProductAdd', { productId: 1001 }, '包装规格', 'mall.management.productsave'],
  ['SupplierGiftModify', { giftId: 7 }, '备注', 'market.gift.updategift'],
  ['SupplierStoreAdd', { storeId: 101 }, '联系人', 'supplier.shop.save'],
] as const)
  test(`${route} undoes nothing that a colleague has saved, and knows its own work again`, async ({ app }) => {
    await app.open({ as: 'manager' });
    const other = await app.beside('officeManager');
    const fieldOf = ({ page }: App) => page.getByLabel(field).last();
    for (const one of [app, other]) {
      await one.show(route, given);
      await expect(fieldOf(one)).not.toHaveValue('');
    }
    await fieldOf(other).fill('王先生');
    await other.loseReply(operation);
    await other.button('保存').click();
    await expect(other.text(/成功/)).toBeVisible();
    await app.button('保存').click();
    await expect(app.text(/已有更新/)).toBeVisible();
    await expect(fieldOf(app)).toHaveValue('王先生');
    expect(await app.calls(operation)).toHaveLength(1);
  });
