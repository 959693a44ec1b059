import { Platform } from 'react-native';
import { screenInsets } from '@/platform/insets';

export const isIos = Platform.OS === 'ios';
export const isAndroid = Platform.OS === 'android';

/** The height of the system's status bar, over which the title bar is drawn. */
export const statusBarHeight = (): number => screenInsets().top;

/** How much of the screen's foot lies under the system's buttons. */
export const footerInset = (): number => screenInsets().bottom;
