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

/** A browser knows the position only; names come from the map service. */
export async function currentPlace(): Promise<Place> {
  let end = () => {};
  const found = new Promise<Position>((resolve, reject) => {
    end = watchPlace(resolve);
    // Gives up, which a watch never does, and leaves the user all the time to allow it.
    navigator.geolocation.getCurrentPosition(({ coords }) => resolve(toMapPosition(coords)), reject, {
      timeout: 10_000,
    });
  });
  try {
    return { ...(await found), province: '', city: '', district: '', address: '' };
  } catch {
    throw new Error('暂时无法获取当前位置');
  } finally {
    end();
  }
}

export const isExact = async (): Promise<boolean> => true;
