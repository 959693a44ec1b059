import { type App, expect, test } from './app';

const FRUIT = '砂糖橘 9斤装';

/** Nothing leaves before it is known what lies there. */
async function confirmOut(of: App) {
  await expect(of.text(/^出库前数量：\d/).first()).toBeVisible();
  await expect(of.text('出库前数量：—')).toBeHidden();
  await of.button('确认出库').click();
}

/** Books goods in. Neither the reply comes, nor an answer to the look for the document. */
async function loseStockIn(app: App, count: string) {
  await app.show('SupplierAddStorage');
  await app.button('＋添加商品').click();
  await app.text(FRUIT, true).click();
  await app.button('保存').click();
  await app.page.getByRole('spinbutton').fill(count);
  await app.loseReply('saveinventory');
  await app.fault({ operation: 'supplier.manager.getcrkdbysupplierid', kind: 'refuse', times: 1 });
  await app.button('确认入库').click();
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
}

test('what is bought, broken and fetched back is counted alike by staff and store', async ({ app, page }) => {
  const choose = async (add: string) => {
    await app.button(add).click();
    await app.text(FRUIT, true).click();
    await app.button('保存').click();
  };
  const count = (quantity: string) => page.getByRole('spinbutton').fill(quantity);

  await app.open({ as: 'manager' });
  await app.show('SupplierPurchaseList');
  await app.button('采购入库').click();
  await app.button(/^供应商/).click();
  await app.text('果然鲜果品', true).click();
  await choose('＋添加商品');
  await page.getByLabel(`${FRUIT}的单价`).fill('20');
  await count('50');
  await page.getByLabel('折扣率').fill('0.9');
  await page.getByLabel('税率').fill('13');
  await page.getByLabel('详细地址').fill('临江物流园2号库');
  await page.getByLabel('优惠金额').fill('30.5');
  await expect(app.text('¥999.50', true)).toBeVisible();
  await app.loseReply('savecgrkstorage');
  await app.button('保存').click();
  await expect(app.text('采购入库单列表', true)).toBeVisible();
  await expect(app.text('草稿', true)).toHaveCount(2);
  await app.button('修改').last().click();
  await expect(app.text('¥999.50', true)).toBeVisible();
  await app.office();

  await app.show('SupplierOutboundList');
  const takeOut = async (before: number) => {
    await app.button('商品出库').click();
    await page.getByRole('switch', { name: '是否草稿' }).click();
    await choose('＋添加商品');
    await expect(app.text(`出库前数量：${before}`, true)).toBeVisible();
    await count('3');
  };
  await takeOut(68);
  // The answer gets lost, and so does the search for the document: the next page finds it, and takes nothing out twice.
  await app.loseReply('saveinventory');
  await app.fault({ operation: 'supplier.manager.getcrkdbysupplierid', kind: 'refuse', times: 1 });
  await app.button('确认出库').click();
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  await app.button('返回').click();
  await app.button('放弃').click();
  await takeOut(65);
  await app.button('确认出库').click();
  await expect(app.text('出库成功！', true)).toBeVisible();
  await expect(app.text('出库单列表', true)).toBeVisible();

  // A draft is posted once: the same again would be refused.
  await app.show('SupplierAddOutbound', { inventoryId: 597 });
  await page.getByRole('switch', { name: '是否草稿' }).click();
  // Of one goods alone nobody takes it for a sum.
  await page.getByPlaceholder('批量设置出库数量').fill('79');
  await app.loseReply('saveinventory');
  await confirmOut(app);
  await expect(app.text('出库成功！', true)).toBeVisible();

  await app.show('SupplierRecycleList');
  await app.button('回收开单').click();
  await app.button(/^客户/).click();
  await page.getByPlaceholder('请输入客户名称或电话').fill('林溪');
  await page.keyboard.press('Enter');
  await app.text('林溪便利店', true).click();
  await app.button(/^入库仓库/).click();
  await page.getByRole('option', { name: '下沙分仓' }).click();
  await choose('＋选择商品');
  await count('2');
  await app.loseReply('order.manual.retreat');
  await app.button('保存').click();
  await app.text(/^回收单号：/).click();
  await expect(app.text('流程历史', true)).toBeVisible();
  await app.button('修改').click();
  await expect(app.text('¥79.80', true)).toBeVisible();
  await app.button('保存').click();
  await expect(app.text('待入库', true)).toBeVisible();
  const [written, changed, ...more] = await app.calls('order.manual.retreat');
  const { Items } = written.fields;
  expect(changed.fields).toMatchObject({ Items, Amount: '79.8', DepotId: '2', Id: expect.any(String) });
  expect(more).toEqual([]);
  await app.office();

  await app.show('SupplierStockList', { barCode: FRUIT });
  await expect(app.text('65', true)).toBeVisible();
  await app.show('SupplierProductDetail', { productId: 1062 });
  await expect(app.text('109 箱', true)).toBeVisible();
  const store = await app.beside('store');
  // Opened from a promotion it shows all that can be sold, not only what is left at the special price.
  await store.show('ProductDetail', { productId: 1062, sellerId: 8, ruleId: 1 });
  await expect(store.page.getByText('库存 109箱', { exact: true })).toBeVisible();
});

