import { type App, expect, test } from './app';

async function pay(app: App) {
  await app.button('立即支付').click();
  await app.page.getByPlaceholder('请输入支付密码').fill('888888');
  await app.button('确定').click();
  await expect(app.page.getByText('支付成功', { exact: true })).toBeVisible();
}

test('a store joins a group buy with its deposit and pays the rest later', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('Group');
  await app.button('拼团活动').click();
  // So little only once 150 bags have been joined.
  await expect(page.getByText('¥47.00').locator('..')).toContainText('起');
  const join = async () => {
    await page.getByRole('button', { name: '去拼团' }).last().click();
    await app.button('增加数量').click();
    await app.button('一键拼团').click();
  };
  // Who leaves before the answer comes stays where he is by then.
  await app.fault({ operation: 'market.groupbuy.canbuy', kind: 'delay' });
  await join();
  await expect.poll(() => app.calls('market.groupbuy.canbuy')).toHaveLength(1);
  await app.button('返回').click();
  await app.release();
  await join();
  await app.button('提交拼团').click();
  await pay(app);

  await app.show('Group');
  const newest = page.getByRole('link', { name: '拼团成功' });
  await newest.click();
  await expect(page.getByText('待付尾款')).toBeVisible();
  await expect(page.getByRole('timer')).toBeHidden();
  await app.button('支付尾款').click();
  await pay(app);
  await app.show('Group');
  await newest.click();
  await expect(page.getByText('拼团订单')).toBeVisible();
  await expect(page.getByRole('button', { name: '支付尾款' })).toHaveCount(0);
  await expect(page.getByText('¥0.00').last()).toBeVisible();

  // A look at its order is no news of the place, whose status is another one.
  await app.button('返回').click();
  await app.button('查看订单').click();
  await expect(page.getByText('订单详情')).toBeVisible();
  await app.button('返回').click();
  await expect(newest).toBeVisible();
  const asked = (await app.calls()).map(({ operation }) => operation.toLowerCase());
  expect(asked.slice(asked.lastIndexOf('order.trade.getorderinfo'))).not.toContain('order.groupbuy.list');
});

test('a cancelled place in a presale is void, also when the reply gets lost', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.show('Presale');
  await app.button('取消预售').click();
  await app.loseReply('order.groupbuy.cancel');
  await app.button('确认取消').click();
  await expect(page.getByText('已作废', { exact: true })).toHaveCount(3);
  await expect(page.getByRole('button', { name: '取消预售' })).toHaveCount(0);

  // A page that stands open shows the order that it is brought back for.
  await app.show('MOrderDetail', { orderId: 700, flag: 1 });
  await expect(page.getByText('拼团订单')).toBeVisible();
  await app.show('MOrderDetail', { orderId: 697, flag: 2 });
  await expect(page.getByText('预售订单')).toBeVisible();
  await expect(page.getByText('¥88.00')).toBeVisible();
});

test('two pages that lead to each other do not pile up', async ({ app, page }) => {
  const home = page.getByRole('tab', { name: '首页' });
  await app.open({ as: 'store' });
  await app.show('MarketList', { groupType: 1, fkWay: 2 });
  await page.getByRole('button', { name: '去拼团' }).last().click();
  await app.button('更多拼团').click();
  await expect(app.button('更多拼团')).toBeHidden();
  await app.button('返回').click();
  await expect(home).toBeVisible();

  await app.show('Coupon');
  for (const name of ['去领券中心', '我的优惠券', '去领券中心', '我的优惠券']) await app.button(name).click();
  await expect(app.button('去领券中心')).toBeVisible();
  await app.button('返回').click();
  await expect(home).toBeVisible();
});
