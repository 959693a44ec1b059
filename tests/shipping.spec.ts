import { expect, test } from './app';
import { before } from './visit';

test('staff lower an order and ship it from two depots, the last pieces too, and the store sees the same', {
  tag: '@dialect',
}, async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 5 });
  await app.text(/^订单编号：\d+9056$/).click();
  const poster = page.waitForEvent('download');
  await app.button('分享').click();
  await app.text('分享海报').click();
  await app.text('保存图片').click();
  expect((await poster).suggestedFilename()).toMatch(/\.jpg$/);
  await app.button('关闭').click();

  await app.button('更多').click();
  await app.text('修改订单').click();
  await expect(app.button('查看商品清单，种类:1，数量:5')).toBeVisible();
  // Another address would not have it delivered.
  await expect(app.text('良渚总仓自提点')).toBeVisible();
  await app.text('整单减价').click();
  await page.getByLabel('立减金额').fill('38.5');
  await app.button('确定修改').click();
  await app.button('确定').click();
  await expect(app.text('未付款金额')).toBeVisible();
  await expect(app.text('¥800.50').first()).toBeVisible();

  // Five boxes of 22 were ordered, and this depot has fewer than two.
  await app.button('确认发货').click();
  // Others have ordered the same.
  await expect(app.text(`${before(8)}9056`)).toBeVisible();
  await page.getByRole('radio', { name: '良品仓' }).click();
  await expect(page.getByRole('spinbutton')).toHaveValue('38');
  await app.loseReply('order.goods.send');
  await app.button('确认发货').click();
  await app.button('确定').click();
  await expect(app.text('发货成功')).toBeVisible();

  await page.getByRole('tab', { name: '全部' }).click();
  await page.getByPlaceholder('请输入订单号/客户/来源').fill('9056');
  await page.keyboard.press('Enter');
  await app.text(/^订单编号：\d+9056$/).click();
  await page.getByRole('tab', { name: '发货信息' }).click();
  await expect(app.text('110罐', true)).toBeVisible();
  await page.getByRole('link', { name: '确认发货' }).click();
  await app.text('发货仓库：').click();
  await page.getByRole('option', { name: '下沙分仓' }).click();
  await expect(page.getByRole('spinbutton')).toHaveValue('72');
  await page.getByLabel('快递单号：').fill('YS2612230088416');
  await app.button('确认发货').dblclick();
  await expect(app.text('发货成功')).toBeVisible();
  const sent = await app.calls('order.goods.send');
  expect(
    sent.map(({ fields }) => [...fields.Goods.matchAll(/<(?:Quantity|DepotId)>(\d+)</g)].map(([, of]) => of)),
  ).toEqual([
    ['38', '3'],
    ['72', '2'],
  ]);

  await app.show('Login');
  await app.login('store');
  await app.show('OrderList', { orderStatus: 6 });
  await app.text(/^订单编号：\d+9056$/).click();
  await expect(app.text('¥800.50').first()).toBeVisible();
  await app.text('发货信息').click();
  await expect(app.text('发货单号：')).toHaveCount(2);
  // Five boxes were ordered.
  await expect(app.text('38罐', true)).toBeVisible();
});

