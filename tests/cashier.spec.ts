import type { Page } from '@playwright/test';
import { expect, test } from './app';

type App = Parameters<Parameters<typeof test>[2]>[0]['app'];

/** Soda water. */
const productinfoOf = (bottles: number) =>
  Buffer.from(
    `<Goods><GoodsId>10081</GoodsId><AuxRate>1</AuxRate><AuxUnit>瓶</AuxUnit><AuxQty>${bottles}</AuxQty></Goods>`,
  ).toString('base64');
/** With tax and freight 119 yuan for 林溪便利店. */
const productinfo = productinfoOf(50);

const method = (page: Page, name: string) => page.getByRole('radio', { name });
const centre = (page: Page) => page.getByRole('tab', { name: '我的', selected: true });
const success = (page: Page) => page.getByText('支付成功', { exact: true });

/** Places an order, which leads to the cashier. */
async function order(app: App, page: Page, payType = '在线支付', params = {}) {
  await app.show('OrderConfirm', { productinfo, ...params });
  await page.getByRole('button', { name: '支付方式' }).click();
  await page.getByRole('dialog').getByText(payType).click();
  await app.button('提交订单').click();
}

/** Staff take so much off the order that they have opened to change it. */
async function lower(staff: App, by: string) {
  await staff.text('整单减价').click();
  await staff.page.getByLabel('立减金额').fill(by);
  await staff.button('确定修改').click();
  await staff.button('确定').click();
  // It closes once it is saved; until then its button says that it saves.
  await expect(staff.text('恭喜您，修改成功')).toBeVisible();
  await expect(staff.button('确定修改')).toHaveCount(0);
}

/** Recharges of 100 yuan that the tenant holds ready for 林溪便利店. */
const recharge = (number: number) => ({ recordToken: `${'7E55A1F0'.repeat(7)}0000000${number}` });

test('a payment whose reply gets lost is found, and taken once', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await order(app, page);
  await expect(method(page, '预存款支付 可用余额1725.00元')).toBeChecked();
  await app.button('立即支付').click();
  const password = page.getByPlaceholder('请输入支付密码');
  await password.fill('123456');
  await app.button('确定').click();
  await expect(page.getByText('请求支付失败！支付密码错误')).toBeVisible();
  await expect(password).toHaveValue('');
  await app.button('确定').click();
  await expect(page.getByText('请输入支付密码！')).toBeVisible();

  await page.route('**/*', async (route) => {
    const isPayment = route.request().postData()?.includes('payment.prepay.pay');
    if (!isPayment) return route.fallback();
    await route.fetch();
    await route.abort();
  });
  await password.fill('888888');
  await app.button('确定').click();
  await expect(success(page)).toBeVisible();
  await expect(page.getByText('恭喜您，订单支付成功')).toBeVisible();
  expect(await app.calls('payment.prepay.pay')).toHaveLength(2);
  await app.button('客户中心').click();
  await expect(centre(page)).toBeVisible();

  await order(app, page);
  await expect(method(page, '预存款支付 可用余额1606.00元')).toBeVisible();
});

test('who is logged out while a payment hangs can log in again, and finds it paid', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await order(app, page);
  await app.button('立即支付').click();
  await page.getByPlaceholder('请输入支付密码').fill('888888');
  let lose = () => {};
  const isOver = new Promise<void>((resolve) => {
    lose = resolve;
  });
  await page.route('**/*', async (route) => {
    if (!route.request().postData()?.includes('payment.prepay.pay')) return route.fallback();
    await route.fetch();
    await isOver;
    await route.abort();
  });
  await app.button('确定').click();
  await expect.poll(() => app.calls('payment.prepay.pay')).toHaveLength(1);
  await app.fault({ operation: 'store.address.list', kind: 'refuse', code: '4014', times: 1 });
  await app.show('AddressList');
  await expect(page.getByPlaceholder('请输入密码')).toBeVisible();
  const isLost = page.waitForEvent('requestfailed');
  lose();
  await isLost;
  await app.login('store');
  await expect(success(page)).toBeVisible();
});

