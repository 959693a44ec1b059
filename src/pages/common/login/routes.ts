import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Most openers also pass `t` (time in ms); the page never reads it. */
    Login: { canBack: boolean; role?: 'store' | 'supplier'; t?: number };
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
