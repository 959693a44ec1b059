import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  OrderGoodsList: () => import('./OrderGoodsList'),
};
