import { Linking } from 'react-native';

/**
 * Whether an address loads in the web view. Other schemes, as those of wallets and phone numbers, open outside, unless
 * nobody asked for it.
 */
export function loadsInside(url: string, mayLeave = true): boolean {
  if (/^(https?|about|data|blob):/i.test(url)) return true;
  if (mayLeave) Linking.openURL(url).catch(() => {});
  return false;
}