test('a draft for a depot that has been closed asks for another, and never takes the usual one by itself', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await page.route(/./, async (route) => {
    if (!`${route.request().url()}${route.request().postData()}`.includes('annex.depot.list')) return route.fallback();
    const response = await route.fetch();
    const { Content, ...reply } = await response.json();
    const open = Content.filter(({ Name }: { Name: string }) => Name !== '良品仓');
    await route.fulfill({ response, json: { ...reply, Content: open } });
  });
  await app.show('SupplierAddStorage', { inventoryId: 598 });
  await app.button('入库仓库 请选择').click();
  await expect(app.text('下沙分仓')).toBeVisible();
  await page.keyboard.press('Escape');
  await app.button('确认入库').click();
  await expect(page.getByRole('alert')).toHaveText('请选择入库仓库');
  expect(await app.calls('supplier.manager.saveinventory')).toEqual([]);
});

test('goods come in, and go out, while nobody may tell what lies there', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.fault({ operation: 'supplier.manager.getprostockbypid', kind: 'refuse', message: '仓库正在盘点' });
  for (const [route, save] of [
    ['SupplierAddOutbound', '确认出库'],
    ['SupplierAddStorage', '确认入库'],
  ]) {
    await app.show(route);
    await page.getByRole('switch', { name: '是否草稿' }).click();
    await app.button('＋添加商品').click();
    await app.text(FRUIT, true).click();
    await app.button('保存').click();
    await expect(app.text('仓库正在盘点')).toBeVisible();
    await page.getByRole('spinbutton').fill('3');
    await app.button(save).click();
    await expect(app.button(save)).toBeHidden();
  }
  await expect.poll(() => app.calls('supplier.manager.saveinventory')).toHaveLength(2);
});

test('a number for all goods counts once it is seen, and not at all when rubbed out', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierAddStorage', { inventoryId: 598 });
  await expect(page.getByRole('spinbutton').first()).toHaveValue('72');
  const all = page.getByPlaceholder('批量设置入库数量');
  await all.pressSequentially('5');
  await all.press('Backspace');
  await page.getByLabel('备注').click();
  await expect(page.getByRole('spinbutton').first()).toHaveValue('72');
  // Taken for the sum of all, it must not be posted for each unseen.
  await all.fill('144');
  await app.button('确认入库').click();
  await expect(app.text('每种商品的入库数量已改为144，请核对')).toBeVisible();
  await expect(page.getByRole('spinbutton').first()).toHaveValue('144');
  expect(await app.calls('supplier.manager.saveinventory')).toEqual([]);
  // Nor is anything counted while it is being saved.
  await app.fault({ operation: 'supplier.manager.saveinventory', kind: 'delay' });
  await app.button('确认入库').click();
  await expect(app.button('保存中……')).toBeVisible();
  await app.button('增加数量').first().click({ force: true });
  await expect(page.getByRole('spinbutton').first()).toHaveValue('144');
});

