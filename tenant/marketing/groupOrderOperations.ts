import { type Call, type Operations, refuse } from '../call.ts';
import { findGoods } from '../cart/quote.ts';
import { day, stamp } from '../dates.ts';
import { dueOf } from '../ledger.ts';
import { cents } from '../money.ts';
import { type Order, orderItem } from '../orders/order.ts';
import { fileOrder, newOrderId, payTextOf, readPlace } from '../orders/orderBook.ts';
import { type Payment, payText, sponsors } from '../payment/cashier.ts';
import { records } from '../records.ts';
import { SITE } from '../site/site.ts';
import type { State } from '../state.ts';
import { readXml, type Xml } from '../xml.ts';
import type { GroupActivity } from './activities.ts';
import { groupPhase, groupPrice, joinedOf, offeredOf } from './markets.ts';

/** A store's part in a group buy or presale. Once the activity comes about, an ordinary order takes over. */
interface GroupOrder {
  Id: number;
  StoreId: number;
  GroupId: number;
  Flag: 1 | 2;
  GroupType: number;
  GroupNumber: string;
  AddTime: string;
  /** 1 to pay, 2 deposit paid, 3 come about, 4 failed, 5 void. */
  step: 1 | 2 | 3 | 4 | 5;
  OrderId: number;
  place: ReturnType<typeof readPlace>;
  Remark: string;
  goods: { GroupItemId: number; GoodsId: number; Quantity: number; GroupPrice: number; BuyRemark: string }[];
  TotalAmount: number;
  Freight: number;
  Taxes: number;
  TotalOrderAmount: number;
  /** What is paid first: the deposit, or all of it. */
  Earnest: number;
}

const STEPS = {
  1: ['', '待付定金', '已付定金', '拼团成功', '拼团失败', '已作废'],
  2: ['', '待付款', '已付款', '交易成功', '预售失败', '已作废'],
};
const SPONSOR = { 1: 14, 2: 15 } as const;

const groupOf = (state: State, id: number) => state.groups.find((one) => one.Id === id) ?? refuse('活动不存在或已结束');

const groupOrders = records((state): GroupOrder[] => {
  const steps: [groupId: number, step: GroupOrder['step'], age: number][] = [
    [101, 1, 0],
    [103, 2, 1],
    [102, 4, 9],
    [202, 1, 0],
    [201, 5, 6],
  ];
  return steps.map(([id, step, age], at) => {
    const group = groupOf(state, id);
    const GoodsId = group.Items[0]?.GoodsId ?? 0;
    const to = state.addresses.find((one) => one.StoreId === 101);
    const Quantity = 10;
    const GroupPrice = groupPrice(group, Quantity);
    const TotalAmount = cents(GroupPrice * Quantity);
    const address = {
      Province: to?.Province,
      City: to?.City,
      Area: to?.Area,
      Address: to?.Address,
      Mobile: to?.Mobile,
    };
    const fields = Object.entries({ ...address, Name: to?.Name }).map(([name, text]) => `<${name}>${text}</${name}>`);
    return {
      Id: 700 - at,
      StoreId: 101,
      GroupId: id,
      Flag: group.Flag,
      GroupType: group.GroupType,
      GroupNumber: `PT${day(-age).slice(0, 10).replaceAll('-', '')}${700 - at}`,
      AddTime: day(-age, '00:05:12'),
      step,
      OrderId: 0,
      place: readPlace(readXml(`<Consignee>${fields.join('')}</Consignee>`)),
      Remark: '',
      goods: [{ GroupItemId: group.Items[0]?.GroupItemId ?? 0, GoodsId, Quantity, GroupPrice, BuyRemark: '' }],
      TotalAmount,
      Freight: 0,
      Taxes: 0,
      TotalOrderAmount: TotalAmount,
      Earnest: group.Earnest ? cents(group.Earnest * Quantity) : TotalAmount,
    };
  });
});

const one = (call: Call, id: number) => {
  const found = groupOrders(call).find((row) => row.Id === id);
  return found && (call.account?.flag !== 1 || call.account.partyId === found.StoreId) ? found : refuse('订单不存在');
};

