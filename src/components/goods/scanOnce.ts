import { NavigateHelper } from '@/core/navigation/navigate';

/** Opens the scanner for one code: a device's own scanner may tell it twice. */
export function scanOnce(done: (code: string) => void): void {
  let waits = true;
  NavigateHelper.navigate('Scanner', {
    onScanCallback: (code) => {
      if (waits) done(code);
      waits = false;
    },
  });
}
