import { routes as account } from './account/routes';
import { routes as approvals } from './approvals/routes';
import { routes as attendance } from './attendance/routes';
import { routes as catalogue } from './catalogue/routes';
import { routes as customers } from './customers/routes';
import { routes as dashboard } from './dashboard/routes';
import { routes as dealings } from './dealings/routes';
import { routes as delivery } from './delivery/routes';
import { routes as distribution } from './distribution/routes';
import { routes as gifts } from './gifts/routes';
import { routes as moments } from './moments/routes';
import { routes as orders } from './orders/routes';
import { routes as performance } from './performance/routes';
import { routes as punchRules } from './punchRules/routes';
import { routes as purchases } from './purchases/routes';
import { routes as recycling } from './recycling/routes';
import { routes as reports } from './reports/routes';
import { routes as retail } from './retail/routes';
import { routes as returns } from './returns/routes';
import { routes as sales } from './sales/routes';
import { routes as sharing } from './sharing/routes';
import { routes as shell } from './shell/routes';
import { routes as shipping } from './shipping/routes';
import { routes as stock } from './stock/routes';
import { routes as stockQuery } from './stockQuery/routes';
import { routes as visits } from './visits/routes';

export const supplierRoutes = {
  ...account,
  ...approvals,
  ...attendance,
  ...catalogue,
  ...customers,
  ...dashboard,
  ...dealings,
  ...delivery,
  ...distribution,
  ...gifts,
  ...moments,
  ...orders,
  ...performance,
  ...punchRules,
  ...purchases,
  ...recycling,
  ...reports,
  ...retail,
  ...returns,
  ...sales,
  ...sharing,
  ...shell,
  ...shipping,
  ...stock,
  ...stockQuery,
  ...visits,
};
