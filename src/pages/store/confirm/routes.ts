import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  OrderConfirm: () => import('./OrderConfirmPage'),
  GroupOrderComfirm: () => import('./GroupOrderComfirm'),
};
