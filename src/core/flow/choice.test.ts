import { expect, test } from 'vitest';
import { choice } from './choice';

const row = (id: number) => ({ id });

test('a tick stays through searches, and comes back by its id where its row was never loaded', () => {
  const chosen = choice<{ id: number }>([1, 2, 3], (one) => one.id);
  const [first, second, fourth] = [row(1), row(2), row(4)];
  chosen.see([first, fourth]);
  chosen.toggle(fourth);
  // Another search brings new rows for the same things.
  chosen.see([second]);
  chosen.toggle(row(1));
  expect([chosen.has(row(1)), chosen.has(row(4))]).toEqual([false, true]);
  expect([chosen.ids, chosen.rows]).toEqual([
    [2, 3, 4],
    [second, fourth],
  ]);
});

test('nothing is changed until another row is ticked, also where one stood there twice', () => {
  const chosen = choice<{ id: number }>([1, 1, 2], (one) => one.id);
  const states = [chosen.isChanged];
  for (const id of [3, 2, 3, 2]) {
    chosen.toggle(row(id));
    states.push(chosen.isChanged);
  }
  expect(states).toEqual([false, true, true, true, false]);
});
