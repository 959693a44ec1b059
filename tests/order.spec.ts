import { type App, expect, test } from './app';
import { before } from './visit';

/** Opens the order whose number ends so from the list. */
const pick = (app: App, id: number) => app.text(new RegExp(`^订单编号：\\d+${id}$`)).click();
const detail = 'order.trade.getorderinfo';

test('an order tells what was bought and sent, and leads to its parcel', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 6 });
  const other = (await app.text(/^订单编号：\d+9054$/).textContent())?.replace(/\D/g, '') ?? '';
  await app.fault({ operation: detail, kind: 'garble', times: 1 });
  await pick(app, 9055);
  await app.text(/点击重新加载/).click();
  await expect(app.text('¥533.70')).toBeVisible();
  // A notice opens another order above this one.
  await app.show('OrderDetail', { oddNumber: other });
  await expect(app.text(other)).toBeVisible();
  await page.goBack();
  await expect(app.text('CG2026-0117')).toBeVisible();

  await app.fault({ operation: 'order.trade.invoiceinfo', kind: 'refuse', times: 1 });
  await app.button(/^发票信息/).click();
  await app.button('获取失败，请点击重试').click();
  await expect(app.text('杭州林溪便利店')).toBeVisible();

  await app.button(/^发货信息/).click();
  await expect(app.text('商品名称：')).toHaveCount(3);
  for (const _ of [1, 2]) await app.button(/^发货信息/).click();
  expect(await app.calls('order.trade.dispatchinfo')).toHaveLength(1);
  await app.button('查看第2张图片').first().click();
  await page.getByLabel('第2张图片', { exact: true }).click();
  await page.getByRole('link', { name: '物流跟踪' }).click();
  await expect(app.text(/揽收/).first()).toBeVisible();
  await app.fault({ operation: 'order.trade.dispatchinfo', kind: 'garble', times: 1 });
  await page.goBack();
  await expect(app.text(/未能更新/)).toBeVisible();
  await expect(page.getByRole('link', { name: '物流跟踪' })).toBeVisible();
});

test('a saved order is submitted once, with what was changed in it', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: -5 });
  await pick(app, 9059);
  await app.button(/^修改支付方式/).click();
  await page.getByRole('radio', { name: '转账汇款' }).click();
  await app.button(/^查看商品清单/).click();
  await page.getByPlaceholder('商品备注信息（100字以内）').first().fill('要 <新> 的 & 整箱');
  await page.goBack();

  // Whoever only looks at the addresses sends it nowhere else.
  await app.button('编辑王女士的地址').click();
  await expect(app.text(/天目山路180号分店/)).toBeVisible();
  await app.button('返回').click();
  // Whoever puts right the address to which it goes means this order, too.
  await app.button('编辑王女士的地址').click();
  await expect(app.text(/天目山路180号分店/)).toBeVisible();
  await app.button('编辑王女士的地址').click();
  await page.getByLabel('电话').fill('13911112222');
  await app.button('保存').click();
  await expect(page.getByLabel('电话')).toHaveCount(0);
  await app.button('返回').click();
  await expect(app.text('13911112222')).toBeVisible();
  await app.fault({ operation: 'order.freight.get', kind: 'garble', times: 1 });
  await app.button('编辑王女士的地址').click();
  await app.text(/天目山路180号分店/).click();
  await app.button('获取失败，请点击重试').click();
  await expect(app.text('获取失败，请点击重试')).toHaveCount(0);
  expect(await app.calls('order.freight.get')).toHaveLength(2);

  // Staff lower it meanwhile: what was chosen stays.
  const staff = await app.beside('manager');
  await staff.show('SupplierOrderModify', { oddNumber: `${before(2)}9059`, storeId: 101 });
  await staff.text('整单减价').click();
  await staff.page.getByLabel('立减金额').fill('8');
  await staff.button('确定修改').click();
  await staff.button('确定').click();
  await expect(staff.text('恭喜您，修改成功')).toBeVisible();
  await app.button('提交订单').click();
  await app.button('确定').click();
  await expect(app.text(/已有更新/)).toBeVisible();
  await expect(app.text('¥830.20')).toBeVisible();

  await app.fault({ operation: 'order.trade.submitorder', kind: 'refuse', message: '请稍后再试', times: 1 });
  await app.button('提交订单').click();
  await app.button('确定').click();
  await expect(app.text('请稍后再试')).toBeVisible();
  await app.fault({ operation: 'order.trade.submitorder', kind: 'delay' });
  await app.button('提交订单').click();
  await app.button('确定').click();
  await expect(app.button('提交订单')).toBeDisabled();
  await app.release();
  await expect(app.text(/^请在00天00:5\d:\d\d之内完成支付$/)).toBeVisible();
  await expect(app.text(/天目山路180号分店/)).toBeVisible();
  const sent = await app.calls('order.trade.submitorder');
  expect(sent).toHaveLength(2);
  expect(sent[1].fields).toMatchObject({ PayTypeId: '4', AddressId: '901' });
  expect(sent[1].fields.GoodsRemarks).toContain('<BuyRemark>要 &lt;新&gt; 的 &amp; 整箱</BuyRemark>');
  await page.goBack();
  await expect(app.text(/^订单编号：/)).toHaveCount(0);
});

