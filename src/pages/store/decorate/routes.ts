import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  DecorateNotice: () => import('./DecorateNotice'),
  CustomPage: () => import('./CustomPage'),
};
