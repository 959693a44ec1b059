import type { Page } from '@playwright/test';
import { type App, expect, test } from './app';

const heading = (page: Page, name: string) => page.getByRole('heading', { name, exact: true });

/** Opens an entry of the store's own tab. */
async function open(app: App, page: Page, entry: string, scenario?: string) {
  await app.open({ as: 'store', scenario });
  await page.getByRole('tab', { name: '我的' }).click();
  await page.getByText(entry, { exact: true }).click();
}

/** Pays at the cashier from the prepaid balance, and goes back to the store's own tab. */
async function pay(app: App, amount: string) {
  await expect(app.page.getByText(`应付金额：¥${amount}`)).toBeVisible();
  await app.button('立即支付').click();
  await app.page.getByPlaceholder('请输入支付密码').fill('888888');
  await app.button('确定').click();
  await expect(app.page.getByText('支付成功', { exact: true })).toBeVisible();
  await app.button('客户中心').click();
  await expect(app.page.getByRole('tab', { name: '我的', selected: true })).toBeVisible();
}

test('a top-up brings its reward, though the rules came after the press', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.fault({ operation: 'finance.recharge.reward', kind: 'delay' });
  await page.getByRole('tab', { name: '我的' }).click();
  await page.getByText('我的预存款', { exact: true }).click();
  await page.getByLabel('充值金额', { exact: true }).fill('2000');
  await app.button('去充值').click();
  await app.release();
  await page.getByRole('radio', { name: '微信支付' }).click();
  await app.button('立即支付').click();
  await page.getByRole('dialog', { name: '微信支付' }).getByText('立即支付').click();
  await app.button('查看预存款').click();
  // 1725 before.
  await expect(page.getByText('3785.00').first()).toBeVisible();
  await app.button('明细').click();
  await expect(page.getByText('在线充值，奖励60元').first()).toBeVisible();
  await expect(page.getByText('¥2060.00')).toBeVisible();
});

test('a bill is repaid in two parts; a repayment that was left is found again', async ({ app, page }) => {
  await open(app, page, '我的授信');
  await page.getByRole('link', { name: '未还清' }).click();
  await expect(page.getByText('11266.6元')).toBeVisible();

  const repay = async (amount: string) => {
    await app.button('按账单还款').click();
    await page.getByLabel('还款金额（元）：').fill(amount);
    await app.button('确定').click();
  };
  await repay('11266.61');
  await expect(page.getByText('还款金额不能超过实际应还金额')).toBeVisible();
  await page.getByLabel('还款金额（元）：').fill('266.6');
  await app.button('确定').click();
  await app.button('立即还款').click();
  await pay(app, '266.60');

  await page.getByText('我的授信', { exact: true }).click();
  await page.getByRole('link', { name: '部分还清' }).first().click();
  await expect(page.getByText('11000元')).toBeVisible();
  await app.button('按订单还款').click();
  await page.getByRole('checkbox', { name: '全选' }).click();
  await expect(app.text('选中金额：11000元')).toBeVisible();
  // What a refused sheet says may be over, as when another device has repaid some of it.
  await app.fault({ operation: 'credit.repay.prepay', kind: 'refuse', message: '还款金额与所选订单不符', times: 1 });
  await app.button('确定').click();
  await expect(app.text('还款金额与所选订单不符')).toBeVisible();
  await expect(app.text('选中金额：')).toHaveCount(0);
  // The reply gets lost: the bill knows of the repayment.
  await app.loseReply('credit.repay.prepay');
  await repay('500');
  await app.button('立即支付').click();
  await expect(heading(page, '授信还款')).toBeVisible();
  await app.button('返回').last().click();
  await app.button('立即支付').click();
  await expect(app.button('立即还款')).toBeVisible();
  // Its time is over, as far as the page hears.
  await app.fault({ operation: 'payment.cashier.passport', kind: 'refuse', times: 1 });
  await app.fault({ operation: 'credit.repay.pay', kind: 'refuse', message: '还款单已失效', times: 1 });
  await app.button('立即还款').click();
  await expect(page.getByText('还款单已失效')).toBeVisible();
  await page.getByText('点击重新加载').click();
  await app.button('立即还款').click();
  await pay(app, '500.00');
  expect(await app.calls('credit.repay.prepay')).toHaveLength(3);

  await page.getByText('我的授信', { exact: true }).click();
  await page.getByRole('link', { name: '部分还清' }).first().click();
  await expect(page.getByText('10500元')).toBeVisible();
  await repay('10500');
  await app.loseReply('credit.repay.canel');
  await app.button('取消还款').click();
  // It may have been paid on another device.
  await expect(page.getByText('还款单已失效，请核对账单')).toBeVisible();
});

test('orders on account are settled together, also those that a search hides', async ({ app, page }) => {
  await open(app, page, '欠款订单', 'arrears');
  const choose = (number: string) => page.getByRole('checkbox', { name: `选择${number}` }).click();
  const search = async (text: string) => {
    await page.getByPlaceholder('支持订单号查询').fill(text);
    await page.getByPlaceholder('支持订单号查询').press('Enter');
  };
  await choose('202611018800');
  await search('8801');
  await expect(page.getByRole('checkbox')).toHaveCount(2);
  await choose('202611018801');
  await search('');
  await choose('202611018802');
  await expect(page.getByText('合计（3单）')).toBeVisible();
  await app.button('立即付款').click();
  await pay(app, '600.00');

  await page.getByText('欠款订单', { exact: true }).click();
  await expect(page.getByRole('checkbox', { name: /^选择/ })).toHaveCount(1);
});

