import type { GoodsState } from '../goods/seed.ts';
import {
  type FlashSale,
  type GroupActivity,
  type Package,
  seedFlashSales,
  seedGroups,
  seedPackages,
} from './activities.ts';
import { type Coupon, type Promotion, seedCoupons, seedPromotions } from './promotions.ts';

export interface MarketingState {
  promotions: Promotion[];
  coupons: Coupon[];
  /** Group buys and presales. */
  groups: GroupActivity[];
  flashSales: FlashSale[];
  packages: Package[];
}

export const seedMarketing = ({ products }: GoodsState): MarketingState => ({
  promotions: seedPromotions(),
  coupons: seedCoupons(),
  groups: seedGroups(products),
  flashSales: seedFlashSales(products),
  packages: seedPackages(),
});
