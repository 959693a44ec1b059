import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    Coupon: undefined;
    CouponList: { productId?: number; showBack?: boolean };
    /** Comes from a link as text, null when the link has none: read it as a number, else 0. */
    CouponDetail: { couponId: number | string | null };
  }
}

export const routes = {
  Coupon: { load: () => import('./Coupon'), visit: ['MyCouponList', '我的优惠券'] },
  CouponList: { load: () => import('./CouponList'), visit: ['Coupons', '领券中心'] },
  CouponDetail: { load: () => import('./CouponDetail'), visit: ['CouponDetail', '优惠券详情'] },
} satisfies PageEntries;
