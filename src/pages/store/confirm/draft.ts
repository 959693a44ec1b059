import { user } from '@/core/context/account';
import type { CoreConfig } from '@/core/context/wholesale';
import { formatDateTime } from '@/core/utils/dates';
import type { SelectImage } from '@/core/utils/fileUtils';
import { compare } from '@/core/utils/records';
import { currency } from '@/models/goods/prices';
import { thresholdText } from '@/models/marketing/coupons';
import { isMoneyOff, shownDiscount } from '@/models/marketing/promotionTexts';
import { PaidBy } from '@/models/orders/orderStates';
import { type InvoiceInfo, type InvoiceRates, NO_INVOICE } from '@/services/cart/fee';
import type { Logistics, PickPoint } from '@/services/orders/annex';
import type { ConfirmData, OrderCoupon, OrderParam } from '@/services/orders/placing';
import type { AreaAddress } from '@/services/places/address';
import { type Costs, clean } from './costs';

/** A coupon as the picker shows it. */
export interface ConfirmCoupon {
  id: number;
  showType: number;
  discountValue: number;
  discountName: string;
  /** What it takes off this order. */
  discountAmount: number;
  name: string;
  discountTime: string;
  isChecked: boolean;
  receiveStatus: number;
  isShow: number;
  key: number;
}

/**
 * How far the order has come. `open`: the buyer fills in the page. `preparing`: he has pressed the button, but nothing
 * has been sent. `sending`: the server may have the order. `refused`: it has not taken the order, whose costs are read
 * again. `placed`: it has accepted the order, and only the payment is left. `paying`: the payment is being opened.
 */
export type Stage = 'open' | 'preparing' | 'sending' | 'refused' | 'placed' | 'paying';

/** What the buyer has chosen so far, and what the order costs. */
export interface Draft extends Costs {
  stage: Stage;
  worker: boolean;
  /** The role of who is logged in. */
  buyer: number;
  site: CoreConfig;
  payData: { Id: number; TypeName: string }[];
  payTypeId: number;
  consignee: Partial<AreaAddress>;
  /** What stands there without a choice. */
  usualPayTypeId?: number;
  usualAddressId?: number;
  usualInvoiceType?: number;
  usualInvoiceInfo?: InvoiceInfo;
  pickPoint: Partial<PickPoint>;
  /** Who can bring the goods; nothing until it is known. */
  logistics?: Logistics[];
  /** Why it is not known. */
  logisticsFault?: string;
  deliveryTime: string;
  coupons: OrderCoupon[];
  couponsCount: number;
  invoiceRate: InvoiceRates;
  /** Whether the buyer may take invoices could not be learnt. */
  isInvoiceLost: boolean;
  invoice: string;
  invoiceId: number;
  /** 0 none, 1 ordinary, 2 value-added tax. */
  invoiceType: number;
  /** What the invoice form reopens with. */
  invoiceState: { invoiceInfo?: InvoiceInfo };
  payableIntegral: number;
  deductionIntegral: number;
  accountIntegral: number;
  /** Goes back with the order as it came. */
  fixedVariable: Pick<OrderParam, 'Quantity' | 'ProductIds' | 'ProductInfo'>;
  buyRemark: string;
  /** Something has been entered in the site's own fields. */
  hasOwnFields?: boolean;
  virtualImage: SelectImage[];
  discountAuthority: boolean;
  receiveAuthority: boolean;
  attachAuthority: boolean;
  showMySalesMan: boolean;
  contactButtonTip: string;
  isInitCompleted: boolean;
}

export const noAddress = { name: '当前没有地址，请点击添加', id: 0 };
/** Where it is not known yet whether there is one, and where that could not be learnt. */
export const awaitedAddress = { name: '正在获取收货地址……', id: 0 };
export const lostAddress = { name: '收货地址获取失败，请点击选择', id: 0 };

export const newDraft = (site: CoreConfig): Draft => ({
  stage: 'open',
  worker: false,
  buyer: user.fkFlag,
  buyerId: user.fkId,
  site,
  isGoodsTrading: true,
  isEnableLogisticsExp: true,
  suppliers: [],
  payData: [],
  payTypeId: PaidBy.cashOnDelivery,
  consignee: noAddress,
  pickPoint: {},
  isFetched: false,
  deliveryId: 0,
  deliveryTime: '',
  coupons: [],
  couponsCount: 0,
  couponIds: 0,
  couponDiscount: 0,
  invoiceRate: { ZZInvoiceRate: 0, PTInvoiceRate: 0, IsInvoice: false },
  isInvoiceLost: false,
  invoice: NO_INVOICE,
  invoiceId: 0,
  invoiceType: 0,
  nowInvoiceRate: 0,
  invoiceState: {},
  // Charged, until this buyer is known to be free of freight.
  freightMode: 1,
  productAmount: 0,
  discountAmount: 0,
  orderDiscountAmount: 0,
  freight: 0,
  taxes: 0,
  payables: 0,
  payableIntegral: 0,
  deductionIntegral: 0,
  accountIntegral: 0,
  maxUseIntegral: 0,
  useIntegral: 0,
  deductRate: 0,
  deductionTotal: 0,
  useGrade: false,
  discount_index: 0,
  orderDiscountValue: null,
  fixedVariable: { Quantity: 0, ProductIds: '', ProductInfo: '' },
  buyRemark: '',
  virtualImage: [],
  discountAuthority: false,
  receiveAuthority: false,
  attachAuthority: true,
  showMySalesMan: false,
  contactButtonTip: '联系管家领取本单福利',
  isInitCompleted: false,
});