test('a discount that is taken back leaves an order the freight and the taxes that were agreed on', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await page.route(/route\.axd/i, async (route) => {
    if (!/getorderinfo/i.test(route.request().postData() ?? '')) return route.fallback();
    const response = await route.fetch();
    const body = (await response.text()).replace('"TaxRate":0', '"TaxRate":0.1');
    return route.fulfill({ response, body });
  });
  // Whoever is quicker than the first replies keeps it, too.
  await app.fault({ operation: 'store.shop.b2borderfreefreight', kind: 'delay' });
  const of = { oddNumber: `${before(8)}9056`, storeId: 101 };
  await app.show('SupplierOrderModify', of);
  const freight = page.getByLabel('运费：');
  await freight.fill('30');
  await app.text('整单减价').click();
  await page.getByLabel('立减金额').fill('5');
  await app.text('不优惠').click();
  await app.release();
  await app.text('整单减价').click();
  await expect(freight).toHaveValue('30');
  await page.getByLabel('立减金额').fill('5');
  await expect(freight).toHaveValue('0');
  await page.getByLabel('税费：').fill('80');
  // Nor does it matter that somebody has looked at the goods meanwhile.
  await app.button(/^查看商品清单/).click();
  await app.button('确定').click();
  await app.text('不优惠').click();
  await expect(freight).toHaveValue('30');
  await expect(app.text('¥869.00').last()).toBeVisible();

  // Nor that a colleague has changed the order.
  await app.text('整单减价').click();
  await page.getByLabel('立减金额').fill('5');
  await expect(freight).toHaveValue('0');
  const other = await app.beside('officeManager');
  await other.show('SupplierOrderModify', of);
  await other.page.getByLabel('订单备注').fill('请轻放');
  for (const one of [other, app]) {
    await one.button('确定修改').click();
    await one.button('确定').click();
    await expect(one.text(one === app ? /已有更新/ : '恭喜您，修改成功')).toBeVisible();
  }
  await expect(page.getByLabel('订单备注')).toHaveValue('请轻放');
  await app.text('不优惠').click();
  await expect(app.text('¥869.00').last()).toBeVisible();
});

test('a box less, and then not after all, leaves an order its freight, and the taxes that were typed', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await page.route(/route\.axd/i, (route) =>
    /freight\.reload/i.test(route.request().postData() ?? '')
      ? route.fulfill({ json: { Success: true, Content: 25 } })
      : route.fallback(),
  );
  await app.show('SupplierOrderModify', { oddNumber: `${before(8)}9056`, storeId: 101 });
  await page.getByLabel('税费：').fill('50');
  for (const [count, freight, due] of [
    ['4', '25', '¥746.20'],
    ['5', '0', '¥889.00'],
  ]) {
    await app.button(/^查看商品清单/).click();
    await page.getByRole('spinbutton').fill(count);
    await app.button('确定').click();
    await expect(page.getByLabel('运费：')).toHaveValue(freight);
    await expect(app.text(due).last()).toBeVisible();
  }
  // Lowered by a discount, too, an order may no longer be brought free of charge.
  await app.text('整单减价').click();
  await page.getByLabel('立减金额').fill('5');
  await expect(page.getByLabel('运费：')).toHaveValue('25');
  await app.text('不优惠').click();
  await expect(app.text('¥889.00').last()).toBeVisible();
  // For other goods it is another one: where nobody knows it, somebody has to look.
  await page.unrouteAll();
  await app.fault({ operation: 'order.freight.reload', kind: 'refuse', times: 1 });
  await app.button(/^查看商品清单/).click();
  await page.getByRole('spinbutton').fill('1');
  await app.button('确定').click();
  await app.button('确定修改').click();
  await expect(app.text('运费获取失败，请先核对运费')).toBeVisible();
});

test('an order costs the freight to where it goes, one that is paid what it has cost', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await page.route(/route\.axd/i, (route) =>
    /freight\.reload/i.test(route.request().postData() ?? '')
      ? route.fulfill({ json: { Success: true, Content: 25 } })
      : route.fallback(),
  );
  for (const [oddNumber, freight, discounts] of [
    [`${before(9)}9012`, 13, 0],
    [`${before(2)}9059`, 25, 1],
  ] as const) {
    await app.show('SupplierOrderModify', { oddNumber, storeId: 101 });
    await expect(page.getByLabel('订单备注')).toBeVisible();
    await expect(app.text('整单优惠')).toHaveCount(discounts);
    await app.button('编辑王女士的地址').click();
    await app.button(/^王小林/).click();
    await app.button('确定修改').click();
    await app.button('确定').click();
    await expect(app.text('恭喜您，修改成功')).toBeVisible();
    const sent = await app.calls('order.trade.adjustorder');
    expect(sent.at(-1)?.fields.AdjustOrder).toContain(`<Freight>${freight}</Freight>`);
  }
});

