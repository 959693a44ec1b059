import { comingSoon, type PageEntries } from '../../entries';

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
  StoreAccountEdit: { load: comingSoon },
  StoreModifyPassword: { load: comingSoon, visit: ['PasswordModify', '登录密码修改'] },
  ModifyPayPassword: { load: comingSoon, visit: ['ChangePayPass', '支付密码修改'] },
  ForgetPayPwd: { load: comingSoon, visit: ['FindPayPwd', '找回支付密码'] },
  StoreSetting: { load: comingSoon, visit: ['Setting', '设置'] },
  StoreManagerList: { load: comingSoon },
  StoreManagerAdd: { load: comingSoon },
  MySalesMan: { load: comingSoon },
} satisfies PageEntries;
