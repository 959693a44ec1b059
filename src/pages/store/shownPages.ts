import { routes as account } from './account/routes';

/** Pages that other pages show within themselves, by route name. */
export const shownPages = { ForgetPayPwd: account.ForgetPayPwd.load };
