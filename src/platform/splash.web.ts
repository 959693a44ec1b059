/** The start picture is part of the page (`public/index.html`) and stands until the start page does. */
export const keepSplash = (): void => {};
export const hideSplash = (): void => document.getElementById('splash')?.remove();