test('a payment that another cashier has taken is not taken again', async ({ app, page }) => {
  const named = /recordToken=([^&]+)/i;
  // The app has still to start, which takes a slow machine long.
  const asked = page.waitForRequest((request) => named.test(request.postData() ?? ''), { timeout: 0 });
  const pay = async () => {
    await app.button('立即支付').click();
    await page.getByPlaceholder('请输入支付密码').fill('888888');
    await app.button('确定').click();
    await expect(success(page)).toBeVisible();
  };
  await app.open({ as: 'store' });
  await order(app, page);
  const [, recordToken] = named.exec((await asked).postData() ?? '') ?? [];
  await expect(method(page, '预存款支付')).toBeChecked();
  await app.show('OrderList');
  await app.show('TradePay', { recordToken });
  await pay();
  await app.button('查看订单').click();
  await expect(page.getByRole('heading', { name: '订单列表' })).toBeVisible();
  await page.goBack();
  await pay();
  expect(await app.calls('payment.prepay.pay')).toHaveLength(1);
});

test('wallets pay; one that was left without paying lets the user choose again', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const wallet = (name: string) => page.getByRole('dialog', { name });
  const open = async (name: string) => {
    await method(page, name).click();
    await app.button('立即支付').click();
    await expect(wallet(name)).toBeVisible();
    await expect(app.button('支付中...')).toBeDisabled();
  };
  for (const [at, name] of ['支付宝', '云闪付', '微信支付'].entries()) {
    await app.show('TradePay', recharge(at + 1));
    if (!at) {
      await open('支付宝');
      await wallet('支付宝').getByText('取消').click();
    }
    await open(name);
    await wallet(name).getByText('立即支付').click();
    await expect(page.getByText(/^恭喜您，/)).toBeVisible();
    await expect(app.button('查看预存款')).toBeVisible();
    await app.button('客户中心').click();
    await expect(centre(page)).toBeVisible();
  }

  // A page that a notice opens meanwhile stays, and the cashier is gone from beneath it.
  await app.show('TradePay', recharge(4));
  await open('微信支付');
  await wallet('微信支付').getByText('立即支付').click();
  await app.show('OrderList');
  await app.button('查看预存款').click();
  await app.button('返回').last().click();
  await expect(page.getByPlaceholder('订单号查询')).toBeVisible();
});

test('a code counts for the method that is still chosen, and who has paid by it finds the result', async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  await app.fault({ operation: 'payment.cashier.oncepay', kind: 'delay' });
  await app.show('TradePay', recharge(1));
  const code = page.getByRole('img', { name: '二维码' });
  const reply = page.waitForResponse((one) => one.request().postData()?.includes('oncepay') === true);
  await method(page, '扫码支付').click();
  await expect.poll(() => app.calls('payment.cashier.oncepay')).toHaveLength(1);
  await method(page, '支付宝').click();
  await app.release();
  await (await reply).finished();
  await expect(app.button('立即支付')).toBeVisible();
  await app.fault({ operation: 'payment.cashier.oncepay', kind: 'refuse', message: '二维码暂不可用', times: 1 });
  await method(page, '扫码支付').click();
  await expect(page.getByText('二维码暂不可用')).toBeVisible();
  await expect(code).toBeHidden();
  await method(page, '扫码支付').click();
  await expect(code).toBeVisible();

  await fetch((await (await reply).json()).Content);
  await app.button('返回').last().click();
  await expect(success(page)).toBeVisible();
});

test('browsers take no payment password for that of the login, to keep and type it', async ({ app, page }) => {
  const isUnkept = async ({ page }: App, shown: string) => {
    await expect(page.getByPlaceholder(shown)).toBeVisible();
    const asked = page.locator('input[type=password]').and(page.getByPlaceholder(/支付密码|新密码/));
    const kinds = await asked.evaluateAll((fields) => fields.map((field) => field.getAttribute('autocomplete')));
    expect([...new Set(kinds)]).toEqual(['one-time-code']);
  };
  await app.open({ as: 'store' });
  await order(app, page);
  await app.button('立即支付').click();
  await isUnkept(app, '请输入支付密码');
  await app.button('忘记密码？').click();
  await page.getByPlaceholder('请输入手机验证码').fill('2046');
  await app.button('下一步').click();
  await isUnkept(app, '确认新密码');

  const other = await app.beside('otherStore');
  await order(other, other.page);
  await other.button('立即支付').click();
  await isUnkept(other, '请再次输入支付密码');
  await other.button('取消').click();
  await other.show('ModifyPayPassword');
  await isUnkept(other, '请再次输入新支付密码');
});

