import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  TradePay: () => import('./TradePay'),
  TradeSuccess: () => import('./TradeSuccess'),
};
