import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  AddressList: () => import('./AddressList'),
  AddressAdd: () => import('./AddressAdd'),
  PickPointList: () => import('./PickPointList'),
  AMap: () => import('./AMap'),
};
