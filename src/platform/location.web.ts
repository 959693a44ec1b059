import type { Place } from './location';
import { type Position, toMapPosition } from './mapPosition';

/** A browser knows the position only; names come from the map service. */
export const currentPlace = (): Promise<Place> =>
  new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ ...toMapPosition(coords), province: '', city: '', district: '', address: '' }),
      () => reject(new Error('暂时无法获取当前位置')),
      { timeout: 10000, maximumAge: 30000 },
    ),
  );

const followers = new Set<{ moved: (place: Position) => void; failed: () => void }>();
let watch = 0;

/** One watch for all, begun anew for each: a browser tells one beside another only of the next move. */
export function watchPlace(moved: (place: Position) => void, failed = () => {}): () => void {
  const follower = { moved, failed };
  followers.add(follower);
  navigator.geolocation.clearWatch(watch);
  watch = navigator.geolocation.watchPosition(
    ({ coords }) => {
      for (const one of followers) one.moved(toMapPosition(coords));
    },
    () => {
      for (const one of followers) one.failed();
    },
    { maximumAge: 30000 },
  );
  return () => {
    followers.delete(follower);
    if (!followers.size) navigator.geolocation.clearWatch(watch);
  };
}

export const isExact = async (): Promise<boolean> => true;