test('a coupon is taken once however often it is pressed, and a day counts once', async ({ app, page }) => {
  await app.open({ as: 'otherStore' });
  await page.getByRole('tab', { name: '我的' }).click();
  await expect(app.button('签到')).toBeVisible();
  await page.getByText('领券', { exact: true }).click();
  await app.button('立即领取').first().dblclick();
  await expect(page.getByText('恭喜您，领取优惠券成功！')).toBeVisible();
  await expect(app.button('立即领取')).toHaveCount(0);
  await app.button('我的优惠券').click();
  await expect.poll(app.visited).toBe('MyCouponList');
  await expect(page.getByText('大单满减券').last()).toBeVisible();
  expect(await app.calls('market.coupon.receive')).toHaveLength(1);

  await app.show('Integral');
  await expect(page.getByText('恭喜您，今天签到成功')).toBeVisible();
  await app.button('我知道了').click();
  await expect.poll(async () => (await app.calls('integral.checkininfo.checkin')).length).toBe(2);
  await expect(page.getByText('连续签到 1 天')).toBeVisible();
  await expect(page.getByText('每日签到')).toHaveCount(1);
  for (const beneath of ['去领券中心', '我的优惠券']) {
    await page.goBack();
    await expect(app.button(beneath)).toBeVisible();
  }
  await page.goBack();
  await expect(page.getByRole('tab', { name: '我的' })).toBeVisible();
  await expect(app.button('签到')).toBeHidden();

  // The next morning the app still stands open.
  const asked = async () => (await app.calls('integral.checkininfo.get')).length;
  const before = await asked();
  await page.evaluate(() => {
    const real = Date.now;
    Date.now = () => real() + 86_400_000;
    document.dispatchEvent(new Event('visibilitychange'));
  });
  await expect.poll(asked).toBeGreaterThan(before);
});

test('a field clerk sees what a customer owes, not what a store does', async ({ app, page }) => {
  await app.open({ as: 'fieldClerk' });
  await app.show('StoreDealingMain', { storeId: 101 });
  await expect(page.getByRole('button', { name: /金额$/ }).first()).toContainText('应收金额');
  await expect(app.button('去收款')).toBeVisible();
});

test('open orders are found behind a page of prepaid money, and not looked for behind the last', async ({
  app,
  page,
}) => {
  const prepaid = Array.from({ length: 20 }, (_, at) => ({ Id: at + 1, Type: 1, Amount: 5, OddNumber: `YF${at}` }));
  await app.open({ as: 'manager' });
  await page.route('**/*', (route) => {
    const sent = new URLSearchParams(route.request().postData() ?? '');
    if (!sent.get('method')?.toLowerCase().endsWith('dealings.detail')) return route.fallback();
    const owes = sent.get('StoreId') === '101';
    const isBehind = owes && sent.get('PageIndex') === '2';
    const data = isBehind ? [{ Id: 99, Type: 0, Amount: 8, OddNumber: '202611018899' }] : prepaid;
    return route.fulfill({ json: { Success: true, Content: { count: owes ? 21 : 20, data } } });
  });
  await app.show('SupplierDealingPay', { storeId: 101 });
  await expect(app.text('202611018899')).toBeVisible();
  // This one has nothing else, and its server repeats the last page.
  await app.show('SupplierDealingPay', { storeId: 102 });
  await expect(app.text('暂无需要收款的单据')).toBeVisible();
});

test('an amount typed with its thousands comma is charged in full', async ({ app, page }) => {
  await open(app, page, '我的授信');
  await page.getByRole('link', { name: '未还清' }).click();
  await app.button('按账单还款').click();
  const amount = page.getByLabel('还款金额（元）：');
  await amount.clear();
  await amount.pressSequentially('1,234.50');
  await expect(amount).toHaveValue('1234.50');
  await app.button('确定').click();
  await app.button('立即还款').click();
  await pay(app, '1234.50');
  await page.getByText('我的授信', { exact: true }).click();
  await page.getByRole('link', { name: '部分还清' }).first().click();
  await expect(app.text('10032.1元')).toBeVisible();
});

test('a top-up goes by the rules of now, and a bill that is being repaid leads to its payment', async ({
  app,
  page,
}) => {
  await open(app, page, '我的预存款');
  await page.getByLabel('充值金额', { exact: true }).fill('2000');
  await expect(app.text('奖励60')).toBeVisible();
  await app.fault({ operation: 'payment.cashier.passport', kind: 'refuse', times: 1 });
  await app.fault({ operation: 'finance.recharge.reward', kind: 'refuse', times: 1 });
  await app.button('去充值').click();
  await expect(app.text('系统繁忙！请稍后重试.')).toBeVisible();
  await expect(app.text('奖励60')).toBeHidden();

  await app.show('Credit');
  await page.getByRole('link', { name: '未还清' }).click();
  await app.button('按账单还款').click();
  await page.getByLabel('还款金额（元）：').fill('100');
  await app.button('确定').click();
  await expect(heading(page, '授信还款')).toBeVisible();
  await app.show('CreditList', { accountId: 1 });
  // The other bill has been repaid in part.
  await page.getByRole('checkbox', { name: /^选择/ }).check();
  await page.getByRole('link', { name: /^\[支付中\]/ }).click();
  await expect(heading(page, '授信还款')).toBeVisible();
});
