import { expect, test } from './app';

const goods = (id: number, count: number) =>
  `<Goods><GoodsId>${id}</GoodsId><AuxRate>1</AuxRate><AuxUnit>瓶</AuxUnit><AuxQty>${count}</AuxQty></Goods>`;
const productinfo = Buffer.from(goods(10081, 30) + goods(10082, 20)).toString('base64');

const FIELDS = [
  { Id: 1, FieldName: '收货时段', FieldType: 'select', Items: { 1: '不限', 2: '上午' } },
  { Id: 2, FieldName: '采购单号', Express: 'letter_number' },
  { Id: 3, FieldName: '包装', FieldType: 'radio', Items: { 10: '纸箱', 2: '袋装', b: '托盘' } },
  { Id: 4, FieldName: '单据', FieldType: 'checkbox', Items: { 1: '送货单', 2: '合格证' } },
  { Id: 5, FieldName: '卸货地区', FieldType: 'select_area', Value: '330000-330100-330106' },
  { Id: 6, FieldName: '门头照片', FieldType: 'image', IsRequired: 1 },
];

test("an order carries the site's own fields, the invoice and remarks, and waits for its pictures", async ({
  app,
  page,
}) => {
  await app.open({ as: 'store' });
  await page.route('**/*', async (route) => {
    const method = new URLSearchParams(route.request().postData() ?? '').get('method');
    if (!method?.endsWith('order.customizefields.get')) return route.fallback();
    return route.fulfill({ json: { Success: true, Content: FIELDS } });
  });
  await app.show('OrderConfirm', { productinfo });
  const submit = async (answer: string) => {
    await page.getByRole('button', { name: '提交订单' }).click();
    await expect(page.getByText(answer)).toBeVisible();
  };

  await page.getByRole('button', { name: '发票信息' }).click();
  await page.getByText('普通发票').last().click();
  // As copies bring them along.
  await page.getByLabel('抬头').fill('林溪便利店 ');
  await page.getByLabel('纳税人识别号').fill('9133 0110 MA27 0001 01 ');
  await page.getByRole('button', { name: '开普通发票' }).click();
  await page.getByText('数量:50').click();
  await page.getByPlaceholder('商品备注信息（100字以内）').last().fill('要新日期');
  await page.getByRole('button', { name: '返回' }).last().click();

  await page.getByLabel('采购单号').fill('A 1');
  await submit('采购单号仅支持字母和数字');
  await page.getByLabel('采购单号').fill('A1 ');
  await submit('请输入正确的门头照片');
  await page.getByRole('checkbox', { name: '合格证' }).click();
  await page.getByRole('checkbox', { name: '送货单' }).click();
  const choose = async (name: string, mimeType: string) => {
    const chooser = page.waitForEvent('filechooser');
    await page.getByRole('button', { name: '添加图片' }).first().click();
    await (await chooser).setFiles({ name, mimeType, buffer: await page.screenshot() });
  };
  await choose('door.pdf', 'application/pdf');
  await expect(app.text('只能选择图片')).toBeVisible();
  await choose('door.png', 'image/png');
  await app.fault({ operation: '/upload', kind: 'garble', times: 1 });
  await submit('图片上传失败');
  expect(await app.calls('order.trade.submits')).toEqual([]);
  await submit('订单提交成功！');

  const [{ fields }] = await app.calls('order.trade.submits');
  expect(fields.order).toMatch(
    /<item_1>不限<\/item_1><item_2>A1<\/item_2><item_3>2<\/item_3><item_4>送货单,合格证<\/item_4><item_5>330000-330100-330106<\/item_5><item_6>[^<]+<\/item_6>/,
  );
  expect(fields.order).toContain(
    '<InvType>1</InvType><TaxpayerType>1</TaxpayerType><InvTitle>林溪便利店</InvTitle><Code>91330110MA27000101</Code>',
  );
  expect(fields.order).toMatch(/<GoodsId>10082<\/GoodsId><BuyRemark>(<!\[CDATA\[)?要新日期/);
});
