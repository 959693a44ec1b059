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
