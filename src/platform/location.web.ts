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

export function watchPlace(moved: (place: Position) => void, failed = () => {}): () => void {
  const id = navigator.geolocation.watchPosition(({ coords }) => moved(toMapPosition(coords)), failed, {
    // Whoever begins to follow while others do hears at once, not only at the next move.
    maximumAge: 30000,
  });
  return () => navigator.geolocation.clearWatch(id);
}

export const isExact = async (): Promise<boolean> => true;
