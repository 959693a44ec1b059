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

/** How long a place is waited for, and then its address. */
const LONGEST = 15_000;
const ADDRESS = 3000;

/** Android phones without Google's services answer with an error or never; only the map SDK finds a position there. */
async function within<T>(ms: number, answer: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(reject, ms);
  });
  try {
    return await Promise.race([answer, late]);
  } finally {
    clearTimeout(timer);
  }
}

async function locate(): Promise<Position> {
  try {
    return (await within(LONGEST, Location.getCurrentPositionAsync({ accuracy: Location.Accuracy.Balanced }))).coords;
  } catch {
    throw new Error('暂时无法获取当前位置');
  }
}

/** The user may let the app know only roughly where the phone is, some kilometres around. */
export async function isExact(): Promise<boolean> {
  const { ios, android } = await Location.getForegroundPermissionsAsync();
  return ios?.accuracy !== 'reduced' && android?.accuracy !== 'coarse';
}

export async function currentPlace(): Promise<Place> {
  const sdk = mapSdk();
  if (sdk) return sdk.currentPlace();
  const coords = await locate();
  const [found] = await within(ADDRESS, Location.reverseGeocodeAsync(coords)).catch(() => []);
  return {
    ...toMapPosition(coords),
    province: found?.region ?? '',
    city: found?.city ?? '',
    district: found?.district ?? '',
    address: found?.formattedAddress ?? '',
  };
}

/** Follows the position, or tells that there is none; the returned function ends it. */
export function watchPlace(moved: (place: Position) => void, failed = () => {}): () => void {
  const sdk = mapSdk();
  if (sdk) {
    const look = () => void sdk.currentPlace().then(moved, failed);
    look();
    const timer = setInterval(look, 5000);
    return () => clearInterval(timer);
  }
  const watch = Location.watchPositionAsync(
    { accuracy: Location.Accuracy.High, distanceInterval: 5 },
    ({ coords }) => moved(toMapPosition(coords)),
    failed,
  );
  watch.catch(failed);
  // Android tells nobody that its owner has switched the location off.
  const look = () => void Location.hasServicesEnabledAsync().then((isOn) => isOn || failed(), failed);
  const timer = setInterval(look, 5000);
  return () => {
    clearInterval(timer);
    void watch.then((subscription) => subscription.remove()).catch(() => {});
  };
}
