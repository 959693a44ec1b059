import { expect, test } from './app';

/** Soda water for 100 yuan, of which its clerk earns two percent; with tax and freight 119. */
const productinfo = Buffer.from(
  '<Goods><GoodsId>10081</GoodsId><AuxRate>1</AuxRate><AuxUnit>瓶</AuxUnit><AuxQty>50</AuxQty></Goods>',
).toString('base64');

test("an order that a store pays shows in its clerk's sales, receipts and commissions, to the cent", async ({
  app,
  page,
}) => {
  const figure = (name: string) => page.getByRole('link', { name });
  const amount = async (name: string) => Number((await figure(name).innerText()).replace(/[^\d.]/g, ''));
  const openCommissions = async () => {
    await page.getByText('业绩提成', { exact: true }).click();
    await page.getByRole('link', { name: '刘洋' }).click();
    await expect(figure('本月销量')).toBeVisible();
    await expect(app.text('刘洋 累计提成')).toBeVisible();
  };
  await app.open({ as: 'manager' });
  await openCommissions();
  const [sold, earned, open] = [await amount('本月销量'), await amount('本月提成'), await amount('未结算提成')];

  const store = await app.beside('store');
  await store.show('OrderConfirm', { productinfo });
  await store.page.getByRole('button', { name: '提交订单', exact: true }).click();
  await store.page.getByRole('button', { name: '立即支付', exact: true }).click();
  await store.page.getByPlaceholder('请输入支付密码').fill('888888');
  await store.page.getByRole('button', { name: '确定', exact: true }).click();
  await expect(store.page.getByText('支付成功', { exact: true })).toBeVisible();
  await store.page.context().close();

  await app.button('返回').last().click();
  await app.button('返回').last().click();
  await openCommissions();
  expect(await amount('本月销量')).toBeCloseTo(sold + 119);
  expect(await amount('本月提成')).toBeCloseTo(earned + 2);
  await figure('未结算提成').click();
  await expect(page.getByText(`提成 ¥${(open + 2).toFixed(2)}`)).toBeVisible();
  await expect(page.getByText('+¥2.00')).toBeVisible();
  await expect(app.text('刘洋', true)).toBeVisible();

  await app.button('返回').last().click();
  await app.button('返回').last().click();
  await app.button('返回').last().click();
  await page.getByText('销售业绩', { exact: true }).click();
  await page.getByText('刘洋').click();
  await page.getByText('回款明细').click();
  await expect(page.getByText('¥119.00')).toBeVisible();
  await expect(app.text('刘洋', true)).toBeVisible();
  await app.button('筛选').click();
  await page.getByRole('radio', { name: '预存款支付' }).click();
  await app.button('筛选').last().click();
  await expect(page.getByRole('button', { name: '筛选', pressed: true })).toBeVisible();
  await expect(page.getByText('微信支付')).toHaveCount(0);
  await expect(page.getByText('¥119.00')).toBeVisible();
});
