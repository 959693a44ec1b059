/** The browser's part of an overlay: on a phone the system keeps the focus where the touch is. */
export const focusedElement = (): unknown => null;

export const keepFocusIn = (_host: unknown, _held: boolean): void => {};

export const enterLayer =
  (_layer: unknown, _before: unknown): (() => void) =>
  () => {};

export const onEscape =
  (_pressed: () => boolean): (() => void) =>
  () => {};

/** Whether fields with a number select it themselves; in a browser `PressFrame` does. */
export const selectsNumbers = true;
