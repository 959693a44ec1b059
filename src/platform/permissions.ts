import { Camera } from 'expo-camera';
import * as Location from 'expo-location';
import { getPermissionsAsync, requestPermissionsAsync } from 'expo-media-library';
import * as Notifications from 'expo-notifications';
// biome-ignore lint/correctness/useReactNativePlatformComponents: used behind a check of the platform
import { Linking, PermissionsAndroid, Platform } from 'react-native';

/** "denied" may still be asked for, "blocked" only the system's settings can change. */
export type PermissionState = 'unavailable' | 'denied' | 'granted' | 'blocked' | 'limited';
export type Permission = 'location' | 'photo' | 'write' | 'album' | 'bluetooth' | 'camera' | 'notifications';

interface Answer {
  granted: boolean;
  canAskAgain: boolean;
}

const state = ({ granted, canAskAgain }: Answer): PermissionState =>
  granted ? 'granted' : canAskAgain ? 'denied' : 'blocked';

const granted: () => Promise<Answer> = async () => ({ granted: true, canAskAgain: true });

async function nearby(): Promise<Answer> {
  const kinds = PermissionsAndroid.PERMISSIONS;
  const answers = Object.values(
    await PermissionsAndroid.requestMultiple([kinds.BLUETOOTH_SCAN, kinds.BLUETOOTH_CONNECT]),
  );
  return { granted: answers.every((a) => a === 'granted'), canAskAgain: !answers.includes('never_ask_again') };
}

// From Android 12 on a printer is found without the location; before that, only with it.
const bluetooth = (): [() => Promise<Answer>, () => Promise<Answer>] => {
  if (Platform.OS !== 'android') return [granted, granted];
  if (Number(Platform.Version) < 31)
    return [Location.getForegroundPermissionsAsync, Location.requestForegroundPermissionsAsync];
  const check = async () => ({
    granted: await PermissionsAndroid.check(PermissionsAndroid.PERMISSIONS.BLUETOOTH_CONNECT),
    canAskAgain: true,
  });
  return [check, nearby];
};

const notices = { ios: { allowAlert: true, allowSound: true, allowBadge: true } };

function calls(permission: Permission): [check: () => Promise<Answer>, request: () => Promise<Answer>] {
  if (permission === 'location')
    return [Location.getForegroundPermissionsAsync, Location.requestForegroundPermissionsAsync];
  if (permission === 'camera') return [Camera.getCameraPermissionsAsync, Camera.requestCameraPermissionsAsync];
  if (permission === 'notifications') {
    return [Notifications.getPermissionsAsync, () => Notifications.requestPermissionsAsync(notices)];
  }
  if (permission === 'bluetooth') return bluetooth();
  // An iPhone lets every app keep files.
  if (permission === 'album' || (permission === 'write' && Platform.OS === 'android'))
    return [() => getPermissionsAsync(true), () => requestPermissionsAsync(true)];
  // Pictures are chosen in the system's own picker, which hands over only those.
  return [granted, granted];
}

export const checkPermission = async (permission: Permission): Promise<PermissionState> =>
  state(await calls(permission)[0]());
/** The system's own question; `requestPermission` of `./asking` asks it. */
export const requestSystem = async (permission: Permission): Promise<PermissionState> =>
  state(await calls(permission)[1]());
export const openSettings = (): Promise<void> => Linking.openSettings();
