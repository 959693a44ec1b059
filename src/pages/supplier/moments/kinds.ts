import { StorageUtils } from '@/core/storage/storage';
import type { MomentKind } from '@/services/office/moments';

/** What stands in the work circle. */
export const KINDS: readonly [code: MomentKind, name: string][] = [
  ['checkin', '打卡'],
  ['daily', '日报'],
  ['visit', '拜访'],
  ['moment', '分享'],
  ['checkinEarly', '当天第一个打卡'],
  ['checkinLate', '当天最晚打卡'],
];

export const kindName = (kind: string): string | undefined => KINDS.find(([code]) => code === kind)?.[1];

const KEY = 'workmoment-filter-value';

/** The kinds that are hidden on this device, joined by ",". */
export const hiddenKinds = {
  read: (): string => String(StorageUtils.getItem(KEY) ?? ''),
  keep: (codes: string): void => StorageUtils.setItem(KEY, codes, 0),
};
