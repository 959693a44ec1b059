import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  Login: () => import('./Login'),
  Register: () => import('./Register'),
  Forget: () => import('./Forget'),
};
