/** Lets one press through at a time, over all guarded buttons of the app, so that a double tap acts once. */
export const CallOnceInInterval = {
  lastPressTime: 1,
  onPress(action: () => void, gap = 650): void {
    const now = Date.now();
    // A clock that was set back must not shut the buttons off.
    const since = now - CallOnceInInterval.lastPressTime;
    if (since >= 0 && since <= gap) return;
    CallOnceInInterval.lastPressTime = now;
    action();
  },
};
