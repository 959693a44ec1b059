import type { Pages } from '@/core/navigation/pages';
import { commonRoutes } from '@/pages/common/routes';
import { storeRoutes } from '@/pages/store/routes';
import { supplierRoutes } from '@/pages/supplier/routes';
import type { PageEntry } from './entries';

/** Every page of the one stack. */
export const allPages: Record<keyof Pages, PageEntry> = { ...commonRoutes, ...storeRoutes, ...supplierRoutes };
