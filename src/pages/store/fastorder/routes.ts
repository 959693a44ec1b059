import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Without `showTitleBar` true there is no title bar. */
    FastOrder: { showTitleBar?: boolean; tabIndex?: number };
    CameraOrderList: undefined;
  }
}

export const routes = {
  FastOrder: { load: () => import('./FastOrder'), visit: ['QuicklyOrder', '快速下单'] },
  CameraOrderList: { load: () => import('./CameraOrderList'), visit: ['TakeOrderRecord', '拍照下单记录'] },
} satisfies PageEntries;
