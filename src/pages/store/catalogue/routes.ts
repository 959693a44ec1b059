import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  Brand: () => import('./Brand'),
  ProductCategory: () => import('./Category'),
  ProductList: () => import('./ProductList'),
};
