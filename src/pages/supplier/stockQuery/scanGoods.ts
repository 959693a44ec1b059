import { NavigateHelper } from '@/core/navigation/navigate';

export const PLACEHOLDER = '商品名称/条码/编号/品牌';

/** Reads one code; a device's own scanner may go on reading. */
export function scanGoods(found: (code: string) => void): void {
  let isFound = false;
  NavigateHelper.navigate('Scanner', {
    onScanCallback: (code) => {
      if (isFound) return;
      isFound = true;
      found(code);
    },
  });
}
