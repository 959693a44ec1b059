import { beforeEach, expect, test } from 'vitest';
import { Call, tokenOf } from './call.ts';
import { findGoods, quote, readLines } from './cart/quote.ts';
import { leftOf, soldOf } from './ledger.ts';
import { cents } from './money.ts';
import { loadOperations } from './operations.ts';
import { type Order, worthOf } from './orders/order.ts';
import { ship } from './orders/shipping.ts';
import { pointsBalance } from './payment/points.ts';
import { balanceOf } from './payment/prestore.ts';
import { enter, returned, returnItem, returns } from './returns/returns.ts';
import { createState, type State } from './state.ts';
import { readXml } from './xml.ts';

const operations = await loadOperations();
const STORE = 101;

let state: State;
let call: Call;
beforeEach(() => {
  state = createState();
  const manager = state.accounts.find((one) => one.role === 'manager');
  call = new Call({ Token: manager ? tokenOf(manager) : '' }, state);
});

const ask = (name: string, fields: object) =>
  operations.get(name)?.(new Call({ ...call.fields, ...fields } as Record<string, string>, state));

const find = (picks: (order: Order) => boolean, storeId = STORE): Order => {
  const order = state.orders.find((one) => one.StoreId === storeId && picks(one));
  if (!order) throw new Error('There is no such order.');
  return order;
};

/** What lies in the depots, less what can be sold, is what buyers wait for. */
function expectStock(): void {
  const promised = new Map<number, number>();
  for (const item of state.orders.filter((one) => one.Status >= 0 && one.Status !== 8).flatMap((one) => one.Children))
    promised.set(item.GoodsId, (promised.get(item.GoodsId) ?? 0) + leftOf(item));
  for (const { GoodsId, Depots, Stock } of state.products.flatMap((one) => one.Goods)) {
    const lies = Object.values(Depots).reduce((sum, one) => sum + one, 0);
    expect(lies - Stock, `promised of ${GoodsId}`).toBe(promised.get(GoodsId) ?? 0);
  }
}

const itemsXml = (items: { Id: number; Quantity: number }[]) =>
  items.map((one) => `<OrderItem><Id>${one.Id}</Id><Quantity>${one.Quantity}</Quantity></OrderItem>`).join('');

/** Hands over a half of the first goods, and receives the rest. */
function deliverShort(order: Order): { item: Order['Children'][number]; missing: number } {
  const [item] = order.Children;
  const [parcel] = order.Dispatchs;
  if (!item || !parcel) throw new Error('Nothing was shipped.');
  const missing = item.Quantity / 2;
  const given = parcel.Items.map((row) => ({
    Id: row.OrderItemId,
    Quantity: row.OrderItemId === item.Id ? missing : row.Quantity,
  }));
  const OrderItems = `<Orders><Order><Id>${order.Id}</Id><OrderItems>${itemsXml(given)}</OrderItems></Order></Orders>`;
  const sent = { OrderId: order.Id, DispatchId: parcel.Id, IsDelivery: 'false', OrderItems };
  ask('order.adjust.confirm', sent);
  // As after a lost reply.
  ask('order.adjust.confirm', sent);
  ask('order.trade.chkreceiving', { OddNumber: order.OddNumber });
  return { item, missing };
}

test('who is locked out of one of his stores still gets into the other', () => {
  for (const [locked, open] of [
    [105, '禾苗母婴店'],
    [106, '城西烟酒行'],
  ]) {
    for (const store of state.stores) store.Status = store.Id === locked ? 0 : 1;
    const login = { UserName: '13800002138', Password: 'chengxi888' };
    expect(ask('account.store.verify.login', login)).toMatchObject({ Name: open });
  }
});

test('staff read a cart at the prices at which its customer does', () => {
  // Ten boxes cost less each than one does.
  const { data } = ask('scrm.shopping.cart', { StoreId: STORE }) as { data: { SalesPrice: number }[] };
  expect(data.map((one) => one.SalesPrice)).toEqual([40.5, 39.6, 28.9]);
});

