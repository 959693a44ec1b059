import { expect, test } from 'vitest';
import { toMapPosition } from './mapPosition';

test('positions move onto the Chinese map, and stay abroad', () => {
  const beijing = toMapPosition({ longitude: 116.404, latitude: 39.915 });
  expect(beijing.longitude).toBeCloseTo(116.410244, 6);
  expect(beijing.latitude).toBeCloseTo(39.916404, 6);
  const london = { longitude: -0.12, latitude: 51.5 };
  expect(toMapPosition(london)).toEqual(london);
});
