// biome-ignore lint/correctness/useReactNativePlatformComponents: only Android has a back key
import { AppState, BackHandler, Platform, ToastAndroid } from 'react-native';
import { forgetNotice, hasNotice } from './notices';
import { restartApp } from './updates';

/** Hears the phone's back key, the newest listener first; a listener that answers true has dealt with it. */
export function onBackKey(pressed: () => boolean): () => void {
  const watch = BackHandler.addEventListener('hardwareBackPress', pressed);
  return () => watch.remove();
}

/**
 * Leaves the app. Android only moves it aside and ends nothing, so whoever comes back meets a start, as after any other
 * way out; whom a tapped notice brings back is led to its page. An iPhone has no way out.
 */
export function exitApp(): void {
  BackHandler.exitApp();
  if (Platform.OS !== 'android') return;
  forgetNotice();
  const watch = AppState.addEventListener('change', (state) => {
    if (state !== 'active') return;
    watch.remove();
    if (!hasNotice()) restartApp().catch(() => {});
  });
}

export const shortNotice = (text: string): void => ToastAndroid.show(text, ToastAndroid.SHORT);
