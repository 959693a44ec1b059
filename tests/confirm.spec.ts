import type { Locator, Page } from '@playwright/test';
import { type App, expect, test } from './app';
import { before } from './visit';

type Line = [goodsId: number, count: number, rate: number, unit: string];

/** The goods as the cart hands them over. */
const productinfo = (...lines: Line[]) => {
  const goods = lines.map(
    ([id, count, rate, unit]) =>
      `<Goods><GoodsId>${id}</GoodsId><AuxRate>${rate}</AuxRate><AuxUnit>${unit}</AuxUnit><AuxQty>${count}</AuxQty></Goods>`,
  );
  return Buffer.from(goods.join('')).toString('base64');
};
/** Soda water for 100 yuan, in two flavours. */
const water = productinfo([10081, 30, 1, '瓶'], [10082, 20, 1, '瓶']);

const amount = (page: Page, name: string) => page.getByText(name, { exact: true }).locator('..');
const due = (page: Page) => page.getByText('实付款：').locator('..');
const submit = (page: Page) => page.getByRole('button', { name: '提交订单' });

test('freight of two suppliers and tax are part of what is paid', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await page.route('**/*', async (route) => {
    const sent = new URLSearchParams(route.request().postData() ?? '');
    if (sent.get('method')?.endsWith('order.freight.get')) {
      return route.fulfill({ json: { Success: true, Content: sent.get('FKId') === '9' ? 8 : 5 } });
    }
    if (!sent.get('method')?.endsWith('order.trade.calc')) return route.fallback();
    const response = await route.fetch();
    const json = await response.json();
    const [all] = json.Content.Suppliers;
    const [product] = all.Products;
    json.Content.Suppliers = [8, 9].map((SupplierId, at) => ({
      ...all,
      SupplierId,
      Products: [{ ...product, Goods: [product.Goods[at]] }],
    }));
    await route.fulfill({ response, json });
  });
  await app.show('OrderConfirm', { productinfo: water });
  await expect(amount(page, '运费')).toContainText('¥13.00');
  await expect(amount(page, '税费')).toContainText('¥6.00');
  await expect(due(page)).toContainText('¥119.00');
  await submit(page).click();
  await expect.poll(app.visited).toBe('Cashier');
  expect(await app.calls('order.trade.submits')).toHaveLength(1);
});

test('what is paid or refunded stands there to the cent, also where prices have one decimal', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'onePriceDigit' });
  await app.show('OrderConfirm', { productinfo: productinfo([10081, 3, 1, '瓶']) });
  await expect(amount(page, '税费')).toContainText('¥0.36');
  await expect(due(page)).toContainText('¥19.36');

  const desk = await app.beside('manager');
  await desk.show('SupplierRetreatList');
  await expect(desk.text('¥61.07')).toBeVisible();

  // Where goods are weighed, the plus button of a small screen stays under the finger as the quantity gets longer.
  await page.setViewportSize({ width: 360, height: 640 });
  await app.show('Cart');
  const beer = page.getByRole('spinbutton').nth(1);
  const plus = app.button('增加数量').nth(1);
  await beer.fill('98.35');
  await beer.press('Enter');
  await plus.click();
  await expect(beer).toHaveValue('99.35');
  const place = await plus.boundingBox();
  await plus.click();
  await expect(beer).toHaveValue('100.35');
  expect(await plus.boundingBox()).toEqual(place);
});

test('large letters leave what is to be paid whole', async ({ app, page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await app.open({ as: 'store', letters: 1.5 });
  await app.show('OrderConfirm', { productinfo: productinfo([10361, 300, 12, '箱']) });
  for (const name of ['提交订单', '立即支付']) {
    const paid = page.getByText(/^实付/).locator('..');
    await expect(paid).toContainText(/¥1\d{4}\./);
    const cents = await paid.getByText(/^\.\d\d$/).boundingBox();
    const button = await app.button(name).boundingBox();
    expect((cents?.x ?? 0) + (cents?.width ?? 0)).toBeLessThan(button?.x ?? 0);
    await app.button(name).click();
  }
});

test('the order goes as soon as its button can be pressed, and goes once', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'slowOrders' });
  await page.getByRole('tab', { name: '购物车' }).click();
  await page.getByRole('button', { name: /结算/ }).click();
  await submit(page).dblclick();
  await expect.poll(app.visited).toBe('Cashier');
  expect(await app.calls('order.trade.submits')).toHaveLength(1);
});

