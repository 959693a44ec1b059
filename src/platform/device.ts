import * as Application from 'expo-application';
import { Platform } from 'react-native';

let id = Platform.OS === 'android' ? Application.getAndroidId() : '';

/** Reads what only comes asynchronously; awaited once at start. */
export async function initDevice(): Promise<void> {
  if (Platform.OS === 'ios') id = (await Application.getIosIdForVendorAsync()) ?? '';
}

/** One stable identifier of this device. */
export const deviceId = (): string => id;
