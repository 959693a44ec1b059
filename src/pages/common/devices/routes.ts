import type { PageEntries } from '@/frame/entries';

declare module '@/core/navigation/pages' {
  interface Pages {
    /** May be called more than once (device scans): an opener that wants one result keeps its own flag. */
    Scanner: { onScanCallback: (code: string) => void };
    /** No page opens it. */
    QiYuChat: {
      commodityInfo?: { title?: string; description?: string; pictureUrl?: string; link?: string; note?: string };
      isShowProduct?: boolean;
    };
    BluetoothPrint: undefined;
    /** `type`: 1 购物单, 2 发货单. */
    PrintSetting: { type: number };
    /** `type` as for PrintSetting. */
    PrintPreview: {
      type: number;
      printList: Record<'header' | 'body' | 'footer', { name: string; key: string; checked: boolean }[]>;
    };
  }
}

export const routes = {
  Scanner: { load: () => import('./Scanner'), visit: ['Scan', '扫码'] },
  QiYuChat: { load: () => import('./QiYuChat') },
  BluetoothPrint: { load: () => import('./BluetoothPrint') },
  PrintSetting: { load: () => import('./PrintSetting') },
  PrintPreview: { load: () => import('./PrintPreview') },
} satisfies PageEntries;
