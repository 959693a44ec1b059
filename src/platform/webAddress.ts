import { Linking } from 'react-native';

/** Whether an address loads in the web view. Other schemes, as those of wallets and phone numbers, open outside. */
export function loadsInside(url: string): boolean {
  if (/^(https?|about|data|blob):/i.test(url)) return true;
  Linking.openURL(url).catch(() => {});
  return false;
}
