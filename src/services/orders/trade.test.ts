import { beforeEach, expect, test } from 'vitest';
import type { Done } from '@/core/answer';
import { toBase64 } from '@/core/utils/text';
import { toXml } from '@/core/utils/xml';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { clerkReports } from '@/services/figures/clerkReports';
import { ProductService } from '@/services/goods/product';
import { PaymentService } from '@/services/payment/payment';
import { RetreatService } from '@/services/returns/retreat';
import { ask, login, loginManager, withTenant } from '@/services/testTenant';
import { OrderService } from './order';
import { PlacingService } from './placing';
import type { ShippedGoods } from './shipping';
import { SupplierOrderService } from './supplierOrder';
import { toOrder } from './testOrder';

withTenant();

const STORE = 101;
const CLERK = 12;
const MILK = { productId: 1031, goodsId: 10311 };
const TEA = { productId: 1002, goodsId: 10021 };
/** Ten cases of 24 and seven of 8, paid later. */
const goods = [
  { GoodsId: MILK.goodsId, AuxRate: 24, AuxUnit: '箱', AuxQty: 10 },
  { GoodsId: TEA.goodsId, AuxRate: 8, AuxUnit: '箱', AuxQty: 7 },
];

async function place(wanted = goods): Promise<string> {
  const data = await ask(PlacingService.initOrderConfirmData, STORE, toBase64(toXml({ Goods: wanted })));
  const param = await toOrder(data, { PayTypeId: 5 });
  const id = await ask(PlacingService.submitOrder, { buyer: 1, buyerId: STORE, param });
  const [{ Content }] = await ask(PlacingService.selectOrder, id);
  return (Content as { OddNumber: string }).OddNumber;
}

/** What the manager reads about goods, the customer and the day; money in cents. */
async function books() {
  await loginManager();
  const depots = async ({ productId }: typeof MILK) =>
    (await ask(ProductService.getProductStockDistribution, { productId, fkId: 8 })).map((one) => Number(one.Stock));
  const cents = (money = 0) => Math.round(money * 100);
  const dealings = await ask(SupplierStoreService.getDealingPage, { storeName: '林溪便利店' });
  const figures = await ask(SupplierOrderService.getStatisticsInfo);
  const { TotalAmount } = await ask(clerkReports.getPerformanceReport, CLERK);
  const counts = await ask(SupplierOrderService.getOrderCount);
  return {
    milk: await depots(MILK),
    tea: await depots(TEA),
    owed: cents(dealings.rows[0].amount),
    prepaid: cents(dealings.rows[0].preAmount),
    today: cents(figures?.TodayOrderAmount),
    unpaid: cents(figures?.NoPayAmount),
    commission: cents(TotalAmount),
    counts: [counts.waitConfirmCount, counts.sendCount, counts.receiptCount, counts.endCount],
  };
}
type Books = Awaited<ReturnType<typeof books>>;

let start: Books;
beforeEach(async () => {
  start = await books();
  await login();
});

/** The books differ from those at the start by this much, and by nothing else. */
async function expectBooks(change: Partial<Books>) {
  const add = (from: number[], by: number[] = []) => from.map((one, at) => one + (by[at] ?? 0));
  expect(await books()).toEqual({
    milk: add(start.milk, change.milk),
    tea: add(start.tea, change.tea),
    owed: start.owed + (change.owed ?? 0),
    prepaid: start.prepaid + (change.prepaid ?? 0),
    today: start.today + (change.today ?? 0),
    unpaid: start.unpaid + (change.unpaid ?? 0),
    commission: start.commission + (change.commission ?? 0),
    counts: add(start.counts, change.counts),
  });
}

/** Ships so many pieces of both goods from a depot. */
async function ship(oddNumber: string, depotId: number, ...pieces: [milk: number, tea: number]) {
  const { Order: [order] = [], Data = [] } = await ask(SupplierOrderService.getSendGoods, { oddNumber, depotId });
  const lines: ShippedGoods[] = Data.filter((line) => [MILK.goodsId, TEA.goodsId].includes(line.GoodsId)).map(
    (line, at) => ({ ...line, orderItemId: line.OrderItemId, goodsId: line.GoodsId, depotId, _quantity: pieces[at] }),
  );
  // A line's own depot counts.
  return ask(SupplierOrderService.submitSendGoods, { orderId: order.Id, depotId: 1, isFull: false }, lines);
}

