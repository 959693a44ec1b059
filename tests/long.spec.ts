import { type App, expect, test } from './app';

/** The number of an order whose last digits are known. */
async function findOrder(app: App, id: number): Promise<string> {
  await app.show('SupplierOrderList', { orderStatus: 0 });
  await app.page.getByPlaceholder('请输入订单号/客户/来源').fill(String(id));
  await app.page.keyboard.press('Enter');
  return String(await app.text(new RegExp(`^订单编号：\\d{8}${id}$`)).textContent()).slice(5);
}

test('an order of 500 goods is shipped down to the last one', async ({ app, page }) => {
  await app.open({ as: 'manager', scenario: 'large' });
  await app.show('SupplierOrderSendGoods', { oddNumber: await findOrder(app, 9056) });
  const last = app.text(/ 599号$/);
  const quantities = page.getByRole('spinbutton');
  await expect(quantities.first()).toBeVisible();
  expect(await quantities.count()).toBeLessThan(50);
  await app.scrollTo(last);
  // The one field, where a look at all of them would lay out 500 rows.
  await page.locator('[role=spinbutton]').last().fill('3');
  await page.getByRole('button', { name: '确认发货', exact: true }).click();
  await page.getByRole('button', { name: '确定', exact: true }).click();
  await expect.poll(async () => (await app.calls('order.goods.send')).length).toBe(1);
  const [{ fields }] = await app.calls('order.goods.send');
  const sent = [...fields.Goods.matchAll(/<Quantity>(\d+)</g)].map(([, quantity]) => quantity);
  expect([sent.length, sent.at(-1)]).toEqual([500, '3']);
});

test('sixty orders that wait for a comment come as one scrolls', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'manyUncommented' });
  await app.show('CommentList');
  await expect(page.getByText(/^订单编号：/).first()).toBeVisible();
  await expect(page.getByText(/^订单编号：\d+7941$/)).toBeHidden();
  await app.scrollTo(page.getByText(/^订单编号：\d+7941$/));
});

test('three hundred brands come as one scrolls', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'large' });
  await app.show('Brand');
  await expect(app.text('山泉记', true)).toBeVisible();
  expect(await page.getByText(/^果然鲜\d*$/).count()).toBeLessThan(10);
  const last = app.text('果然鲜299', true);
  await app.scrollTo(last);
  await last.click();
  await expect(app.text(/ 599号$/)).toBeVisible();
});

test('a product of sixty variants is bought down to the last one', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'large' });
  await app.show('ProductDetail', { productId: 1001 });
  const quantities = page.getByRole('spinbutton');
  await expect(quantities.first()).toHaveValue('10');
  expect(await quantities.count()).toBeLessThan(30);
  // The cart holds 99 of the last one, of which there are 62, and 5 of one that has run out.
  await app.button('立即购买').click();
  await expect(app.text('数量:72')).toBeVisible();
  await app.button('返回').click();
  const joined = async () =>
    (await app.calls('order.speed.join')).map(({ fields }) =>
      [...fields.Product.matchAll(/<GoodsId>(\d+)<.*?<AuxQty>(.*?)</g)].map(([, id, count]) => `${id}:${count}`),
    );
  // Only what the user has changed goes there.
  await app.button('增加数量').first().click();
  await app.button('加入购物车').click();
  await expect.poll(joined).toEqual([['10011:11']]);
  const last = app.text(/59$/);
  await app.scrollTo(last, 1000);
  await quantities.last().fill('3');
  await app.button('加入购物车').click();
  await expect.poll(joined).toEqual([['10011:11'], ['1001059:3']]);
  // Pressed once more it means all that the page offers, without what has run out.
  await expect(app.text('恭喜您，加入购物车成功')).toBeVisible();
  await app.button('加入购物车').click();
  await expect.poll(joined).toHaveLength(3);
  await expect(app.text('恭喜您，加入购物车成功')).toBeVisible();
});

test('an order of 500 goods is changed line by line', async ({ app, page }) => {
  await app.open({ as: 'manager', scenario: 'large' });
  await app.show('SupplierOrderModify', { oddNumber: await findOrder(app, 9060), storeId: 101 });
  await app.button(/^查看商品清单/).click();
  const quantities = page.getByRole('spinbutton', { name: '数量' });
  await expect(quantities.nth(2)).toHaveValue('3');
  expect(await quantities.count()).toBeLessThan(50);
  // The press that leaves the price counts too.
  await page.getByLabel('单价').nth(2).fill('2.5');
  await app.button('增加数量').nth(2).click();
  await page.getByPlaceholder('商品备注信息（100字以内）').nth(2).fill('放门口');
  await app.button('删除').first().click();
  await app.button('确定').last().click();
  await expect(quantities.nth(1)).toHaveValue('4');
  await app.button('确定').click();
  await app.button('确定修改').click();
  await app.button('确定').click();
  await expect.poll(async () => (await app.calls('order.trade.adjustorder')).length).toBe(1);
  const [{ fields }] = await app.calls('order.trade.adjustorder');
  const lines = /<SalesPrice>([\d.]+)<.*?<Quantity>(\d+)<.*?<BuyRemark><!\[CDATA\[(.*?)\]/gs;
  const sent = [...Object.values(fields).join().matchAll(lines)].map(([, ...line]) => line.join(' '));
  expect([sent.length, ...sent.slice(0, 3)]).toEqual([500, '39.6 0 ', '168 2 ', '2.5 4 放门口']);
});

test('the replies of a post are asked for as its comments come near', async ({ app }) => {
  await app.open({ as: 'manager', scenario: 'large' });
  await app.show('InteractionDetail', { interactionId: 3 });
  const asked = async () => (await app.calls('market.interaction.replay.list')).length;
  await expect.poll(asked).toBeGreaterThan(5);
  expect(await asked()).toBeLessThan(50);
  await app.scrollTo(app.text('日期是哪天的？'));
});
