import { expect, it, vi } from 'vitest';
import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { toBase64 } from '@/core/utils/text';
import { cart } from '@/models/cart';
import { toOrderModels } from '@/models/orders/orderRecord';
import { OrderGroup, OrderStatus } from '@/models/orders/orderStates';
import { CartService } from '@/services/cart/cart';
import { FeeService, NO_INVOICE } from '@/services/cart/fee';
import { groupBuy } from '@/services/cart/quickBuy';
import { GroupPlacingService, packGroupOrderInfo } from '@/services/marketing/groupPlacing';
import { addToPlainCart, getPlainCart, mayJoinGroup } from '@/services/offered';
import { PaymentService, PayParameter } from '@/services/payment/payment';
import { ask, login, loginClerk, loginManager, withTenant } from '@/services/testTenant';
import type { Logged } from '../../../tenant/control';
import { AnnexService } from './annex';
import { OrderService } from './order';
import { type OrderParam, PlacingService, packOrderInfo } from './placing';
import { toOrder } from './testOrder';

const { texts, control, fault } = withTenant();
const STORE = 101;
const PASSWORD = '888888';

const balance = async () => (await ask(PaymentService.getPrestore, { FKFlag: 1, FKId: STORE }))?.EnbBalance ?? 0;
const loadCart = async () => cart.parseList((await ask(CartService.load, STORE)).Sellers);
const orderPage = (Status = -1) => ask(OrderService.getOrderPage, 1, 20, { FKId: STORE, FKFlag: 1, Status });
const orders = async (Status?: number) => toOrderModels('listedLine', (await orderPage(Status)).rows);
const orderCount = async () => (await orderPage()).total ?? 0;

const submit = (param: OrderParam) => ask(PlacingService.submitOrder, { buyer: 1, buyerId: STORE, param });
const outcome = (id: number | string) =>
  vi.waitFor(
    async () => {
      const [end] = (await ask(PlacingService.selectOrder, id)) ?? [];
      expect(end.IsBack).toBe(1);
      return end;
    },
    { timeout: 4000, interval: 50 },
  );

const confirm = (productinfo: string) => ask(PlacingService.initOrderConfirmData, STORE, productinfo);

it('takes a store from its cart to a paid and received order', async () => {
  await control('reset', { scenario: 'slowOrders' });
  const before = { balance: await balance(), orders: await orderCount() };
  const milk = { buyerId: STORE, productId: 1031, goodsId: 10311, auxRate: 24, auxUnit: '箱', auxQty: 2, quantity: 48 };
  await ask((done: Done<unknown>) => CartService.changeCartCount({ ...milk, callback: done }));

  const { sources, checkIds } = await loadCart();
  const { content, message } = cart.decorateOrderData(sources, checkIds);
  expect(content.map((one) => one.goodsId)).toContain(10311);
  const data = await confirm(toBase64(message));

  const remark = '周一送 & 轻放 <易碎> ]]> "谢谢"';
  const [goods] = data.Suppliers?.[0].Products?.[0].Goods ?? [];
  goods.BuyRemark = remark;
  const param = await toOrder(data, { BuyRemark: remark });
  const id = await submit(param);
  expect(await submit(param)).toBe(id);
  const { Success, Content } = await outcome(id);
  expect(Success).toBe(1);
  const placed = Content as { Data: string; OddNumber: string };

  const list = await orders(OrderGroup.unpaid);
  const order = list.find((one) => one.OddNumber === placed.OddNumber);
  expect(order).toMatchObject({ StatusText: '待支付', Payables: Number(param.Payables), BuyRemark: remark });
  expect(await orderCount()).toBe(before.orders + 1);
  expect((await loadCart()).cartCount).toBe(0);

  const recordToken = await ask(PaymentService.getRecordToken, placed.Data);
  const payment = await ask(PaymentService.getPayments, recordToken);
  expect(payment).toMatchObject({ Payable: param.Payables, IsPayable: 1, IsEnough: 1, UsePassword: 1 });
  const selectId = payment?.Data?.find((one) => one.KindId === 1)?.PayId;
  const pay = (passport: string) => ask(PaymentService.requestPrePay, { recordToken, selectId, passport });

  await expect(pay('123456')).rejects.toThrow('支付密码错误');
  expect(await balance()).toBe(before.balance);
  await pay(PASSWORD);
  await pay(PASSWORD);
  expect(await balance()).toBeCloseTo(before.balance - Number(param.Payables), 6);
  expect(await new Promise((done) => PaymentService.monitorPay(recordToken, done))).toBe(true);
  const detail = await ask(OrderService.getDetail, placed.OddNumber);
  const [paid] = toOrderModels('orderLine', [detail]);
  expect(paid).toMatchObject({ StatusText: '待发货', PaidMoney: param.Payables, WaitPayables: 0, BuyRemark: remark });
  expect(paid.data[0].buyRemark).toBe(remark);
});