test('who takes out more than there is reads for which goods less will go', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierAddOutbound');
  const lowered = app.text(new RegExp(`^${FRUIT}.*库存不足，出库数量已按库存减少`));
  await page.getByPlaceholder('批量设置出库数量').fill('99999');
  await app.button('＋添加商品').click();
  await app.text(FRUIT, true).click();
  await app.button('保存').click();
  await expect(lowered).toBeVisible();
  await expect(lowered).toBeHidden();
  // The press that lowers the number takes nothing out yet.
  await page.getByPlaceholder('批量设置出库数量').fill('500');
  await app.button('确认出库').click();
  await expect(lowered).toBeVisible();
  await app.button('确认出库').click();
  await expect(app.text('草稿已保存！')).toBeVisible();
});

test('a depot pressed by mistake leaves what was counted for the right one', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierAddOutbound');
  await app.button('＋添加商品').click();
  await app.text(FRUIT, true).click();
  await app.button('保存').click();
  const quantity = page.getByRole('spinbutton');
  const comeFrom = async (depot: string, holds: number) => {
    await app.button(/^出库仓库/).click();
    await page.getByRole('option', { name: depot }).click();
    await expect(app.text(`出库前数量：${holds}`, true)).toBeVisible();
  };
  await quantity.fill('12');
  await comeFrom('良品仓', 3);
  await expect(quantity).toHaveValue('3');
  await comeFrom('良渚总仓', 18);
  await expect(quantity).toHaveValue('12');
  // What is set there holds everywhere.
  await comeFrom('良品仓', 3);
  await quantity.fill('2');
  await comeFrom('良渚总仓', 18);
  await expect(quantity).toHaveValue('2');
});

test('who counts with a phone that has slept compares with what lies there now', async ({ app }) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('manager');
  await app.show('SupplierStockList', { barCode: FRUIT });
  await expect(app.text('18', true)).toBeVisible();
  for (const one of [app, colleague]) {
    await one.show('SupplierAddOutbound');
    await one.button('＋添加商品').click();
    await one.text(FRUIT, true).click();
    await one.button('保存').click();
    await expect(one.text('出库前数量：18', true)).toBeVisible();
  }
  await app.sleep(async () => {
    await colleague.page.getByRole('switch', { name: '是否草稿' }).click();
    await colleague.page.getByRole('spinbutton').fill('5');
    await confirmOut(colleague);
    await expect(colleague.text('出库成功！', true)).toBeVisible();
  });
  await expect(app.text('出库前数量：13', true)).toBeVisible();
  await app.button('返回').click();
  await app.button('放弃').click();
  await expect(app.text('13', true)).toBeVisible();
});

test('who opens a phone that has slept reads what a colleague has made of a purchase or a draft', async ({ app }) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('manager');
  for (const list of ['SupplierPurchaseList', 'SupplierStorageList']) {
    await app.show(list);
    await app.text('草稿', true).click();
    await expect(app.button('修改')).toBeVisible();
    await app.sleep(async () => {
      await colleague.show(list);
      await colleague.button('取消').click();
      await colleague.button('确认取消').click();
      await expect(colleague.text('取消成功！')).toBeVisible();
    });
    await expect(app.text('已取消', true)).toBeVisible();
    await expect(app.button('修改')).toBeHidden();
  }
});

test('a purchase that was deleted without a reply is gone, one that the server refused to delete is not', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierPurchaseList');
  await page
    .getByText(/^入库单号：/)
    .first()
    .click();
  const remove = async () => {
    await app.button('删除').click();
    await app.button('确定').click();
  };
  await expect(app.button('删除')).toBeVisible();
  await app.fault({ operation: 'supplier.manager.deletegrkstorage', kind: 'refuse', message: '系统维护中', times: 1 });
  await remove();
  await expect(app.text('系统维护中')).toBeVisible();
  await app.loseReply('supplier.manager.deletegrkstorage');
  await remove();
  await expect(app.text('删除成功！')).toBeVisible();
  await expect(app.text('采购入库单列表')).toBeVisible();
});

