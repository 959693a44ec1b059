import { expect, test, vi } from 'vitest';
import type { Done } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { toFloat } from '@/core/utils/numbers';
import { toOrderModels } from '@/models/orders/orderRecord';
import { OrderGroup, OrderStatus } from '@/models/orders/orderStates';
import { clerkReports } from '@/services/figures/clerkReports';
import { PaymentService } from '@/services/payment/payment';
import { StoreAddressService } from '@/services/places/address';
import { RetreatService } from '@/services/returns/retreat';
import { ask, login, loginManager, withTenant } from '@/services/testTenant';
import type { Logged } from '../../../tenant/control';
import type { AdjustedLine } from './adjusting';
import { OrderService } from './order';
import { SupplierOrderService } from './supplierOrder';

const { texts, control, fault } = withTenant();

const calls = async (operation: string) =>
  ((await control('log')) as Logged[]).filter((one) => one.operation.toLowerCase() === operation);
const pick = async (status: number) => (await ask(SupplierOrderService.getOrderList, { status, storeId: 101 })).rows;

test('staff collect the open orders of a store in one payment', async () => {
  const { rows } = await ask(OrderService.getOrderPage, 1, 20, { FKId: 101, FKFlag: 1, Status: OrderGroup.unpaid });
  const due = rows.reduce((sum, one) => sum + Number(one.Payables) - Number(one.PaidMoney), 0);
  await loginManager();
  const orders = { orderIds: rows.map((one) => one.Id).join(','), payTypeId: 1, mergePayType: 3 };
  const { Data } = await ask(SupplierOrderService.mergePayee, orders);
  const recordToken = await ask(PaymentService.getRecordToken, Data);
  const payment = await ask(PaymentService.getPayments, recordToken);
  expect(payment).toMatchObject({ Payable: expect.closeTo(due), IsPayable: 0 });
  await expect(ask(SupplierOrderService.mergePayee, { ...orders, orderIds: '' })).rejects.toThrow('请选择订单');
});

test('the rest of an order comes in on its own way, and what was paid before stays where it was', async () => {
  await loginManager();
  const order = (await pick(OrderGroup.unpaid)).find((one) => one.PaidMoney > 0);
  const receipts = async () => {
    const { rows } = await ask(clerkReports.getAchievementDetail, {
      clerkId: 12,
      beginTime: '2000-01-01',
      pageSize: 500,
    });
    return rows.filter((one) => one.OddNumber === order?.OddNumber);
  };
  const before = await receipts();
  expect(before).toMatchObject([{ TotalAmount: order?.PaidMoney }]);
  const { Data } = await ask(SupplierOrderService.mergePayee, { orderIds: String(order?.Id), payTypeId: 2 });
  const recordToken = await ask(PaymentService.getRecordToken, Data);
  await ask((done: Done<unknown>) => PaymentService.requestOfflinePay({ recordToken, selectId: 114 }, done));
  const [rest, ...earlier] = await receipts();
  expect(rest).toMatchObject({ PaymentName: '现金收款', TotalAmount: order?.WaitPayables });
  expect(earlier).toEqual(before);
});

test('only a refused order leads back to the list', async () => {
  const navigate = vi.spyOn(NavigateHelper, 'navigate').mockImplementation(() => {});
  await loginManager();
  await fault({ operation: 'order.trade.getorderinfo', kind: 'garble', times: 1 });
  const open = () => ask(SupplierOrderService.getOrderDetail, '404');
  await expect(open()).rejects.toThrow('网络繁忙');
  expect(navigate).not.toHaveBeenCalled();
  await expect(open()).rejects.toThrow(/^$/);
  expect(texts).toEqual(['您没有权限查看此订单信息！']);
  expect(navigate).toHaveBeenCalledWith('SupplierOrderList');
  navigate.mockRestore();
});

const line = (rest: Partial<AdjustedLine> = {}): AdjustedLine => ({ orderItemId: 1, auxQty: 2, auxRate: 6, ...rest });
const gone = line({ status: -1, weight: 9 });

