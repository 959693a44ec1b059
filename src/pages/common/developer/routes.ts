import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  Psd: () => import('./Psd'),
  TestPage: () => import('./TestPage'),
  TestLog: () => import('./TestLog'),
  ChartTest: () => import('./ChartTest'),
};
