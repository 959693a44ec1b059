import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  Gallery: () => import('.'),
};
