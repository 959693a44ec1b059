import type { ViewStyle } from 'react-native';

/**
 * How pages that another one covers are drawn: not at all, but they keep their room. In a page without room (`display:
 * none`) all rows of a list seem to fit the screen, and the list draws them all.
 */
export const covered: ViewStyle | undefined = { visibility: 'hidden', contentVisibility: 'hidden' } as ViewStyle;
