import { type Data, type Done, NO_REPLY, NO_REPLY_TEXT, type Reply } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import { feedback } from '@/core/feedback';
import type { ListPage } from '@/core/flow/pagedList';
import {
  call,
  callList,
  callNumber,
  callOptional,
  callPage,
  callReply,
  callText,
  HttpUtils,
  WRITES,
} from '@/core/http/http';
import { NavigateHelper } from '@/core/navigation/navigate';
import { generateTimeRequestNumber, getNowTime } from '@/core/utils/dates';
import { toBase64 } from '@/core/utils/text';
import { cdata, toXml } from '@/core/utils/xml';
import { getRetreatStatus, getRetreatType } from '@/models/orders/orderRecord';
import { OrderGroup } from '@/models/orders/orderStates';
import { managerToken, operator, operatorName, partyFields, siteFields, userToken } from '@/services/identity';
import { whichPage } from '@/services/paged';
import { PaymentService } from '@/services/payment/payment';
import { orElse, refusalText, worded } from '@/services/refusals';

/** An order that the store still owes. */
export interface ArrearsOrder {
  Id?: number;
  OddNumber?: string;
  Payables?: number;
  PayableIntegral?: number;
  AddTime?: string;
}

export interface OrderQuery {
  /** Whose orders: the buyer's id and role. */
  FKId?: number;
  FKFlag?: number;
  FromFKFlag?: number;
  /** -1 all, 3 in review, 1 to pay, 5 to ship, 6 to receive, 7 done, 11 cancelling, -5 to submit, 8 void. */
  Status?: number;
  SearchKeyword?: string;
  ConsigneeAddress?: string;
  ConsigneeKeyword?: string;
  ProductKeyword?: string;
  /** 0: only orders that wait for a comment. */
  isComment?: number;
}

export interface OrderCounts {
  NotPayCount1: number;
  NotPayCount2: number;
  SendCount: number;
  ReceiptCount: number;
  WaitCommentCount: number;
  completeCount: number;
}

export interface Dispatch {
  Id?: number;
  OddNumber?: string;
  /** 0: still to be received. */
  Status?: number;
  LogisticsName?: string;
  LogisticsOdd?: string;
  DeliveryTime?: string;
  UpTime?: string;
  /** Picture paths joined by ",". */
  Voucher?: string;
  childs?: DispatchGoods[];
}

export interface DispatchGoods {
  BarCode?: string;
  Name?: string;
  SpecValue?: string;
  Quantity?: number;
  childs?: DispatchGoods[];
}

export interface RetreatRow {
  OddNumber?: string;
  ReType?: number;
  Status?: number;
  AddTime?: string;
  Reason?: string;
  children?: { GoodsName?: string; Quantity?: number }[];
  ReTypeDesc: string;
  StatusDesc: string;
}

export interface PayType {
  Id: number;
  TypeName: string;
  Name?: string;
}

export interface ExpressTrace {
  AcceptStation: string;
  AcceptTime: string;
}

/** An order line on the page that confirms a delivery. */
export interface DeliveredGoods {
  Id: number;
  productId?: number;
  productName?: string;
  goodsId?: number;
  shippedQuantity?: number;
  actualQuantity?: number;
}

const V2 = { version: '2.0' };
const V3_1 = { version: '3.1' };

export const TOO_LATE = '已发货、已完成、已作废的订单不能再取消';

export interface Cancelling {
  OrderId: number;
  Cause: string;
  OtherCause: string;
}

/** Above 0: cancelled; -2: `TOO_LATE`; -11: a bank account for the refund is missing. */
export function cancelOrder(of: Cancelling, done: Done<number>): void {
  const who = { LoginId: user.manager.ManagerId || 0, loginName: operatorName() };
  callNumber('order.trade.cancel', { ...of, ...partyFields(), ...who }, done, WRITES);
}

/** Numbers a pay request, so that the server knows a repeated one. */
const clerkToken = () => `0|${generateTimeRequestNumber()}`;

/** Who submits; the caller's own fields of these names give way. */
const submitter = () => ({
  ...siteFields(),
  ManagerId: user.manager.ManagerId || 0,
  StoreId: user.fkId,
  Token: managerToken(),
  ClerkId: user.isStore() ? 0 : user.fkId,
});

/** Turns the answer to a pay request into the record token that opens the cashier. */
function pay(apiName: string, fields: Data, done: Done<string>): void {
  callReply(apiName, { ...fields, clerkToken: clerkToken() }, (reply) => {
    const content = reply.Content as { Result?: number; Data?: string } | null;
    if (!reply.Success || Number(content?.Result) !== 1) return done(false, refusalText(reply, '订单支付失败'));
    PaymentService.getRecordToken(content?.Data, done);
  });
}

