import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  AboutUs: () => import('./AboutUs'),
  MessageList: () => import('./MessageList'),
  MessageDetail: () => import('./MessageDetail'),
};