const regular = (call: Call, row: GroupOrder): Order | undefined =>
  call.state.orders.find((order) => order.Id === row.OrderId);

function products(call: Call, row: GroupOrder) {
  const group = groupOf(call.state, row.GroupId);
  return row.goods.map((line) => {
    const found = findGoods(call.state, line.GoodsId) ?? refuse('商品不存在');
    return {
      Id: line.GroupItemId,
      ProductId: found.product.ProductId,
      GoodsId: line.GoodsId,
      ProductName: found.product.ProductName,
      GoodsName: found.product.ProductName,
      DefaultPic: found.goods.DefaultPic,
      SpecValue: found.goods.SpecValue,
      GroupPrice: line.GroupPrice,
      Quantity: line.Quantity,
      Unit: found.product.Unit,
      AuxUnit: found.product.Unit,
      Earnest: cents(group.Earnest * line.Quantity),
      Flag: row.Flag,
      GroupType: row.GroupType,
      BuyRemark: line.BuyRemark,
    };
  });
}

/** 1 open, 2 the first payment is made and more may be due, 3 done, -1 over without success. */
const statusOf = (row: GroupOrder, order?: Order) =>
  row.step > 3 ? -1 : row.step === 3 && order?.PayStatus === 3 ? 2 : row.step;

function toRow(call: Call, row: GroupOrder) {
  const order = regular(call, row);
  const { Id, GroupNumber, GroupType, AddTime, Earnest } = row;
  return {
    Id,
    GroupNumber,
    GroupType,
    AddTime,
    Earnest,
    SellerName: SITE.name,
    SellerFKFlag: SITE.Proprietor,
    SellerFKId: SITE.ProprietorId,
    BuyerName: call.state.stores.find((store) => store.Id === row.StoreId)?.Name ?? '',
    Status: statusOf(row, order),
    GroupStatus: STEPS[row.Flag][row.step],
    PayStatus: row.step === 1 || row.step === 5 ? 0 : 1,
    OrderId: row.OrderId,
    OddNumber: order?.OddNumber ?? '',
    OrderStatus: order?.Status ?? -1,
    OrderPayStatus: order?.PayStatus ?? -1,
    Payables: order?.Payables ?? 0,
    OrderAmount: row.TotalOrderAmount,
    Products: products(call, row),
  };
}

/** What the confirmation page is told about goods of an activity. */
function confirm(call: Call) {
  const [root] = call.xml('ProductInfo').all('root');
  if (!root) return refuse('商品信息不正确');
  const group = groupOf(call.state, Number(root.get('GroupId')));
  const lines = root.all('Goods')[0]?.all('Good') ?? [];
  const TotalQuantity = lines.reduce((sum, line) => sum + Number(line.get('Quantity')), 0);
  const price = groupPrice(group, TotalQuantity);
  const Goods = lines.map((line) => {
    const item = group.Items.find((row) => row.GoodsId === Number(line.get('GoodsId'))) ?? refuse('商品不在活动中');
    const { product, goods } = findGoods(call.state, item.GoodsId) ?? refuse('商品不存在');
    const Quantity = Number(line.get('Quantity'));
    return {
      Id: item.GroupItemId,
      ProductId: product.ProductId,
      GoodsId: goods.GoodsId,
      DefaultPic: goods.DefaultPic,
      ProductName: product.ProductName,
      SpecValue: goods.SpecValue,
      GroupPrice: price,
      Earnest: cents(group.Earnest * Quantity),
      Unit: product.Unit,
      Quantity,
      BuyRemark: '',
      Weight: product.Weight,
    };
  });
  const TotalAmount = cents(price * TotalQuantity);
  const TotalEarnest = group.Earnest ? cents(group.Earnest * TotalQuantity) : TotalAmount;
  return {
    Goods,
    GroupType: group.GroupType,
    GroupId: group.Id,
    GroupItemId: Goods[0]?.Id ?? 0,
    ProductId: group.ProductId,
    TotalAmount,
    TotalWeight: cents(Goods.reduce((sum, line) => sum + line.Weight * line.Quantity, 0)),
    TotalOrderAmount: TotalAmount,
    TotalQuantity,
    TotalEarnest,
    TotalRetainage: cents(TotalAmount - TotalEarnest),
    Result: 1,
    SettleType: 0,
    SupplierId: SITE.ProprietorId,
    SupplierName: SITE.name,
    Freight: 0,
    IsFreeFreight: 0,
  };
}