test('a purchase deleted from the list without a reply is called deleted, so that nobody deletes the next one', async ({
  app,
}) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierPurchaseList');
  const remove = async () => {
    await app.button('删除').click();
    await expect(app.text(/^CG\d+324\s是否确认删除此单据？$/)).toBeVisible();
    await app.button('确定').click();
  };
  // A server that refuses everything has deleted nothing.
  for (const operation of ['supplier.manager.deletegrkstorage', 'supplier.manager.getinstoragedetail']) {
    await app.fault({ operation, kind: 'refuse', message: '系统维护中', times: 1 });
  }
  await remove();
  await expect(app.text('系统维护中')).toBeVisible();
  await app.loseReply('supplier.manager.deletegrkstorage');
  await remove();
  await expect(app.text('删除成功！')).toBeVisible();
});

test('who saves what a colleague has changed meanwhile chooses which is to stand', { tag: '@dialect' }, async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('officeManager');
  const save = (by: typeof app, button: string) => by.button(button).click();
  for (const one of [app, colleague]) await one.show('SupplierAddOutbound', { inventoryId: 597 });
  await colleague.page.getByRole('spinbutton').first().fill('2');
  await confirmOut(colleague);
  await expect(colleague.text('草稿已保存！')).toBeVisible();
  await page.getByRole('spinbutton').first().fill('1');
  await confirmOut(app);
  await app.button('查看修改后的').click();
  await expect(page.getByRole('spinbutton').first()).toHaveValue('2');
  await confirmOut(app);
  await expect(app.text('草稿已保存！')).toBeVisible();

  for (const one of [app, colleague]) await one.show('SupplierAccountEdit');
  const address = (of: typeof app) => of.page.getByPlaceholder('请输入店铺地址');
  const intro = (of: typeof app) => of.page.getByPlaceholder('请输入主营信息');
  await address(colleague).fill('物流园7号库');
  await intro(colleague).fill('酒水批发');
  await save(colleague, '保存');
  await expect(colleague.text('保存成功')).toBeVisible();
  await address(app).fill('物流园8号库');
  await save(app, '保存');
  await app.button('保留此处内容').click();
  // What nobody has typed here is the colleague's.
  await expect(intro(app)).toHaveValue('酒水批发');
  // The server keeps no empty lines.
  await intro(app).fill('酒水批发\n\n零食');
  await app.loseReply('supplier.supplier.edit');
  await save(app, '保存');
  await expect(app.text('保存成功')).toBeVisible();
  await app.show('SupplierAccountEdit');
  await expect(address(app)).toHaveValue('物流园8号库');
});

test('who cancels a purchase reads first what a colleague has made of it', async ({ app }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierPurchaseDetail', { inventoryId: 324 });
  await expect(app.text('采购数量：20箱')).toBeVisible();
  const colleague = await app.beside('officeManager');
  await colleague.show('SupplierPurchaseApply', { inventoryId: 324 });
  await colleague.page.getByRole('spinbutton').fill('60');
  await colleague.button('保存').click();
  await expect(colleague.text('保存成功！')).toBeVisible();
  const cancel = async () => {
    await app.button('取消').click();
    await app.button('确认取消').click();
  };
  await cancel();
  await expect(app.text('采购数量：60箱')).toBeVisible();
  await cancel();
  await expect(app.text('取消成功！')).toBeVisible();
});

test('who cancels a draft is not stopped because its goods are sold meanwhile', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  let sold = 0;
  await page.route(/getinventorydetail/, async (route) => {
    const response = await route.fetch();
    const json = await response.json();
    sold += 1;
    for (const item of json.Content[0].Items) item.PreStock -= sold;
    await route.fulfill({ response, json });
  });
  await app.show('SupplierOutboundDetail', { inventoryId: 597 });
  await expect(app.text('出库数量：80罐')).toBeVisible();
  await app.button('取消').click();
  await app.button('确认取消').click();
  await expect(app.text('取消成功！')).toBeVisible();
  expect(sold).toBeGreaterThan(1);
});

test('goods ticked for a purchase are dropped neither by the back key unasked nor by a second press', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierPurchaseApply');
  await app.button('＋添加商品').click();
  await app.text(FRUIT, true).click();
  await page.goBack();
  await app.button('继续填写').click();
  await app.button('保存').click();
  const price = page.getByLabel(`${FRUIT}的单价`);
  await expect(price).toBeVisible();
  await app.button('＋添加商品').click();
  await expect(app.text(FRUIT, true)).toBeVisible();
  await page.goBack();
  await price.fill('30');
  await app.button('＋添加商品').click();
  for (const goods of [FRUIT, '精品西瓜 8424']) await app.text(goods, true).click();
  await app.button('保存').click();
  await expect(page.getByLabel('精品西瓜 8424的单价')).toBeVisible();
  await expect(price).toHaveValue('30');
});

