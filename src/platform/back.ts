// biome-ignore lint/correctness/useReactNativePlatformComponents: only Android has a back key
import { BackHandler, ToastAndroid } from 'react-native';

/** Hears the phone's back key, the newest listener first; a listener that answers true has dealt with it. */
export function onBackKey(pressed: () => boolean): () => void {
  const watch = BackHandler.addEventListener('hardwareBackPress', pressed);
  return () => watch.remove();
}

/** Leaves the app; `left` comes only where there is a way out. */
export function exitApp(left = () => {}): void {
  left();
  BackHandler.exitApp();
}

export const shortNotice = (text: string): void => ToastAndroid.show(text, ToastAndroid.SHORT);
