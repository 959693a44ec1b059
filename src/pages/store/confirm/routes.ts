import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  OrderConfirm: () => import('./OrderConfirm'),
  GroupOrderComfirm: () => import('./GroupOrderComfirm'),
};