test('the same goods bought from another vendor are not taken for a purchase that never arrived', async ({ app }) => {
  await app.open({ as: 'manager' });
  const other = await app.beside('manager');
  const forms = [
    [app, '果然鲜果品'],
    [other, '冰川酒业'],
  ] as const;
  for (const [of, vendor] of forms) {
    await of.show('SupplierPurchaseApply');
    await of.button(/^供应商/).click();
    await of.text(vendor, true).click();
    await of.button('＋添加商品').click();
    await of.text(FRUIT, true).click();
    await of.button('保存').click();
    await of.page.getByLabel('详细地址').fill('临江物流园2号库');
  }
  await other.loseReply('supplier.manager.savecgrkstorage');
  await other.fault({ operation: 'supplier.manager.getinventorylist', kind: 'refuse', times: 1 });
  await other.button('保存').click();
  await expect(other.text(/^暂未收到处理结果/)).toBeVisible();
  await app.page.route('**/*', (route) =>
    route.request().postData()?.includes('savecgrkstorage') ? route.abort() : route.fallback(),
  );
  await app.button('保存').click();
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  // Nor is one that a colleague has cancelled since.
  await app.show('SupplierPurchaseList');
  await app.button('取消').first().click();
  await app.button('确认取消').click();
  await expect(app.text('取消成功！')).toBeVisible();
  await other.button('保存').click();
  await expect(other.text('保存成功！')).toBeVisible();
  expect(await app.calls('supplier.manager.savecgrkstorage')).toHaveLength(2);
});

test('two people fill one draft, and the lines of both stay', async ({ app }) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('officeManager');
  const count = (of: typeof app, at: number) => of.page.getByRole('spinbutton').nth(at);
  for (const one of [app, colleague]) await one.show('SupplierAddOutbound', { inventoryId: 597 });
  await count(colleague, 0).fill('2');
  await confirmOut(colleague);
  await expect(colleague.text('草稿已保存！')).toBeVisible();
  await app.button('＋添加商品').click();
  await app.text(FRUIT, true).click();
  await app.button('保存').click();
  await count(app, 1).fill('1');
  await confirmOut(app);
  await expect(app.text(/^内容已有更新/)).toBeVisible();
  for (const [at, value] of ['2', '1'].entries()) await expect(count(app, at)).toHaveValue(value);
  await confirmOut(app);
  await expect(app.text('草稿已保存！')).toBeVisible();
});

test('who changes a draft that a colleague has ended reads so, and finds it ended in the list', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('officeManager');
  await app.show('SupplierOutboundList');
  await app.button('修改').click();
  await page.getByLabel('备注').fill('破损');
  await colleague.show('SupplierOutboundList');
  await colleague.button('取消').click();
  await colleague.button('确认取消').click();
  await expect(colleague.text('取消成功！')).toBeVisible();
  await confirmOut(app);
  await expect(app.text('已取消，不能再修改')).toBeVisible();
  await app.button('返回').click();
  await expect(app.text('出库单列表')).toBeVisible();
  await expect(app.button('修改')).toHaveCount(0);
});

test('a remark that comes after a lost reply is not called saved', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await loseStockIn(app, '3');
  await page.getByLabel('备注').fill('少两箱');
  await app.button('确认入库').click();
  await expect(app.text('上次提交的内容已保存，请返回核对')).toBeVisible();
  expect(await app.calls('supplier.manager.saveinventory')).toHaveLength(1);
});

test('a draft that nobody had heard of, and that a colleague has booked in since, is not written again unasked', async ({
  app,
}) => {
  await app.open({ as: 'manager' });
  const colleague = await app.beside('officeManager');
  await loseStockIn(app, '30');

  await colleague.show('SupplierStorageList');
  await colleague.button('修改').first().click();
  await colleague.page.getByRole('switch', { name: '是否草稿' }).click();
  await colleague.button('确认入库').click();
  await expect(colleague.text('入库成功！')).toBeVisible();

  await app.button('确认入库').click();
  await app.button('取消').click();
  expect(await app.calls('supplier.manager.saveinventory')).toHaveLength(2);
  await app.button('确认入库').click();
  await app.button('再次提交').click();
  await expect(app.text('草稿已保存！')).toBeVisible();
  expect(await app.calls('supplier.manager.saveinventory')).toHaveLength(3);
});

