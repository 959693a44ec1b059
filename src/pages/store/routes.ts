import { routes as account } from './account/routes';
import { routes as cashier } from './cashier/routes';
import { routes as catalogue } from './catalogue/routes';
import { routes as comments } from './comments/routes';
import { routes as confirm } from './confirm/routes';
import { routes as coupons } from './coupons/routes';
import { routes as credit } from './credit/routes';
import { routes as dealings } from './dealings/routes';
import { routes as decorate } from './decorate/routes';
import { routes as fastorder } from './fastorder/routes';
import { routes as game } from './game/routes';
import { routes as home } from './home/routes';
import { routes as market } from './market/routes';
import { routes as money } from './money/routes';
import { routes as orders } from './orders/routes';
import { routes as product } from './product/routes';
import { routes as profile } from './profile/routes';
import { routes as returns } from './returns/routes';
import { routes as shop } from './shop/routes';

export const storeRoutes = {
  ...account,
  ...cashier,
  ...catalogue,
  ...comments,
  ...confirm,
  ...coupons,
  ...credit,
  ...dealings,
  ...decorate,
  ...fastorder,
  ...game,
  ...home,
  ...market,
  ...money,
  ...orders,
  ...product,
  ...profile,
  ...returns,
  ...shop,
};
