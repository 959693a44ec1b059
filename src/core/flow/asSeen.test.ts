import { expect, test, vi } from 'vitest';
import { type Answer, type Done, NO_REPLY_TEXT } from '../answer';
import { asSeen } from './asSeen';
import { CHANGED_TEXT } from './sharedRecord';

interface Order {
  Status?: unknown;
  Payables?: unknown;
}

/** Takes a step on an order as it is shown, while the server tells something else of it, or refuses to. */
function step(shown: Order, answer: Answer<Order>, name = JSON.stringify([shown, answer])) {
  const done = vi.fn();
  const told = ({ Status, Payables }: Order) => ({ Status, Payables });
  const seen = { name, shown, told, read: (read: Done<Order>) => read(...answer) };
  asSeen(seen, { send: (sent) => sent(true, 'sent') }, done);
  return done.mock.calls[0][1];
}

test.each<[Order, Answer<Order>, string]>([
  [{ Status: 3, Payables: 825 }, [true, { Status: '3', Payables: '825.5000' }], 'sent'],
  [{ Status: null }, [true, { Status: 3, Payables: 825 }], 'sent'],
  [{ Status: 3 }, [false, '没有权限'], 'sent'],
  [{ Status: 3 }, [true, { Status: 5 }], CHANGED_TEXT],
  [{ Payables: 825.5 }, [true, { Payables: 825 }], CHANGED_TEXT],
])('a list and a page may write an order in two ways: %j, %j', (shown, now, said) => {
  expect(step(shown, now)).toBe(said);
});

test('what still differs once the order has been read again stops nobody', () => {
  const shown = { Status: 3 };
  const now: Answer<Order> = [true, { Status: 5 }];
  const press = (seen: Order) => step(seen, now, 'again');
  expect([press(shown), press(shown), press({ ...shown })]).toEqual([CHANGED_TEXT, CHANGED_TEXT, 'sent']);
});

test('cents that were added without a reply are not added again', () => {
  let Payables = 0;
  const read = (answer: Done<Order>) => answer(true, { Payables });
  const seen = { name: 'cents', shown: { Payables }, told: (order: Order) => ({ ...order }), read };
  const send = (sent: Done<unknown>) => {
    Payables += 0.5;
    sent(false, NO_REPLY_TEXT);
  };
  const done = vi.fn();
  asSeen<Order>(seen, { send, isDone: (order) => order.Payables === 0.5 }, done);
  expect(done.mock.calls[0][0]).toBe(true);
});
