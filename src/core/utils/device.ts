import { Dimensions, Platform, StatusBar } from 'react-native';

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

const frame = { top: 0, bottom: 0 };
/** A browser page that draws the app in a phone's frame tells how much of the screen that frame covers. */
export const setFrameInsets = (top: number, bottom: number): void => {
  Object.assign(frame, { top, bottom });
};

/** The height of the system's status bar, over which the title bar is drawn. */
export function statusBarHeight(): number {
  if (isIos) return isIPhoneX() ? 44 : 20;
  return isAndroid ? (StatusBar.currentHeight ?? 0) : frame.top;
}

/** The room that footers and sheets keep free below their content. */
export const footerInset = (): number => (isIPhoneX() ? 20 : frame.bottom);