test('what was paid and did not arrive goes back to the store, its goods to their depot and its points to nobody', () => {
  const order = find((one) => one.Status === 6 && one.PayStatus === 1);
  const Taxes = cents(order.Payables * 0.13);
  Object.assign(order, { Taxes, Payables: order.Payables + Taxes, PaidMoney: order.PaidMoney + Taxes });
  const [points, money, paid] = [pointsBalance(call, STORE), balanceOf(call, STORE), order.PaidMoney];
  const goods = findGoods(state, order.Children[0]?.GoodsId ?? 0)?.goods;
  const before = { ...goods?.Depots };
  const { item, missing } = deliverShort(order);
  expect(order).toMatchObject({ Status: 7, PaidMoney: paid });
  expect(goods?.Depots[1]).toBe((before[1] ?? 0) + missing);
  expectStock();
  const part = ask('order.assign.waitingsendgoodsdetail', { AssignId: order.Id * 10 + 1 }) as {
    Items: Order['Children'];
  };
  expect(part.Items.map((one) => one.Quantity - one.SippingQuantity)).not.toContain(missing);

  const [back] = returns(call);
  expect(back).toMatchObject({ StoreId: STORE, Status: 30, OrderId: order.Id });
  expect(back?.Amount, 'with its taxes').toBeCloseTo(worthOf(item, missing) * 1.13, 1);
  ask('order.retreat.refund', { Id: back?.Id });
  expect(item.RefuQuantity).toBe(missing);
  expect(balanceOf(call, STORE)).toBeCloseTo(money + (back?.Amount ?? 0), 2);
  expect(soldOf(order)).toBeCloseTo(paid - (back?.Amount ?? 0), 2);
  expect(pointsBalance(call, STORE) - points).toBe(Math.floor(soldOf(order) / 10));
  expectStock();
});

test('an order that is still to be paid costs what was handed over', () => {
  const order = find((one) => one.Status === 6 && one.PayStatus === 0);
  const { item, missing } = deliverShort(order);
  const goods = order.Children.reduce((sum, one) => sum + one.AuxPrice * one.AuxQty, 0);
  expect(item.Quantity).toBe(missing);
  expect(returned(call, item.Id), 'nothing was given back').toBe(0);
  expect(order.Payables).toBeCloseTo(goods - order.OrderDiscount + order.Freight, 1);
  expectStock();
});

test('an order leaves from the depot that staff have named for it', () => {
  const order = find((one) => one.Status === 3 && one.PayStatus === 0);
  ask('order.seller.adjust', { OrderId: order.Id, ConfirmStatus: 1, ConfirmRemark: '好', MoveMode: 'ZT', DepotId: 2 });
  const goods = '<Goods><GoodsId>10011</GoodsId><AuxQty>1</AuxQty><Price>9</Price></Goods>';
  const buy = `<Buy><PayTypeId>1</PayTypeId><Payables>9</Payables><ProductInfo><![CDATA[${goods}]]></ProductInfo></Buy>`;
  const written = ask('supplier.submit.order', {
    Order: `<root><CustomerId>${STORE}</CustomerId><DepotId>3</DepotId>${buy}</root>`,
  });
  const proposed = (number: unknown, DepotId = -1) => {
    const OddNumber = Buffer.from(String(number)).toString('base64');
    const { depots } = ask('order.sendgoods.get', { OddNumber, DepotId }) as {
      depots: { Id: number; checked: number }[];
    };
    return depots.filter((one) => one.checked).map((one) => one.Id);
  };
  expect([proposed(order.OddNumber), proposed(written), proposed(written, 1)]).toEqual([[2], [3], [1]]);
  expect(ask('order.assign.info', { OrderId: order.Id })).toMatchObject([{ DepotName: '下沙分仓' }]);
});

test('what was weighed leaves, and comes back, in parts', () => {
  const order = find((one) => one.Status === 5 && one.PayStatus === 1);
  const [item] = order.Children;
  if (!item) throw new Error('Nothing was ordered.');
  Object.assign(item, { Quantity: 0.8 });
  order.Children = [item];
  for (const quantity of [0.7, 0.1]) ship(call, order, [{ item, quantity, depotId: 1 }], {});
  expect(order.Status).toBe(6);
  for (const quantity of [0.7, 0.1]) {
    const items = `<item><OrderId>${order.Id}</OrderId><ItemId>${item.Id}</ItemId><Quantity>${quantity}</Quantity></item>`;
    ask('order.manual.retreat', { ManualMode: 1, Items: items, Amount: 0 });
  }
});

test('goods that are given back in parts bring all the points that were paid for them', () => {
  const order = find((one) => one.Status === 7 && one.Children.length > 2, 103);
  Object.assign(order, { DeductionIntegral: 1000 });
  const points = () => pointsBalance(call, order.StoreId);
  const back = order.Children.map((item) => {
    const items = [returnItem(item, item.Quantity)];
    const { Id } = enter(call, { StoreId: order.StoreId, items, Status: 30 });
    const [before, sold] = [points(), Math.floor(soldOf(order) / 10)];
    ask('order.retreat.refund', { Id });
    return points() - before + sold - Math.floor(soldOf(order) / 10);
  });
  expect(back.reduce((sum, one) => sum + one, 0)).toBe(1000);
  expect(() => ask('order.retreat.refund', { Id: returns(call)[0]?.Id })).toThrow('单据状态已变化');
});