test('nobody is asked about an order whose page has closed', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'slowOrders' });
  await app.show('OrderConfirm', { productinfo: water });
  await submit(page).click();
  const asked = () => app.calls('order.trade.selectorder');
  await expect.poll(asked).toHaveLength(1);
  await page.getByRole('button', { name: '返回' }).last().click();
  await page.waitForTimeout(1500);
  expect(await asked()).toHaveLength(1);
  await expect(page.getByText('订单提交成功！')).toBeHidden();
});

test('on a bad network an order is placed once, and only with what was answered', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'slowOrders' });
  await app.fault({ operation: 'store.address.getdefaultaddress', kind: 'refuse', message: '地址服务繁忙', times: 1 });
  await app.fault({ operation: 'annex.logistics.list', kind: 'garble', times: 1 });
  await app.fault({ operation: 'store.storerelate.isinvice', kind: 'garble', times: 1 });
  await app.fault({ operation: 'order.trade.deductionintegral', kind: 'refuse', message: '积分服务繁忙', times: 1 });
  await app.show('OrderConfirm', { productinfo: water });
  // Who has an address, or gets an invoice with each order, does not order without it unasked.
  await submit(page).click();
  await expect(app.text('订单将没有收货地址和发票信息，是否继续提交？')).toBeVisible();
  await app.button('取消').click();
  await page.getByRole('button', { name: '发票信息 获取失败，请点击重试' }).click();
  await expect(due(page)).toContainText('¥119.00');
  await submit(page).click();
  await expect(app.text('订单将没有收货地址，是否继续提交？')).toBeVisible();
  await app.button('取消').click();
  await app.fault({ operation: 'store.address.getdefaultaddress', kind: 'delay' });
  await app.button('重新加载').click();
  await expect(submit(page)).toBeDisabled();
  await app.release();
  await expect(page.getByRole('link', { name: '王女士' })).toBeVisible();
  await page.getByRole('switch', { name: '积分抵扣' }).click();
  await expect(page.getByText('积分服务繁忙')).toBeVisible();

  // The freight of the other company never arrives: the order waits until it is known and has been seen.
  await app.fault({ operation: 'order.freight.get', kind: 'garble', times: 2 });
  await page.getByRole('button', { name: '快递公司' }).click();
  await page.getByText('顺丰速运').click();
  await expect(page.getByRole('button', { name: '获取失败，请点击重试' })).toBeVisible();
  await submit(page).click();
  await expect(page.getByText('操作失败，网络繁忙！请稍后重试。')).toBeVisible();
  await page.getByRole('button', { name: '获取失败，请点击重试' }).click();
  await expect(amount(page, '运费')).toContainText('¥13.00');

  await app.fault({ operation: 'order.trade.submits', kind: 'refuse', message: '', times: 1 });
  await submit(page).click();
  await expect(page.getByText('订单提交失败！')).toBeVisible();
  await submit(page).click();
  await expect(page.getByRole('button', { name: '正在提交' })).toBeDisabled();
  await expect.poll(app.visited).toBe('Cashier');
  const [{ fields }] = await app.calls('order.trade.submits');
  expect(fields.order).toContain('<AccountDeductionIntegral>0<');
});

