import type { ViewStyle } from 'react-native';

/** How pages that another one covers are drawn; nothing where the platform takes them off the screen by itself. */
export const covered: ViewStyle | undefined = undefined;
