import * as Application from 'expo-application';
import { Platform } from 'react-native';

let id = '';

/** Reads what on iOS only comes asynchronously; awaited once at start. */
export async function initDevice(): Promise<void> {
  id = (Platform.OS === 'ios' ? await Application.getIosIdForVendorAsync() : Application.getAndroidId()) ?? '';
}

/** One stable identifier of this device. */
export const deviceId = (): string => id;