test('an order carries what the buyer chose', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderConfirm', { productinfo: productinfo([10011, 14, 15, '箱'], [10081, 50, 1, '瓶']) });
  // The coupon that the server chose, taken off and put back.
  const coupon = page.getByRole('button', { name: '优惠券' });
  await expect(coupon).toContainText('-¥30');
  for (const text of ['未使用（有可用优惠券）', '-¥30']) {
    await coupon.click();
    await page.getByRole('dialog').getByText('全场满减券').click();
    await expect(coupon).toContainText(text);
    await expect(page.getByRole('dialog')).toHaveCount(0);
  }
  await page.getByRole('switch', { name: '积分抵扣' }).click();
  await page.getByPlaceholder('请输入积分数量').fill('500');
  await page.getByRole('link', { name: '王女士' }).click();
  await page.getByText('天目山路180号分店').click();
  await page.getByRole('button', { name: '发票信息' }).click();
  await page.getByText('不需要').click();
  await page.getByRole('button', { name: '支付方式' }).click();
  await page.getByText('货到付款').click();
  await page.getByPlaceholder('选填：给商家留言（800字以内）').fill('请走后门 <2号>');
  await page.getByText('自提', { exact: true }).click();
  await submit(page).click();
  await expect(page.getByRole('alert')).toHaveText('请选择自提点');
  await page.getByText('快递', { exact: true }).click();
  const [day, nextYear] = [app.button(/^送货时间/), `${new Date().getFullYear() + 1}年`];
  await day.click();
  await page.getByText(nextYear).click();
  await app.button('确定').click();
  await expect(day).toContainText(nextYear);
  const paid = await due(page).textContent();
  await submit(page).click();
  await expect.poll(app.visited).toBe('PaySuccess');
  const [{ fields }] = await app.calls('order.trade.submits');
  expect(fields.order).toContain('<Invoice><InvType>0</InvType></Invoice>');
  for (const [name, value] of Object.entries({
    CouponDiscount: 30,
    AccountDeductionIntegral: 500,
    DeductionTotal: 5,
  })) {
    expect(fields.order).toContain(`<${name}>${value}</${name}>`);
  }
  expect(fields.order).toContain('<BuyRemark><![CDATA[请走后门 <2号>]]></BuyRemark>');
  expect(fields.order).toContain('天目山路180号分店');
  expect(paid).toContain(`¥${Number(/<Payables>(.*?)</.exec(fields.order)?.[1]).toFixed(2)}`);
});

const addFirstAddress = async (app: App, page: Page) => {
  await app.open({ as: 'store', scenario: 'noAddress' });
  await app.show('OrderConfirm', { productinfo: water });
  await page.getByRole('link', { name: '当前没有地址，请点击添加' }).click();
  await app.button('+新增地址').click();
  await page.getByLabel('姓名').fill('陈建国');
  await page.getByLabel('电话').fill('13812345678');
  await page.getByLabel('详细地址').fill('文三路88号');
  await app.button('保存').click();
  await expect(app.button(/^陈建国/)).toBeVisible();
};

test('the first address of a store is no choice that its next order would lack', async ({ app, page }) => {
  await addFirstAddress(app, page);
  await app.button(/^陈建国/).click();
  await expect(page.getByRole('link', { name: '陈建国' })).toBeVisible();
  await app.button('返回').click();
  await expect(submit(page)).toBeHidden();
});

test('the first address of a store is that of its orders, also if it was only added', async ({ app, page }) => {
  await addFirstAddress(app, page);
  await page.goBack();
  await expect(page.getByRole('link', { name: '陈建国' })).toBeVisible();
  await submit(page).click();
  await expect(app.text('订单提交成功！')).toBeVisible();
  const [sent] = await app.calls('order.trade.submits');
  expect(sent?.fields.order).toContain('文三路88号');
});

test('whoever ships an order without an address reads that it has none', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'noAddress' });
  await app.show('OrderConfirm', { productinfo: water });
  await page.getByRole('button', { name: '支付方式' }).click();
  await page.getByText('货到付款').click();
  await submit(page).click();
  await expect(app.text('订单提交成功！')).toBeVisible();
  const staff = await app.beside('manager');
  await staff.show('SupplierOrderList', { orderStatus: 5 });
  await staff.text('林溪便利店').first().click();
  await expect(staff.text('没有收货地址')).toBeVisible();
  await staff.button('确认发货').click();
  await expect(staff.text('确认发货数量')).toBeVisible();
  await expect(staff.text('没有收货地址')).toBeVisible();
});

