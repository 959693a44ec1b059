import { expect, test, vi } from 'vitest';
import { type Answer, type Done, IN_DOUBT_TEXT, NO_REPLY_TEXT } from '../answer';
import { flags } from '../context/flags';
import { CHANGED_TEXT, sharedRecord } from './sharedRecord';

/** Pages that ship from the same order, of which `left` is still there. */
function order(name: string) {
  const it = { left: 5, seen: [] as number[] };
  const page = () => {
    const record = sharedRecord<number>({
      name,
      read: (done) => done(true, it.left),
      isChanged: (now, shown) => now !== shown,
      renew: (now) => it.seen.push(now),
    });
    return {
      ...record,
      ship: (shown: number, quantity: number, send: (done: Done<unknown>) => void, wanted?: string) =>
        new Promise<Answer<unknown>>((resolve) =>
          record.write({ shown, send, wanted, isDone: (now) => now === shown - quantity }, (...answer) =>
            resolve(answer),
          ),
        ),
    };
  };
  return Object.assign(it, { page });
}

test('nobody undoes what a colleague has written, or takes it for his own', async () => {
  const it = order('shared');
  const { ship } = it.page();
  const lose = (quantity: number) => (done: Done<unknown>) => {
    it.left -= quantity;
    done(false, NO_REPLY_TEXT);
  };
  expect((await ship(5, 1, lose(1)))[0]).toBe(true);
  // The page still shows 5.
  expect(await ship(5, 1, lose(1))).toEqual([false, CHANGED_TEXT]);
  // This one never arrives, while a colleague ships 2.
  expect(await ship(4, 1, lose(2))).toEqual([false, IN_DOUBT_TEXT]);
  expect(await ship(2, 1, (done) => done(false, 'refused'))).toEqual([false, 'refused']);
  expect(it.seen).toEqual([4, 2, 2]);
});

test('nothing is written any more for an account that has logged out while the record was read', async () => {
  let tell = () => {};
  const read = (done: Done<number>) => {
    tell = () => done(true, 5);
  };
  const record = sharedRecord<number>({ name: 'left', read, isChanged: (now, shown) => now !== shown });
  const [send, done] = [vi.fn(), vi.fn()];
  record.write({ shown: 5, send }, done);
  flags.loginCount += 1;
  tell();
  expect([send.mock.calls, done.mock.calls]).toEqual([[], [[false, '']]]);
});

test('what is still being written counts on the next page, too', async () => {
  const it = order('slow');
  let arrive = () => {};
  const first = it.page().ship(5, 2, (done) => {
    arrive = () => {
      it.left -= 2;
      done(true, null);
    };
  });
  const next = it.page();
  const sent: string[] = [];
  const again = next.ship(5, 2, () => sent.push('again'));
  const opened = new Promise((resolve) => it.page().read((_, left) => resolve(left)));
  arrive();
  expect([(await first)[0], (await again)[0], await opened]).toEqual([true, true, 3]);
  expect(sent).toEqual([]);
});

test.each<[what: string, first: string | undefined, next: string | undefined, times: number]>([
  ['what adds up waits', undefined, undefined, 1],
  ['another text waits', 'a', 'b', 1],
  ['the same text goes at once', 'a', 'a', 2],
])('where the server was late, %s', async (what, first, next, times) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { ship } = order(what).page();
  const send = vi.fn((done: Done<unknown>) => {
    vi.advanceTimersByTime(30_000);
    done(false, NO_REPLY_TEXT);
  });
  await ship(5, 1, send, first);
  await ship(5, 1, send, next);
  expect(send).toHaveBeenCalledTimes(times);
  vi.advanceTimersByTime(20_000);
  await ship(5, 1, send, next);
  expect(send).toHaveBeenCalledTimes(times + 1);
  vi.useRealTimers();
});
