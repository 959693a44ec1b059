import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  StartUp: () => import('./StartUp'),
  Accounts: () => import('./Accounts'),
  Error: () => import('./ErrorPage'),
};
