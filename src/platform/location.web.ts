import type { Place } from './location';
import { type Position, toMapPosition } from './mapPosition';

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

const LONGEST = 10_000;

/** A browser knows the position only; names come from the map service. */
export const currentPlace = (): Promise<Place> =>
  new Promise((resolve, reject) => {
    const fail = () => {
      end();
      reject(new Error('暂时无法获取当前位置'));
    };
    const timer = setTimeout(fail, LONGEST);
    const endWatch = watchPlace((place) => {
      end();
      resolve({ ...place, province: '', city: '', district: '', address: '' });
    }, fail);
    const end = () => {
      clearTimeout(timer);
      endWatch();
    };
  });

export const isExact = async (): Promise<boolean> => true;
