import { type Data, type Done, reading } from '@/core/answer';
import { user } from '@/core/context/account';
import type { ListPage } from '@/core/flow/pagedList';
import { call, callCheck, callList, callReply, WRITES } from '@/core/http/http';
import { toFloat } from '@/core/utils/numbers';
import { difference, num } from '@/core/utils/read';
import { toBase64 } from '@/core/utils/text';
import type { AuxiliaryUnit } from '@/models/goods/prices';
import type { RetreatModel } from '@/models/orders/orderRecord';
import { managerToken, partyFields } from '@/services/identity';
import { AnnexService, type Logistics } from '@/services/orders/annex';
import { whichPage } from '@/services/paged';
import { ending, orElse, refusalText, worded } from '@/services/refusals';
import { getSendRetreatXml, pageOfRetreats, type RetreatItem } from './documents';

/** A line of an order with what can still be given back of it, in base units. */
export interface ReturnableGoods extends Data {
  Id: number;
  GoodsId: number;
  PayTypeId: number;
  Quantity: number;
  IsChecked: boolean;
  return_quantity: number;
  max_quantity: number;
  pay_integral: number;
  pay_price: number;
  auxiliaryunits: Pick<AuxiliaryUnit, 'Name' | 'Translated'>[];
  translated: number;
  unitindex: number;
}

export interface ReturnParcel {
  RetreatId: number;
  /** Of the row that tells where the goods go. */
  Id?: number;
  LogisticsName?: string;
  OddNumber?: string;
  Index?: number;
  TakeAddress?: string;
}

export const NOT_PAID = '该订单还未付款，暂不允许进行退货退款操作！';
const who = () => ({ ...partyFields(), OperId: user.fkId, OperName: `${user.role.Name || ''}【客户】` });

function toReturnable(from: Data): ReturnableGoods {
  // Three 斤 are 1.5 kg, also where the site counts whole ones.
  const left = difference(num(from.Quantity), num(from.Retreat));
  const pack = { Name: String(from.AuxUnit || from.Unit || ''), Translated: num(from.AuxRate) || 1 };
  const single = { Name: String(from.Unit ?? ''), Translated: 1 };
  return {
    ...(from as ReturnableGoods),
    IsChecked: false,
    return_quantity: left,
    max_quantity: left,
    pay_integral: num(from.SalesIntegral) + num(from.DeductionIntegral),
    pay_price: Math.max(0, toFloat(num(from.Price) - num(from.QuotaDiscount) - num(from.QuotaAdjust), 6)),
    auxiliaryunits: pack.Translated === 1 ? [pack] : [single, pack],
    translated: 1,
    unitindex: 0,
  };
}

/** What a store does with its returns; each step answers with what to say of it. */
export const storeReturns = {
  getRetreatPage(
    pageIndex: number,
    pageSize: number,
    query: { FKId?: number; FKFlag?: number; Status?: number | string; keyword?: string },
    done: Done<ListPage<RetreatModel>>,
  ): void {
    const { FKId = 0, FKFlag = 0, Status = '', keyword = '' } = query;
    const fields = { ...whichPage({ pageIndex, pageSize }), fromFKId: FKId, fromFKFlag: FKFlag, Status };
    pageOfRetreats('order.retreat.list', { ...fields, Keyword: keyword }, done);
  },

  /** What of an order can be given back; `orderId` is the one that the application names. */
  getOrderItem(oddNumber: string, done: Done<{ rows: ReturnableGoods[]; orderId: number }>): void {
    const read = (rows: Data[]) => {
      const { ParentId, IsAlone, OrderId } = rows[0] ?? {};
      const orderId = num(ParentId) >= 0 && num(IsAlone) === 1 ? num(OrderId) : num(ParentId);
      return { rows: rows.map(toReturnable), orderId };
    };
    callList('order.retreat.getproductinfo', { OddNumber: toBase64(oddNumber) }, reading(read, done));
  },

  /** Whether the money can go back the way it came. */
  checkOrderRefund: (orderId: number, done: Done<unknown>): void =>
    callCheck('payment.refund.checkorder', { OrderId: orderId }, done),

  /** `text`: the application as XML. */
  submitApply: (text: string, done: Done<unknown>): void =>
    callReply(
      'order.retreat.submit',
      { ContextXml: text, ...who() },
      (reply) => {
        if (reply.Success) done(true, reply.Content);
        else done(false, refusalText(reply, Number(reply.Code) === -11 ? NOT_PAID : orElse('提交失败')));
      },
      WRITES,
    ),

  cancelApply(retreatId: number, done: Done<string>): void {
    const told = ending('取消申请成功', (message) => `取消申请失败：${message}`, done);
    call('order.retreat.cancel', { RetreatId: retreatId, ...who() }, told);
  },

  getLogisticsList: (done: Done<Logistics[]>): void =>
    AnnexService.getLogisticsList({ ...user, token: managerToken() }, worded(done, orElse('获取快递公司失败'))),

  /** Sends the goods back. */
  sendRetreat(parcel: ReturnParcel, items: readonly RetreatItem[], done: Done<string>): void {
    if (parcel.OddNumber && !/^\w+$/.test(parcel.OddNumber)) return done(false, '请输入正确的快递单号');
    const fields = { ...who(), ...parcel, ...getSendRetreatXml(parcel.RetreatId, items) };
    call(
      'order.retreat.send',
      fields,
      ending('发货成功', (message) => `发货失败:${message}`, done),
    );
  },

  /** The goods that were sent instead have arrived. */
  onConfirmReceive(retreatId: number, done: Done<string>): void {
    const told = ending('确定成功', (message) => `操作失败:${message}`, done);
    call('order.retreat.finish', { ...who(), RetreatId: retreatId }, told);
  },
};
