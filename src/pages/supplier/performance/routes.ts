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

declare module '@/core/navigation/pages' {
  interface Pages {
    AchievementSale: { clerkId?: number };
    /** With the days that the sum beneath is of; without, this month's. */
    AchievementReturnDetail: { clerkId?: number } & Partial<DaySpan>;
    AchievementReturnFilter: AchievementReturnFilterValue & {
      callback: (filter: AchievementReturnFilterValue) => void;
    };
    AchievementRoyalty: { clerkId?: number };
    AchievementRoyaltyDetail: { clerkId?: number };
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