it('places nothing when the goods are gone, and takes them from stock when they are not', async () => {
  const goods = (count: number) =>
    toBase64(`<Goods><GoodsId>10031</GoodsId><AuxRate>15</AuxRate><AuxQty>${count}</AuxQty></Goods>`);
  const before = await orderCount();
  const first = await outcome(await submit(await toOrder(await confirm(goods(12)))));
  expect(first.Success).toBe(1);
  const second = await outcome(await submit(await toOrder(await confirm(goods(1)))));
  expect(second).toMatchObject({ Success: 0, Content: expect.stringContaining('库存不足') });
  expect(await orderCount()).toBe(before + 1);
});

it('tells of all orders since one, however many they are', async () => {
  await control('reset', { scenario: 'manyOrders' });
  const { rows } = await ask(OrderService.getOrderPage, 1, 100, { FKId: STORE, FKFlag: 1, Status: -1 });
  const ids = rows.map(({ Id }) => Number(Id));
  const since = await ask(PlacingService.getSince, STORE, ids[25]);
  expect(since.map(({ Id }) => Id)).toEqual(ids.slice(0, 25));
});

it('leaves it to the store to submit what a clerk has written for it', async () => {
  await loginClerk();
  const goods = toBase64('<Goods><GoodsId>10311</GoodsId><AuxQty>1</AuxQty></Goods>');
  const request = { worker: true, buyer: 2, buyerId: STORE, param: await toOrder(await confirm(goods)) };
  await outcome(await ask(PlacingService.submitOrder, request));
  await loginManager();
  await outcome(await ask(PlacingService.submitOrder, request));
  // What the office writes is no clerk's.
  const sent = ((await control('log')) as Logged[]).filter(({ operation }) => operation === 'order.trade.submits');
  expect(sent.map(({ fields }) => fields.ClerkId)).toEqual([String(user.fkId), '0']);
  await login();
  expect((await orders())[0].StatusText).toBe('待提交');
});

it('receives, cancels, deletes and repeats orders', async () => {
  const [shipped] = (await orders(OrderGroup.toReceive)).filter((one) => one.Status === OrderStatus.shipped);
  expect(await ask(OrderService.confirmReceive, shipped.OddNumber)).toBe('确认收货成功');
  expect((await orders(OrderGroup.done)).map((one) => one.Id)).toContain(shipped.Id);

  const [unpaid] = await orders(OrderGroup.unpaid);
  const cancel = (OrderId: number) => ask(OrderService.cancelOrder, { OrderId, Cause: '其它原因', OtherCause: '缺货' });
  expect(await cancel(unpaid.Id)).toBe(1);
  expect(await cancel(shipped.Id)).toBe(-2);
  await ask(OrderService.deleteOrder, unpaid.Id);
  expect((await orders()).map((one) => one.Id)).not.toContain(unpaid.Id);
  const paid = (await orders(OrderGroup.toShip)).find((one) => one.PayStatus === 1) ?? unpaid;
  expect(await cancel(paid.Id)).toBe(1);
  expect((await orders(OrderGroup.cancelling)).map((one) => one.Id)).toContain(paid.Id);

  const count = (await loadCart()).cartCount;
  await ask(OrderService.buyAgain, shipped.Id);
  expect((await loadCart()).cartCount).toBeGreaterThan(count);
});

it('puts several goods into the cart at once', async () => {
  const added = [
    { fkId: 8, productId: 1003, goodsId: 10031, quantity: 15 },
    { fkId: 8, productId: 1031, goodsId: 10311, quantity: 24 },
  ];
  expect(await ask(addToPlainCart, added)).toBe('加购成功！');
  const rules = (await ask(getPlainCart)).flatMap((seller) => seller.data);
  const goods = rules.flatMap(({ products }) => products).flatMap((product) => product.goods);
  expect(goods).toEqual(expect.arrayContaining(added.map(({ goodsId }) => expect.objectContaining({ goodsId }))));
});