test('a store with the initial password and an unproven phone sets both right, and pays', async ({ app, page }) => {
  await app.open({ as: 'otherStore', scenario: 'phoneVerify' });
  await order(app, page);
  await method(page, '预存款支付').click();
  const initial = (await page.getByText('初始旧支付密码为').textContent())?.slice(-6) ?? '';
  const typed = ['laojie888', initial, '666666', '666666'];
  for (const [at, text] of typed.entries()) await page.getByRole('dialog').getByRole('textbox').nth(at).fill(text);
  await app.loseReply('payment.modify.passport');
  // The second reading is for the cashier, and comes late.
  await app.fault({ operation: 'payment.pay.applied', kind: 'delay', ms: 1, times: 1 });
  await app.fault({ operation: 'payment.pay.applied', kind: 'delay' });
  await app.button('确定').click();
  await expect(page.getByText('恭喜您，支付密码修改成功！')).toBeVisible();

  await method(page, '预存款支付').click();
  await expect(page.getByPlaceholder('请输入支付密码')).toBeHidden();
  const picture = page.waitForResponse((one) => one.url().includes('VerifyCode.axd'));
  await app.button('点此验证').click();
  await app.release();
  await page.getByPlaceholder('图片验证码').fill((await (await picture).allHeaders()).codetoken.slice(-4));
  await app.button('获取短信校验码').click();
  await expect(page.getByText('校验码短信，发送成功！')).toBeVisible();
  await page.getByPlaceholder('短信校验码').fill('2103');
  await app.loseReply('info.validate.mobile');
  await app.button('立即验证').click();
  await expect(page.getByText('恭喜您，手机号校验成功！请重新点击支付')).toBeVisible();

  await method(page, '预存款支付').click();
  const typeCode = async (password: string, codes: number) => {
    await page.getByPlaceholder('请输入支付密码').fill(password);
    await app.button('获取验证码').click();
    await expect.poll(() => app.calls('payment.cashier.sendsmscode')).toHaveLength(codes);
    await page.getByPlaceholder('短信验证码').fill('2103');
    await app.button('确定').click();
  };
  await typeCode('111111', 1);
  await expect(page.getByText(/支付密码错误/)).toBeVisible();
  await app.button('关闭').click();
  await expect(page.getByPlaceholder('请输入支付密码')).toBeHidden();
  // The code comes sooner than the reply to whoever asked for it.
  await app.loseReply('payment.cashier.sendsmscode', { ms: 60_000 });
  await app.button('立即支付').click();
  await typeCode('666666', 2);
  await expect(success(page)).toBeVisible();
});

test('what another device has set or spent meanwhile is told, and not named any more', async ({ app, page }) => {
  await app.open({ as: 'otherStore' });
  const other = await app.beside('otherStore');
  const pay = async (one: App, password: string) => {
    await one.button('立即支付').click();
    await one.page.getByPlaceholder('请输入支付密码').fill(password);
  };
  for (const [one, password] of [
    [app, '666666'],
    [other, '777777'],
  ] as const) {
    await one.show('OrderConfirm', { productinfo: productinfoOf(500) });
    await one.button('提交订单').click();
    await method(one.page, '预存款支付').click();
    const initial = (await one.text('初始旧支付密码为').textContent())?.slice(-6) ?? '';
    const fields = one.page.getByRole('dialog').getByRole('textbox');
    for (const [at, text] of ['laojie888', initial, password, password].entries()) await fields.nth(at).fill(text);
  }
  await other.button('确定').click();
  await expect(other.text('恭喜您，支付密码修改成功！')).toBeVisible();
  await app.button('确定').click();
  await expect(app.text('初始支付密码已在别处修改，请使用新的支付密码')).toBeVisible();

  for (const one of [app, other]) await pay(one, '777777');
  await other.button('确定').click();
  await expect(success(other.page)).toBeVisible();
  await app.button('确定').click();
  await expect(app.text('请求支付失败！预存款余额不足')).toBeVisible();
  await expect(method(page, '预存款支付 可用余额不足，请先充值')).toBeVisible();
  await expect(page.getByPlaceholder('请输入支付密码')).toHaveCount(0);

  await other.show('Recharge');
  await other.page.getByLabel('充值金额', { exact: true }).fill('2000');
  await other.button('去充值').click();
  await method(other.page, '微信支付').click();
  await other.button('立即支付').click();
  await other.page.getByRole('dialog', { name: '微信支付' }).getByText('立即支付').click();
  await expect(other.button('查看预存款')).toBeVisible();
  await app.button('立即支付').click();
  await expect(page.getByPlaceholder('请输入支付密码')).toBeVisible();
});