/**
 * The user has no right to see the order: shows the message and goes back to the list. After a lost reply he stays. `page`
 * is the one that reads it.
 */
export function refusedOrder(
  reply: Reply,
  list: 'OrderList' | 'SupplierOrderList',
  page: 'OrderDetail' | 'SupplierOrderDetail' | 'SupplierOrderModify',
): string {
  const text = refusalText(reply, '您没有权限查看此订单信息！');
  if (!text || reply.Code === NO_REPLY) return text;
  feedback.message(text);
  // The order's page reads it again whenever he comes back there, which would lead him to the list once more.
  if (NavigateHelper.currently() === page) NavigateHelper.goBack();
  NavigateHelper.navigate(list);
  return '';
}

/** The same for an order that is loaded before an action: the user sees the message but stays on the page. */
export const unreadOrder = (reply: Reply): string => refusalText(reply, orElse('订单读取失败，请稍后重试'));

/** What the courier service tells of a parcel; nothing when that can't be read. */
function readTraces(text: string): ExpressTrace[] | null {
  try {
    const { code, content } = JSON.parse(text) as { code?: number; content?: { Traces?: ExpressTrace[] } };
    const traces = Number(code) === 0 && Array.isArray(content?.Traces) ? content.Traces.reverse() : [];
    return traces.length ? traces : [{ AcceptStation: '暂无物流信息！请耐心等待。', AcceptTime: getNowTime() }];
  } catch {
    return null;
  }
}

export const getSaveSendInfoXml = (orderId: number, dispatchId: number, goods: DeliveredGoods[]): string =>
  toXml({
    OrderItem: goods.map((one) => ({
      OrderId: orderId,
      DispatchId: dispatchId,
      OrderItemId: one.Id,
      ProductId: one.productId,
      ProductName: cdata(one.productName),
      GoodsId: one.goodsId,
      BeforeQuantity: one.shippedQuantity,
      AfterQuantity: one.actualQuantity,
    })),
  });

export const getSubmitSendInfoXml = (orderId: number, goods: DeliveredGoods[]): string => {
  const OrderItem = goods.map((one) => ({ Id: one.Id, Quantity: one.actualQuantity }));
  return toXml({ Orders: { Order: { Id: orderId, OrderItems: { OrderItem } } } });
};

