import { expect, test } from './app';

/** Soda water for 102 yuan, of which a distributor earns five percent. */
const productinfo = Buffer.from(
  '<Goods><GoodsId>10081</GoodsId><AuxRate>1</AuxRate><AuxUnit>瓶</AuxUnit><AuxQty>50</AuxQty></Goods>',
).toString('base64');

test('a store becomes a distributor, wins a customer by a link, earns on its order and is paid', async ({
  app,
  page,
}) => {
  const openScheme = async () => {
    await page.getByRole('tab', { name: '我的' }).click();
    await page.getByText('分销', { exact: true }).click();
  };
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await app.open({ as: 'otherStore', scenario: 'distributionByRequest' });
  await openScheme();
  await app.button('申请分销').click();
  await app.button('我知道了').click();
  await expect(app.button('正在审核')).toBeDisabled();
  await app.office();
  await app.button('返回').click();
  await openScheme();

  const figure = (name: string) => page.getByText(name, { exact: true }).locator('..');
  await expect(figure('客户总数')).toContainText('3');
  const pending = async () => Number((await figure('待结算佣金').innerText()).replace(/[^\d.]/g, ''));
  const before = await pending();
  await page.getByText('分享商城').click();
  await app.button('分享').click();
  await page.getByText('复制链接').click();
  const link = await page.evaluate(() => navigator.clipboard.readText());

  const mall = await page.context().newPage();
  await mall.goto(link);
  await mall.getByPlaceholder('店铺名称').fill('桥头小卖部');
  await mall.getByPlaceholder('手机号码').fill('13900008888');
  await mall.getByPlaceholder('详细地址').fill('良渚街道桥头路2号');
  await mall.getByPlaceholder('登录密码').fill('qiaotou888');
  await mall.getByRole('button', { name: '立即注册' }).click();
  await expect(mall.getByRole('status')).toHaveText('注册成功，请打开手机应用登录');
  await mall.close();

  const customer = await app.beside('registered');
  await customer.show('OrderConfirm', { productinfo });
  await customer.page.getByRole('button', { name: '提交订单', exact: true }).click();
  await expect(customer.page.getByRole('heading', { name: '收银台' })).toBeVisible();
  await customer.page.context().close();

  await page.getByText('取消', { exact: true }).click();
  await app.button('返回').last().click();
  await app.button('返回').last().click();
  await openScheme();
  await expect(figure('客户总数')).toContainText('4');
  expect(await pending()).toBeCloseTo(before + 5.1);

  // The list is behind: it does not have the newest account yet, and at first none.
  await page.route('**/*', async (route) => {
    if (!route.request().postData()?.includes('cashaccount.distributionlist')) return route.fallback();
    const reply = await (await route.fetch()).json();
    await route.fulfill({ json: { ...reply, Content: reply.Content.slice(0, -1) } });
  });
  await app.button('一键提现').click();
  await page.getByText('请选择银行账号').click();
  await expect(page.getByLabel('姓名')).toBeVisible();
  await app.button('返回').click();
  await page.getByLabel('添加帐号').click();
  await page.getByLabel('姓名').fill('赵国强');
  await page.getByLabel('账号', { exact: true }).fill('6222021202009998888');
  for (const [row, choice] of [
    ['账户属性', '私人'],
    ['货币类型', '人民币'],
    ['银行名称', '杭州银行'],
    ['账号类型', '银行卡'],
  ]) {
    await page.getByRole('button', { name: row }).click();
    await page.getByRole('option', { name: choice, exact: true }).click();
  }
  const read = page.waitForResponse((one) => !!one.request().postData()?.includes('cashaccount.distributionlist'));
  await app.button('保存账户').click();
  await (await read).finished();
  await expect(page.getByText('6222021202009998888', { exact: true })).toBeVisible();
  await page.getByLabel('提现金额：').fill('100');
  // The reply gets lost: the withdrawal is found, and not asked for twice.
  await app.loseReply('distribution.distributor.distributionwithdrawadd');
  await app.button('提交申请').click();
  await expect(page.getByText('提交申请成功，审核通过后到账')).toBeVisible();
  expect(await app.calls('distribution.distributor.distributionwithdrawadd')).toHaveLength(1);

  // Nobody can say so at once: asked for another amount, it tells which one has come through.
  await app.button('一键提现').click();
  await page.getByLabel('提现金额：').fill('110');
  await page.route('**/*', async (route) => {
    if (!route.request().postData()?.includes('distributionwithdrawadd')) return route.fallback();
    await route.fetch();
    await page.context().setOffline(true);
    await route.abort();
  });
  await app.button('提交申请').click();
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  await page.context().setOffline(false);
  await page.getByLabel('提现金额：').fill('120');
  await app.button('提交申请').click();
  await expect(app.text('上次申请的110提现已提交成功，本次未重复提交')).toBeVisible();
});

test("a clerk's withdrawal that nobody heard of does not stand for his colleague's", async ({ app, page }) => {
  const withdraw = async (amount: string) => {
    await app.show('DistributionCashApply', { commissionMode: 0, cashAmount: 5000 });
    await expect(app.text(/^百川食品批发有限公司-/)).toBeVisible();
    await page.getByLabel('提现金额：').fill(amount);
    await app.button('提交申请').click();
  };
  await app.open({ as: 'clerk' });
  await app.fault({ operation: 'distribution.distributor.distributionwithdrawadd', kind: 'garble', times: 1 });
  // As much as the manager has withdrawn before.
  await withdraw('300');
  await expect(app.text(/^暂未收到处理结果/)).toBeVisible();
  await app.show('Login');
  await app.login('manager');
  await withdraw('130');
  await expect(app.text('提交申请成功，审核通过后到账')).toBeVisible();
});

test('a clerk finds whom his link has brought when he comes back from sharing it', async ({ app, page }) => {
  await app.open({ as: 'clerk' });
  await app.show('ShareToker');
  const won = page.getByText('拓客总数').locator('..');
  const count = async () => Number((await won.innerText()).replace(/\D/g, ''));
  await expect.poll(count).toBeGreaterThan(0);
  const before = await count();
  await page.getByText('分享名片').click();
  await expect(page.getByRole('img', { name: '二维码' })).toBeVisible();
  const form = { name: '桥头小卖部', mobile: '13900008888', password: 'qiaotou888', sharer: '2_8_12' };
  await page.request.post(`${app.url}/common/enrol`, { form });
  await app.button('返回').click();
  await expect.poll(count).toBe(before + 1);
});
