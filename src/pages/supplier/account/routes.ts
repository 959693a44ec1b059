import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    SupplierModifyPassword: undefined;
    SupplierAccountEdit: undefined;
    SupplierSetting: undefined;
    SupplierSite: undefined;
    /** No page opens it. */
    SupplierMsgList: undefined;
    SupplierMsgDetail: undefined;
  }
}

export const routes = {
  SupplierModifyPassword: { load: () => import('./SupplierModifyPassword') },
  SupplierAccountEdit: { load: () => import('./SupplierAccountEdit') },
  SupplierSetting: { load: () => import('./SupplierSetting') },
  SupplierSite: { load: () => import('./SupplierSite'), visit: ['Initial', '初始化数据'] },
  SupplierMsgList: { load: () => import('./SupplierMsgList') },
  SupplierMsgDetail: { load: () => import('./SupplierMsgDetail') },
} satisfies PageEntries;
