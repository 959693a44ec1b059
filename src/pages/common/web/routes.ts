import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  TransferContainer: () => import('./TransferContainer'),
};
