import { expect, test } from 'vitest';
import { pagedList } from '@/core/flow/pagedList';
import { ChosenDues } from './dues';

interface Row {
  id: number;
  amount: number;
  points?: number;
  isClosed?: boolean;
}

const a = { id: 305, amount: 12.5, points: 80 };
const b = { id: 12, amount: 7.25, points: 30 };
const closed = { id: 7, amount: 5, isClosed: true };

const choice = (...rows: Row[]) => {
  const chosen = new ChosenDues<Row>(({ id, isClosed, ...due }) => ({ id, due: isClosed ? undefined : due }));
  for (const row of rows) chosen.toggle(row);
  return chosen;
};

test('the total is the sum of what is sent, whatever the list shows', () => {
  const chosen = choice(a, b, closed);
  expect([chosen.ids, chosen.total]).toEqual([[12, 305], { amount: 19.75, points: 110 }]);

  // A search shows one of them, at a new amount.
  chosen.renew([{ ...b, amount: 0.1 }]);
  expect(chosen.total.amount).toBe(12.6);
  chosen.toggle(a);
  expect([chosen.ids, chosen.total.amount]).toEqual([[12], 0.1]);
});

test('all that can be chosen is chosen and let go at once; others stay', () => {
  const chosen = choice(a);
  expect(chosen.hasAll([b, closed])).toBe(false);
  chosen.toggleAll([b, closed]);
  expect([chosen.hasAll([b, closed]), chosen.ids]).toEqual([true, [12, 305]]);
  chosen.toggleAll([b, closed]);
  expect(chosen.ids).toEqual([305]);
  expect(chosen.hasAll([closed])).toBe(false);
});

test('a long list is chosen to its end, and nothing is paid before', () => {
  const chosen = choice();
  const waiting: (() => void)[] = [];
  const list = pagedList<Row, string>({
    query: '',
    pageSize: 1,
    load: (_, page, __, answer) => void waiting.push(() => answer(true, { rows: [[a], [b]][page - 1], total: 2 })),
    changed: () => {},
  });
  const state = () => [chosen.ids, chosen.hasList(list), chosen.isLoading];
  list.refresh();
  waiting.pop()?.();
  chosen.toggleList(list, () => {});
  expect(state()).toEqual([[305], false, true]);
  waiting.pop()?.();
  expect(state()).toEqual([[12, 305], true, false]);
  chosen.toggleList(list, () => {});
  expect(state()).toEqual([[], false, false]);
});

test('what can no longer be paid leaves the choice', () => {
  const chosen = choice(a, b);
  chosen.renew([{ ...a, isClosed: true }]);
  expect(chosen.ids).toEqual([12]);
  chosen.renewing(() => {}, true)(true, { rows: [a], total: 1 });
  expect(chosen.ids).toEqual([]);

  // Of a list that goes on, one that was paid elsewhere would be refused for ever.
  const c = { id: 400, amount: 3 };
  const many = choice(a, b, c);
  const pages = [[a], [c]];
  const list = pagedList<Row, string>({
    query: '',
    pageSize: 1,
    load: (_, page, __, answer) => many.renewing(answer, page === 1)(true, { rows: pages[page - 1], total: 2 }),
    changed: () => {},
  });
  list.refresh();
  expect(many.ids).toEqual([12, 305, 400]);
  many.doubt(list, () => {});
  expect(many.ids).toEqual([305, 400]);
});

test('a credit counts as nothing due', () => {
  expect(choice({ id: 1, amount: -20 }, b).total.amount).toBe(7.25);
});
