import * as Location from 'expo-location';

/** Where the phone is, with the address as far as the platform knows it. */
export interface Place {
  longitude: number;
  latitude: number;
  province: string;
  city: string;
  district: string;
  address: string;
}

export async function currentPlace(): Promise<Place> {
  const { coords } = await Location.getCurrentPositionAsync({ accuracy: Location.Accuracy.Balanced });
  const { longitude, latitude } = coords;
  const [found] = await Location.reverseGeocodeAsync({ longitude, latitude }).catch(() => []);
  return {
    longitude,
    latitude,
    province: found?.region ?? '',
    city: found?.city ?? '',
    district: found?.district ?? '',
    address: found?.formattedAddress ?? '',
  };
}

/** Follows the position; the result ends it. */
export function watchPlace(moved: (place: Pick<Place, 'longitude' | 'latitude'>) => void): () => void {
  const watch = Location.watchPositionAsync({ distanceInterval: 5 }, ({ coords }) => moved(coords));
  watch.catch(() => {});
  return () => void watch.then((subscription) => subscription.remove()).catch(() => {});
}