test('an address that is still being corrected reaches its order, whatever has been left', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderConfirm', { productinfo: water });
  const consignee = page.getByRole('link', { name: '王女士' });
  const correct = async (mobile: string, times: number) => {
    await consignee.click();
    await app.button('编辑王女士的地址').first().click();
    await page.getByLabel('电话').fill(mobile);
    await app.fault({ operation: 'store.address.modify', kind: 'delay' });
    await app.button('保存').click();
    await expect.poll(() => app.calls('store.address.modify')).toHaveLength(times);
    await app.button('返回').click();
    await expect(app.button('+新增地址')).toBeVisible();
    await app.button('返回').click();
  };
  await correct('13900001111', 1);
  await expect(consignee).toContainText('13800002046');
  await app.release();
  await expect(consignee).toContainText('13900001111');

  // Whoever looks into the list again meanwhile does not bring the former one back.
  await correct('13900002222', 2);
  await consignee.click();
  await expect(app.text('13900001111')).toBeVisible();
  await app.release();
  await expect(app.text('13900002222')).toBeVisible();
  await app.button('返回').click();
  await expect(consignee).toContainText('13900002222');
});

test('an order goes to the depot of its area also after a new login', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'oneVariant' });
  await app.show('OrderConfirm', { productinfo: water });
  await app.fault({ operation: 'order.trade.submits', kind: 'refuse', code: '4014', times: 1 });
  await app.button('提交订单').click();
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible();
  const asked = async () => (await app.calls('core.regiondetail.get')).length;
  const before = await asked();
  await app.login('store');
  await expect.poll(asked).toBeGreaterThan(before);
  await app.button('提交订单').click();
  const sent = async () => (await app.calls('order.trade.submits')).map((one) => JSON.stringify(one.fields));
  await expect.poll(sent).toHaveLength(2);
  expect((await sent())[1]).toContain('<AreaId>330110</AreaId>');
});

test('an order goes to the depot of the address that was chosen just before', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'oneVariant' });
  await app.show('OrderConfirm', { productinfo: water });
  await expect(due(page)).toBeVisible();
  await app.fault({ operation: 'core.regiondetail.get', kind: 'delay', ms: 2000 });
  await page.getByRole('link', { name: '王女士' }).click();
  await page.getByText('天目山路180号分店').click();
  await submit(page).click();
  await expect.poll(() => app.calls('order.trade.submits')).toHaveLength(1);
  const [{ fields }] = await app.calls('order.trade.submits');
  expect(fields.order).toContain('<AreaId>330106</AreaId>');
});

test('staff order for a store, with a discount of theirs', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('OrderConfirm', { productinfo: productinfo([10161, 1, 1, '袋']), worker: 1, user: { buyerId: 101 } });
  await page.getByRole('button', { name: '整单优惠' }).click();
  await page.getByText('整单打折').click();
  await submit(page).click();
  await expect(page.getByText('请输入正确的打折率')).toBeVisible();
  await page.getByPlaceholder('如八五折输入数字0.85').pressSequentially('0.95');
  // 29.925 of goods, 1.7955 of tax, 13 of freight: rounded one by one they would come to 44.73.
  await expect(due(page)).toContainText('¥44.72');
  await submit(page).click();
  await expect(page.getByText('订单已提交').or(page.getByText('订单提交成功!'))).toBeVisible();
  await page.getByRole('button', { name: '去收款' }).click();
  await expect(page.getByText('应付金额：').locator('..')).toContainText('¥44.72');
});

test('a discount rate above 1 is refused whole: 9.5 does not become the half behind it', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  const isRefusedBy = async (button: string) => {
    await page.getByText('整单打折').last().click();
    const rate = page.getByLabel('打折率');
    await rate.pressSequentially('9.5');
    await app.button(button).click();
    await expect(app.text('请输入正确的数据')).toBeVisible();
    await expect(rate).toHaveValue('');
  };
  await app.show('OrderConfirm', { productinfo: water, worker: 1, user: { buyerId: 101 } });
  await page.getByRole('button', { name: '整单优惠' }).click();
  await isRefusedBy('提交订单');
  await app.show('SupplierOrderModify', { oddNumber: `${before(2)}9059`, storeId: 101 });
  await isRefusedBy('确定修改');
});

