import { expect, test } from './app';

const joined = /<ProductId>(.*?)<.*<AuxQty>(.*?)</i;

test('a store orders what it knows in a few presses, one of them by its bar code', async ({ app, page }) => {
  await app.open({ scenario: 'emptyCart' });
  await page.getByRole('tab', { name: '快速下单' }).click();
  // Who logs in on the way comes back to prices of their own.
  await page.getByRole('tab', { name: '常购' }).click();
  await app.login('store');
  await expect(page.getByText('¥38.80')).toBeVisible();
  await page.getByRole('tab', { name: '常购' }).click();
  const plus = page.getByRole('button', { name: '增加数量' });
  const told = async () =>
    (await app.calls('order.speed.join')).map(({ fields }) => joined.exec(fields.Product)?.[2] ?? '');
  await expect(plus.first()).toBeVisible();
  for (const at of [0, 1, 3, 4]) await plus.nth(at).click();
  await expect.poll(told).toEqual(['1', '1', '1', '1']);

  // The other list knows at once what was counted here.
  await page.getByRole('tab', { name: '收藏' }).click();
  await page.getByRole('button', { name: '冰川纯生啤酒' }).waitFor();
  await plus.nth(1).click();
  await page.getByRole('tab', { name: '常购' }).click();
  await page.getByRole('tab', { name: '扫码' }).click();
  await page.getByRole('button', { name: '确定' }).click();
  await expect(page.getByText('条码不能为空！请输入(或扫码)条码')).toBeVisible();
  const code = page.getByPlaceholder('请输入或扫描条码！');
  await code.fill('1');
  await code.press('Enter');
  await expect(page.getByText('未找到与此条码匹配的商品！请核对后重试')).toBeVisible();
  await code.fill('6 938001 001001 ');
  await page.getByRole('button', { name: '确定' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByRole('button', { name: '增加数量' }).first().click();
  await panel.getByRole('button', { name: '加入购物车' }).click();
  await expect(panel).toBeHidden();
  await page.getByRole('tab', { name: '购物车' }).click();
  const inCart = (name: string) => page.getByText(name).first();
  await expect(inCart('无糖乌龙茶')).toBeVisible();
  await expect(inCart('冰川纯生啤酒')).toBeVisible();
});

test('lists go on from what earlier orders and other units have put into the cart', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'emptyCart' });
  const tab = (name: string) => page.getByRole('tab', { name }).click();
  const count = page.getByRole('spinbutton', { name: '数量' });
  const oneMore = async () => {
    await page.getByRole('button', { name: '增加数量' }).and(count.locator('xpath=../..').getByRole('button')).click();
    await expect(count).toHaveValue('2');
  };
  const last = async () => (await app.calls('order.speed.join')).at(-1)?.fields.Product;
  await tab('快速下单');
  await tab('常购');
  await expect(page.getByRole('button', { name: '婴幼儿配方奶粉' })).toBeVisible();
  await tab('复购');
  await page.getByRole('button', { name: '再次购买' }).nth(1).click();
  await expect(page.getByRole('button', { name: '结算(1)' })).toBeVisible();
  await tab('快速下单');
  await tab('常购');
  await expect(page.getByRole('button', { name: '婴幼儿配方奶粉' })).toBeVisible();
  await app.scrollTo(count, 300);
  await oneMore();
  await expect.poll(last).toContain('<AuxUnit>箱</AuxUnit><AuxQty>2<');

  await tab('收藏');
  await expect(page.getByRole('button', { name: '冰川纯生啤酒' })).toBeVisible();
  await tab('扫码');
  const code = page.getByPlaceholder('请输入或扫描条码！');
  await code.fill('6938001036001');
  await code.press('Enter');
  const panel = page.getByRole('dialog');
  await panel.getByText('听', { exact: true }).click();
  await panel.getByRole('button', { name: '增加数量' }).click();
  await panel.getByRole('button', { name: '加入购物车' }).click();
  await expect(panel).toBeHidden();
  await tab('收藏');
  await oneMore();
  await expect.poll(last).toContain('<AuxUnit>听</AuxUnit><AuxQty>2<');

  // The next row moves up under the finger: it stays.
  const favourites = page.getByRole('button', { name: '删除' });
  const held = await favourites.count();
  await favourites.first().dblclick();
  await expect(page.getByText('移除收藏商品成功！')).toBeVisible();
  await expect(favourites).toHaveCount(held - 1);
  expect(await app.calls('mall.favorite.del')).toHaveLength(1);
  // Whoever goes on pressing there means it.
  const place = await favourites.first().boundingBox();
  for (const after of [1000, 400]) {
    await page.waitForTimeout(after);
    await favourites.first().evaluate((bin, { x: clientX, y: clientY }) => {
      for (const type of ['pointerdown', 'click'])
        bin.dispatchEvent(new MouseEvent(type, { bubbles: true, clientX, clientY }));
    }, place ?? { x: 0, y: 0 });
  }
  await expect(favourites).toHaveCount(held - 3);
});

test('a list that could not be read is read again when its tab is chosen anew', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const tab = (name: string) => page.getByRole('tab', { name }).click();
  await tab('快速下单');
  await app.fault({ operation: 'order.trade.oftenbuyproducts', kind: 'refuse', times: 1 });
  await tab('常购');
  await expect(page.getByText('点击重新加载')).toBeVisible();
  await tab('目录');
  await tab('常购');
  await expect(page.getByRole('button', { name: '婴幼儿配方奶粉' })).toBeVisible();
});

test('pictures of what is wanted become an order', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('FastOrder', { showTitleBar: true, tabIndex: 5 });
  const send = page.getByRole('button', { name: '提交照片' });
  await send.click();
  await expect(page.getByText('请先添加照片')).toBeVisible();
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('button', { name: '添加照片' }).click();
  await (await chooser).setFiles('tenant/pictures/shelf-drinks.svg');
  await expect(page.getByRole('img', { name: '第1张图片' })).toBeVisible();

  // The reply gets lost: the order is found and not sent twice.
  await app.loseReply('order.takephotos.save');
  await send.click();
  await page.getByRole('button', { name: '我知道了' }).click();
  await expect(page.getByRole('img', { name: '第1张图片' })).toBeHidden();
  expect(await app.calls('order.takephotos.save')).toHaveLength(1);

  await page.waitForTimeout(4000);
  await page.getByRole('button', { name: '拍照下单记录' }).click();
  const record = page.getByRole('link', { name: '订单编号' }).first();
  await expect(record).toContainText('已通过');
  await record.click();
  await expect(page.getByText('拍照下单', { exact: true })).toBeVisible();
});

test('an order that is finished joins those to buy again, and whoever looks at an old one stays there', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store', scenario: 'manyUncommented' });
  await app.show('FastOrder', { showTitleBar: true });
  await page.getByRole('tab', { name: '复购' }).click();
  const old = app.text(/7965$/);
  await app.scrollTo(old, 600);
  // The new order may move it by a row.
  await old.evaluate((row) => row.scrollIntoView({ block: 'center' }));
  await app.show('OrderList', { orderStatus: 6 });
  await expect(app.button('立即收货').first()).toBeVisible();
  const number = app.text(/^订单编号：/).first();
  const received = (await number.innerText()).slice(5);
  await app.button('立即收货').first().click();
  await app.button('确定').click();
  await expect(app.text('确认收货成功')).toBeVisible();
  await app.button('返回').click();
  await expect(old).toBeInViewport();
  await page.mouse.move(200, 500);
  await page.mouse.wheel(0, -50_000);
  await expect(app.text(received)).toBeInViewport();
});
