import { expect, test, vi } from 'vitest';
import { Pagination } from './Pagination';

test.each([
  [0, 1],
  [40, 2],
  [41, 3],
])('%i records stand on pages up to %i, and no press leaves them', (total, last) => {
  const onChange = vi.fn();
  const pager = new Pagination({ total, current: last, onChange });
  pager.toNext();
  pager.toEnd();
  pager.toFirst();
  new Pagination({ total, current: 1, onChange }).toPrevious();
  expect(onChange.mock.calls.flat()).toEqual([last, last, 1, 1]);
});