/** Orders once they are placed. */
export const OrderService = {
  /** Orders as the server has them; `toOrderModels` makes models of them. */
  getOrderPage(pageIndex: number, pageSize: number, query: OrderQuery, done: Done<ListPage<Data>>): void {
    const { ConsigneeAddress, ConsigneeKeyword, ProductKeyword, isComment } = query;
    const fields = {
      ...whichPage({ pageIndex, pageSize }),
      FromFKFlag: query.FromFKFlag || 1,
      FromFKId: query.FKId || 0,
      FKId: query.FKId || 0,
      FKFlag: query.FKFlag || 0,
      Status: query.Status || OrderGroup.all,
      SearchKeyword: query.SearchKeyword || '',
      ...(ConsigneeAddress && { ConsigneeAddress }),
      ...(ConsigneeKeyword && { ConsigneeKeyword }),
      ...(ProductKeyword && { ProductKeyword }),
      ...(isComment !== undefined && { IsComment: isComment }),
    };
    callPage('order.order.listbybuyers', fields, done, V2);
  },

  getArrearsOrderPage(
    pageIndex: number,
    pageSize: number,
    query: { FKId: number; FKFlag: number; Keyword?: string },
    done: Done<ListPage<ArrearsOrder>>,
  ): void {
    const { FKId, FKFlag, Keyword = '' } = query;
    const page = whichPage({ pageIndex, pageSize });
    callPage('order.arrears.page', { ...page, FKId, FKFlag, Keyword, Token: userToken(), ...siteFields() }, done, V2);
  },

  /** Asks to pay what a store owes; answers with the record token for the cashier. */
  arrearRepay(orderIds: number[], done: Done<string>): void {
    const fields = { OrderIds: orderIds.join(','), Token: userToken(), ...siteFields() };
    callText('order.arrears.repay', fields, (ok, payText) =>
      ok ? PaymentService.getRecordToken(payText, done) : done(false, payText),
    );
  },

  /** If the user may not see the order, a message says so, the list opens, and `done` gets an empty refusal. */
  getDetail: (oddNumber: string, done: Done<Data>): void =>
    OrderService.readDetail(oddNumber, (reply) => refusedOrder(reply, 'OrderList', 'OrderDetail'), done),

  readDetail(oddNumber: string, refused: (reply: Reply) => string, done: Done<Data>): void {
    const fields = { OddNumber: toBase64(oddNumber), IsBuyer: 1, FromFKFlag: user.fkFlag, FromFKId: user.fkId };
    callReply(
      'order.trade.getorderinfo',
      fields,
      (reply) => {
        const order = reply.Success ? (reply.Content as Data[])[0] : undefined;
        if (order) return done(true, order);
        done(false, refused(reply));
      },
      { gives: 'list' },
    );
  },

  getRetreatInfo: (orderId: number, done: Done<RetreatRow[]>, who: object = {}): void =>
    callList<RetreatRow>('order.trade.retreatinfo', { OrderId: orderId, ...who }, (ok, answer) => {
      if (!ok) return done(false, answer);
      const named = (row: RetreatRow) => ({
        ...row,
        ReTypeDesc: getRetreatType(row.ReType),
        StatusDesc: getRetreatStatus(row.Status),
      });
      done(true, (answer ?? []).map(named));
    }),

  getDispatchInfo: (orderId: number, done: Done<Dispatch[]>): void =>
    callList('order.trade.dispatchinfo', { OrderId: orderId, FKId: user.fkId }, done),

  getInvoiceInfo: (orderId: number, done: Done<Data[]>): void =>
    callList('order.trade.invoiceinfo', { OrderId: orderId, FKId: user.fkId }, done),

  /** Until when the order must be paid, as date and time. */
  getPayEndTime: (orderId: number, done: Done<string | null>): void =>
    callText('order.trade.getpayendtime', { OrderId: orderId, ProprietorId: dns.proprietorId }, done),

  /** Keeps pictures of a remittance with the order. */
  uploadCredential: (orderId: number, paths: string[], done?: Done<unknown>): void =>
    call(
      'order.trade.savecred',
      { OrderId: orderId, Credentials: paths.join(','), ProprietorId: dns.proprietorId },
      done,
      V2,
    ),

  /** Keeps pictures of the signed receipt with the order. */
  uploadSignPicture: (orderId: number, paths: string[], done?: Done<unknown>): void =>
    call('order.sign.picture', { OrderId: orderId, ImageUrl: paths.join(','), Token: userToken() }, done),

  uploadEnclosure: (orderId: number, paths: string[], done?: Done<unknown>): void =>
    call('order.attachment.save', { OrderId: orderId, pics: paths.join(','), Token: userToken() }, done, V3_1),

  /** Puts the goods of an order into the cart again. */
  buyAgain: (orderId: number, done: Done<unknown>): void =>
    call('order.trade.keepbuy', { orderId: orderId || 0, token: userToken() }, worded(done, orElse('加购失败！'))),

  cancelOrder: (of: Cancelling, done: Done<number>): void => cancelOrder(of, worded(done, '订单取消失败')),

  /** Answers with the record token for `TradePay`. */
  onPay: (orderId: number, done: Done<string>): void =>
    pay('order.trade.immediatelypay', { token: managerToken(), OrderId: orderId }, done),

  /** Pays several orders of one pay type together. */
  mergePay: (orderIds: number[], payTypeId: number, done: Done<string>): void =>
    pay('order.trade.mergepay', { token: userToken(), OrderIds: orderIds.join(','), PayTypeId: payTypeId }, done),

  /** Confirms that the goods have arrived, and answers with what to say of it. */
  confirmReceive(oddNumber: string, done: Done<string>): void {
    callReply(
      'order.trade.chkreceivingnew',
      { fkid: user.fkId, OddNumber: oddNumber, RoleType: 'store' },
      (reply) => {
        const code = Number(reply.Content) || 0;
        if (!reply.Success)
          done(
            false,
            refusalText(reply, (message) => `确认收货失败！${message}`),
          );
        else if (code > 0) done(true, reply.Message || '确认收货成功');
        else done(false, code === -12 ? '部分收货情况，请检查是否有发货信息' : reply.Message || '确认收货失败');
      },
      WRITES,
    );
  },

  getPaymentType(done: Done<PayType[]>): void {
    const who = { Token: userToken(), FKWay: dns.fkWay, UserId: user.fkId };
    callList('payment.paytype.list', { ProprietorId: dns.proprietorId, ...who, Terminal: 2 }, done);
  },

  /** Submits an order that was saved. */
  submitOrder: (
    order: { OrderId: number; PayTypeId: number; AddressId?: number; GoodsRemarks?: string },
    done?: Done<unknown>,
  ): void => call('order.trade.submitorder', { ...order, ...submitter() }, done),

  /** Submits several saved orders. */
  batchCommitOrder: (orderIds: number[], done?: Done<unknown>): void =>
    call('order.trade.mergesubmit', { OrderIds: orderIds.join(','), ...submitter() }, done),

  deleteOrder(orderId: number, done?: Done<unknown>): void {
    const fields = { orderId, FKFlag: user.fkFlag || 1, FKId: user.fkId || 0, Token: userToken() };
    call('order.trade.logicaldelorder', fields, done);
  },

  /** Where a parcel is, the latest first; a parcel that nobody knows has one row which says so. */
  getOrderExpress(
    { name = '', mobile = '', number = '' }: { name?: string; mobile?: string; number?: string },
    done: Done<ExpressTrace[]>,
  ): void {
    HttpUtils.post({
      url: `${ApiConfig.expressDomain}/bis/api/v1`,
      data: { name, mobile, number, method: 'express.get' },
      isApi: false,
      success: (text) => {
        const traces = readTraces(text);
        if (traces) done(true, traces);
        else done(false, NO_REPLY_TEXT);
      },
      error: () => done(false, NO_REPLY_TEXT),
    });
  },

  getOrderCount(
    { fromFKFlag = 0, fromFKId = 0 }: { fromFKFlag?: number; fromFKId?: number },
    done: Done<OrderCounts>,
  ): void {
    const fields = { FromFKFlag: fromFKFlag, FromFKId: fromFKId, Token: userToken() };
    callOptional<Record<string, number | undefined>>(
      'order.order.count',
      fields,
      (ok, counts) => {
        if (!ok) return done(false, counts);
        const read = (name: string) => Number(counts?.[name]) || 0;
        done(true, {
          NotPayCount1: read('NotPayCount1'),
          NotPayCount2: read('NotPayCount2'),
          SendCount: read('SendCount'),
          ReceiptCount: read('ReceiptCount'),
          WaitCommentCount: read('WaitCommentCount'),
          completeCount: read('EndCount'),
        });
      },
      V3_1,
    );
  },

  /** The dispatches of an order. */
  getShippedQuantity: (orderId: number, done: Done<Dispatch[]>): void =>
    callList('order.adjust.getshippedquantity', { OrderId: orderId }, worded(done, orElse('获取订单发货信息失败'))),

  /** An order with the lines of one dispatch. */
  getDispatchDetail(storeId: number, oddNumber: string, dispatchId: number, done: Done<Data[]>): void {
    const store = storeId || 0;
    const fields = {
      OddNumber: toBase64(oddNumber),
      FKId: store,
      DispatchId: dispatchId,
      FromFKFlag: 1,
      FromFKId: store,
    };
    callList('order.trade.orderinfo', fields, worded(done, orElse('获取订单发货信息失败')));
  },

  /** The delivered quantities as they were saved. */
  getOrderSendInfo: (orderId: number, dispatchId: number, done: Done<Data[]>): void =>
    callReply('order.adjust.get', { orderId, DispatchId: dispatchId }, (reply) =>
      reply.Success
        ? done(true, (reply.Content as Data[] | null) ?? [])
        : done(false, refusalText(reply, orElse('获取订单送货信息失败'))),
    ),

  /** Saves what was delivered; above 0 means done, as in the next. */
  saveOrderSendInfo(
    { orderId, dispatchId, goodsList }: { orderId: number; dispatchId: number; goodsList: DeliveredGoods[] },
    done: Done<number>,
  ): void {
    const fields = {
      ...partyFields(),
      ParentId: orderId,
      OrderId: orderId,
      DispatchId: dispatchId,
      OrderItems: getSaveSendInfoXml(orderId, dispatchId, goodsList),
      ...operator(),
    };
    callNumber('order.adjust.save', fields, done, WRITES);
  },

  submitOrderSendInfo(
    of: { orderId: number; dispatchId: number; isDelivery: boolean; goodsList: DeliveredGoods[] },
    done: Done<number>,
  ): void {
    const fields = {
      ParentId: of.orderId,
      OrderId: of.orderId,
      DispatchId: of.dispatchId,
      IsDelivery: String(of.isDelivery),
      OrderItems: getSubmitSendInfoXml(of.orderId, of.goodsList),
      ...operator(),
    };
    callNumber('order.adjust.confirm', fields, done, WRITES);
  },

  submitOrderReceive: (
    { oddNumber, dispatchId }: { oddNumber: string; dispatchId: number },
    done: Done<number>,
  ): void =>
    callNumber(
      'order.trade.chkreceiving',
      { OddNumber: oddNumber, DispatchId: dispatchId, ...operator() },
      done,
      WRITES,
    ),
};
