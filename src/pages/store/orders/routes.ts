import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  OrderList: () => import('./OrderList'),
  OrderGoodsList: () => import('./OrderGoodsList'),
};