it('answers a lost or refused request once, in words of its own', async () => {
  const [order] = await orders(OrderGroup.unpaid);
  await fault({ operation: 'order.trade.immediatelypay', kind: 'refuse', message: '内部错误', times: 1 });
  await expect(ask(OrderService.onPay, order.Id)).rejects.toThrow('订单支付失败');
  await fault({ operation: 'order.trade.getorderinfo', kind: 'drop', times: 1 });
  await expect(ask(OrderService.getDetail, order.OddNumber)).rejects.toThrow('网络繁忙');
  expect(texts).toEqual([]);
  expect(await ask(OrderService.onPay, order.Id)).not.toBe('');
});

it('shows the latest stop of a parcel first, and does not call a parcel unknown that nobody was asked about', async () => {
  const trace = (number: string) => ask(OrderService.getOrderExpress, { number });
  expect((await trace('SF1'))[0].AcceptStation).toContain('签收');
  await fault({ operation: '/bis/api/v1', kind: 'garble' });
  await expect(trace('SF1')).rejects.toThrow('网络繁忙');
});

it('adds up what an order costs', () => {
  const amounts = {
    ProductAmount: 100,
    Freight: 8,
    Taxes: 5.5,
    DiscountAmount: 2,
    CouponDiscount: 10,
    OrderDiscountAmount: 3,
    DeductionTotal: 5,
  };
  expect(FeeService.calPayables({ ...amounts, useGrade: true })).toBe(93.5);
  expect(FeeService.calPayables(amounts)).toBe(98.5);
  expect(FeeService.calPayables({ ProductAmount: 10.1, Freight: '0.2' })).toBe(10.3);
  expect(FeeService.calInvRate({ ProductAmount: 100, CouponDiscount: 10, DeductionTotal: 5, NowInvoiceRate: 6 })).toBe(
    5.1,
  );
});

it('offers the stored invoice only to those who may take one', async () => {
  const rates = { PTInvoiceRate: 6, ZZInvoiceRate: 13, IsInvoice: false };
  const stored = await ask(FeeService.initInvoiceInfo, STORE, rates);
  expect(stored).toMatchObject({ InvoiceType: 1, nowInvoiceRate: 6, invoiceMsg: '您已经选择开普通发票！' });
  expect(stored.invoice).toContain('<InvTitle><![CDATA[杭州林溪便利店]]></InvTitle>');
  const none = await ask(FeeService.findDefaultInvo, STORE, rates);
  expect(none).toMatchObject({ InvoiceType: 0, nowInvoiceRate: 0, invoice: NO_INVOICE, InvoiceId: stored.InvoiceId });
  // Who has stored nothing yet may take one all the same.
  const fresh = await ask(FeeService.initInvoiceInfo, 107, rates);
  expect(fresh).toMatchObject({ invoiceRate: { IsInvoice: true }, InvoiceType: 0, invoice: NO_INVOICE });
  const info = { ...stored.invoiceInfo, InvPTTitle: 'A&B' };
  expect(FeeService.savePTInvo({ ...info, TaxpayerType: 0 })).toMatch(/<InvTitle>A&amp;B<\/InvTitle><Content>/);
  expect(FeeService.savePTInvo({ ...info, TaxpayerType: 1, InvoPTCode: '91330110' })).toContain(
    '<Code>91330110</Code>',
  );
});

it('writes of an order what applies to it', async () => {
  const data = await confirm(toBase64('<Goods><GoodsId>10311</GoodsId><AuxQty>1</AuxQty></Goods>'));
  const order = await toOrder(data, { IsDelivery: 0, Payables: 0.1 + 0.2, DiscountType: 'Rebate', Rebate: '0.9' });
  const text = packOrderInfo(order);
  expect(text).toContain(`<IsDelivery>0</IsDelivery><AddressId>${order.ConsigneeId}</AddressId>`);
  expect(text).toContain('<Payables>0.3</Payables>');
  expect(text).not.toMatch(/<Delivery>|<Rebate>|<CustomizeFields>|<GoodsRemarks>/);
  // The day counts also where no express company brings the goods.
  expect(packOrderInfo({ ...order, DeliveryTime: '2030-01-02' })).toContain('<DeliveryTime>2030-01-02</DeliveryTime>');
  expect(packOrderInfo({ ...order, IsDelivery: 1, CustomizeFields: '<item_1>2</item_1>' }, true)).toMatch(
    /<DiscountType>Rebate<\/DiscountType><Rebate>0\.9<\/Rebate>.*<Delivery>.*<\/Invoice><CustomizeFields><item_1>/,
  );
});