test('goods that come back by the can are not paid at the price of a box', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierRecycleApply');
  await app.button(/^客户/).click();
  await page.getByPlaceholder('请输入客户名称或电话').fill('林溪');
  await page.keyboard.press('Enter');
  await app.text('林溪便利店', true).click();
  await app.button('＋选择商品').click();
  await page.getByRole('checkbox', { name: /^午餐肉罐头/ }).click();
  await app.button('保存').click();
  const price = page.getByLabel('午餐肉罐头 340g×24罐的单价');
  const count = async (unit: string, by: RegExp) => {
    await app.button(`单位：${unit}`).click();
    await page.getByRole('radio', { name: by }).click();
  };
  await expect(price).toHaveValue('312');
  await count('箱', /^罐/);
  await expect(price).toHaveValue('13');
  await count('罐', /^箱/);
  await expect(price).toHaveValue('312');
  // What a can is worth may be typed before cans are chosen.
  await price.fill('12.5');
  await count('箱', /^罐/);
  await expect(app.text('单位发生变化，请注意价格')).toBeVisible();
  await expect(price).toHaveValue('12.5');
  // What has been saved was meant for its unit, and is worth as much in another.
  await app.button('保存').click();
  await expect(app.text(/^您的申请提交成功/)).toBeVisible();
  await app.show('SupplierRecycleList');
  await app.button('修改').click();
  await count('罐', /^箱/);
  await expect(app.text('单位发生变化，请注意价格')).toBeVisible();
  await expect(price).toHaveValue('300');
});

test('what staff write behind the note of the office, on goods that they fetch, leaves that note as it is', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager', scenario: 'fetchedOrder' });
  await app.show('SupplierRecycleList');
  await expect(app.text('林溪便利店', true)).toBeVisible();
  await app.button('修改').click();
  const remark = page.getByLabel('备注');
  await expect(remark).toHaveValue('临期(先验货)');
  await remark.fill('临期(先验货)，轻放');
  await app.loseReply('order.manual.retreat');
  await app.button('保存').click();
  await expect(app.text('回收单列表')).toBeVisible();
  await app.button('修改').click();
  await expect(remark).toHaveValue('临期，轻放(先验货)');
  expect(await app.calls('order.manual.retreat')).toHaveLength(1);
});

test('what is bought can be told from its like, with large letters, too, and before it is taken out', async ({
  app,
  page,
}) => {
  const TEA = '无糖乌龙茶 500ml×15瓶';
  await page.setViewportSize({ width: 320, height: 640 });
  await app.open({ as: 'manager', letters: 1.5 });
  await app.show('SupplierPurchaseApply');
  await app.button('＋添加商品').click();
  const search = page.getByPlaceholder('商品名称/条码/编号/品牌');
  await search.fill('乌龙');
  await page.keyboard.press('Enter');
  await app.text('桂花', true).click();
  await app.text('茉莉', true).click();
  // A category is not searched for a word that has been deleted, nor left for a letter typed by mistake.
  await search.clear();
  await app.text('粮油', true).click();
  await expect(app.text('精制食盐 400g×50袋', true)).toBeVisible();
  const asked = await app.calls('mall.goods.page');
  await search.fill('1');
  await search.clear();
  await app.button('保存').click();
  await expect(app.text('付款金额')).toBeVisible();
  expect(await app.calls('mall.goods.page')).toEqual(asked);
  const hidden = await app
    .text(TEA, true)
    .first()
    .evaluate(({ scrollHeight, clientHeight }) => scrollHeight - clientHeight);
  expect(hidden).toBeLessThan(5);
  // The question lies over its row.
  await app.button('删除').nth(1).click();
  await expect(page.getByRole('alertdialog')).toContainText(`${TEA} 茉莉`);
});
