import { NativeModules, Platform } from 'react-native';
import type { FenceAdded, FenceRegion } from './geofence';
import type { Place } from './location';

interface Keys {
  ios: string;
  android: string;
}

/** The map and location SDK, as a host that carries it offers it. */
interface MapSdk {
  /** The SDK must not work before it has heard that the user agreed to the privacy terms. */
  agreed(): Promise<void>;
  setKey(key: string): Promise<void>;
  startLocation(keys: Keys): Promise<void>;
  currentPlace(): Promise<Place>;
  /** Reports on regions arrive as the event "AMap_GeoFence". */
  addCircleRegion(region: FenceRegion): Promise<FenceAdded>;
  removeAllRegions(): void;
}

export const mapSdk = (): MapSdk | undefined => NativeModules.AMapSdk;

export async function startMap(keys: Keys): Promise<void> {
  const sdk = mapSdk();
  if (!sdk) return;
  await sdk.agreed();
  await Promise.all([sdk.setKey(Platform.OS === 'ios' ? keys.ios : keys.android), sdk.startLocation(keys)]);
}