/** The first figures, as the server made them. */
export function readConfirmData(data: ConfirmData): Partial<Draft> {
  const number = (value: unknown) => Number(value) || 0;
  const deductionIntegral = number(data.DeductionIntegral);
  const accountIntegral = number(data.AccountIntegral);
  const maxUseIntegral = Math.min(accountIntegral, deductionIntegral);
  const coupons = data.Coupons ?? [];
  const applied = coupons.find((one) => one.CouponsId === number(data.CouponIds));
  const couponDiscount = Math.max(0, number(applied?.DiscountAmount));
  const payData = data.PayTypes ?? [];
  const payTypeId = number(data.PayTypeId) || payData[0]?.Id || 0;
  return {
    productAmount: number(data.TotalAmount),
    discountAmount: number(data.DiscountAmount),
    payables: number(data.Payables),
    payableIntegral: number(data.PayableIntegral),
    deductionIntegral,
    accountIntegral,
    maxUseIntegral,
    useIntegral: maxUseIntegral,
    deductRate: deductionIntegral > 0 ? number(data.DeductionTotal) / deductionIntegral : 0,
    payData,
    payTypeId,
    usualPayTypeId: payTypeId,
    coupons,
    couponsCount: number(data.CouponsCount),
    couponIds: couponDiscount ? (applied?.CouponsId ?? 0) : 0,
    couponDiscount,
    suppliers: data.Suppliers ?? [],
    fixedVariable: {
      Quantity: data.Quantity ?? 0,
      ProductIds: data.ProductIds ?? '',
      ProductInfo: data.ProductInfo ?? '',
    },
  };
}

/** Goods as they are now, with what the buyer has written on them. */
export function keepRemarks<T extends { GoodsId: number; BuyRemark?: string }>(
  before: readonly T[],
  now: readonly T[],
) {
  const remarks = new Map(before.map((one) => [one.GoodsId, one.BuyRemark]));
  return now.map((one) => ({ ...one, BuyRemark: remarks.get(one.GoodsId) ?? one.BuyRemark }));
}

const goodsOf = (suppliers: Draft['suppliers']) =>
  suppliers.flatMap((supplier) => supplier.Products ?? []).flatMap((product) => product.Goods ?? []);

/** The figures as they are after a refusal. What the buyer has chosen stays as far as it is still offered. */
export function renewConfirmData(of: Draft, data: ConfirmData): Partial<Draft> {
  const now = readConfirmData(data);
  const before = goodsOf(of.suppliers);
  const isPayable = now.payData?.some(({ Id }) => Id === of.payTypeId);
  const worth = Number(now.coupons?.find((one) => one.CouponsId === of.couponIds)?.DiscountAmount) || 0;
  const isKept = of.isCouponChosen && (worth > 0 || !of.couponIds);
  return {
    ...now,
    ...(isPayable && { payTypeId: of.payTypeId }),
    ...(isKept && { couponIds: of.couponIds, couponDiscount: worth }),
    useIntegral: of.useIntegral,
    suppliers: now.suppliers?.map((supplier) => ({
      ...supplier,
      Products: supplier.Products?.map((one) => ({ ...one, Goods: keepRemarks(before, one.Goods ?? []) })),
    })),
  };
}

export const decorateCoupon = (appliedId: number, coupons: readonly OrderCoupon[]): ConfirmCoupon[] =>
  coupons.map((coupon, key) => {
    const mode = Number(coupon.DiscountMode) || 0;
    const isChecked = coupon.CouponsId === appliedId;
    const time = (moment?: string) => formatDateTime(moment, 'yyyy-MM-dd HH:mm');
    return {
      id: coupon.CouponsId,
      showType: isMoneyOff(mode) ? 0 : 1,
      discountValue: shownDiscount(mode, coupon.DiscountValue),
      discountName: thresholdText(mode, Number(coupon.BaseQuantity) || 0),
      discountAmount: Number(coupon.DiscountAmount) || 0,
      name: coupon.Name ?? '',
      discountTime: `${time(coupon.StartTime)}~${time(coupon.EndTime)}`,
      isChecked,
      receiveStatus: isChecked ? 8 : 0,
      isShow: Number(coupon.IsShow) || 0,
      key,
    };
  });

export function couponsText({ couponDiscount, couponsCount }: Draft): string {
  if (couponDiscount > 0) return `-${currency()}${clean(couponDiscount)}`;
  return couponsCount ? '未使用（有可用优惠券）' : '无可用优惠券';
}

/** Whether something has been chosen or typed that only this page has. Where an address tells the depot, it stays. */
export function hasChoices(of: Draft): boolean {
  const { site, consignee, payTypeId, usualPayTypeId = payTypeId, invoiceType, usualInvoiceType = invoiceType } = of;
  const isElsewhere = !site.AddressAssignDepot && !!consignee.id && consignee.id !== of.usualAddressId;
  // Each branch may want it in another name.
  const isTitled = invoiceType > 0 && !compare(of.invoiceState.invoiceInfo, of.usualInvoiceInfo);
  const isOther = isElsewhere || payTypeId !== usualPayTypeId || invoiceType !== usualInvoiceType || isTitled;
  // The first courier brings the goods until another one is chosen.
  const hasCourier = of.deliveryId !== (of.logistics?.[0]?.Id ?? 0);
  const chosen = [of.isFetched, hasCourier, of.deliveryTime, of.orderDiscountValue, of.virtualImage.length];
  const typed = [of.buyRemark, of.hasOwnFields, ...goodsOf(of.suppliers).map(({ BuyRemark }) => BuyRemark)];
  return isOther || [...chosen, ...typed].some(Boolean);
}

/** Only supplier staff may grant a whole-order discount. */
export const mayDiscount = (of: Draft): boolean => of.worker && of.buyer === 2 && of.discountAuthority;
