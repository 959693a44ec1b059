/** Hears whether somebody works in the app's window. On a phone `AppState` tells all there is to know. */
export const onAttention = (_heard: (isHere: boolean) => void): void => {};
