import * as SplashScreen from 'expo-splash-screen';

/** Keeps the phone's own start picture until `hideSplash`; called before anything is drawn. */
export const keepSplash = (): void => void SplashScreen.preventAutoHideAsync().catch(() => {});
export const hideSplash = (): void => void setTimeout(() => SplashScreen.hideAsync().catch(() => {}), 1000);
