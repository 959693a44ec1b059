import { comingSoon, type PageEntries } from '../../entries';

export interface SupplierDasVisitDetailCustomer {
  userId: number;
  name?: string;
  Name?: string;
  code?: string;
  Code?: string;
  tel?: string;
  Tel?: string;
}

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierDasRadar: undefined;
    SupplierDasRecruit: undefined;
    SupplierDasVisit: undefined;
    /** Openers may pass a server row whose own `pageTitle` is a mall page: never take the title from the params. */
    SupplierDasVisitDetail: SupplierDasVisitDetailCustomer;
    SupplierDasWarn: undefined;
    SupplierDasWarnList: { type: 1 | -1 | 2 | -2 | 3 | -3 | 4; days: number };
    SupplierRelationship: undefined;
    SupplierPurchase: undefined;
    SupplierGoldList: undefined;
    SupplierSignBook: undefined;
  }
}

export const routes = {
  SupplierDasRadar: { load: comingSoon, visit: ['ProsecutionRadar', '老板雷达'] },
  SupplierDasRecruit: { load: comingSoon, visit: ['ProsecutionNewCustomer', '新客到店'] },
  SupplierDasVisit: { load: comingSoon, visit: ['ProsecutionCustomer', '熟客回头'] },
  SupplierDasVisitDetail: { load: comingSoon, visit: ['ProsecutionVisitDetail', '客户访问详情'] },
  SupplierDasWarn: { load: comingSoon, visit: ['ProsecutionWarn', '客情预警'] },
  SupplierDasWarnList: { load: comingSoon, visit: ['ProsecutionWarnDetail', '预警详情'] },
  SupplierRelationship: { load: comingSoon },
  SupplierPurchase: { load: comingSoon },
  SupplierGoldList: { load: comingSoon },
  SupplierSignBook: { load: comingSoon },
} satisfies PageEntries;
