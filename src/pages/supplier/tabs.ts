import type { PageLoader } from '@/frame/lazyPage';
import { routes as feed } from '../common/feed/routes';

/** The pages that the tabs of the supplier's home show. */
export const tabPages: Record<'Discover' | 'WorkMoment' | 'Customer' | 'Main' | 'Office', PageLoader> = {
  Discover: feed.InteractionMain.load,
  WorkMoment: () => import('./moments/WorkMomentMain'),
  Customer: () => import('./shell/SupplierStoreMain'),
  Main: () => import('./shell/SupplierBusinessMain'),
  Office: () => import('./shell/SupplierWorkMain'),
};
