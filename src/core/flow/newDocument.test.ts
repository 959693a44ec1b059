import { expect, test, vi } from 'vitest';
import { type Answer, IN_DOUBT_TEXT, NO_REPLY_TEXT } from '../answer';
import { newDocument } from './newDocument';

test('a document whose answer got lost is found among those that have come since, and not sent again', async () => {
  const rows = [{ Id: 7, text: 'a' }];
  let isOffline = false;
  const openPage = () =>
    newDocument<{ Id: number; text: string }>({
      name: 'test',
      newest: (done) => (isOffline ? done(false, NO_REPLY_TEXT) : done(true, { rows: [...rows] })),
    });
  const sent = vi.fn();
  const write = (text: string, isLost: boolean, documents = openPage()) =>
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

  // Nobody could look for it before its page was left: the next page does.
  const page = openPage();
  isOffline = true;
  expect(await write('c', true, page)).toEqual([false, IN_DOUBT_TEXT]);
  isOffline = false;
  expect((await write('c', false))[0]).toBe(true);
  // Changed meanwhile, it does not become a second one, however often the button is pressed.
  for (let press = 0; press < 2; press += 1) expect((await write('d', false, page))[0]).toBe(false);
  expect(sent.mock.calls).toEqual([['a'], ['b'], ['c']]);
});
