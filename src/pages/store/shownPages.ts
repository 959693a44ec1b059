import type { PageLoader } from '../lazyPage';
import { routes as account } from './account/routes';

/** Pages that other pages show within themselves, by route name; nothing while one is not built yet. */
export const shownPages: Partial<Record<'ForgetPayPwd', PageLoader>> = { ForgetPayPwd: account.ForgetPayPwd.load };
