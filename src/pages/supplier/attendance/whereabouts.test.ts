import { expect, test, vi } from 'vitest';
import type { Position } from '@/platform/map';
import { Whereabouts } from './whereabouts';

type Told = (ok: boolean, at: object) => void;
const phone = vi.hoisted(() => ({ moveTo: (_place: Position) => {}, tell: (_street: string) => {} }));
vi.mock('@/platform/location', () => ({
  watchPlace(moved: (place: Position) => void) {
    phone.moveTo = moved;
    return () => {};
  },
}));
vi.mock('@/services/account/permission', () => ({
  PermissionManager: { checkLocation: (then: () => void) => then() },
}));
vi.mock('@/services/places/area', () => ({
  AreaService: { getShortAddress: (...names: string[]) => names.at(-1) },
  AMapService: {
    getAddress(_longitude: number, _latitude: number, done: Told) {
      phone.tell = (street) => done(street !== '', { address: street, fullAddress: street });
    },
  },
}));
vi.mock('@/kit/overlays/Toast', () => ({ Toast: {} }));

test('a place never goes with the address of another one', () => {
  const where: Whereabouts = new Whereabouts({ redraw: () => {}, moved: () => where.readAddress() });
  const address = () => where.here.fullAddress;
  where.locate();
  where.follow([]);
  phone.moveTo({ longitude: 120.116, latitude: 30.28 });
  phone.tell('文一西路9号');
  phone.moveTo({ longitude: 120.1164, latitude: 30.28 });
  expect(address()).toBe('文一西路9号');
  phone.moveTo({ longitude: 120.13, latitude: 30.28 });
  expect(address()).toBe('');
  // Lost on its way.
  phone.tell('');
  expect(address()).toBe('');
  where.readAddress();
  phone.tell('文三路1号');
  expect(address()).toBe('文三路1号');
});
