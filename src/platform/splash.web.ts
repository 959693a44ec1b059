/** Browsers show no picture of their own. */
export const keepSplash = (): void => {};
export const hideSplash = (): void => {};
