import type { PageEntries } from '@/frame/entries';
import type { DaySpan } from '@/kit/fields/DayRows';

export interface AchievementReturnFilterValue {
  paymentId: number;
  customerId: number;
  customerName: string;
  dateType: number;
  beginTime: string;
  endTime: string;
}

export interface ClerkAradFilterValue {
  customerId: number;
  customerName: string;
  royaltyType: number;
  beginTime: string;
  endTime: string;
}

/** Whose figures a page shows: without, those of who looks at them. */
interface OfClerk {
  clerkId?: number;
  clerkName?: string;
}

declare module '@/core/navigation/pages' {
  interface Pages {
    AchievementSale: OfClerk;
    /** With the days that the sum beneath is of; without, this month's. */
    AchievementReturnDetail: OfClerk & Partial<DaySpan>;
    AchievementReturnFilter: AchievementReturnFilterValue & {
      callback: (filter: AchievementReturnFilterValue) => void;
    };
    AchievementRoyalty: OfClerk;
    AchievementRoyaltyDetail: OfClerk;
    SupplierClerkList: { keyword?: string };
    SupplierClerkCommissions: { keyword?: string };
    SupplierClerkMap: undefined;
    /** `royaltyType`: -1 all, 0 management, 1 sales commission. */
    ClerkAradFilter: ClerkAradFilterValue & { callback: (filter: ClerkAradFilterValue) => void };
  }
}

export const routes = {
  AchievementSale: { load: () => import('./AchievementSale') },
  AchievementReturnDetail: { load: () => import('./AchievementReturnDetail') },
  AchievementReturnFilter: { load: () => import('./AchievementReturnFilter') },
  AchievementRoyalty: { load: () => import('./AchievementRoyalty') },
  AchievementRoyaltyDetail: { load: () => import('./AchievementRoyaltyDetail') },
  SupplierClerkList: { load: () => import('./SupplierClerkList') },
  SupplierClerkCommissions: { load: () => import('./SupplierClerkCommissions') },
  SupplierClerkMap: { load: () => import('./SupplierClerkMap') },
  ClerkAradFilter: { load: () => import('./ClerkAradFilter') },
} satisfies PageEntries;