test('goods that are added to an order and dropped again leave it its discount', () => {
  const order = find((one) => one.Status === 3 && one.OrderDiscount > 0);
  const { Payables, Children: held } = order;
  const line = ({ Id, GoodsId, AuxPrice, AuxQty, AuxRate }: Order['Children'][number]) =>
    `<OrderItem><Id>${Id}</Id><GoodsId>${GoodsId}</GoodsId><SalesPrice>${AuxPrice}</SalesPrice><Quantity>${AuxQty}</Quantity><AuxRate>${AuxRate}</AuxRate></OrderItem>`;
  const adjust = (lines: Order['Children'], agreed = '') => {
    const rows = `${agreed}<OrderId>${order.Id}</OrderId><OrderItems>${lines.map(line).join('')}</OrderItems>`;
    ask('order.trade.adjustorder', { AdjustOrder: `<AdjustOrder>${rows}</AdjustOrder>` });
    return order.Payables;
  };
  const [like] = held;
  if (!like) throw new Error('Nothing was ordered.');
  const more = { ...like, Id: 0, AuxPrice: 100, AuxQty: 1 };
  expect([adjust([...held, more]), adjust(order.Children.slice(0, -1))]).toEqual([cents(Payables + 100), Payables]);
  const dear = { ...more, AuxPrice: 9000 };
  adjust([...order.Children, dear], '<DiscountType>Mins</DiscountType><OrderWholeDiscount>5</OrderWholeDiscount>');
  expect(adjust(order.Children.slice(0, -1))).toBeLessThan(Payables);
});

test('each line of a cart is rounded up to the cent, after a promotion of its own too', () => {
  const line = (id: number, price: number, count: number) =>
    `<Goods><GoodsId>${id}</GoodsId><AuxQty>${count}</AuxQty><PickingPrice>${price}</PickingPrice></Goods>`;
  const due = (goods: string) => {
    const { amount, discount } = quote(state, readLines(state, readXml(goods), STORE));
    return [amount, discount];
  };
  expect(due(line(10081, 1.0011, 1) + line(10621, 2.0011, 1))).toEqual([3.02, 0]);
  expect(due(line(10011, 250.0011, 1))).toEqual([250.01, 10]);
});

test.each([
  'payment.cashier.change',
  'payment.cashier.oncepay',
  'payment.cashier.pay',
  'payment.wechat.pay',
  'payment.transfer.picture',
])('%s takes nothing for an order that is void or paid', (operation) => {
  const order = find((one) => one.Status === 1 && one.PayStatus === 0 && one.PayTypeId === 2);
  const { Data } = ask('order.trade.immediatelypay', { OrderId: order.Id }) as { Data: string };
  const { recordToken: RecordToken } = ask('payment.cashier.passport', {
    Content: `<Data><![CDATA[${Data}]]></Data>`,
  }) as { recordToken: string };
  ask(operation, { RecordToken });
  ask('order.trade.cancel', { OrderId: order.Id, Cause: '商品选错了' });
  expect(() => ask(operation, { RecordToken })).toThrow('订单已支付或已作废');
});

test('a count that is changed in the cart leaves the tick as it was', () => {
  const [row] = state.carts;
  if (!row) throw new Error('The cart is empty.');
  row.IsChecked = 0;
  const { GoodsId, AuxRate, AddTime } = row;
  ask('order.cart.change', { UserId: row.StoreId, GoodsId, AuxRate, AuxQty: 7 });
  expect(row).toMatchObject({ AuxQty: 7, IsChecked: 0, AddTime });
});

test('goods that are chosen for a customer cost what he pays', () => {
  const priceFor = (storeId: number) => {
    const Condition = `<UserId>${storeId}</UserId>`;
    return ask('mall.goods.page', { GoodsName: '可乐', Condition }) as { Data: { AuxPrice: number }[] };
  };
  expect([0, STORE, 102].map((id) => priceFor(id).Data.map((one) => one.AuxPrice))).toEqual([[46.8], [46.8], [47.27]]);
});

test('whoever brings a group buy to its next price pays that', () => {
  const price = (count: number) => {
    const goods = `<Goods><Good><GoodsId>10151</GoodsId><Quantity>${count}</Quantity></Good></Goods>`;
    const ProductInfo = `<root><GroupId>101</GroupId>${goods}</root>`;
    return (ask('order.groupbuy.getorderinfo', { ProductInfo }) as { TotalAmount: number }).TotalAmount / count;
  };
  expect([17, 18].map(price)).toEqual([50, 48.5]);
});
