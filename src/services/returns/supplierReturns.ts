import { type Data, type Done, isLost } from '@/core/answer';
import { user } from '@/core/context/account';
import { dns } from '@/core/context/site';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callPage, callReply, WRITES } from '@/core/http/http';
import { StorageUtils } from '@/core/storage/storage';
import type { RetreatModel } from '@/models/orders/orderRecord';
import { operatorName, partyFields, userToken } from '@/services/identity';
import { SHORTAGES } from '@/services/orders/shipping';
import { filled, type Paging, whichPage } from '@/services/paged';
import { ending, orElse, refusalText, worded } from '@/services/refusals';
import { getSendRetreatXml, pageOfRetreats, type RetreatItem } from './documents';
import { NOT_PAID } from './storeReturns';

/** A return that staff enter for a customer. The fields from `isRecycle` on belong to goods that they take back. */
export interface ManualReturn {
  storeId: number;
  storeName?: string;
  /** 1 return, 2 exchange. */
  retreatType?: number;
  depotId?: number;
  refundType?: number;
  bankId?: number;
  amount?: number;
  remark?: string;
  /** The returned goods as elements. */
  xml: string;
  /** The document that is changed. */
  inventoryId?: number;
  isRecycle?: boolean;
  /** "ZT": staff fetch the goods. */
  moveMode?: 'ZT' | 'DELIVERY';
  moveCode?: string;
  moveUnit?: string;
  contactMode?: string;
  province?: string;
  city?: string;
  area?: string;
  address?: string;
}

/** Enters a return; clerk accounts have an operation of their own for it. */
export const enterReturn =
  (api: string) =>
  (of: ManualReturn, done: Done<string>): void => {
    const fields = {
      Token: userToken(),
      BuyerId: of.storeId || 0,
      BuyerName: of.storeName || '',
      ManualMode: of.retreatType || 0,
      DepotId: of.depotId || 0,
      RefundType: of.refundType || 0,
      RefundBankId: of.bankId || 0,
      Amount: of.amount || 0,
      Remark: of.remark || '',
      Items: of.xml || '',
      OperId: user.fkId,
      OperName: `${operatorName()}【业务员】`,
      // What has been emptied is sent too: the document may have held something else.
      ...(of.isRecycle && {
        ...filled({ Id: of.inventoryId }),
        IsRecycle: 1,
        MoveMode: of.moveMode || 'DELIVERY',
        MoveCode: of.moveCode || '',
        MoveUnit: of.moveUnit || '',
        ContactMode: of.contactMode || '',
        ShipProvince: of.province || '',
        ShipCity: of.city || '',
        ShipArea: of.area || '',
        ShipAddress: of.address || '',
      }),
    };
    callReply(
      api,
      fields,
      (reply) => {
        if (reply.Success) return done(true, '您的申请提交成功，我们会尽快为您处理！');
        if (Number(reply.Code) === -11) return done(false, NOT_PAID);
        done(false, refusalText(reply, orElse('提交退货申请失败，请稍后再试！')));
      },
      WRITES,
    );
  };

export interface RetreatQuery extends Paging {
  status?: number | string;
  keyword?: string;
  storeId?: number;
  clerkId?: number;
  /** 4: goods that staff have taken back. */
  reType?: number;
}

export interface Receipt {
  id: number;
  /** The return's status as it is now. */
  status: number;
  items: readonly RetreatItem[];
  depotId?: number;
}

const failed = (message: string) => `操作失败:${message}`;

/** The status of returns whose goods are on their way to the supplier. */
const TO_RECEIVE = 20;

/**
 * Returns that were received here, without hearing of their stock-in: it may be missing, or a colleague has made it up.
 * `true`: the server has told that it received them. Some show that only once the goods are in stock. Phones close the
 * app meanwhile, so they are noted on the device.
 */
const UNSTORED = 'write_unstored_returns';
const unstored = () => (StorageUtils.getItem(UNSTORED) ?? {}) as Record<number, boolean | undefined>;
/** Without `isTold` the return is forgotten. */
const noteUnstored = (id: number, isTold?: boolean) => StorageUtils.setItem(UNSTORED, { ...unstored(), [id]: isTold });
/** Whether there is only the stock-in left to be made. */
const isReceived = (id: number, status: number) => status !== TO_RECEIVE || unstored()[id] === true;

