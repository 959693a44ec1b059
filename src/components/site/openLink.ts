import { Linking } from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { Toast } from '@/kit/overlays/Toast';

/** Hands an address to the system; says `unable` when nothing there opens it. */
async function openLink(url: string, unable: string): Promise<void> {
  try {
    // Opening is the question: asked beforehand, Android denies the dialler and most apps.
    if (url) await Linking.openURL(url);
    else Toast.message(unable);
  } catch {
    Toast.message(unable);
  }
}

/** People write "www.…" too: by itself that would be a page of the app's own site, which is meant where "/" begins it. */
export const openWebsite = (url: string): Promise<void> =>
  openLink(/^$|^\/|:\/\//.test(url) ? url : `http://${url}`, '程序无法唤醒浏览器！');
export const callPhone = (number: string): Promise<void> => openLink(`tel:${number}`, '程序无法唤醒拨打电话功能！');

/** Rings the app's customer service. */
export function callService(): void {
  if (ApiConfig.serviceTel) void callPhone(ApiConfig.serviceTel);
  else Toast.error('无法呼叫客服，当前应用尚未配置客服电话！', 2);
}
