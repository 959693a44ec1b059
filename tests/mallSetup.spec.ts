import { expect, test } from './app';

test('a mall without goods asks to be set up, and a step that fails can be taken again', async ({ app, page }) => {
  await app.open({ as: 'manager', scenario: 'emptyMall' });
  const store = await app.beside('store');
  await store.text('快速下单').click();
  await expect(store.text('暂无商品')).toBeVisible();
  await store.text('首页').click();
  await page.getByRole('radio', { name: '生鲜果蔬' }).click();
  await app.fault({ operation: 'theme.template.packagelist', kind: 'refuse', times: 1 });
  await app.button('下一步').click();
  await page.getByText('点击重新加载').click();
  await expect(page.getByRole('radio', { checked: true })).toBeVisible();
  await app.button('下一步').click();
  await expect(page.getByText('[生鲜果蔬]')).toBeVisible();

  await app.fault({ operation: 'theme.initial.initpackage', kind: 'refuse', times: 1 });
  await app.button('开始初始化').click();
  await expect(page.getByText('模板包初始化失败')).toBeVisible();
  await app.button('开始初始化').click();
  await expect(page.getByText('模板包初始化完成')).toBeVisible();
  await app.button('关闭').click();

  // Whoever looked in before there was anything finds it now.
  await store.text('快速下单').click();
  await expect(store.button('增加数量').first()).toBeVisible();
  await app.show('Login');
  await app.login('store');
  await app.show('ProductList');
  await expect(page.getByRole('button', { name: '增加数量' }).first()).toBeVisible();
});

test('whoever writes a product before there are categories learns where they are made', async ({ app }) => {
  await app.open({ as: 'manager', scenario: 'emptyMall' });
  await expect(app.text('初始化数据')).toBeVisible();
  await app.show('SupplierProductAdd');
  await app.text('请选择商品目录').click();
  await expect(app.text('暂无商品目录，请在电脑端添加')).toBeVisible();
});
