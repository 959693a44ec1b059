import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  OrderDetail: () => import('./OrderDetail'),
  Logistics: () => import('./Logistics'),
};
