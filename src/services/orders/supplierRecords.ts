import { type Data, type Done, type Reply, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { callList, callPage, callRecord, callReply } from '@/core/http/http';
import { num, text } from '@/core/utils/read';
import { toBase64 } from '@/core/utils/text';
import { type OrderModel, toOrderModels } from '@/models/orders/orderRecord';
import { OrderGroup } from '@/models/orders/orderStates';
import { siteFields, userToken } from '@/services/identity';
import { filled, firstRow, type Paging, readingRows, whichPage } from '@/services/paged';
import { type Dispatch, OrderService, type RetreatRow, refusedOrder } from './order';

const COUNTS = [
  ...(['AllOrderCount', 'AllOrderAmount', 'SubmitCount', 'SubmitAmount'] as const),
  ...(['WaitConfirmCount', 'WaitConfirmAmount', 'SendCount', 'SendAmount', 'ReceiptCount', 'ReceiptAmount'] as const),
  ...(['EndCount', 'EndAmount', 'CancelCount', 'CancelAmount', 'QXZCount', 'QXZAmount'] as const),
  ...(['NotPayCount1', 'NotPayAmount1', 'NotPayCount2', 'NotPayAmount2', 'PayCount', 'PayAmount'] as const),
  ...(['PartialPayCount', 'PartialPayAmount', 'AccountedCount', 'AccountedAmount'] as const),
  ...(['WaitCommentCount', 'WaitCommentAmount'] as const),
];

/** How many orders of each kind there are and what they come to, such as `sendCount` and `sendAmount`. */
export type OrderCountSummary = Record<Uncapitalize<(typeof COUNTS)[number]>, number>;

/** What the homes of staff show. */
export interface SupplierFigures {
  WaitRetreatCount?: number;
  TodayOrderAmount?: number;
  NoPayAmount?: number;
  NoPayCount?: number;
  TodayUserCount?: number;
  MonthStoreCount?: number;
  SendUserCount?: number;
  SendOrderCount?: number;
  OverVisitFrequencyCount?: number;
  NeverVisitedCount?: number;
}

export interface SupplierOrderQuery extends Paging {
  /**
   * -1 all, -5 to submit, 3 in review, 1 to pay, 5 to ship, 6 to receive, 7 done, 11 cancelling, 8 void, 60 to deliver.
   */
  status?: number;
  keyword?: string;
  storeId?: number;
  clerkId?: number;
  startTime?: string;
  endTime?: string;
  customerName?: string;
  consignee?: string;
  mobile?: string;
  productKeyword?: string;
  levelId?: number | string;
  typeId?: number | string;
  orderType?: number | string;
  payTypeId?: number | string;
}

export interface DealingQuery extends Paging {
  storeId?: number;
  supplierId?: number;
  clerkId?: number;
  orderType?: number | string;
  status?: number | string;
  keyword?: string;
  beginTime?: string;
  endTime?: string;
}

/** Money that came in for an order, and what went back. */
export interface OrderFunds {
  Receive?: {
    TradeNumber?: string;
    Amount?: number;
    PayMethod?: string;
    AddTime?: string;
    PayerName?: string;
    PayAccount?: string;
    BankName?: string;
    BankAccount?: string;
    Remark?: string;
  }[];
  Refund?: {
    OddNumber?: string;
    Amount?: number;
    Integral?: number;
    ApplyTime?: string;
    RefundType?: number;
    AccountName?: string;
    BankName?: string;
    Account?: string;
    Status?: number;
    ApplyDesc?: string;
  }[];
}

export interface OrderLogRow {
  Operator?: string;
  ProcTime?: string;
  ProcInfo?: string;
  /** HTML. */
  Descs?: string;
}

/** The part of an order that one depot or vendor sends. */
export interface OrderAssignment {
  Id: number;
  OddNumber?: string;
  DepotName?: string;
  Status?: number;
  SendType?: number;
  Items?: {
    GoodsCode?: string;
    Name?: string;
    SpecValue?: string;
    BarCode?: string;
    Quantity?: number;
    SippingQuantity?: number;
  }[];
  Dispatchs?: Dispatch[];
}

/** A printout: its head, of which there is one, and its goods. */
export interface PrintedOrder {
  info?: Data[];
  items?: Data[];
}

const V2 = { version: '2.0' };
const V3_1 = { version: '3.1' };
const receiver = () => ({ ToFKId: user.fkId, ToFKFlag: user.fkFlag || 2, Token: userToken() });

const KINDS = ['订单', '预存款', '退款单'];

function toDealing(from: Data) {
  const type = num(from.Type);
  const payable = num(from.Amount);
  const of = (kind: number) => (type === kind ? payable : 0);
  return {
    id: num(from.Id),
    type,
    typeText: KINDS[type] ?? '订单',
    payable,
    amount: of(0),
    preAmount: of(1),
    payAmount: of(2),
    orderNumber: text(from.OddNumber),
    buyerId: num(from.StoreId),
  };
}

/** An order, prepaid money (1) or a refund (2) of a customer. */
export type DealingOrderRow = ReturnType<typeof toDealing>;

const print = (api: string) => (id: number | string, done: Done<PrintedOrder>) =>
  callRecord(api, { ids: id, FKFlag: 2, Token: userToken(), ...siteFields() }, done);

/** Orders as staff read them. */
export const supplierRecords = {
  getOrderCount(done: Done<OrderCountSummary>): void {
    const read = (from: Data) =>
      Object.fromEntries(COUNTS.map((name) => [name[0].toLowerCase() + name.slice(1), num(from[name])]));
    callRecord('Order.order.count', receiver(), reading(read as (from: Data) => OrderCountSummary, done), V3_1);
  },

  getStatisticsInfo: (done: Done<SupplierFigures | undefined>): void =>
    callList(
      'supplier.statistics.info',
      { FKId: user.fkId, FKFlag: user.fkFlag, Token: userToken() },
      firstRow(done),
      V3_1,
    ),

  getOrderList(query: SupplierOrderQuery, done: Done<ListPage<OrderModel>>): void {
    const { status = OrderGroup.all, keyword = '', storeId = 0 } = query;
    const fields = {
      ...whichPage(query),
      ...receiver(),
      Status: status,
      SearchKeyword: keyword,
      SortField: 'a.Id',
      SortDirect: 'DESC',
      ...(storeId > 0 && { FKId: storeId, FromFKFlag: 1, FromFKId: storeId }),
      ...filled({
        ClerkId: query.clerkId,
        StartOrderAddTime: query.startTime,
        EndOrderAddTime: query.endTime,
        CustomerName: query.customerName,
        Consignee: query.consignee,
        Mobile: query.mobile,
        ProductKeyword: query.productKeyword,
        LevelId: query.levelId,
        TypeId: query.typeId,
        OrderType: query.orderType,
        PayTypeId: query.payTypeId,
      }),
    };
    const toOrders = ({ rows, total }: ListPage<Data>) => ({ rows: toOrderModels('listedLine', rows), total });
    callPage('order.order.listbybuyers', fields, reading(toOrders, done), V2);
  },

  getDealingOrders(query: DealingQuery, done: Done<ListPage<DealingOrderRow>>): void {
    const { pageIndex = 0, pageSize = 20, storeId = 0, supplierId = 0, clerkId = 0 } = query;
    const given = { orderType: query.orderType, Status: query.status, OddNumber: query.keyword };
    const fields = {
      PageIndex: pageIndex,
      PageSize: pageSize,
      StoreId: storeId,
      SupplierId: supplierId,
      FKId: supplierId,
      Token: userToken(),
      ...(clerkId > 0 && { ClerkId: clerkId }),
      ...Object.fromEntries(Object.entries(given).filter(([, value]) => value !== undefined)),
      ...filled({ BeginTime: query.beginTime, EndTime: query.endTime }),
    };
    callPage('Supplier.dealings.detail', fields, readingRows(toDealing, done), V2);
  },

  /** If the user may not see the order, a message says so, the list opens, and `done` gets an empty refusal. */
  getOrderDetail: (oddNumber: string, done: Done<OrderModel>): void =>
    supplierRecords.readOrderDetail(
      oddNumber,
      (reply) => refusedOrder(reply, 'SupplierOrderList', 'SupplierOrderDetail'),
      done,
    ),

  readOrderDetail(oddNumber: string, refused: (reply: Reply) => string, done: Done<OrderModel>): void {
    // Not the user's own id, which may be a clerk's: the order belongs to the wholesaler.
    const seller = { FromFKFlag: dns.proprietor, FromFKId: dns.proprietorId };
    const fields = { OddNumber: toBase64(oddNumber), IsBuyer: 0, ...seller };
    callReply('order.trade.getorderinfo', fields, (reply) => {
      const [order] = reply.Success ? toOrderModels('orderLine', reply.Content) : [];
      if (order) done(true, order);
      else done(false, refused(reply));
    });
  },

  getReceiveFundInfo: (orderId: number, done: Done<OrderFunds | undefined>): void =>
    callList('order.trade.receiverefundinfo', { OrderId: orderId }, firstRow(done)),

  getDispatchInfo: OrderService.getDispatchInfo,
  getInvoiceInfo: OrderService.getInvoiceInfo,
  getRetreatInfo: (orderId: number, done: Done<RetreatRow[]>): void =>
    OrderService.getRetreatInfo(orderId, done, { FKId: user.fkId, Token: userToken() }),

  getOrderLogInfo: (orderId: number, done: Done<OrderLogRow[]>): void =>
    callList('order.trade.loginfo', { OrderId: orderId, FKId: user.fkId }, done),

  getOrderAssignInfo: (orderId: number, done: Done<OrderAssignment[]>): void =>
    callList('order.assign.info', { OrderId: orderId }, done),

  printOrder: print('order.print.buy'),
  printDispatch: print('order.print.dispatch'),
};
