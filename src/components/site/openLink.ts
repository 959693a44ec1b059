import { Linking } from 'react-native';
import { Toast } from '@/kit/overlays/Toast';

/** Hands an address to the system; says `unable` when nothing there opens it. */
export async function openLink(url: string, unable: string): Promise<void> {
  try {
    if (url && (await Linking.canOpenURL(url))) await Linking.openURL(url);
    else Toast.message(unable);
  } catch {
    Toast.message('本机不支持此操作！');
  }
}

export const openWebsite = (url: string): Promise<void> => openLink(url, '程序无法唤醒浏览器！');
export const callPhone = (number: string): Promise<void> => openLink(`tel:${number}`, '程序无法唤醒拨打电话功能！');
