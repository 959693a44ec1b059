import { expect, test, vi } from 'vitest';
import { AreaService } from './area';
import { positionFinder } from './position';

test('who was without a signal once is looked for again, unless he has never been found', () => {
  const here = { longitude: 120, latitude: 30, province: '', city: '', district: '', address: '' };
  const look = vi.spyOn(AreaService, 'getCurrentLocation');
  const isFound = (...answers: boolean[]) => {
    const find = positionFinder(() => {});
    const told = vi.fn();
    look.mockReset();
    for (const found of answers) {
      look.mockImplementationOnce((done, failed) => (found ? done(here) : failed(new Error())));
      find(told);
    }
    return [look.mock.calls.length, told.mock.calls.map(([place]) => !!place)];
  };
  expect(isFound(true, false, true)).toEqual([3, [true, true, true]]);
  expect(isFound(false, true)).toEqual([1, [false, false]]);
});

test('who has driven on is measured from where he is, also where that is found late, and the list is read once for it', () => {
  vi.useFakeTimers();
  const latitudes = [30.29, 30.27, 30.2701];
  const look = vi.spyOn(AreaService, 'getCurrentLocation').mockReset();
  look.mockImplementation((done) => {
    const [latitude = 0] = latitudes.splice(0, 1);
    const here = { longitude: 120, latitude, province: '', city: '', district: '', address: '' };
    setTimeout(() => done(here), 2000);
  });
  const measured: (number | undefined)[] = [];
  const read = () => find((place) => measured.push(place?.latitude));
  const find = positionFinder(read);
  read();
  vi.advanceTimersByTime(2000);
  read();
  vi.advanceTimersByTime(60_000);
  expect(measured).toEqual([30.29, 30.29, 30.27]);
  vi.useRealTimers();
});