/** The store gives pieces back, the supplier takes them into its first depot and pays. */
async function giveBack(oddNumber: string, ...pieces: [milk: number, tea: number]): Promise<number> {
  await login();
  const { rows, orderId } = await ask(RetreatService.getOrderItem, oddNumber);
  const back = rows.map((row, at) => ({ row, Quantity: pieces[at] ?? 0 })).filter(({ Quantity }) => Quantity > 0);
  const item = back.map(({ row, Quantity }) => ({ ItemId: row.Id, GoodsId: row.GoodsId, Quantity, OrderId: orderId }));
  const amount = back.reduce((sum, { row, Quantity }) => sum + Math.round(row.pay_price * Quantity * 100) / 100, 0);
  const Refund = { amount, RefundType: 0, Items: { item } };
  const text = toXml({ Reason: '临期', OrderId: orderId, ReType: 1, ContextXml: { Refund } });
  await ask(RetreatService.submitApply, text);
  const { rows: documents } = await ask(RetreatService.getRetreatPage, 1, 1, { FKId: STORE, FKFlag: 1 });
  const id = documents[0].Id;
  await loginManager();
  await ask(RetreatService.acceptApply, { id, addressId: '良渚物流园6号库,售后仓,0571-88001234' });
  await login();
  const { RetreatItem: items } = await ask(RetreatService.getDetail, documents[0].OddNumber);
  await ask(RetreatService.sendRetreat, { RetreatId: id, LogisticsName: '顺丰速运', OddNumber: 'SF1' }, items);
  await loginManager();
  await ask(RetreatService.confirmReceipt, { id, status: 20, items, depotId: 1 });
  await ask(RetreatService.confirmRefund, { id, remark: '已核对' });
  return Math.round(amount * 100);
}

test('an order is audited, shipped in parts, received, collected and given back, and all books agree', async () => {
  const oddNumber = await place();
  await loginManager();
  const order = await ask(SupplierOrderService.getOrderDetail, oddNumber);
  const due = Math.round(order.Payables * 100);
  const placed = { owed: due, unpaid: due, today: due };
  await expectBooks({ ...placed, counts: [1, 0, 0, 0] });

  await ask(SupplierOrderService.auditOrder, { OrderId: order.Id, ConfirmStatus: 1, ConfirmRemark: '同意' });
  await expectBooks({ ...placed, counts: [0, 1, 0, 0] });

  await ship(oddNumber, 1, 96, 0);
  await expectBooks({ ...placed, milk: [-96, 0], counts: [0, 1, 1, 0] });
  await expect(ship(oddNumber, 2, 145, 0)).rejects.toThrow('发货失败,');
  await ship(oddNumber, 2, 144, 56);
  const gone = { milk: [-96, -144], tea: [0, -56] };
  await expectBooks({ ...placed, ...gone, counts: [0, 0, 1, 0] });

  await login();
  expect(await ask(OrderService.getDispatchInfo, order.Id)).toHaveLength(2);
  await ask(OrderService.confirmReceive, oddNumber);
  await expectBooks({ ...placed, ...gone, counts: [0, 0, 0, 1] });

  const { Data } = await ask(SupplierOrderService.mergePayee, { orderIds: String(order.Id), payTypeId: 5 });
  const recordToken = await ask(PaymentService.getRecordToken, Data);
  await ask((done: Done<unknown>) => PaymentService.requestOfflinePay({ recordToken, selectId: 114 }, done));
  const sold = due - Math.round((order.Freight + order.Taxes) * 100);
  const paid = { today: due, counts: [0, 0, 0, 1] };
  const commission = Math.round(sold * 0.02);
  await expectBooks({ ...gone, ...paid, commission });
  // Cash in the hands of staff is found by its way.
  const cash = (await ask(clerkReports.getClerkPaymentList)).find((one) => one.Name === '现金收款');
  const receipts = await ask(clerkReports.getAchievementDetail, { clerkId: CLERK, paymentId: cash?.Id ?? -1 });
  expect(receipts.rows.map((one) => one.OddNumber)).toEqual([oddNumber]);

  const first = await giveBack(oddNumber, 47, 0);
  const kept = Math.round((sold - first) * 0.02);
  await expectBooks({
    ...gone,
    ...paid,
    milk: [-49, -144],
    prepaid: first,
    commission: kept,
    today: due - first,
  });
  const rest = await giveBack(oddNumber, 193, 56);
  const back = first + rest;
  await expectBooks({ ...paid, milk: [144, -144], tea: [56, -56], prepaid: back, today: due - back });
  // All that was paid for goods is back, the discounts taken off.
  expect(back).toBe(sold);
});

test('all that was sold by weight can be given back, also where the site has fewer decimals', async () => {
  const oddNumber = await place([{ GoodsId: MILK.goodsId, AuxRate: 0.5, AuxUnit: '斤', AuxQty: 3.25 }]);
  await loginManager();
  const { Id } = await ask(SupplierOrderService.getOrderDetail, oddNumber);
  await ask(SupplierOrderService.auditOrder, { OrderId: Id, ConfirmStatus: 1, ConfirmRemark: '同意' });
  await ship(oddNumber, 1, 1.625, 0);
  await login();
  await ask(OrderService.confirmReceive, oddNumber);
  const { rows } = await ask(RetreatService.getOrderItem, oddNumber);
  expect(rows.map((row) => row.max_quantity)).toEqual([1.625]);
});
