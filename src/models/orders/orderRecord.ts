import type { Data } from '@/core/answer';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { list, num, record, text } from '@/core/utils/read';
import { type ItemOptions, toItemModel, toItemModels } from '@/models/goods/item';
import { amountText } from '@/models/goods/prices';
import { isUnpaid, OrderStatus, PaidBy, parseOrderStatus, parsePayName } from './orderStates';

/** What the order costs in money and points. */
export function totalText(amount: number, payable: number, deduction: number): string {
  const points = (value: number) => `${formatFloat(value, 0)}积分`;
  const money = amountText(amount);
  if (amount !== 0 && (payable !== 0 || deduction > 0)) {
    return `${money}${payable > 0 ? `+${points(payable)}` : ''}${deduction > 0 ? ` 抵扣${points(deduction)}` : ''}`;
  }
  if (amount > 0) return money;
  return payable + deduction > 0 ? points(payable + deduction) : ` ${amountText(0)}`;
}

/** An order whose shipped goods were all refunded has nothing left to comment on. */
const nothingToComment = (lines: Data[]) =>
  lines.length > 0 && !lines.some((line) => num(line.RefuQuantity) < num(line.SippingQuantity));

type LineKind = 'listedLine' | 'orderLine';

const NOT_MERGED = [OrderStatus.saved, OrderStatus.toAudit, OrderStatus.voided];

function toOrderModel(kind: LineKind, from: Data, index: number, showPayables: boolean) {
  const lines = list(from.Children).length ? list(from.Children) : list(from.children);
  const PayTypeId = num(from.PayTypeId) || PaidBy.cashOnDelivery;
  const Status = num(from.Status);
  const PayStatus = num(from.PayStatus);
  const Payables = num(from.Payables);
  const ProductAmount = num(from.ProductAmount);
  const PayableIntegral = num(from.PayableIntegral);
  const DeductionIntegral = num(from.DeductionIntegral);
  const PaidMoney = num(from.PaidMoney);
  return {
    Id: num(from.Id),
    Index: index,
    OddNumber: text(from.OddNumber),
    OddNumbers: text(from.OddNumber),
    SellerName: text(from.SellerName) || '平台',
    BuyerName: text(from.UserName),
    ClerkName: text(from.ClerkName),
    SourceName: text(from.SourceName),
    OrderType: text(from.OrderType),
    OrderTypeId: num(from.OrderTypeId),
    UserId: num(from.UserId),
    StoreId: num(from.StoreId) || num(from.UserId),
    FKId: num(from.FKId),
    /** One of `PaidBy`. */
    PayTypeId,
    PayName: parsePayName(from.PayName, PayTypeId),
    /** One of `OrderStatus`. */
    Status,
    /** 1 paid; 0 and 3 still to be paid. */
    PayStatus,
    StatusText: parseOrderStatus(PayTypeId, Status, PayStatus),
    CanMergePay: !NOT_MERGED.includes(Status) && PayStatus === 0 && [PaidBy.online, PaidBy.credit].includes(PayTypeId),
    AddTime: text(from.AddTime),
    PayTime: text(from.PayTime),
    DeliveryTime: text(from.DeliveryTime),
    IsComment: num(from.IsComment) || (nothingToComment(lines) ? 1 : 0),
    IsRetreatAuthor: num(from.IsRetreatAuthor),
    CancelStatus: from.CancelStatus === undefined || from.CancelStatus === null ? undefined : num(from.CancelStatus),
    CancelReason: text(from.CancelReason),
    ChildrenCount: lines.length,
    RetreatCount: num(from.RetreatCount),
    Payables,
    ProductNum: num(from.ProductNum),
    ProductAmount,
    PayableIntegral,
    DeductionIntegral,
    TotalText: totalText(showPayables ? Payables : ProductAmount, PayableIntegral, DeductionIntegral),
    data: toItemModels(kind, lines),
    OrderDiscount: num(from.OrderDiscount),
    CouponDiscount: num(from.CouponDiscount),
    DiscountDesc: text(from.DiscountDesc),
    Weight: num(from.Weight),
    Freight: num(from.Freight),
    PredictFreight: num(from.PredictFreight),
    Taxes: num(from.Taxes),
    TaxRate: num(from.TaxRate),
    PaidMoney,
    // For a void order nobody pays any more, also where it was paid and counts as unpaid since its money went back.
    WaitPayables: isUnpaid(PayStatus) && Status !== OrderStatus.voided ? toFloat(Payables - PaidMoney) : 0,
    RealName: text(from.RealName),
    Mobile: text(from.Mobile),
    Province: text(from.Province),
    City: text(from.City),
    Area: text(from.Area),
    Address: text(from.Address),
    PostCode: text(from.PostCode),
    IsAlone: num(from.IsAlone) || -1,
    Proprietor: num(from.Proprietor) || 2,
    ProprietorId: num(from.ProprietorId),
    BuyRemark: text(from.BuyRemark),
    SignPicture: text(from.SignPicture),
    Credentials: text(from.Credentials),
    MoveMode: text(from.MoveMode),
    Prescription: text(from.Prescription),
    PrescriptionCode: text(from.PrescriptionCode),
    PointId: num(from.PointId),
    PointName: text(from.PointName),
    PointAddress: text(from.PointAddress),
    attachmentTable: list(from.attachmentTable),
    CustomizeFields: list(from.CustomizeFields),
    CollectionMoney: num(from.CollectionMoney),
    VerifyCollectionMoney: num(from.VerifyCollectionMoney),
    DeliveryId: num(from.DeliveryId),
    OrderDeliveryId: num(from.OrderDeliveryId),
    DeliveryName: text(from.DeliveryName1),
    AssignType: num(from.AssignType),
    IsDelivery: num(from.IsDelivery),
    DataSource: from,
  };
}