test('staff learn why a delivery cannot be short, and what it leaves unsent', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 5 });
  const oddNumber = (await app.text(/^订单编号：\d+9056$/).textContent())?.slice(5) ?? '';
  // Where the order itself never gets a reply, its goods leave all the same.
  await app.fault({ operation: 'order.trade.getorderinfo', kind: 'garble', times: 2 });
  await app.show('SupplierOrderSendGoods', { oddNumber });
  await expect(app.text('x5箱 (110罐)')).toBeVisible();
  await page.getByRole('spinbutton').fill('22');
  // Another depot has more, but no more was counted.
  await page.getByRole('radio', { name: '下沙分仓' }).click();
  await app.button('确认发货').click();
  await app.button('确定').click();
  await expect(app.text('发货成功')).toBeVisible();

  await app.show('SupplierSendSure', { oddNumber, storeId: 104, dispatchId: 90561 });
  // The same press neither saves what has been put right nor opens a question over the reason.
  for (const button of ['确认送货数量', '确认收货并收款']) {
    await page.getByRole('spinbutton').fill('5');
    await app.button(button).click();
    await expect(app.text(/不允许少送！/)).toBeVisible();
    await expect(page.getByRole('spinbutton')).toHaveValue('22');
  }
  await app.button('确认收货并收款').click();
  await expect(app.text(/不再发货：\s*原切薯片 104g×22罐 88罐/)).toBeVisible();
  expect(await app.calls('order.adjust.save')).toEqual([]);
});

test('who ships what has left the depot meanwhile reads of which goods less will go', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderSendGoods', { oddNumber: `${before(8)}9056` });
  await expect(page.getByRole('spinbutton')).toHaveValue('110');
  await page.route(/route\.axd/i, async (route) => {
    if (!/order\.sendgoods\.get/i.test(route.request().postData() ?? '')) return route.fallback();
    const response = await route.fetch();
    return route.fulfill({ response, body: (await response.text()).replace(/"Stock":\d+/, '"Stock":30') });
  });
  await app.fault({ operation: 'order.goods.send', kind: 'refuse', message: '库存不足', times: 1 });
  await app.button('确认发货').click();
  await expect(app.text('原切薯片 104g×22罐 原味库存不足，发货数量已按库存减少')).toBeVisible();
  await expect(page.getByRole('spinbutton')).toHaveValue('30');
});

test('who ships an order reads on which day and how its customer wants it', async ({ app, page }) => {
  const place = 'https://a.cn/marker?name=%E5%90%8E%E9%97%A8%E5%8D%B8%E8%B4%A7%E5%8C%BA%E5%90%8E%E9%97%A8';
  const wanted = { DeliveryTime: '2027-01-05', BuyRemark: `送到后门 ${place}` };
  await app.open({ as: 'manager' });
  await page.route(/route\.axd/i, async (route) => {
    if (!/order\.trade\.getorderinfo/i.test(route.request().postData() ?? '')) return route.fallback();
    const json = await (await route.fetch()).json();
    Object.assign(json.Content[0], wanted);
    json.Content[0].Children[0].BuyRemark = '要十二月生产的';
    return route.fulfill({ json });
  });
  await app.show('SupplierOrderSendGoods', { oddNumber: `${before(8)}9056` });
  for (const wish of ['林溪便利店', '良渚总仓自提点', '2027-01-05', '送到后门', '备注：要十二月生产的'])
    await expect(app.text(wish)).toBeVisible();
  await expect(app.text('送到后门')).toBeInViewport({ ratio: 1 });
  await app.sleep(async () => void Object.assign(wanted, { PointId: 0, BuyRemark: '今天就送' }));
  await expect(app.text('送货要求或备注已更新，请核对')).toBeVisible();
  await expect(app.text('今天就送')).toBeVisible();
  await expect(app.text('良渚总仓自提点')).toBeHidden();
  // The phone need not have slept.
  for (const [field, value, wish = value] of [
    ['BuyRemark', '周五再送'],
    ['MoveMode', 'ZT', '自提'],
    ['Address', '天目山路180号分店'],
  ]) {
    Object.assign(wanted, { [field]: value });
    await app.button('确认发货').click();
    await expect(app.text(wish)).toBeVisible();
    expect(await app.calls('order.goods.send')).toEqual([]);
  }
  // The same place, written in another way.
  Object.assign(wanted, { Area: '', Address: '余杭区天目山路180号分店' });
  await app.button('确认发货').click();
  await expect.poll(() => app.calls('order.goods.send')).toHaveLength(1);
});

