import { expect, test, vi } from 'vitest';
import { type Answer, NO_REPLY_TEXT } from '../answer';
import { newDocument } from './newDocument';

test('a document whose answer got lost is found among those that have come since, and not sent again', async () => {
  const rows = [{ Id: 7, text: 'a' }];
  const documents = newDocument<{ Id: number; text: string }>({
    name: 'test',
    isHeard: () => true,
    newest: (done) => done(true, [...rows]),
  });
  const sent = vi.fn();
  const write = (text: string, isLost: boolean) =>
    new Promise<Answer<unknown>>((resolve) =>
      documents.write(
        {
          text,
          send: (done) => {
            sent(text);
            rows.unshift({ Id: rows.length + 7, text });
            if (isLost) done(false, NO_REPLY_TEXT);
            else done(true, null);
          },
          isIt: (row, done) => done(true, row.text === text),
        },
        (...answer) => resolve(answer),
      ),
    );
  // The same stood there when the page opened: it is no proof.
  expect((await write('a', true))[0]).toBe(true);
  expect((await write('b', false))[0]).toBe(true);
  expect(sent.mock.calls).toEqual([['a'], ['b']]);
});