test('an action shows the order as it is afterwards; a deleted one is left', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 6 });
  await pick(app, 9055);
  await app.button(/^发货信息/).click();
  await expect(app.text('待收货')).toHaveCount(3);
  await app.fault({ operation: 'order.trade.chkreceivingnew', kind: 'delay' });
  await app.button('立即收货').click();
  await app.button('确定').click();
  await expect.poll(() => app.calls('order.trade.chkreceivingnew')).toHaveLength(1);
  // The reload fails: what could be done with the order is not known until the next one.
  await app.fault({ operation: detail, kind: 'garble', times: 1 });
  await app.release();
  await app.button('加载失败，点击重新加载').click();
  await expect(app.text('已完成')).toBeVisible();
  await expect(app.text('已收货')).toHaveCount(2);
  await page.goBack();

  await page.getByRole('tab', { name: '已作废' }).click();
  await pick(app, 9047);
  // The row has such a button too.
  await expect(app.text('订单总金额')).toBeVisible();
  await app.button('删除订单').click();
  await app.button('确定').click();
  await expect(page.getByRole('tab', { name: '已作废' })).toBeVisible();
  await expect(app.text(/^订单编号：/)).toBeHidden();
});

test('the time to pay runs out where the amount then stands', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const left = [9500];
  await page.route('**/*', (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method');
    if (!method?.endsWith('getpayendtime')) return route.fallback();
    const moment = new Date(Date.now() + (left.pop() ?? -1000)).toLocaleString('sv');
    return route.fulfill({ json: { Success: true, Content: moment } });
  });
  await app.show('OrderList', { orderStatus: 1 });
  await pick(app, 9060);
  await expect(app.text(/^请在00天00:00:0\d之内完成支付$/)).toBeVisible();
  await expect(app.text('还需要支付¥55.00')).toBeVisible();
});

async function add(by: App) {
  const picture = { name: 'a.png', mimeType: 'image/png', buffer: await by.page.screenshot() };
  const chooser = by.page.waitForEvent('filechooser');
  await by.button('添加图片').last().click();
  await (await chooser).setFiles(picture);
}

test('chosen pictures stay until the order has them, and take the place of none unseen', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const staff = await app.beside('manager');
  await staff.show('SupplierOrderDetail', { oddNumber: `${before(14)}9053` });
  await app.show('OrderList', { orderStatus: 1 });
  await pick(app, 9053);
  await app.fault({ operation: 'order.trade.savecred', kind: 'refuse', message: '凭证服务繁忙', times: 1 });
  await add(app);
  await expect(app.text('凭证服务繁忙')).toBeVisible();
  await page.goBack();
  await app.button('重新上传').click();
  await expect(app.text('上传凭证成功')).toBeVisible();
  await pick(app, 9053);
  await expect(app.button('查看第1张图片')).toHaveCount(1);
  // Only the attachments take more.
  await expect(app.button('添加图片')).toHaveCount(1);

  await add(staff);
  await expect(staff.text(/已有更新/)).toBeVisible();
  await expect(staff.button('查看第1张图片')).toHaveCount(1);
  await staff.button('重新上传').click();
  await expect(staff.text('上传凭证成功')).toBeVisible();

  await app.loseReply('order.attachment.save');
  await add(app);
  await expect(app.button('查看第1张图片')).toHaveCount(2);
  await expect(app.button('重新上传')).toHaveCount(0);
});

test('a signed slip that could not be sent is not lost on the way over the cashier', async ({ app, page }) => {
  await app.open({ as: 'clerk' });
  await app.show('SupplierOrderDetail', { oddNumber: `${before(20)}9050` });
  await app.fault({ operation: 'order.sign.picture', kind: 'refuse', times: 2 });
  await add(app);
  await expect(app.button('重新上传')).toBeVisible();
  await app.button('更多').click();
  await app.button('确认收款').click();
  await app.button('立即收款').click();
  await page.getByPlaceholder('请输入现金金额').fill('700');
  await app.button('确定').click();
  await app.button('管理中心').click();
  // The second time it fails with its page gone.
  for (const sent of [2, 3]) {
    await app.button('重新上传').click();
    await expect.poll(() => app.calls('order.sign.picture')).toHaveLength(sent);
  }
  await expect(app.text('上传凭证成功')).toBeVisible();
});

test('the slip of a second parcel does not take the place of the first one unasked', async ({ app }) => {
  await app.open({ as: 'clerk' });
  await app.show('SupplierOrderDetail', { oddNumber: `${before(20)}9050` });
  const slips = () => app.calls('order.sign.picture');
  await add(app);
  await expect(app.text('上传凭证成功')).toBeVisible();
  await add(app);
  await app.button('取消').click();
  await expect(app.button('重新上传')).toHaveCount(0);
  expect(await slips()).toHaveLength(1);
  await add(app);
  await app.button('取代').click();
  await expect.poll(slips).toHaveLength(2);
});

