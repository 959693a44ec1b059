import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { flags } from '../context/flags';
import { changes } from './changes';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** A server that answers when it is told to. */
function slowServer() {
  const sent: string[] = [];
  const answers: (() => void)[] = [];
  const send = (what: string) => (done: () => void) => {
    sent.push(what);
    answers.push(done);
  };
  return { sent, send, answer: () => answers.shift()?.() };
}

it('sends one count of a row at a time, and of the later ones the last', () => {
  const { sent, send, answer } = slowServer();
  const queue = changes();
  for (const count of [1, 2, 3]) queue.put('row', send(`row ${count}`), 800);
  queue.put('other', send('other'), 800);
  vi.advanceTimersByTime(799);
  expect(sent).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(sent).toEqual(['row 3', 'other']);
  queue.put('row', send('row 4'), 800);
  vi.advanceTimersByTime(800);
  queue.put('row', send('row 5'), 800);
  answer();
  expect(sent).toHaveLength(2);
  vi.advanceTimersByTime(800);
  expect(sent).toEqual(['row 3', 'other', 'row 5']);
});

it('lets what follows wait for every answer, one step after the other', () => {
  const { sent, send, answer } = slowServer();
  const lanes = changes();
  lanes.put('row', send('row'), 800);
  lanes.afterAll(() => lanes.put('delete', send('delete')));
  lanes.afterAll(() => sent.push('load'));
  expect(sent).toEqual(['row']);
  answer();
  expect(sent).toEqual(['row', 'delete']);
  answer();
  expect(sent).toEqual(['row', 'delete', 'load']);
});

it('sends nothing that was left when a login ended, and lets nobody wait for it', () => {
  const { sent, send, answer } = slowServer();
  const queue = changes();
  const then = vi.fn();
  for (const count of [1, 2]) queue.put('row', send(`row ${count}`));
  queue.put('other', send('other'), 800);
  flags.loginCount += 1;
  answer();
  queue.afterAll(then);
  expect([sent, then.mock.calls.length]).toEqual([['row 1'], 1]);
});