it('recharges a balance once the wallet reports the payment', async () => {
  expect(new PayParameter().toParameter()).toBe('20|1|0|1|0|2|0|0|||0|1|1');
  const before = await balance();
  const amount = { FKFlag: 1, FKId: STORE, rechargeAmount: 1000 };
  await expect(ask(PaymentService.rechargePay, { ...amount, rechargeReward: 99999 })).rejects.toThrow();
  const recordToken = await ask(PaymentService.rechargePay, { ...amount, rechargeReward: 30 });
  const { package: prepay } = await ask(PaymentService.requestWxPay, { recordToken });
  const isPaid = () => new Promise((done) => PaymentService.monitorPay(recordToken, done));
  expect(await isPaid()).toBe(false);
  // Without a reply it may have been paid: nobody is to pay again.
  await fault({ operation: 'payment.monitor.pay', kind: 'garble', times: 1 });
  await expect(ask(PaymentService.isPaid, recordToken)).rejects.toThrow('网络繁忙');
  await fetch(String(prepay).replace('prepay_id=', ''));
  expect(await isPaid()).toBe(true);
  expect(await balance()).toBe(before + 1030);
});

it('turns a presale that is paid at once into an order', async () => {
  const goodModels = [{ fkId: 8, productId: 1026, goodsId: 10261, cartCount: 2, defaultUnit: '罐' }];
  const { productinfo = '' } = await ask(groupBuy, { fkId: 8, marketType: 2, groupId: 201, userId: STORE, goodModels });
  await ask(mayJoinGroup, { SellerFKId: 8, GroupId: 201, GoodsInfo: productinfo });
  await expect(ask(mayJoinGroup, { SellerFKId: 8, GroupId: 0, GoodsInfo: productinfo })).rejects.toThrow();
  const data = await ask(GroupPlacingService.initGroupOrderConfirmData, productinfo);
  const { TotalAmount = 0, GroupItemId = 0, Goods = [] } = data;
  const payables = TotalAmount + 13;
  const { ConsigneeId, Consignee } = await toOrder({});
  const order = {
    Flag: 2,
    GroupId: 201,
    GroupItemId,
    ProductId: 1026,
    Goods,
    Earnest: 0,
    TotalAmount,
    TotalOrderAmount: payables,
    Taxes: 0,
    Freight: 13,
    FreeFreight: false,
    TotalWeight: 1,
    Supplier: { SupplierId: 8 },
    PayTypeId: 2,
    IsDelivery: 1 as const,
    DeliveryId: 2,
    ConsigneeId,
    Consignee,
    BuyRemark: ']]>&',
    InvoiceId: 0,
    InvoiceType: 0,
    Invoice: NO_INVOICE,
  };
  expect(packGroupOrderInfo(order)).toContain(`<Earnest>${payables}</Earnest><IsDelivery>1</IsDelivery>`);
  const { Result, Content = '' } = await ask(GroupPlacingService.submitGroupOrder, order);
  expect(Result).toBe('OK');
  const recordToken = await ask(PaymentService.getRecordToken, Content);
  await ask(PaymentService.requestPrePay, { recordToken, selectId: 101, passport: PASSWORD });
  expect((await orders())[0]).toMatchObject({
    OrderType: '预售订单',
    PayName: '预存款支付',
    PayStatus: 1,
    Payables: payables,
    BuyRemark: ']]>&',
  });
});

it.each([
  [{}, '请输入登录密码！'],
  [{ loginPwd: 'a' }, '请输入旧支付密码'],
  [
    { loginPwd: 'a', oldPwd: 'b', payPwd: '12345' },
    '您输入的新支付密码格式不正确！只能是6~20位英文、数字或者下划线以及点',
  ],
  [{ loginPwd: 'a', oldPwd: 'b', payPwd: '123456', againPwd: '1' }, '新支付密码与确认密码不一致！'],
])('sends no faulty pay password: %j', async (typed, text) => {
  await expect(ask(PaymentService.modifyPassport, { ...typed, recordToken: '' })).rejects.toThrow(text);
  const log = (await control('log')) as Logged[];
  expect(log.map((one) => one.operation)).not.toContain('payment.modify.passport');
});

it('finds the nearest pick-up point, and knows who pays no freight', async () => {
  const near = { latitude: 30.38, longitude: 120.04 };
  const { rows } = await ask(AnnexService.getPickPointPage, near);
  expect(rows[0]).toMatchObject({ Id: 1, distance: expect.any(Number) });
  expect(await ask(AnnexService.isFreeFreight, user.fkId)).toBe(false);
  expect(await ask(FeeService.calFreight, { FreightMode: 1, FreeFreight: true })).toBeNull();
});
