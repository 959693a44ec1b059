import type { PageEntries } from '@/frame/entries';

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
    SupplierDasWarnList: { type: 1 | -1 | 2 | -2 | 3 | -3 | 4; days: number; refresh?: () => void };
    SupplierRelationship: undefined;
    SupplierPurchase: undefined;
    SupplierGoldList: undefined;
    SupplierSignBook: undefined;
  }
}

export const routes = {
  SupplierDasRadar: { load: () => import('./SupplierDasRadar'), visit: ['ProsecutionRadar', '老板雷达'] },
  SupplierDasRecruit: { load: () => import('./SupplierDasRecruit'), visit: ['ProsecutionNewCustomer', '新客到店'] },
  SupplierDasVisit: { load: () => import('./SupplierDasVisit'), visit: ['ProsecutionCustomer', '熟客回头'] },
  SupplierDasVisitDetail: {
    load: () => import('./SupplierDasVisitDetail'),
    visit: ['ProsecutionVisitDetail', '客户访问详情'],
  },
  SupplierDasWarn: { load: () => import('./SupplierDasWarn'), visit: ['ProsecutionWarn', '客情预警'] },
  SupplierDasWarnList: { load: () => import('./SupplierDasWarnList'), visit: ['ProsecutionWarnDetail', '预警详情'] },
  SupplierRelationship: { load: () => import('./SupplierRelationship') },
  SupplierPurchase: { load: () => import('./SupplierPurchase') },
  SupplierGoldList: { load: () => import('./SupplierGoldList') },
  SupplierSignBook: { load: () => import('./SupplierSignBook') },
} satisfies PageEntries;
