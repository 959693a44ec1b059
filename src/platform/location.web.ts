import type { Place } from './location';

/** A browser knows the position only; names come from the map service. */
export const currentPlace = (): Promise<Place> =>
  new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition(
      ({ coords: { longitude, latitude } }) =>
        resolve({ longitude, latitude, province: '', city: '', district: '', address: '' }),
      (error) => reject(new Error(error.message)),
      { timeout: 10000, maximumAge: 30000 },
    ),
  );

export function watchPlace(moved: (place: Pick<Place, 'longitude' | 'latitude'>) => void): () => void {
  const id = navigator.geolocation.watchPosition(({ coords }) => moved(coords));
  return () => navigator.geolocation.clearWatch(id);
}
