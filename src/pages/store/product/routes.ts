import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = { ProductDetail: () => import('./ProductDetail') };
