import type { Data } from '../answer';
import { emit } from '../events';
import { Md5Utils } from '../http/md5';
import { ValidationRules } from './rules';

export { pushCommander } from '../events';
export {
  calcDistDays,
  compareDateTime,
  formatDateTime,
  generateTimeReqestNumber,
  getBeforDateByDays,
  getCurrentDate,
  getCurrentTime,
  getFirstDayOfMonth,
  getFirstDayOfSeason,
  getFirstDayOfWeek,
  getFirstDayOfYear,
  getNextDate,
  getNowTime,
  getTimeDiff,
  stampDate,
  stampToTime,
  type TimeDiff,
  timeToStamp,
} from './dates';
export { getImageUrl, type ImageSource, thumbImage } from './images';
export { addUp, formatFloat, isInteger, keepDecimal, type Rounding, toFloat, toInt } from './numbers';
export {
  compare,
  containKey,
  contains,
  deepClone,
  extendClone,
  factorial,
  formatJsonValue,
  getValue,
  isEmpty,
  mergeJsonObject,
  sortObjectArray,
  toUrlParameter,
} from './records';
export {
  deUnicode,
  format,
  getBackgroundImages,
  getFileExtensionByPath,
  getFileNameByPath,
  getFileTypeByPath,
  getUrlRelativePath,
  html_decode,
  html_encode,
  stringBuilder,
  urlDecode,
  urlDecodeComponent,
  urlEncode,
  urlEncodeComponent,
} from './text';

export function toMd5(text: string, upper?: 0 | 1): string {
  const digest = Md5Utils.toMd5(text);
  return upper === 1 ? digest.toUpperCase() : digest;
}

/** Tells everyone who shows the cart's badge how many goods it holds. */
export function globalCartCount(count: unknown): void {
  if (ValidationRules.int.pattern.test(String(count))) emit('globalCartCount', Number(count));
}

const terminals = new Map([
  [1, '移动商城'],
  [2, 'APP商城'],
  [3, '微信商城'],
  [5, '微信小程序'],
]);

/** The name of the terminal at which an order was placed. */
export const parseTerminal = (code: unknown): string => terminals.get(Number(code)) ?? '浏览器';

/** For whom a page orders: staff members may order in a store's name. */
export interface Buyer {
  worker: boolean;
  buyer: number;
  buyerId: number;
  buyerToken: string;
}

export const getBuyerModel = (record?: Data | null): Buyer => ({
  worker: Number(record?.worker) === 1,
  buyer: Number(record?.buyer) || 1,
  buyerId: Number(record?.buyerId) || 0,
  buyerToken: String(record?.buyerToken || ''),
});

export const resultModel = {
  toSuccess: <T>(content: T, message = '') => ({ success: true as const, content, message }),
  toFailed: <T = string>(message = '', content: T | '' = '') => ({ success: false as const, content, message }),
};
