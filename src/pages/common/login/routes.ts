import type { UserRecord } from '@/core/context/account';
import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    Login: {
      /** It was asked for by the page beneath, to which a guest may return. */
      canBack: boolean;
      /** The entry that stands open; by itself the one that was used last. */
      role?: 'store' | 'supplier';
      /** Whose pages lie beneath, after a login that the server ended: only he goes on there. */
      owner?: UserRecord;
    };
    Register: {
      role: 'store' | 'supplier';
      protocol?: { JoinAudit?: number | string };
      callback?: (account: {
        role: 'store' | 'supplier';
        userName: string;
        password: string;
        registerDomain: string;
        h5Domain: string;
      }) => void;
    };
    Forget: { role: 'store' | 'supplier' };
  }
}

export const routes = {
  Login: { load: () => import('./Login'), visit: ['Login', '登录'], keepsSwipe: false },
  Register: { load: () => import('./Register'), visit: ['Register', '注册'] },
  Forget: { load: () => import('./Forget'), visit: ['Password', '找回密码'] },
} satisfies PageEntries;
