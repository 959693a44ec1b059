import type { Pages } from '@/core/navigation/pages';
import { commonRoutes } from './common/routes';
import type { PageEntry } from './entries';
import { storeRoutes } from './store/routes';
import { supplierRoutes } from './supplier/routes';

/** Every page of the one stack. */
export const allPages: Record<keyof Pages, PageEntry> = { ...commonRoutes, ...storeRoutes, ...supplierRoutes };