const firstPayText = (row: GroupOrder) =>
  payText({
    payType: 2,
    storeId: row.StoreId,
    sponsor: SPONSOR[row.Flag],
    ids: [row.Id],
    number: row.GroupNumber,
    amount: row.Earnest,
  });

/** Why the activity does not take this order. */
function limit(call: Call, group: GroupActivity, storeId: number, quantity: number): string {
  if (groupPhase(group) !== 2) return '活动已结束';
  if (quantity > offeredOf(group) - joinedOf(group)) return '活动库存不足';
  const placed = groupOrders(call).filter((row) => row.StoreId === storeId && row.GroupId === group.Id && row.step < 4);
  return group.LimitOrders && placed.length >= group.LimitOrders ? `每个客户限购${group.LimitOrders}单` : '';
}

function submit(call: Call) {
  const StoreId = call.caller.partyId;
  const [root] = call.xml('OrderInfo').all('root');
  if (!root) return refuse('订单内容不正确');
  const read = (name: string, from: Xml = root) => Number(from.get(name)) || 0;
  const group = groupOf(call.state, read('GroupId'));
  const lines = root.all('Goods')[0]?.all('Good') ?? [];
  const quantity = lines.reduce((sum, line) => sum + read('Quantity', line), 0);
  const price = groupPrice(group, quantity);
  const goods = lines.map((line) => ({
    GroupItemId: read('GroupItemId', line),
    GoodsId: read('GoodsId', line),
    Quantity: read('Quantity', line),
    GroupPrice: price,
    BuyRemark: line.get('BuyRemark'),
  }));
  const reason = limit(call, group, StoreId, quantity);
  if (reason) return { Result: 'Limit', Content: reason };
  const TotalAmount = cents(price * quantity);
  const [Freight, Taxes] = [cents(read('Freight')), cents(read('Taxes'))];
  const TotalOrderAmount = cents(TotalAmount + Freight + Taxes);
  if (!quantity || Math.abs(TotalOrderAmount - read('Payables')) > 0.011) {
    return { Result: 'Changed', Content: '订单金额已变化，请重新结算' };
  }
  const Id = Math.max(700, ...groupOrders(call).map((row) => row.Id)) + 1;
  const AddTime = stamp(new Date());
  const row: GroupOrder = {
    Id,
    StoreId,
    GroupId: group.Id,
    Flag: group.Flag,
    GroupType: group.GroupType,
    AddTime,
    GroupNumber: `PT${AddTime.slice(0, 10).replaceAll('-', '')}${Id}`,
    step: 1,
    OrderId: 0,
    place: readPlace(root),
    Remark: root.get('Remark'),
    goods,
    TotalAmount,
    Freight,
    Taxes,
    TotalOrderAmount,
    Earnest: group.Earnest ? cents(read('Earnest')) : TotalOrderAmount,
  };
  groupOrders(call).unshift(row);
  return { Result: 'OK', Content: firstPayText(row) };
}

