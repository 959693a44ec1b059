import type { PageEntries } from '@/frame/entries';

export interface StoreManagerAddParams {
  Id?: number;
  Status?: number;
  UserName?: string;
  Name?: string;
  NickName?: string;
  refresh: (reload: boolean) => void;
}

declare module '@/core/navigation/pages' {
  interface Pages {
    StoreAccountEdit: { refresh?: (reload: boolean) => void };
    StoreModifyPassword: undefined;
    ModifyPayPassword: undefined;
    ForgetPayPwd: undefined;
    StoreSetting: undefined;
    StoreManagerList: undefined;
    StoreManagerAdd: StoreManagerAddParams;
    MySalesMan: undefined;
  }
}

export const routes = {
  StoreAccountEdit: { load: () => import('./StoreAccountEdit') },
  StoreModifyPassword: { load: () => import('./StoreModifyPassword'), visit: ['PasswordModify', '登录密码修改'] },
  ModifyPayPassword: { load: () => import('./ModifyPayPassword'), visit: ['ChangePayPass', '支付密码修改'] },
  ForgetPayPwd: { load: () => import('./ForgetPayPwd'), visit: ['FindPayPwd', '找回支付密码'] },
  StoreSetting: { load: () => import('./StoreSetting'), visit: ['Setting', '设置'] },
  StoreManagerList: { load: () => import('./StoreManagerList') },
  StoreManagerAdd: { load: () => import('./StoreManagerAdd') },
  MySalesMan: { load: () => import('./MySalesMan') },
} satisfies PageEntries;
