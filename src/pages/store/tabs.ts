import { routes as feed } from '../common/feed/routes';
import { routes as messages } from '../common/messages/routes';
import { routes as web } from '../common/web/routes';
import type { PageRoutes } from '../lazyPage';
import { routes as catalogue } from './catalogue/routes';
import { routes as fastorder } from './fastorder/routes';
import { routes as market } from './market/routes';
import { routes as money } from './money/routes';
import { routes as product } from './product/routes';
import { routes as shop } from './shop/routes';

const comingSoon = () => import('../ComingSoon');

/**
 * The pages that tabs of the store's home show. Pages that are routes of the folders above are found by themselves.
 * One that is only a tab gets a line of its own, as `Decorate`.
 */
export const tabPages: PageRoutes = {
  Decorate: () => import('./decorate/Decorate'),
  BuyCart: () => import('./cart/BuyCart'),
  StoreMain: () => import('./account/StoreMain'),
  FastOrder: comingSoon,
  InteractionMain: comingSoon,
  ...catalogue,
  ...fastorder,
  ...product,
  ...shop,
  ...market,
  ...money,
  ...feed,
  ...messages,
  ...web,
};