test.each([
  ['请选择支付方式', [line()], 0, {}],
  ['请输入修改数量', [gone, line({ auxQty: 0 })], 0, { payTypeId: 2 }],
  ['请先添加商品', [gone], 0, { payTypeId: 2 }],
  ['', [line({ auxQty: 0 })], 1, { payTypeId: 2 }],
])('a changed order lacks "%s"', (msg, lines, PayStatus, change) => {
  const made = SupplierOrderService.getUpdateOrderXml(lines, { Id: 5, PayStatus }, change);
  expect(made).toMatchObject({ msg, status: !msg });
  if (!msg) expect(made.xml).toContain('<OrderItems></OrderItems>');
});

test('an unpaid order is changed: the store owes what its goods cost now', async () => {
  await loginManager();
  const [{ OddNumber }] = (await pick(OrderGroup.unpaid)).filter((one) => one.PayStatus === 0 && one.ChildrenCount > 1);
  const order = await ask(SupplierOrderService.getOrderDetail, OddNumber);
  const [first, second, ...others] = order.data.map((item) => ({ ...item, orderItemId: item.Id }));
  const boxes = { ...second, auxQty: 3, auxUnit: '箱', auxRate: 6 };
  const gift = { ...second, orderItemId: 0, auxQty: 1, auxPrice: 0, isGift: 1 };
  const lines = [{ ...first, status: -1 }, boxes, gift, ...others.map((one) => ({ ...one, status: -1 }))];
  const of = { orderId: order.Id, deliveryId: order.OrderDeliveryId, totalAmount: 100 };
  const freight = await ask(SupplierOrderService.calculateFreight, of, lines);
  const [{ fields }] = await calls('order.freight.reload');
  const sent = [fields.DeliveryId, fields.BuyCount, fields.Weight].map(Number);
  expect([freight, ...sent]).toEqual([13, order.DeliveryId, 3 * 6, second.weight]);

  const [branch] = await ask(StoreAddressService.loadUserAddressList, { fkId: 101, keyword: '分店' });
  const { PayTypeId: payTypeId } = order;
  const change = { payTypeId, consigneeId: branch.Id, discountType: 'Rebate', discountValue: 0.9 } as const;
  await ask(SupplierOrderService.updateOrder, lines, { ...order, Taxes: 0, Freight: 13 }, change);
  await login();
  const [shown] = toOrderModels('orderLine', [await ask(OrderService.getDetail, OddNumber)]);
  const amount = toFloat(second.auxPrice * 3);
  expect(shown).toMatchObject({ data: [{ isGift: 0 }, { isGift: 1 }], ProductAmount: amount });
  expect(shown.Address).toBe(branch.Address);
  // A tenth less, beside the discounts that the line has kept.
  expect(shown.OrderDiscount).toBeGreaterThanOrEqual(toFloat(amount / 10));
  expect(shown.Payables).toBe(toFloat(amount - shown.OrderDiscount + 13));
});

test('what will never be shipped is paid back, or owed no longer', async () => {
  await loginManager();
  const [partly] = (await pick(OrderGroup.toReceive)).filter((one) => one.Status === OrderStatus.partlyShipped);
  await ask(SupplierOrderService.stopReceiving, partly.Id);
  const [refund] = (await ask(RetreatService.getRetreatList, { storeId: 101, status: 30 })).rows;
  const shipped = await ask(SupplierOrderService.getOrderDetail, partly.OddNumber);
  expect(shipped.Status).toBe(OrderStatus.shipped);
  const funds = await ask(SupplierOrderService.getReceiveFundInfo, partly.Id);
  expect(funds?.Refund?.map((one) => [one.OddNumber, one.Status])).toEqual([[refund.OddNumber, 3]]);
});

test('the steps answer with what to say of them, and a wish to cancel needs an opinion', async () => {
  await loginManager();
  const [cancelling] = await pick(OrderGroup.cancelling);
  const answer = (remark: string) =>
    ask(SupplierOrderService.saveAuditCancel, { orderId: cancelling.Id, status: 1, remark });
  await expect(answer('')).rejects.toThrow('请输入审核意见');
  expect(await answer('同意')).toBe('订单取消审核操作成功');
  await expect(answer('同意')).rejects.toThrow('订单取消审核操作失败:客户没有申请取消此订单');
  const [unshipped] = await pick(OrderGroup.unpaid);
  await expect(ask(SupplierOrderService.confirmReceive, unshipped.OddNumber)).rejects.toThrow('确认收货失败');
  expect(texts).toEqual([]);
  const log = await ask(SupplierOrderService.getOrderLogInfo, cancelling.Id);
  expect(log[0]).toMatchObject({ ProcInfo: '同意取消', Descs: '同意' });
});

