import type { Place } from './location';
import { type Position, toMapPosition } from './mapPosition';

/** The browser's own limit begins once its question is answered, which nobody has to do. */
const LONGEST = 15_000;

/** A browser knows the position only; names come from the map service. */
export const currentPlace = (): Promise<Place> =>
  new Promise((resolve, reject) => {
    const fail = () => reject(new Error('暂时无法获取当前位置'));
    setTimeout(fail, LONGEST);
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ ...toMapPosition(coords), province: '', city: '', district: '', address: '' }),
      fail,
      { timeout: 10000, maximumAge: 30000 },
    );
  });

export function watchPlace(moved: (place: Position) => void, failed = () => {}): () => void {
  const id = navigator.geolocation.watchPosition(({ coords }) => moved(toMapPosition(coords)), failed, {
    // Whoever begins to follow while others do hears at once, not only at the next move.
    maximumAge: 30000,
  });
  return () => navigator.geolocation.clearWatch(id);
}

export const isExact = async (): Promise<boolean> => true;