/** The first payment joins the activity; once enough have joined, the ordinary order follows. */
function join(call: Call, row: GroupOrder, PayName: string): void {
  const group = groupOf(call.state, row.GroupId);
  for (const line of row.goods) {
    const item = group.Items.find((one) => one.GroupItemId === line.GroupItemId);
    if (item) item.ActualQuantity += line.Quantity;
  }
  row.step = 2;
  if (row.Flag === 1 && joinedOf(group) < (group.PriceRules[0]?.MinQuantity ?? 0)) return;
  row.step = 3;
  const Id = newOrderId(call);
  const isPaid = row.Earnest >= row.TotalOrderAmount;
  const Children = row.goods.flatMap((line, at) => {
    const found = findGoods(call.state, line.GoodsId);
    if (!found) return [];
    const price = { Price: line.GroupPrice, AuxPrice: line.GroupPrice, AuxRate: 1, AuxUnit: found.product.Unit };
    const item = orderItem(Id * 10 + at, Id, found.product, found.goods, line.Quantity);
    return [{ ...item, ...price, Quantity: line.Quantity, BuyRemark: line.BuyRemark }];
  });
  fileOrder(call, {
    ...row.place,
    Id,
    OddNumber: `${stamp(new Date()).slice(0, 10).replaceAll('-', '')}${Id}`,
    StoreId: row.StoreId,
    Children,
    Status: isPaid ? 5 : 1,
    PayStatus: isPaid ? 1 : 3,
    PayTypeId: 2,
    PayName,
    PayTime: stamp(new Date()),
    PayEndTime: isPaid ? '' : group.EndTime,
    OrderType: row.Flag === 1 ? '拼团订单' : '预售订单',
    OrderTypeId: row.Flag,
    SourceName: '手机端',
    CancelStatus: 2,
    ProductAmount: row.TotalAmount,
    Freight: row.Freight,
    Taxes: row.Taxes,
    Payables: row.TotalOrderAmount,
    PaidMoney: Math.min(row.Earnest, row.TotalOrderAmount),
    BuyRemark: row.Remark,
  });
  row.OrderId = Id;
}

const sponsor = (name: string) => ({
  name,
  due: (call: Call, { ids }: Payment) => {
    const row = one(call, ids[0] ?? 0);
    return row.step === 1 ? row.Earnest : refuse('订单已支付或已作废');
  },
  settle: (call: Call, { ids, PayName }: Payment) => join(call, one(call, ids[0] ?? 0), PayName),
});
sponsors[SPONSOR[1]] = sponsor('拼团');
sponsors[SPONSOR[2]] = sponsor('预售');

function detail(call: Call) {
  const row = one(call, call.number('OrderId'));
  const { Name, Mobile, Province, City, Area, Address } = {
    ...row.place,
    Name: row.place.RealName,
  };
  const order = regular(call, row);
  return {
    ...toRow(call, row),
    PayEndTime: row.step === 1 ? groupOf(call.state, row.GroupId).EndTime : '',
    ProductInfo: products(call, row),
    Consignee: [{ Name, Mobile, Province, City, Area, Address }],
    Invoice: [row.place.Invoice],
    Remark: row.Remark,
    TotalAmount: row.TotalAmount,
    Freight: row.Freight,
    InvoiceAmount: row.Taxes,
    Retainage: order ? dueOf(order) : cents(row.TotalOrderAmount - row.Earnest),
    TotalOrderAmount: row.TotalOrderAmount,
    PayableIntegral: 0,
    DeductionIntegral: 0,
    UserName: call.state.stores.find((store) => store.Id === row.StoreId)?.Name ?? '',
    DeliveryName1: row.place.DeliveryName1,
    DeliveryTime: row.place.DeliveryTime,
  };
}

export const operations: Operations = {
  'order.groupbuy.getorderinfo': confirm,
  'order.groupbuy.submits': submit,
  'order.groupbuy.getordercount': (call) =>
    groupOrders(call).filter(
      (row) => row.StoreId === call.storeId && row.GroupId === call.number('GroupId') && row.step < 4,
    ).length,
  'order.groupbuy.list': (call) => {
    const word = call.text('Keyword');
    const step = call.number('OrderStatus');
    const rows = groupOrders(call)
      .filter((row) => row.StoreId === call.caller.partyId && row.Flag === call.number('Flag', 1))
      .filter((row) => !step || row.step === step)
      .map((row) => toRow(call, row))
      .filter((row) => (row.GroupNumber + row.OddNumber).includes(word));
    return { TotalCount: rows.length, Data: call.page(rows) };
  },
  'order.groupbuy.getorderdetail': detail,
  /** Type 1 the first payment, 2 what is left of the ordinary order. */
  'order.groupbuy.paydata': (call) => {
    const row = one(call, call.number('OrderId'));
    if (call.number('Type', 1) === 2) return payTextOf(call, [row.OrderId]);
    return row.step === 1 ? firstPayText(row) : refuse('订单已支付或已作废', '', '订单已支付或已作废');
  },
  'order.groupbuy.cancel': (call) => {
    const row = one(call, call.number('Id'));
    if (row.step !== 1) refuse('已支付的订单不能取消');
    row.step = 5;
  },
};
