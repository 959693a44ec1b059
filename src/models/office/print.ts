import type { Data } from '@/core/answer';

export interface PrintField {
  name: string;
  /** The field of the order (in `body`: of its goods row) whose value is printed. */
  key: string;
  checked: boolean;
}

/** What a printout holds, in this order. */
export interface PrintTemplate {
  header: PrintField[];
  body: PrintField[];
  footer: PrintField[];
}

const ORDER = `订单编号 OddNumber
支付类型 TypeName
付款方式 PayName
支付状态 PayStatusText
下单时间 AddTime`;

const DISPATCH = `发货单号 OrderNumber
发货时间 DeliveryTime
发货仓库 DepotName
物流公司 LogisticsName
物流单号 LogisticsOdd
配送信息 DispatchInfo
发货备注 Remark`;

const BUYER = `买家账号 UserAccount
买家名称 UserName`;

const GOODS = `商品名称 Name
商品编号 GoodsCode
商品条码 BarCode
商品规格 SpecValue`;

const AMOUNTS = `订单商品总金额 ProductAmount
优惠金额 OrderDiscount
优惠券抵扣 CouponDiscount
税费 Taxes
运费 Freight
订单总金额 Payables
使用积分 PayableIntegral
抵扣积分 DeductionIntegral
未付款金额 UnpaidMoney
收货人姓名 ConsigneeName
收货人手机 ConsigneeMobile
收货人地区（省） ConsigneeProvince
收货人地区（市） ConsigneeCity
收货人地区（区/县） ConsigneeArea
收货人详细地址 ConsigneeAddress
邮政编码 ConsigneePostCode
买家备注 BuyRemark
卖家名称 SellerName
卖家网址 SellerSite
卖家地址 SellerAddress
卖家电话 SellerTel
制单人 Dispatcher
业务员 ClerkName
打印时间 PrintTime`;

const fields = (...rows: string[]): PrintField[] =>
  rows.flatMap((text) =>
    text.split('\n').map((row) => {
      const [name, key] = row.split(' ');
      return { name, key, checked: true };
    }),
  );

const LEFT_OUT = ['UnpaidMoney', 'ConsigneePostCode', 'SellerName', 'SellerSite', 'SellerAddress', 'SellerTel'];

/** The printout of an order. */
export const getDefaultShoppingList = (): PrintTemplate => ({
  header: fields(ORDER, BUYER),
  body: fields(GOODS, '商品单位 AuxUnit', '商品数量 AuxQty', '商品单价 AuxPrice', '小计 Payables'),
  footer: fields('订单商品总数量 ProductNum', AMOUNTS).map((field) => ({
    ...field,
    checked: !LEFT_OUT.includes(field.key),
  })),
});

/** The printout of one dispatch of an order. */
export const getDefaultDispatchList = (): PrintTemplate => ({
  header: fields(ORDER, DISPATCH, BUYER),
  body: fields(GOODS, '商品单价 AuxPrice', '商品单位 AuxUnit', '商品数量 AuxQty', '小计 Payables'),
  footer: fields(
    '订单商品总数量 OrderProductNum',
    '发货商品总数量 TotalCount',
    '订单商品总重量 OrderProductWeight',
    '发货商品总重量 Weight',
    AMOUNTS,
  ),
});

/** The template in use: the sections as they were stored, missing ones from the default. */
export function templateInUse(stored: Partial<PrintTemplate> | null | undefined, type: number): PrintTemplate {
  const template = type === 2 ? getDefaultDispatchList() : getDefaultShoppingList();
  for (const section of ['header', 'body', 'footer'] as const) {
    const fields = stored?.[section];
    if (Array.isArray(fields)) template[section] = fields;
  }
  return template;
}

const POINTS = ['PayableIntegral', 'DeductionIntegral'];

const printed = (fields: PrintField[], order: Data) =>
  fields
    .filter(({ checked }) => checked)
    .map(({ name, key }) => ({ name, value: String(order[key] ?? '') + (POINTS.includes(key) ? '积分' : '') }));

/** The template filled with an order and its goods rows, as the printer takes it. */
export function toPrintDetail({ header, body, footer }: PrintTemplate, order: Data, goods: Data[]) {
  return {
    header: printed(header, order),
    body: {
      goodsField: Object.fromEntries(body.map(({ key, checked }) => [key, checked])),
      goodsList: body.length ? goods : [],
    },
    footer: printed(footer, order),
  };
}
