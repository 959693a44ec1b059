import * as Location from 'expo-location';
import { type Position, toMapPosition } from './mapPosition';
import { mapSdk } from './mapSdk';

/** Where the phone is on the map, with the address as far as the platform knows it. */
export interface Place extends Position {
  province: string;
  city: string;
  district: string;
  address: string;
}

export async function currentPlace(): Promise<Place> {
  const sdk = mapSdk();
  if (sdk) return sdk.currentPlace();
  const { coords } = await Location.getCurrentPositionAsync({ accuracy: Location.Accuracy.Balanced });
  const [found] = await Location.reverseGeocodeAsync(coords).catch(() => []);
  return {
    ...toMapPosition(coords),
    province: found?.region ?? '',
    city: found?.city ?? '',
    district: found?.district ?? '',
    address: found?.formattedAddress ?? '',
  };
}

/** Follows the position; the result ends it. */
export function watchPlace(moved: (place: Position) => void): () => void {
  const watch = Location.watchPositionAsync({ distanceInterval: 5 }, ({ coords }) => moved(toMapPosition(coords)));
  watch.catch(() => {});
  return () => void watch.then((subscription) => subscription.remove()).catch(() => {});
}
