import type { PageRoutes } from '../../lazyPage';

export const routes: PageRoutes = {
  Scanner: () => import('./Scanner'),
  BluetoothPrint: () => import('./BluetoothPrint'),
  PrintSetting: () => import('./PrintSetting'),
  PrintPreview: () => import('./PrintPreview'),
  QiYuChat: () => import('./QiYuChat'),
};
