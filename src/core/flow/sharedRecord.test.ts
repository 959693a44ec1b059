import { expect, test } from 'vitest';
import { type Answer, type Done, IN_DOUBT_TEXT, NO_REPLY_TEXT } from '../answer';
import { CHANGED_TEXT, sharedRecord } from './sharedRecord';

test('nobody undoes what a colleague has written, or takes it for his own', async () => {
  let left = 5;
  const seen: number[] = [];
  const page = sharedRecord<number>({
    read: (done) => done(true, left),
    print: String,
    renew: (now) => seen.push(now),
  });
  const ship = (shown: number, quantity: number, send: (done: Done<unknown>) => void) =>
    new Promise<Answer<unknown>>((resolve) =>
      page.write({ shown, send, isDone: (now) => now === shown - quantity }, (...answer) => resolve(answer)),
    );
  const lose = (quantity: number) => (done: Done<unknown>) => {
    left -= quantity;
    done(false, NO_REPLY_TEXT);
  };
  expect((await ship(5, 1, lose(1)))[0]).toBe(true);
  // The page still shows 5.
  expect(await ship(5, 1, lose(1))).toEqual([false, CHANGED_TEXT]);
  // This one never arrives, while a colleague ships 2.
  expect(await ship(4, 1, lose(2))).toEqual([false, IN_DOUBT_TEXT]);
  expect(await ship(2, 1, (done) => done(false, 'refused'))).toEqual([false, 'refused']);
  expect(seen).toEqual([4, 2, 2]);
});