test('a voucher that came through unheard is not asked about once the order shows it', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderDetail', { oddNumber: `${before(14)}9053` });
  await app.loseReply('order.trade.savecred', { meanwhile: () => page.context().setOffline(true) });
  await add(app);
  await expect(app.button('重新上传')).toBeVisible();
  await page.context().setOffline(false);
  await app.text(/点击重新加载/).click();
  await expect(app.button('查看第1张图片')).toBeVisible();
  await expect(app.button('重新上传')).toHaveCount(0);
});

test('staff sell a line by the bottle in place of the box', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await app.show('SupplierOrderModify', { oddNumber: `${before(2)}9059`, storeId: 101 });
  await app.button(/^查看商品清单/).click();
  await app.button('单位：箱').first().click();
  await page.getByRole('radio', { name: /^瓶/ }).click();
  await expect(app.text('单位发生变化，请注意价格')).toBeVisible();
  await app.button('确定').click();
  await app.button('确定修改').click();
  await app.button('确定').click();
  await expect(app.text('恭喜您，修改成功')).toBeVisible();
  const [{ fields }] = await app.calls('order.trade.adjustorder');
  const units = /<Quantity>(\d+)<.*?<AuxUnit>(.)<.*?<AuxRate>(\d+)/g;
  const sent = [...fields.AdjustOrder.matchAll(units)].map(([, ...line]) => line.join(' '));
  expect(sent).toEqual(['2 瓶 1', '5 箱 6']);
});

test('what is changed in a saved order is not left unasked, nor by who may not submit it', async ({ app }) => {
  await app.open({ as: 'store' });
  const kitchen = await app.beside('subAccount');
  for (const one of [app, kitchen]) {
    await one.show('OrderList', { orderStatus: -5 });
    await pick(one, 9059);
    await expect(one.text('订单总金额')).toBeVisible();
  }
  await expect(kitchen.button('编辑王女士的地址')).toHaveCount(0);
  await app.button('编辑王女士的地址').click();
  await app.text(/天目山路180号分店/).click();
  await app.button('返回').click();
  await app.button('继续填写').click();
  await expect(app.text(/天目山路180号分店/)).toBeVisible();
  await app.button('提交订单').click();
  await app.button('确定').click();
  await expect(app.text('待支付')).toBeVisible();
  await app.button('返回').click();
  await expect(app.text('订单列表')).toBeVisible();
});

test('nobody agrees to an order that the wholesaler has changed since it was read', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: -5 });
  const number = (await app.text(/^订单编号：\d+9059$/).textContent())?.slice(5);
  await pick(app, 9059);
  await expect(app.text('¥838.20').first()).toBeVisible();
  const staff = await app.beside('manager');
  await staff.show('SupplierOrderModify', { oddNumber: number, storeId: 101 });
  // The store may have several.
  await expect(staff.text(`订单编号：${number}`)).toBeVisible();
  await staff.text('整单减价').click();
  await staff.page.getByLabel('立减金额').fill('5');
  await staff.button('确定修改').click();
  await staff.button('确定').click();
  await expect(staff.text('恭喜您，修改成功')).toBeVisible();
  await app.button('提交订单').click();
  await app.button('确定').click();
  await expect(app.text(/^内容已有更新/)).toBeVisible();
  await expect(page.getByText('¥833.20').first()).toBeVisible();
  expect(await app.calls('order.trade.submitorder')).toHaveLength(0);
});

test('a store submits its order as staff have left it: how it is paid, and what they have noted of its goods', async ({
  app,
}) => {
  const of = { oddNumber: `${before(2)}9059`, storeId: 101 };
  await app.open({ as: 'store' });
  await app.show('OrderDetail', of);
  await expect(app.text('在线支付')).toBeVisible();
  const staff = await app.beside('manager');
  const change = async (step: () => Promise<void>) => {
    await staff.show('SupplierOrderModify', of);
    await step();
    await staff.button('确定修改').click();
    await staff.button('确定').click();
    // The page closes a second after it has said so.
    await expect(staff.text('恭喜您，修改成功')).toBeVisible();
    await expect(staff.text('修改订单')).toBeHidden();
  };
  const submit = async () => {
    await app.button('提交订单').click();
    await app.button('确定').click();
  };
  await change(async () => {
    await staff.button(/^支付方式/).click();
    await staff.text('货到付款').click();
  });
  await submit();
  await expect(app.text(/^内容已有更新/)).toBeVisible();
  await expect(app.text('货到付款')).toBeVisible();

  await change(async () => {
    await staff.text(/^数量:/).click();
    await staff.page
      .getByPlaceholder(/^商品备注/)
      .first()
      .fill('要新日期');
    await staff.button('确定').click();
  });
  await submit();
  await expect(app.text('待发货')).toBeVisible();
  await app.text(/^数量:/).click();
  await expect(app.text('要新日期')).toBeVisible();
});