/** What staff do with returns; each step answers with what to say of it. */
export const supplierReturns = {
  getRetreatList(query: RetreatQuery, done: Done<ListPage<RetreatModel>>): void {
    const { status = '', keyword = '', storeId, clerkId, reType } = query;
    const to = { FromFKFlag: 1, ToFKId: user.fkId, ToFKFlag: user.fkFlag || 2, Token: userToken() };
    const sorted = { SortField: '', SortDirect: '' };
    const narrowed = filled({ FromFKId: storeId, ClerkId: clerkId, ReType: reType });
    const fields = { ...to, ...whichPage(query), ...sorted, Status: status, keyword, ...narrowed };
    pageOfRetreats('Order.retreat.list', fields, done);
  },

  submitRetreatApply: enterReturn('order.manual.retreat'),

  /** What a customer has bought and can give back. */
  getOrderGoodsPage(query: Paging & { storeId: number; keywords?: string }, done: Done<ListPage<Data>>): void {
    const fields = { UserId: query.storeId || 0, Token: userToken(), Keyword: query.keywords || '' };
    callPage('order.goods.selector', { ...fields, ...whichPage(query) }, done);
  },

  cancelRetreatApply(of: { inventoryId: number; oddNumber: string; remark?: string }, done: Done<unknown>): void {
    const fields = { Id: of.inventoryId, ...partyFields(), OddNumber: of.oddNumber, Descs: of.remark || '' };
    call('order.supplier.cancelorder', fields, worded(done, orElse('取消失败!')));
  },

  /** `addressId`: where the goods go back to, as "address,name,mobile". */
  acceptApply: ({ id, addressId }: { id: number; addressId: string }, done: Done<string>): void =>
    call('order.retreat.accept', { Id: id, Address: addressId, Token: userToken() }, ending('操作成功', failed, done)),

  rejectApply: ({ id, remark }: { id: number; remark: string }, done: Done<string>): void =>
    call('order.retreat.reject', { Id: id, Descs: remark, Token: userToken() }, ending('操作成功', failed, done)),

  confirmRefund: ({ id, remark }: { id: number; remark: string }, done: Done<string>): void =>
    call('order.retreat.refund', { Id: id, Descs: remark, Token: userToken() }, ending('操作成功', failed, done)),

  isReceived,
  mayLackStockIn: (id: number): boolean => unstored()[id] !== undefined,
  /** Their stock-in has been found, so none is made again. */
  foundStockIn: (id: number): void => noteUnstored(id),

  /** Receives the goods, then puts them into stock; what has been received already is only put there. */
  confirmReceipt({ id, status, items, depotId }: Receipt, done: Done<string>): void {
    const payload = getSendRetreatXml(id, items, depotId);
    const store = () =>
      supplierReturns.Inventoryin({ id, retreat: payload.Retreat }, (...answer) => {
        if (answer[0]) noteUnstored(id);
        done(...answer);
      });
    if (isReceived(id, status)) return store();
    call('order.retreat.toreceive', { ...payload, Id: id, Token: userToken() }, (ok, message) => {
      if (ok || isLost(message)) noteUnstored(id, ok);
      if (ok) return store();
      worded(done, failed)(false, message);
    });
  },

  /** `retreat`: the goods and their depot, as `getSendRetreatXml` writes them. */
  Inventoryin({ id, retreat }: { id: number; retreat: string }, done: Done<string>): void {
    const fields = { Id: id, ...partyFields(), Token: userToken(), Retreat: retreat };
    const refused = (message: string) => `入库单生成失败:${message}`;
    call('order.retreat.inventoryin', fields, ending('操作成功', refused, done));
  },

  /** Sends the goods that the buyer gets instead. */
  sendToBuyer(
    parcel: { id: number; DepotId?: number; LogisticsName?: string; OddNumber?: string },
    items: readonly RetreatItem[],
    done: Done<string>,
  ): void {
    const fields = {
      ...partyFields(),
      OperId: user.fkId,
      OperName: operatorName(),
      Token: userToken(),
      ...parcel,
      ...getSendRetreatXml(parcel.id, items, parcel.DepotId),
      proprietorId: dns.proprietorId,
      OddNumber: parcel.OddNumber || '',
    };
    callReply(
      'order.retreat.tosend',
      fields,
      (reply) => {
        if (reply.Success && Number(reply.Content) > 0) return done(true, '发货成功');
        const reason = SHORTAGES[String(reply.Content)] ?? '请稍后重试.';
        done(false, refusalText(reply, `发货失败，${reason}`));
      },
      WRITES,
    );
  },
};