/** An order in lists and on its own page; it keeps the server's names. */
export type OrderModel = ReturnType<typeof toOrderModel>;

export const toOrderModels = (
  kind: LineKind,
  orders: unknown,
  options: { showPayables?: boolean | number } = {},
): OrderModel[] => list(orders).map((order, index) => toOrderModel(kind, order, index, Boolean(options.showPayables)));

function toRetreatModel(from: Data, lines: Data[], options?: ItemOptions) {
  return {
    Id: num(from.Id),
    OddNumber: text(from.OddNumber),
    OddNumbers: text(from.EncryptOddNumber),
    BuyerName: text(from.buyer),
    SellerName: text(from.sales) || '平台',
    RetreatType: text(from.RetreatType) || '退货',
    Status: num(from.Status),
    StatusText: text(from.RetreatStatus),
    Type: text(from.Type),
    ReType: num(from.ReType),
    RefundType: num(from.RefundType),
    ToFKFlag: num(from.ToFKFlag) || 2,
    ToFKId: num(from.ToFKId),
    AddTime: text(from.AddTime),
    Reason: text(from.Reason),
    Quantity: num(from.Quantity),
    RefundAmount: num(from.Amount),
    RefundIntegral: num(from.Integral),
    data: lines
      .filter((line) => num(line.RetreatId) === num(from.Id))
      .map((line) => toItemModel('returned', line, options)),
    DataSource: from,
  };
}

export type RetreatModel = ReturnType<typeof toRetreatModel>;

export const toRetreatModels = (retreats: unknown, lines: unknown, options?: ItemOptions): RetreatModel[] =>
  list(retreats).map((retreat) => toRetreatModel(retreat, list(lines), options));

function toGroupOrderModel(row: object) {
  const from = record(row);
  return {
    Id: num(from.Id) || -1,
    OrderId: num(from.OrderId),
    OddNumber: text(from.OddNumber),
    OddNumbers: text(from.EncryptOddNumber),
    GroupNumber: text(from.GroupNumber),
    BuyerName: text(from.BuyerName),
    AddTime: text(from.AddTime),
    SellerFKFlag: num(from.SellerFKFlag) || 2,
    SellerFKId: num(from.SellerFKId),
    SellerName: text(from.SellerName) || '平台',
    GroupType: num(from.GroupType) || -1,
    Status: num(from.Status),
    PayStatus: num(from.PayStatus),
    StatusText: text(from.GroupStatus),
    Earnest: num(from.Earnest),
    EarnestPayHour: num(from.EarnestPayHour),
    RetainagePayHour: num(from.RetainagePayHour),
    Payables: num(from.Payables),
    OrderAmount: num(from.OrderAmount),
    OrderStatus: num(from.OrderStatus) || -1,
    OrderPayStatus: num(from.OrderPayStatus) || -1,
    data: toItemModels('groupLine', from.Products),
    DataSource: from,
  };
}

export type GroupOrderModel = ReturnType<typeof toGroupOrderModel>;

export const toGroupOrderModels = (orders: unknown): GroupOrderModel[] => list(orders).map(toGroupOrderModel);

export const getRetreatType = (type: unknown): string => ['', '退货', '换货', '返修'][num(type)] ?? '';

const RETREAT_STATUS: Record<string, string> = {
  0: '待审核',
  10: '已审核',
  20: '待收货',
  30: '待发货/退款',
  40: '已发货/退款',
  50: '已完成',
  '-10': '审核失败',
  '-20': '已取消',
};

export const getRetreatStatus = (status: unknown): string => RETREAT_STATUS[String(status)] ?? '';