test('where nobody tops up a balance, a small one leads nowhere', async ({ app, page }) => {
  await app.open({ as: 'store', scenario: 'noTopUp' });
  await order(app, page, '在线支付', { productinfo: productinfoOf(1000) });
  await expect(method(page, '预存款支付 可用余额不足')).toBeVisible();
  await expect(page.getByRole('link', { name: /^可用余额不足/ })).toHaveCount(0);
});

test('who forgot the payment password and has no phone on record is led out of the cashier', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await order(app, page);
  await app.button('立即支付').click();
  await page.route('**/*', (route) =>
    route.request().postData()?.includes('get.initiator.mobile')
      ? route.fulfill({ json: { Success: true, Code: '200', Message: '', Content: null } })
      : route.fallback(),
  );
  await app.button('忘记密码？').click();
  await expect(page.getByText(/^您还没有设置预留手机号码/)).toBeVisible();
  await app.button('确定').last().click();
  await page.getByLabel('联系电话').fill('13911112222');
  await expect(page.getByText('支付密码验证')).toBeHidden();
});

test('staff collect in cash for a store', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await order(app, page, '在线支付', { worker: 1, user: { buyerId: 101 } });
  await app.button('去收款').click();
  await method(page, '现金收款').click();
  const cash = page.getByPlaceholder('请输入现金金额');
  await cash.fill('100');
  await app.button('确定').click();
  await expect(page.getByText('收款金额不能少于应收金额！')).toBeVisible();
  await cash.fill('150');
  await expect(page.getByText('¥31.00')).toBeVisible();
  await app.button('确定').click();
  await expect(success(page)).toBeVisible();
  await page.getByRole('button', { name: '返回', exact: true }).last().click();
  await expect(success(page)).toBeHidden();
  await expect(page.getByPlaceholder('请输入密码')).toBeHidden();
});

test('who presses 立即收款 as soon as he has chosen a way has not said that the money is here', async ({
  app,
  page,
}) => {
  await app.open({ as: 'manager' });
  await order(app, page, '在线支付', { worker: 1, user: { buyerId: 101 } });
  await app.button('去收款').click();
  const chosen = method(page, '刷卡收款');
  await expect(chosen).toBeVisible();
  // By the clock no time passes between the two presses.
  const now = await page.evaluateHandle(() => Date.now);
  await page.evaluate((at) => Object.assign(Date, { now: () => at }), await page.evaluate(() => Date.now()));
  await chosen.click();
  await app.button('确定').dispatchEvent('click');
  await page.evaluate((go) => Object.assign(Date, { now: go }), now);
  await app.button('取消').click();
  expect(await app.calls('payment.offine.pay')).toHaveLength(0);
});

