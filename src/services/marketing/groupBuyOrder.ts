import type { Data, Done } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callOptional, callPage, callReply } from '@/core/http/http';
import { generateTimeRequestNumber } from '@/core/utils/dates';
import type { GoodsRecord } from '@/models/orders/goodsRecords';
import { type GroupOrderModel, toGroupOrderModels } from '@/models/orders/orderRecord';
import type { InvoiceRow } from '@/services/cart/fee';
import { managerToken, userToken } from '@/services/identity';
import { whichPage } from '@/services/paged';
import { PaymentService } from '@/services/payment/payment';
import { askFirst, CANCELLING, refusalText, worded } from '@/services/refusals';

/** 1 a group buy, 2 a presale. */
export type GroupFlag = 1 | 2;
/** 1 the first payment, 2 what is left. */
export type PayStep = 1 | 2;

/** In place of a pay text: the goods are sold out to this buyer, and the server closes the deal. */
export const LIMIT_BUY = 'LimitBuy';

export type GroupOrderGoods = GoodsRecord & { Quantity: number };

/** A group order with all that belongs to it. */
export interface GroupOrderDetail {
  PayStatus?: number;
  Status?: number;
  OrderPayStatus?: number;
  /** The server's words for the state. */
  GroupStatus?: string;
  /** Of presales: 1 paid at once, 2 with a deposit. */
  GroupType?: number;
  PayEndTime?: string;
  ProductInfo?: GroupOrderGoods[];
  Consignee?: {
    Name?: string;
    Mobile?: string;
    Province?: string;
    City?: string;
    Area?: string;
    Address?: string;
  }[];
  Invoice?: InvoiceRow[];
  Remark?: string;
  TotalAmount?: number;
  Freight?: number;
  InvoiceAmount?: number;
  Earnest?: number;
  Retainage?: number;
  TotalOrderAmount?: number;
  PayableIntegral?: number;
  DeductionIntegral?: number;
  OddNumber?: string;
  UserName?: string;
  AddTime?: string;
  DeliveryName1?: string;
  DeliveryTime?: string;
}

/** The store's places in group buys and presales, each paid in up to two steps. */
export const GroupBuyOrderService = {
  getGroupBuyPage(
    pageIndex: number,
    pageSize: number,
    /** Status 0: all of them. */
    query: { flag: GroupFlag; orderStatus?: number; keyword?: string; fkWay?: number },
    done: Done<ListPage<GroupOrderModel>>,
  ): void {
    const fields = {
      ...whichPage({ pageIndex, pageSize }),
      SortField: 'AddTime',
      SortDirect: 'DESC',
      Flag: query.flag,
      FKWay: query.fkWay || 2,
      OrderStatus: query.orderStatus || '',
      Keyword: query.keyword ?? '',
      Token: userToken(),
    };
    callPage<Data>('order.groupbuy.list', fields, (ok, page) =>
      ok ? done(true, { ...page, rows: toGroupOrderModels(page.rows) }) : done(false, page),
    );
  },

  getMarketingOrderDetail(orderId: number, flag: GroupFlag, done: Done<GroupOrderDetail | null>): void {
    const fields = { OrderId: orderId, Flag: flag, FKId: user.fkId, FKWay: dns.fkWay, ProprietorId: dns.proprietorId };
    callOptional('order.groupbuy.getorderdetail', fields, done);
  },

  /** The pay text of a step, or `LIMIT_BUY`. */
  onPay(orderId: number, type: PayStep, done: Done<string>): void {
    const fields = { token: userToken(), clerkToken: `0|${generateTimeRequestNumber()}`, OrderId: orderId, Type: type };
    callReply(
      'order.groupbuy.paydata',
      fields,
      (reply) => {
        const content = typeof reply.Content === 'string' ? reply.Content : '';
        if (reply.Success) done(true, content);
        // The reason stands where the pay text would.
        else done(false, refusalText(reply, content));
      },
      { version: '2.0' },
    );
  },

  /** The cashier's record for a pay text. */
  getRecordToken: (content: string, done: Done<string>): void => PaymentService.getRecordToken(content, done),

  /** Asks, then cancels; answers with an empty message when the user thinks better of it. */
  cancelOrder: ({ Id }: { Id: number }, word: string, done: Done<unknown>): void =>
    askFirst(
      `取消${word}`,
      '是否确认取消？',
      () => call('order.groupbuy.cancel', { Id, Token: managerToken() }, worded(done, '订单取消失败')),
      () => done(false, ''),
      CANCELLING,
    ),
};
