import type { Data } from '@/core/answer';
import { formatDateTime } from '@/core/utils/dates';
import { list, num, record, text } from '@/core/utils/read';
import { couponUnit, isMoneyOff, parseCouponTerminalText, shownDiscount } from './promotionTexts';

export interface ReceiveButton {
  status: number;
  text: string;
  btnShow: boolean;
  btnText: string;
  enable: boolean;
}

/** When a coupon or promotion may be used. */
export function validity(from: Data): string {
  if (num(from.TermType) === 1) return `领取后${num(from.TermDay)}天内可以使用`;
  return `${formatDateTime(from.StartTime)} - ${formatDateTime(from.EndTime)}`;
}

export const thresholdText = (mode: number, value: number): string => `满${value}${couponUnit(mode)}可用`;

function shopLabel(from: Data): string {
  if (num(from.FKFlag) === num(from.Proprietor)) return text(from.Name) || '平台优惠券';
  return num(from.IsApply) === 1 ? '跨店铺券' : `限购[${text(from.IssueName) || '发券'}]店铺商品`;
}

export function toCouponModel(coupon: object, discountType = 0) {
  const from = record(coupon);
  const mode = num(from.DiscountMode);
  const discountValue = shownDiscount(mode, from.DiscountValue);
  const minimumValue = num(from.MinimumValue);
  return {
    id: num(from.Id),
    show: true,
    name: shopLabel(from),
    title: text(from.Name),
    source: from,
    /** 0 money off, 1 discount rate. */
    showType: isMoneyOff(mode) ? 0 : 1,
    termType: num(from.TermType),
    termDay: num(from.TermDay),
    everyDayNum: num(from.EveryDayNum),
    discountType,
    // 10 yuan off without a threshold still need an order of 10 yuan.
    discountName: thresholdText(mode, minimumValue || (mode === 1 ? discountValue : 0)),
    discountValue,
    minimumValue,
    discountTime: validity(from),
    beginTime: formatDateTime(from.StartTime),
    endTime: formatDateTime(from.EndTime),
    terminal: num(from.Terminal),
    pullStartTime: formatDateTime(from.PullStarTime),
    pullEndTime: formatDateTime(from.PullEndTime),
    issueName: text(from.IssueName),
    brands: text(from.Brands),
    categorys: text(from.Categorys),
    productIds: text(from.ProductIds),
    goodsIds: text(from.GoodsIds),
  };
}

/** A coupon as cards show it. */
export type CouponModel = ReturnType<typeof toCouponModel>;

export const toCouponModels = (coupons: unknown, discountType?: number): CouponModel[] =>
  list(coupons).map((coupon) => toCouponModel(coupon, discountType));

/** What the buyer may still receive of a coupon. */
export function calculateState(
  coupon: Record<
    'drawCount' | 'quantity' | 'pullCount' | 'isLogin' | 'everyDayNum' | 'restrictNum' | 'isAgainPull',
    number
  >,
): number {
  if (coupon.drawCount >= coupon.quantity) return 4;
  if (coupon.pullCount === 0 || coupon.isLogin === 0) return 1;
  if (coupon.everyDayNum === 0) return coupon.restrictNum === 0 || coupon.pullCount < coupon.restrictNum ? 2 : 3;
  return coupon.isAgainPull === 1 ? 1 : 3;
}

export function parseCouponModel(index: number, coupon: object) {
  const from = record(coupon);
  const mode = num(from.DiscountMode);
  const showType = isMoneyOff(mode) ? 0 : 1;
  const model = {
    id: num(from.Id),
    couponId: num(from.CouponId),
    index,
    showType,
    discountType: showType,
    discountValue: shownDiscount(mode, from.DiscountValue),
    discountName: thresholdText(mode, num(from.MinimumValue)),
    discountTime: validity(from),
    baseType: num(from.BaseType),
    discountMode: mode || 1,
    drawCount: num(from.DrawCount),
    everyDayNum: num(from.EveryDayNum),
    isAgainPull: num(from.IsAgainPull),
    isApply: num(from.IsApply),
    isLogin: num(from.IsLogin),
    levelId: num(from.LevelId),
    minimumValue: num(from.MinimumValue),
    promotionType: num(from.PromotionType),
    pullCount: num(from.PullCount),
    pullMaxCount: num(from.PullMaxCount),
    quantity: num(from.Quantity),
    restrictNum: num(from.RestrictNum),
    termDay: num(from.TermDay),
    termType: num(from.TermType),
    terminal: num(from.Terminal),
    fKFlag: num(from.FKFlag) || 2,
    fKId: num(from.FKId),
    proprietor: num(from.Proprietor) || 2,
    proprietorId: num(from.ProprietorId),
    name: text(from.Name),
    title: text(from.Name),
    issueName: text(from.IssueName),
    startTime: text(from.StartTime),
    endTime: text(from.EndTime),
    pullStartTime: text(from.PullStarTime),
    pullEndTime: text(from.PullEndTime),
    terminalText: parseCouponTerminalText(from.Terminal),
  };
  /** 1 receive now, 2 receive more, 3 received as often as allowed, 4 all taken. */
  const receiveStatus = calculateState(model);
  return { ...model, receiveStatus };
}

/** A coupon that can be received. */
export type CouponReceiveModel = ReturnType<typeof parseCouponModel>;

const BUTTONS: Record<number, Partial<ReceiveButton>> = {
  1: { btnShow: true, btnText: '立即领取' },
  2: { btnShow: true, btnText: '继续领取' },
  3: { btnShow: true, btnText: '立即领取' },
  4: { text: '已领完' },
  5: { text: '未使用' },
  6: { text: '已使用', enable: false },
  7: { text: '已过期', enable: false },
  8: { text: '已选中' },
};

/** The button or mark that a coupon in this state shows. */
export const parseReceiveStatus = (status = 0): ReceiveButton => ({
  status,
  text: '',
  btnShow: false,
  btnText: '',
  enable: true,
  ...BUTTONS[status],
});
