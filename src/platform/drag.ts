import type { ViewStyle } from 'react-native';

/** Style of a view that moves sideways under the finger; the browser keeps the movement up and down. */
export const movesSideways: ViewStyle = {};
/** Style of a view that takes every movement. */
export const movesFreely: ViewStyle = {};

/** After a drag with the mouse a browser still reports a click on what lies below; phones do not. */
export const ignoreNextClick = (): void => {};