test('whoever goes back for more goods is asked before his choices for the order are dropped', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  const open = () => app.show('OrderConfirm', { productinfo: water, worker: 1, user: { buyerId: 101 } });
  await open();
  await expect(submit(page)).toBeEnabled();
  await app.button('返回').click();
  await expect(submit(page)).toBeHidden();
  const choose = async (row: Locator, choice: string | RegExp) => {
    await row.click();
    await page.getByText(choice).click();
  };
  for (const change of [
    () => page.getByPlaceholder('选填：给商家留言（800字以内）').fill('请走后门'),
    () => choose(page.getByRole('link', { name: '王女士' }), '天目山路180号分店'),
    () => choose(page.getByRole('button', { name: '快递公司' }), '顺丰速运'),
    () => choose(page.getByRole('button', { name: '支付方式' }), '货到付款'),
    () => choose(page.getByRole('button', { name: '发票信息' }), '不需要'),
    async () => {
      await choose(page.getByRole('button', { name: '发票信息' }), /^普通发票$/);
      await page.getByLabel('抬头').fill('林溪二店');
      await app.button('开普通发票').click();
    },
    () => page.getByText('自提', { exact: true }).click(),
    () => page.getByLabel('采购单号').fill('A17'),
    async () => {
      await app.button(/^查看商品清单/).click();
      await page.getByPlaceholder('商品备注信息').first().fill('要新日期的');
      await app.button('返回').click();
    },
  ]) {
    await open();
    await change();
    await app.button('返回').click();
    await app.button('放弃').click();
    await expect(submit(page)).toBeHidden();
  }
  // He usually takes none, and has thought better of it.
  await app.show('OrderConfirm', { productinfo: water, worker: 1, user: { buyerId: 103 } });
  await choose(page.getByRole('button', { name: '发票信息' }), /^普通发票$/);
  await page.getByLabel('抬头').fill('老街坊超市');
  await app.button('开普通发票').click();
  await choose(page.getByRole('button', { name: '发票信息' }), '不需要');
  await app.button('返回').click();
  await expect(submit(page)).toBeHidden();
});

test('an address that was chosen where the usual one could not be read is not dropped unasked', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  await app.fault({ operation: 'store.address.getdefaultaddress', kind: 'refuse', times: 1 });
  await app.show('OrderConfirm', { productinfo: water });
  await page.getByRole('link', { name: '收货地址获取失败' }).click();
  await page.getByText('天目山路180号分店').click();
  await expect(submit(page)).toBeEnabled();
  await app.button('返回').click();
  await expect(app.button('放弃')).toBeVisible();
});

/** Goods of an activity as its page hands them over. */
const activity = (GroupId: number, GoodsId: number, Quantity: number) =>
  Buffer.from(
    `<root><GroupId>${GroupId}</GroupId><Goods><Good><GoodsId>${GoodsId}</GoodsId><Quantity>${Quantity}</Quantity></Good></Goods></root>`,
  ).toString('base64');

test('a group order that was accepted is paid later, never placed again', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('GroupOrderComfirm', { groupFlag: 1, productinfo: activity(101, 10151, 2) });
  // Rice at 50 with a deposit of 5 each; tax and freight come with the rest.
  const amounts = {
    货品总金额: '100.00',
    税费: '6.00',
    运费: '13.00',
    订单总金额: '119.00',
    定金: '10.00',
    尾款: '109.00',
  };
  for (const [name, text] of Object.entries(amounts)) await expect(amount(page, name)).toContainText(`¥${text}`);
  await expect(due(page)).toContainText('¥10.00');

  await app.fault({ operation: 'payment.cashier.passport', kind: 'refuse', times: 1 });
  const button = page.getByRole('button', { name: '提交拼团' });
  await button.click();
  await expect(page.getByText('发起支付请求失败！请稍后重试')).toBeVisible();
  await button.click();
  await expect.poll(app.visited).toBe('Cashier');
  expect(await app.calls('order.groupbuy.submits')).toHaveLength(1);

  // Nor does the way back from its payment lead to it.
  await app.button('立即支付').click();
  await page.getByPlaceholder('请输入支付密码').fill('888888');
  await app.button('确定').click();
  await app.button('我的拼团').click();
  await expect(page.getByRole('heading', { name: '我的拼团' })).toBeVisible();
  await app.button('返回').click();
  await expect(page.getByRole('tab', { name: '首页' })).toBeVisible();

  // One whose reply got lost is found, and said to be placed.
  await app.show('GroupOrderComfirm', { groupFlag: 1, productinfo: activity(101, 10151, 2) });
  await expect(due(page)).toContainText('¥10.00');
  await app.loseReply('order.groupbuy.submits');
  await button.click();
  await expect(app.text('订单提交成功！')).toBeVisible();
});