test('who ships goods by their batches reads how many of them go', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await page.route(/route\.axd/i, async (route) => {
    if (!/order\.sendgoods\.get/i.test(route.request().postData() ?? '')) return route.fallback();
    const response = await route.fetch();
    const body = (await response.text()).replace('"IsOpenBatchNumber":0', '"IsOpenBatchNumber":1');
    return route.fulfill({ response, body });
  });
  await app.show('SupplierOrderSendGoods', { oddNumber: `${before(8)}9056` });
  await expect(app.text('110罐', true)).toBeVisible();
  // This depot has fewer than were ordered.
  await page.getByRole('radio', { name: '良品仓' }).click();
  await expect(app.text('38罐', true)).toBeVisible();
});

test('a last delivery ends its order with all lines, also those that never left', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderList', { orderStatus: 5 });
  await page.getByPlaceholder('请输入订单号/客户/来源').fill('9009');
  await page.keyboard.press('Enter');
  await app.button('送货').click();
  await app.button('确认收货并收款').click();
  // However long the list of what is left unsent, it can be answered.
  await page.setViewportSize({ width: 390, height: 200 });
  await expect(app.button('确定')).toBeInViewport({ ratio: 1 });
  await app.button('确定').click();
  const ended = () => app.calls('order.adjust.confirm');
  await expect.poll(ended).toHaveLength(1);
  const { OrderItems } = (await ended())[0].fields;
  expect([...OrderItems.matchAll(/<Quantity>(\d+)</g)].map(([, sent]) => sent)).toEqual(['24', '0', '0', '0']);
});

test('the next parcel of an order is the one that its customer has not received yet', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierSendList', { storeId: 101 });
  // Nobody asks for the money again.
  await expect(app.text('在线支付 已付款')).toBeVisible();
  const deliver = async () => {
    await page.getByRole('checkbox', { name: /9055$/ }).click();
    await app.button('确认送货').click();
  };
  await app.fault({ operation: 'order.trade.dispatchinfo', kind: 'delay', times: 1 });
  await deliver();
  await app
    .text(/^发货时间/)
    .first()
    .click();
  await expect(app.text(/^冰川纯生啤酒/)).toBeVisible();
  await app.button('确认收货并收款').click();
  await expect(app.text(/无需再收款/)).toBeVisible();
  await app.button('确定').click();
  await expect(app.text('确认收货成功')).toBeVisible();
  await deliver();
  await expect(app.text(/^去屑洗发露/)).toBeVisible();
  await page.goBack();
  // One that the order does not name among its parcels is offered all the same.
  await page.route('**/*', (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method');
    if (!method?.endsWith('dispatchinfo')) return route.fallback();
    return route.fulfill({ json: { Success: true, Content: [{ Id: 90551, Status: 1 }] } });
  });
  await app.button('确认送货').click();
  await expect(app.text(/^去屑洗发露/)).toBeVisible();
  // Paid goods of the same name may stand beside it.
  await page.getByLabel('减少数量').last().click();
  await app.button('确认收货并收款').click();
  await expect(app.text('[赠品]鲜橙汁 1L×12盒 应送12盒，实送11盒')).toBeVisible();
});

