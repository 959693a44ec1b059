import type { Page } from '@playwright/test';
import { expect, test } from './app';

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });
const text = (page: Page, value: string | RegExp) => page.getByText(value);
/** Opens the order whose number ends so from the list. */
const pick = (page: Page, id: number) => text(page, new RegExp(`^订单编号：\\d+${id}$`)).click();
const detail = 'order.trade.getorderinfo';

test('an order tells what was bought and sent, and leads to its parcel', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 6 });
  const other = (await text(page, /^订单编号：\d+9054$/).textContent())?.replace(/\D/g, '') ?? '';
  await app.fault({ operation: detail, kind: 'garble', times: 1 });
  await pick(page, 9055);
  await text(page, /点击重新加载/).click();
  await expect(text(page, '¥533.70')).toBeVisible();
  // A notice opens another order above this one.
  await app.show('OrderDetail', { oddNumber: other });
  await expect(text(page, other)).toBeVisible();
  await page.goBack();
  await expect(text(page, 'CG2026-0117')).toBeVisible();

  await app.fault({ operation: 'order.trade.invoiceinfo', kind: 'refuse', times: 1 });
  await button(page, '发票信息').click();
  await button(page, '获取失败，请点击重试').click();
  await expect(text(page, '杭州林溪便利店')).toBeVisible();

  await button(page, '发货信息').click();
  await expect(text(page, '商品名称：')).toHaveCount(3);
  await button(page, '查看第2张图片').first().click();
  await page.getByLabel('第2张图片', { exact: true }).click();
  await page.getByRole('link', { name: '物流跟踪' }).click();
  await expect(text(page, /揽收/).first()).toBeVisible();
  await page.goBack();
  for (const _ of [1, 2]) await button(page, '发货信息').click();
  expect(await app.calls('order.trade.dispatchinfo')).toHaveLength(1);
});

test('a saved order is submitted once, with what was changed in it', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: -5 });
  await pick(page, 9059);
  await button(page, '修改支付方式').click();
  await page.getByRole('radio', { name: '转账汇款' }).click();
  await button(page, '查看商品清单').click();
  await page.getByPlaceholder('商品备注信息（100字以内）').first().fill('要 <新> 的 & 整箱');
  await page.goBack();

  await app.fault({ operation: 'order.freight.get', kind: 'garble', times: 1 });
  await button(page, '编辑王女士的地址').click();
  await text(page, /天目山路180号分店/).click();
  await button(page, '获取失败，请点击重试').click();
  await expect(text(page, '获取失败，请点击重试')).toHaveCount(0);

  await app.fault({ operation: 'order.trade.submitorder', kind: 'refuse', message: '请稍后再试', times: 1 });
  await button(page, '提交订单').click();
  await button(page, '确定').click();
  await expect(text(page, '请稍后再试')).toBeVisible();
  await app.fault({ operation: 'order.trade.submitorder', kind: 'delay' });
  await button(page, '提交订单').click();
  await button(page, '确定').click();
  await expect(button(page, '提交订单')).toBeDisabled();
  await app.release();
  await expect(text(page, /^请在00天00:5\d:\d\d之内完成支付$/)).toBeVisible();
  await expect(text(page, /天目山路180号分店/)).toBeVisible();
  const sent = await app.calls('order.trade.submitorder');
  expect(sent).toHaveLength(2);
  expect(sent[1].fields).toMatchObject({ PayTypeId: '4', AddressId: '901' });
  expect(sent[1].fields.GoodsRemarks).toContain('<BuyRemark>要 &lt;新&gt; 的 &amp; 整箱</BuyRemark>');
  await page.goBack();
  await expect(text(page, /^订单编号：/)).toHaveCount(0);
});

test('an action shows the order as it is afterwards; a deleted one is left', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 6 });
  await pick(page, 9055);
  await button(page, '发货信息').click();
  await expect(text(page, '待收货')).toHaveCount(3);
  await app.fault({ operation: 'order.trade.chkreceivingnew', kind: 'delay', ms: 300, times: 1 });
  await button(page, '立即收货').click();
  await button(page, '确定').click();
  // The reload fails: what could be done with the order is not known until the next one.
  await app.fault({ operation: detail, kind: 'garble', times: 1 });
  await button(page, '加载失败，点击重新加载').click();
  await expect(text(page, '已完成')).toBeVisible();
  await button(page, '发货信息').click();
  await expect(text(page, '已收货')).toHaveCount(2);
  await page.goBack();

  await page.getByRole('tab', { name: '已作废' }).click();
  await pick(page, 9047);
  // The row has such a button too.
  await expect(text(page, '订单总金额')).toBeVisible();
  await button(page, '删除订单').click();
  await button(page, '确定').click();
  await expect(page.getByRole('tab', { name: '已作废' })).toBeVisible();
  await expect(text(page, /^订单编号：/)).toBeHidden();
});

test('the time to pay runs out where the amount then stands', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const left = [2500];
  await page.route('**/*', (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method');
    if (!method?.endsWith('getpayendtime')) return route.fallback();
    const moment = new Date(Date.now() + (left.pop() ?? -1000) + 8 * 3_600_000)
      .toISOString()
      .slice(0, 19)
      .replace('T', ' ');
    return route.fulfill({ json: { Success: true, Content: moment } });
  });
  await app.show('OrderList', { orderStatus: 1 });
  await pick(page, 9060);
  await expect(text(page, /^请在00天00:00:0\d之内完成支付$/)).toBeVisible();
  await expect(text(page, '还需要支付¥55.00')).toBeVisible();
});

test('chosen pictures stay until the order has them', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('OrderList', { orderStatus: 1 });
  await pick(page, 9053);
  const picture = { name: 'a.png', mimeType: 'image/png', buffer: await page.screenshot() };
  await app.fault({ operation: 'order.trade.savecred', kind: 'refuse', message: '凭证服务繁忙', times: 1 });
  const chooser = page.waitForEvent('filechooser');
  await button(page, '添加图片').last().click();
  await (await chooser).setFiles(picture);
  await expect(text(page, '凭证服务繁忙')).toBeVisible();
  await button(page, '重新上传').click();
  await expect(text(page, '上传凭证成功')).toBeVisible();
  await expect(button(page, '查看第1张图片')).toHaveCount(1);
  // Only the attachments take more.
  await expect(button(page, '添加图片')).toHaveCount(1);
});