test('a remittance counts as paid once staff have seen the money', async () => {
  await loginManager();
  const [{ Id, OddNumber, Payables }] = (await ask(SupplierOrderService.getOrderList, { status: OrderGroup.toBook }))
    .rows;
  await ask(SupplierOrderService.confirmReceivables, Id);
  const order = await ask(SupplierOrderService.getOrderDetail, OddNumber);
  expect(order).toMatchObject({ StatusText: '待发货', PaidMoney: Payables });
});

test('what a store owes for goods on their way is remitted, and they stay on it', async () => {
  const [{ Id = 0, OddNumber = '' }] = (await ask(OrderService.getArrearsOrderPage, 1, 1, { FKId: 101, FKFlag: 1 }))
    .rows;
  await ask(PaymentService.uploadVoucher, await ask(OrderService.arrearRepay, [Id]), '/receipt.png');
  await loginManager();
  const order = () => ask(SupplierOrderService.getOrderDetail, OddNumber);
  expect(await order()).toMatchObject({ StatusText: '待收货', PayStatus: 2 });
  await ask(SupplierOrderService.confirmReceivables, Id);
  expect(await order()).toMatchObject({ StatusText: '待收货', PayStatus: 1, PayName: '转账汇款' });
});

test('goods that were received but not stored are only stored at the next try', async () => {
  await loginManager();
  const [{ OddNumber, Id: id }] = (await ask(RetreatService.getRetreatList, { status: 20 })).rows;
  const { RetreatItem: items } = await ask(RetreatService.getDetail, OddNumber);
  await fault({ operation: 'order.retreat.toreceive', kind: 'garble', times: 1 });
  await fault({ operation: 'order.retreat.inventoryin', kind: 'refuse', message: '盘点中', times: 1 });
  // On some servers the return looks as before until its goods are in stock.
  const receive = () => ask(RetreatService.confirmReceipt, { id, status: 20, items, depotId: 2 });
  // Nobody knows whether the first try has arrived: it is made again.
  await expect(receive()).rejects.toThrow('暂未收到');
  await expect(receive()).rejects.toThrow('入库单生成失败:盘点中');
  await receive();
  expect((await ask(RetreatService.getDetail, OddNumber)).Retreat.depotId).toBe(2);
  expect(await calls('order.retreat.toreceive')).toHaveLength(2);
  await expect(receive()).rejects.toThrow('单据状态已变化');
  expect(await calls('order.retreat.inventoryin')).toHaveLength(2);
});

test('staff take goods back that stand on no order, and change the document', async () => {
  await loginManager();
  const xml =
    '<RetreatItem><GoodsId>10011</GoodsId><Quantity>2</Quantity><Price>40</Price><Radix>15</Radix></RetreatItem>';
  const fetched = {
    storeId: 102,
    xml,
    refundType: 2,
    bankId: 2,
    amount: 80,
    isRecycle: true,
    depotId: 2,
    moveMode: 'ZT',
  } as const;
  await ask(RetreatService.submitRetreatApply, { ...fetched, city: '杭州市', remark: '临期' });
  const open = async () => (await ask(RetreatService.getRetreatList, { reType: 4 })).rows;
  const [{ OddNumber, Id: inventoryId }] = await open();
  const { Retreat, RetreatItem } = await ask(RetreatService.getDetail, OddNumber);
  expect(Retreat).toMatchObject({
    Total: 80,
    AccountName: '赵国强',
    MoveMode: 'ZT',
    ShipCity: '杭州市',
    depotId: 2,
    Quantity: 2,
  });
  expect(RetreatItem).toMatchObject([{ GoodsId: 10011, OrderId: 0, Payables: 80, Radix: 15, Price: 40 }]);
  await ask(RetreatService.submitRetreatApply, { ...fetched, inventoryId, amount: 70 });
  expect((await open()).map((one) => [one.Id, one.RefundAmount])).toEqual([[inventoryId, 70]]);
});
