import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  Home: () => import('./StoreHome'),
};