test('who takes cash for what has been paid meanwhile reads that nothing was booked', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await order(app, page, '在线支付', { worker: 1, user: { buyerId: 101 } });
  const asked = page.waitForRequest((request) => !!request.postData()?.includes('payment.pay.applied'));
  await app.button('去收款').click();
  const recordToken = new URLSearchParams((await asked).postData() ?? '').get('recordToken');
  const collect = async (by: typeof app) => {
    await method(by.page, '现金收款').click();
    await by.page.getByPlaceholder('请输入现金金额').fill('150');
  };
  await collect(app);
  const colleague = await app.beside('officeManager');
  await colleague.show('TradePay', { recordToken });
  await collect(colleague);
  await colleague.button('确定').click();
  await expect(success(colleague.page)).toBeVisible();
  await app.button('确定').click();
  await expect(app.text(/^本次收款未入账/)).toBeVisible();
  expect(await app.calls('payment.offine.pay')).toHaveLength(1);
  await app.button('查看付款结果').click();
  await expect(success(page)).toBeVisible();
});

async function addReceipt(page: Page) {
  const chooser = page.waitForEvent('filechooser');
  await page.getByText('添加图片').click();
  const buffer = Buffer.from('R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==', 'base64');
  await (await chooser).setFiles({ name: 'receipt.gif', mimeType: 'image/gif', buffer });
  await expect(page.getByRole('img', { name: '第1张图片' })).toBeVisible();
}

test('staff confirm a remittance with its receipt, and nothing parts the two', async ({ app, page }) => {
  await app.open({ as: 'manager' });
  await order(app, page, '在线支付', { worker: 1, user: { buyerId: 101 } });
  await app.button('去收款').click();
  await method(page, '转账汇款').click();
  await addReceipt(page);
  await app.fault({ operation: '/upload', kind: 'delay' });
  await app.button('确定').click();
  await expect.poll(() => app.calls('/upload')).toHaveLength(1);
  // The wrong one: the right one is still to be chosen.
  await app.button('删除第1张图片').click();
  await app.release();
  await expect(app.text('汇款凭证已更改，请核对后再确定')).toBeVisible();
  await addReceipt(page);
  await app.fault({ operation: 'payment.transfer.picture', kind: 'delay' });
  await app.button('确定').click();
  await expect.poll(() => app.calls('payment.transfer.picture')).toHaveLength(1);
  await expect(page.getByRole('progressbar', { name: '等待收款结果' })).toBeVisible();
  await app.release();
  await expect(success(page)).toBeVisible();
  expect(await app.calls('/upload')).toHaveLength(2);
  await expect(page.getByText('支付方式：转账汇款')).toBeVisible();
});

test('a receipt that is not stored stops the remittance, which goes on with it', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await order(app, page);
  await method(page, '转账汇款').click();
  await addReceipt(page);
  await app.fault({ operation: '/upload', kind: 'garble', times: 1 });
  await app.button('确定').click();
  await expect(page.getByText('图片上传失败')).toBeVisible();
  // Nor is it stored for who thinks better of it while it is on its way.
  await app.fault({ operation: '/upload', kind: 'delay' });
  await app.button('确定').click();
  await app.button('取消').click();
  await expect(app.text('已取消，汇款凭证未提交')).toBeVisible();
  await expect(app.button('确定')).toHaveCount(0);
  await expect(app.button('立即支付')).toBeEnabled();
  await app.release();
  await method(page, '转账汇款').click();
  // Nor does it go with an amount that staff have changed meanwhile.
  const staff = await app.beside('manager');
  await staff.show('SupplierOrderList');
  await staff.button('修改').first().click();
  await lower(staff, '9');
  await app.button('确定').click();
  await expect(app.text('应付金额：¥109.46')).toBeVisible();
  await app.button('立即支付').click();
  await app.loseReply('payment.transfer.picture');
  await app.button('确定').click();
  await expect(page.getByText('恭喜您，订单(转账汇款)提交成功！')).toBeVisible();
  await expect(page.getByText('支付方式：转账汇款')).toBeVisible();
  const receipts = (await app.calls('payment.transfer.picture')).map(({ fields }) => fields.TransferPicture);
  expect(receipts).toEqual([expect.stringContaining('/'), receipts[0]]);

  // Nobody is told to remit money for what another device has cancelled.
  const other = await app.beside('store');
  await order(app, page, '转账汇款');
  await method(page, '转账汇款').click();
  await expect(app.button('确定')).toBeVisible();
  await other.show('OrderList');
  await other.button('取消订单').first().click();
  await other.page.getByRole('radio').first().click();
  await other.button('确定').click();
  await expect(other.text('取消成功')).toBeVisible();
  await app.button('确定').click();
  await expect(app.text('订单已支付或已作废')).toBeVisible();
});

