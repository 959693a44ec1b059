import { Dimensions, Platform } from 'react-native';
import { screenInsets } from '@/platform/insets';

export const isIos = Platform.OS === 'ios';
export const isAndroid = Platform.OS === 'android';

/** iPhones with a notch have a tall window: 375 x 812, 414 x 896 and their successors. */
export function hasNotch(os: string, width: number, height: number): boolean {
  const ratio = Math.max(width, height) / Math.min(width, height);
  return os === 'ios' && ratio > 2 && ratio < 2.4;
}

export function isIPhoneX(): boolean {
  const { width, height } = Dimensions.get('window');
  return hasNotch(Platform.OS, width, height);
}

/** The height of the system's status bar, over which the title bar is drawn. */
export const statusBarHeight = (): number => screenInsets().top;

/** How much of the screen's foot lies under the system's buttons. */
export const footerInset = (): number => screenInsets().bottom;
