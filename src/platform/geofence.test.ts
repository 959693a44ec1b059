import { expect, test, vi } from 'vitest';
import { type FenceReport, GeoFence } from './geofence';
import type { Position } from './mapPosition';

const phone = vi.hoisted(() => ({ moveTo: (_place: Position) => {}, isWatched: false }));
vi.mock('./location', () => ({
  isExact: async () => true,
  watchPlace(moved: (place: Position) => void) {
    Object.assign(phone, { moveTo: moved, isWatched: true });
    return () => {
      phone.isWatched = false;
    };
  },
}));

test('every position is reported as inside or outside, until the region goes', async () => {
  const heard: FenceReport[] = [];
  const end = GeoFence.onReport((report) => heard.push(report));
  const shop = { longitude: 120.17, latitude: 30.25 };
  await GeoFence.addCircleRegion({ ...shop, radius: 300, customID: 'shop' });
  phone.moveTo({ ...shop, latitude: 30.2526 });
  phone.moveTo({ ...shop, latitude: 30.2528 });
  phone.moveTo({ ...shop, longitude: 120.173 });
  expect(heard.map(({ customID, fenceStatus }) => [customID, fenceStatus])).toEqual([
    ['shop', 1],
    ['shop', 2],
    ['shop', 1],
  ]);
  GeoFence.removeAllRegions();
  expect(phone.isWatched).toBe(false);
  end();
});
