import type { PageRoutes } from '../lazyPage';
import { routes as attendance } from './attendance/routes';
import { routes as catalogue } from './catalogue/routes';
import { routes as customers } from './customers/routes';
import { routes as marketing } from './marketing/routes';
import { routes as office } from './office/routes';
import { routes as orders } from './orders/routes';
import { routes as reports } from './reports/routes';
import { routes as sales } from './sales/routes';
import { routes as shell } from './shell/routes';
import { routes as stock } from './stock/routes';

export const supplierRoutes: PageRoutes = {
  ...shell,
  ...orders,
  ...customers,
  ...sales,
  ...catalogue,
  ...stock,
  ...marketing,
  ...attendance,
  ...office,
  ...reports,
};
