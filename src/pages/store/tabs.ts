import type { PageEntries } from '@/frame/entries';
import type { PageLoader } from '@/frame/lazyPage';
import { routes as feed } from '../common/feed/routes';
import { routes as messages } from '../common/messages/routes';
import { routes as web } from '../common/web/routes';
import { routes as catalogue } from './catalogue/routes';
import { routes as coupons } from './coupons/routes';
import { routes as fastorder } from './fastorder/routes';
import { routes as game } from './game/routes';
import { routes as market } from './market/routes';
import { routes as money } from './money/routes';
import { routes as product } from './product/routes';
import { routes as shop } from './shop/routes';

/** Pages of these folders that a tab may show as well. */
const pages: PageEntries = {
  ...catalogue,
  ...fastorder,
  ...product,
  ...shop,
  ...market,
  ...money,
  ...coupons,
  ...game,
  ...feed,
  ...messages,
  ...web,
};

/** The pages that tabs of the store's home show, by name. One that is only a tab gets a line of its own. */
export const tabPages: Record<string, PageLoader> = {
  ...Object.fromEntries(Object.entries(pages).map(([name, { load }]) => [name, load])),
  Decorate: () => import('./decorate/Decorate'),
  BuyCart: () => import('./cart/BuyCart'),
  StoreMain: () => import('./account/StoreMain'),
};
