import { comingSoon, type PageEntries } from '../../entries';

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
    AchievementReturnDetail: { clerkId?: number };
    /** Without a customer, `customerName` comes back as the text "请选择"; go by `customerId` 0. */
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
  AchievementSale: { load: comingSoon },
  AchievementReturnDetail: { load: comingSoon },
  AchievementReturnFilter: { load: comingSoon },
  AchievementRoyalty: { load: comingSoon },
  AchievementRoyaltyDetail: { load: comingSoon },
  SupplierClerkList: { load: comingSoon },
  SupplierClerkCommissions: { load: comingSoon },
  SupplierClerkMap: { load: comingSoon },
  ClerkAradFilter: { load: comingSoon },
} satisfies PageEntries;
