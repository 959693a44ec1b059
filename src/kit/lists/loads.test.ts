import { describe, expect, it } from 'vitest';
import { type LoadDone, listLoads, type Shown } from './loads';

const make = () => {
  const asked: { isReload: boolean; done: LoadDone }[] = [];
  const seen: { now: Shown } = { now: { status: 0, reloading: false } };
  const loads = listLoads(
    () => ({ loadPage: (isReload, _isHeader, done) => asked.push({ isReload, done }) }),
    (shown) => {
      seen.now = shown;
    },
  );
  return { asked, loads, seen };
};

describe('listLoads', () => {
  it('asks once at a time and shows how the load ended', () => {
    const { asked, loads, seen } = make();
    loads.endReached();
    loads.endReached();
    loads.pullDown();
    expect(asked.map((load) => load.isReload)).toEqual([false]);
    expect(seen.now).toEqual({ status: 1, reloading: false });
    asked[0].done({ refreshStatus: 3 });
    loads.endReached();
    loads.pullDown();
    expect(asked.map((load) => load.isReload)).toEqual([false, true]);
    expect(seen.now).toEqual({ status: 3, reloading: true });
    asked[0].done({ refreshStatus: 2 });
    asked[1].done();
    expect(seen.now).toEqual({ status: 3, reloading: false });
  });

  it('asks again after a failure when the user taps or scrolls, never by itself', () => {
    const { asked, loads } = make();
    loads.endReached();
    asked[0].done({ refreshStatus: 4 });
    loads.endReached();
    expect(asked).toHaveLength(1);
    loads.more();
    asked[1].done({ refreshStatus: 4 });
    loads.moved();
    loads.endReached();
    expect(asked).toHaveLength(3);
  });

  it.each([
    [0, 3],
    [1, 3],
    [5, 5],
  ])('takes over the state %i of the page as %i', (status, result) => {
    const { loads, seen } = make();
    loads.report(3);
    loads.report(status);
    expect(seen.now.status).toBe(result);
  });
});