test('the account to remit to is told with the amount that is due by then, or not at all', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await order(app, page);
  await expect(app.text('应付金额：¥119.00')).toBeVisible();
  const staff = await app.beside('manager');
  await staff.show('SupplierOrderList');
  await staff.button('修改').first().click();
  await lower(staff, '9');
  const account = app.text('汇款凭证', true);
  await method(page, '转账汇款').click();
  await expect(app.text('应付金额已变化，请核对后再支付')).toBeVisible();
  await expect(account).toHaveCount(0);
  await method(page, '转账汇款').click();
  await expect(account).toBeVisible();
  await app.button('取消').click();

  const other = await app.beside('store');
  await other.show('OrderList', { orderStatus: 1 });
  await other.button('立即付款').first().click();
  await method(other.page, '预存款支付').click();
  await other.page.getByPlaceholder('请输入支付密码').fill('888888');
  await other.button('确定').click();
  await expect(success(other.page)).toBeVisible();
  await method(page, '转账汇款').click();
  await expect(app.text('订单已支付或已作废')).toBeVisible();
  await expect(account).toHaveCount(0);
});

test('who remits without a receipt reads that the seller has not heard of it', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await order(app, page);
  await method(page, '转账汇款').click();
  for (const answer of ['现在上传', '稍后上传']) {
    await app.button('确定').click();
    await expect(app.text('还没有上传汇款凭证')).toBeVisible();
    await app.button(answer).click();
  }
  await expect(app.text(/提交成功！$/)).toBeVisible();
});

test('nothing is called paid before its record says so', async ({ app, page }) => {
  await app.open({ as: 'store' });
  await app.fault({ operation: 'payment.record.get', kind: 'garble', times: 1 });
  await app.show('TradeSuccess', recharge(1));
  await expect(page.getByText('请勿重复下单或支付')).toBeVisible();
  await expect(page.getByText(/成功|失败/)).toBeHidden();
  await app.button('点击重新加载').click();
  await expect(page.getByText('很抱歉，预存款充值支付失败')).toBeVisible();
});

test('nobody pays for an order that is cancelled, nor another amount than the one shown', async ({ app, page }) => {
  await app.open({ as: 'store' });
  const staff = await app.beside('manager');
  await app.show('OrderList', { orderStatus: 1 });
  const newest = page.getByRole('link', { name: /^订单编号/ }).first();
  const [oddNumber] = /\d{10,}/.exec((await newest.textContent()) ?? '') ?? [];
  const change = async (by: string) => {
    await staff.show('SupplierOrderModify', { oddNumber, storeId: 101 });
    await lower(staff, by);
  };
  await app.button('立即付款').first().click();
  await expect(app.text('应付金额：¥55.00')).toBeVisible();
  await app.button('立即支付').click();
  await page.getByPlaceholder('请输入支付密码').fill('888888');
  await change('1');
  await app.button('确定').click();
  await expect(app.text('请求支付失败！应付金额已变化，请重新支付')).toBeVisible();
  await expect(app.text('应付金额：¥54.00')).toBeVisible();
  await expect(page.getByPlaceholder('请输入支付密码')).toHaveCount(0);

  await change('2');
  const wallet = page.getByRole('dialog', { name: '支付宝' });
  await method(page, '支付宝').click();
  await app.button('立即支付').click();
  await expect(app.text('应付金额已变化，请核对后再支付')).toBeVisible();
  await expect(wallet).toHaveCount(0);
  await app.button('立即支付').click();
  await wallet.getByText('取消').click();

  const other = await app.beside('store');
  await other.show('OrderDetail', { oddNumber });
  await other.button('取消订单').click();
  await other.page.getByRole('radio').first().click();
  await other.button('确定').click();
  await expect(other.text('取消成功')).toBeVisible();
  await app.button('立即支付').click();
  await expect(app.text('订单已支付或已作废')).toBeVisible();
  await expect(wallet).toHaveCount(0);
});