test('who delivers, and who collects, reads to whom, where and when each order goes, and which are fetched', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await page.route(/route\.axd/i, async (route) => {
    if (!/order\.order\.listbybuyers/i.test(route.request().postData() ?? '')) return route.fallback();
    const json = await (await route.fetch()).json();
    const place = { RealName: '三厨房', Area: '西湖区', Address: '天目山路180号分店' };
    Object.assign(json.Content.data[0], { ...place, DeliveryTime: '2027-01-05' });
    Object.assign(json.Content.data[1], { PointId: 1, PointName: '下沙自提点' });
    Object.assign(json.Content.data[2], { PointId: 0, MoveMode: 'ZT' });
    return route.fulfill({ json });
  });
  for (const [list, day] of [
    ['SupplierSendList', '送货时间：2027-01-05 '],
    ['SupplierReceivableList', ''],
  ]) {
    await app.show(list, { storeId: 101 });
    for (const place of [`${day}三厨房 浙江省杭州市西湖区天目山路180号分店`, '自提点：下沙自提点', '自提 王女士'])
      await expect(app.text(place)).toBeVisible();
  }
});

test('what a customer did not take stays at none for the colleague who goes on', async ({ app, page }) => {
  const delivery = { oddNumber: `${before(10)}9055`, storeId: 101, dispatchId: 90551 };
  await app.open({ as: 'manager' });
  await app.show('SupplierSendSure', delivery);
  await page.getByRole('spinbutton').fill('0');
  await app.button('确认送货数量').click();
  await expect(app.text('数量调整保存成功')).toBeVisible();
  const colleague = await app.beside('officeManager');
  await colleague.show('SupplierSendSure', delivery);
  await expect(colleague.page.getByRole('spinbutton')).toHaveValue('0');
  // The order's own button receives all that was shipped.
  await app.show('SupplierOrderDetail', delivery);
  await app.button('确认收货').click();
  await expect(app.text(/按发货数量.*“送货”/)).toBeVisible();
});

test('who may not read what was noted of a delivery hands over what he has counted', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.fault({ operation: 'order.adjust.get', kind: 'refuse' });
  await app.show('SupplierSendSure', { oddNumber: `${before(10)}9055`, storeId: 101, dispatchId: 90551 });
  await app.button('减少数量').click();
  await app.button('确认送货数量').click();
  await expect(app.text('数量调整保存成功')).toBeVisible();
  await expect(page.getByRole('spinbutton')).toHaveValue('71');
  await app.button('确认收货并收款').click();
  await app.button('确定').click();
  await expect.poll(() => app.calls('order.adjust.confirm')).toHaveLength(1);
  const [{ fields }] = await app.calls('order.adjust.confirm');
  expect(fields.OrderItems).toContain('<Quantity>71</Quantity>');
});

test('what was not delivered by the box is counted in pieces, and its price says that it is for a box', async ({
  app,
  page,
}) => {
  const order = { oddNumber: `${before(20)}9050`, storeId: 101 };
  await app.open({ as: 'manager' });
  await app.show('SupplierSendSure', { ...order, dispatchId: 90501 });
  await page.getByRole('spinbutton').first().fill('83');
  await app.button('确认收货并收款').click();
  await expect(app.text('应送165瓶，实送83瓶')).toBeVisible();
  await app.button('确定').click();
  await expect(app.text('收银台', true)).toBeVisible();
  await app.show('SupplierOrderDetail', order);
  await app.button(/^查看商品清单/).click();
  await expect(app.text('x83瓶')).toBeVisible();
  await expect(app.text('/箱')).toBeVisible();
  // Who earns on the order is told only of boxes.
  await app.show('DistributionOrderDetail', { orderId: 9050 });
  await expect(app.text('x5.53', true)).toBeVisible();
});