test('an order that costs only points has come through, also when nobody heard of it', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const order = async () => {
    await app.show('OrderConfirm', { productinfo: productinfo([10631, 1, 1, '把']) });
    await app.text('自提', true).click();
    await app.button(/^自提点/).click();
    await page.getByRole('radio').first().click();
    // Nobody knows where the buyer is, so nothing is said of how far it is.
    await expect(app.button(/^自提点/)).toContainText(/6号库$/);
    await expect(due(page)).toContainText('80积分');
    await submit(page).click();
  };
  await order();
  await expect(app.text('恭喜您，订单提交成功！')).toBeVisible();
  await expect(app.text(/失败/)).toBeHidden();
  await app.loseReply('order.trade.submits');
  await order();
  await expect(app.text('订单提交成功！')).toBeVisible();
  await expect(page.getByRole('heading', { name: '订单列表' })).toBeVisible();
  await expect(app.text(/失败/)).toBeHidden();
  expect(await app.calls('order.trade.submits')).toHaveLength(2);
});

test('an order whose payment cannot be opened is shown where it waits', async ({ app, page }) => {
  await app.open({ as: 'store' });
  // Who buys again comes from the finished ones.
  await app.show('OrderList', { orderStatus: 7 });
  await expect(page.getByRole('tab', { name: '已完成' })).toHaveAttribute('aria-selected', 'true');
  await app.show('OrderConfirm', { productinfo: productinfo([10011, 1, 15, '箱']) });
  await app.fault({ operation: 'payment.cashier.passport', kind: 'refuse', times: 1 });
  await submit(page).click();
  await expect(app.text('发起支付请求失败！请稍后重试')).toBeVisible();
  await expect(page.getByRole('tab', { name: '全部' })).toHaveAttribute('aria-selected', 'true');
  await app.button('立即付款').first().click();
  await expect.poll(app.visited).toBe('Cashier');
});

test('a coupon that was used on another device comes off the order, which can go then', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const goods = { productinfo: productinfo([10011, 14, 15, '箱']) };
  const coupon = app.button(/^优惠券/);
  await app.show('OrderConfirm', goods);
  await expect(coupon).toContainText('-¥30');
  await page.getByPlaceholder('选填：给商家留言（800字以内）').fill('请走后门');
  const other = await app.beside('store');
  await other.show('OrderConfirm', goods);
  await submit(other.page).click();
  await expect.poll(other.visited).toBe('Cashier');
  await submit(page).click();
  await expect(app.text('订单提交失败！优惠券不可用')).toBeVisible();
  await expect(coupon).not.toContainText('-¥30');
  await submit(page).click();
  await expect.poll(app.visited).toBe('Cashier');
  expect((await app.calls('order.trade.submits')).at(-1)?.fields.order).toContain('请走后门');
});

test('an order does not go without a gift that has run out since its page was opened', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderConfirm', { productinfo: productinfo([10361, 10, 12, '箱']) });
  await expect(app.text('种类:2')).toBeVisible();
  await page.route('**/*', async (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method') ?? '';
    if (!method.endsWith('order.trade.calc')) return route.fallback();
    const json = await (await route.fetch()).json();
    for (const product of json.Content.Suppliers[0].Products) product.ProGifts = [];
    return route.fulfill({ json });
  });
  await submit(page).click();
  await expect(app.text('赠品有变化，请核对后再提交')).toBeVisible();
  await expect(app.text('种类:1')).toBeVisible();
  expect(await app.calls('order.trade.submits')).toEqual([]);
  await submit(page).click();
  await expect.poll(app.visited).toBe('Cashier');
});
