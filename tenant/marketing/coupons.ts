import { refuse } from '../call.ts';
import { day, stamp } from '../dates.ts';
import { records } from '../records.ts';
import type { State } from '../state.ts';
import type { Coupon } from './promotions.ts';

type Of = { state: State };

/** A coupon in a store's hands. */
export interface Taken {
  /** The id of this one piece. */
  IssueId: number;
  CouponId: number;
  StoreId: number;
  TakenTime: string;
  StartTime: string;
  EndTime: string;
  /** The order that it lowered; empty: not used yet. */
  OddNumber: string;
}

function issue(rows: Taken[], coupon: Coupon, StoreId: number, since = new Date()): Taken {
  const own = coupon.TermType === 1;
  const row: Taken = {
    IssueId: 5001 + rows.length,
    CouponId: coupon.Id,
    StoreId,
    TakenTime: stamp(since),
    StartTime: own ? stamp(since) : coupon.StartTime,
    EndTime: own ? stamp(new Date(since.getTime() + coupon.TermDay * 86_400_000)) : coupon.EndTime,
    OddNumber: '',
  };
  rows.unshift(row);
  return row;
}

const takens = records((state): Taken[] => {
  const rows: Taken[] = [];
  const named = (id: number) => state.coupons.find((one) => one.Id === id) as Coupon;
  for (const store of [101, 102]) {
    const order = state.orders.find((one) => one.StoreId === store && one.Status === 7);
    issue(rows, named(4), store, new Date(Date.now() - 40 * 86_400_000));
    issue(rows, named(3), store).OddNumber = order?.OddNumber ?? '';
    issue(rows, named(1), store).TakenTime = day(-2);
    if (store === 101) issue(rows, named(2), store).TakenTime = day(-1);
  }
  return rows;
});

/** 0 to use, 1 used, 2 expired. */
export const stateOf = (taken: Taken): 0 | 1 | 2 => (taken.OddNumber ? 1 : taken.EndTime < stamp(new Date()) ? 2 : 0);

const withCoupon = (of: Of, taken: Taken) => {
  const coupon = of.state.coupons.find((one) => one.Id === taken.CouponId) as Coupon;
  return { ...coupon, ...taken, Id: coupon.Id };
};

/** The coupons that a store has taken, with the fields of the coupon. */
export const takenBy = (of: Of, storeId: number) =>
  takens(of)
    .filter((row) => row.StoreId === storeId)
    .map((row) => withCoupon(of, row));

/** The coupons as a store sees them: how many it has taken, and whether it may take another. */
export const couponsFor = (of: Of, storeId: number) =>
  of.state.coupons.map((coupon) => {
    const PullCount = takens(of).filter((row) => row.StoreId === storeId && row.CouponId === coupon.Id).length;
    const left = coupon.DrawCount < coupon.Quantity && (!coupon.RestrictNum || PullCount < coupon.RestrictNum);
    return { ...coupon, PullCount, IsAgainPull: left ? 1 : 0, IsLogin: storeId > 0 ? 1 : 0 };
  });

export function takeCoupon(of: Of, storeId: number, couponId: number): Taken {
  const seen = couponsFor(of, storeId).find((one) => one.Id === couponId) ?? refuse('优惠券不存在');
  if (seen.DrawCount >= seen.Quantity) refuse('优惠券已领完');
  if (!seen.IsAgainPull) refuse('您已领取过该优惠券');
  const coupon = of.state.coupons.find((one) => one.Id === couponId) as Coupon;
  coupon.DrawCount += 1;
  return issue(takens(of), coupon, storeId);
}

/** Hands one over as a present, whatever the store has taken itself. */
export function giveCoupon(of: Of, storeId: number, couponId: number): void {
  const coupon = of.state.coupons.find((one) => one.Id === couponId) ?? refuse('优惠券不存在');
  issue(takens(of), coupon, storeId);
}

/** Spends one on an order; a coupon lowers one order only. */
export function spendCoupon(of: Of, storeId: number, issueId: number, oddNumber: string): void {
  const taken = takens(of).find((row) => row.IssueId === issueId && row.StoreId === storeId) ?? refuse('优惠券不存在');
  if (stateOf(taken)) refuse('优惠券已使用或已过期');
  taken.OddNumber = oddNumber;
}

/** Gives back the coupon of an order that was voided. */
export function returnCoupon(of: Of, oddNumber: string): void {
  for (const taken of takens(of)) if (taken.OddNumber === oddNumber) taken.OddNumber = '';
}

/** What a coupon takes off an order of that sum and number of pieces. */
export function discountOf(coupon: Coupon, amount: number, pieces: number): number {
  const { DiscountMode: mode, DiscountValue, MinimumValue } = coupon;
  if ((mode <= 2 ? amount : pieces) < MinimumValue) return 0;
  return mode === 1 || mode === 4 ? DiscountValue : Math.round(amount * (1 - DiscountValue) * 100) / 100;
}
