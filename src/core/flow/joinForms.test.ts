import { expect, it } from 'vitest';
import { joinForms } from './joinForms';
import { joinLines } from './joinLines';

interface Purchase {
  remark: string;
  depot: number;
  lines: { id: number; count: number }[];
}

const was: Purchase = { remark: '', depot: 1, lines: [{ id: 1, count: 1 }] };
const textsOf = (form: Purchase) =>
  new Map(Object.entries(form).map(([part, value]) => [part as keyof Purchase, JSON.stringify(value)]));
const lines = (...counts: number[]) => ({ lines: counts.map((count, at) => ({ id: at + 1, count })) });

it.each<[what: string, mine: Partial<Purchase>, theirs: Partial<Purchase>, taken: object, open: object]>([
  ['what only the other has changed', { remark: '加急' }, { depot: 2 }, { depot: 2 }, {}],
  ['both the same', { depot: 2 }, { depot: 2 }, { depot: 2 }, {}],
  ['both another thing', { remark: '加急' }, { remark: '不急' }, {}, { remark: '不急' }],
  ['another line each', lines(3), lines(1, 5), lines(3, 5), {}],
  ['the same line', lines(3), lines(2, 5), lines(3, 5), lines(2, 5)],
])('joins what two people have changed: %s', (_what, mine, theirs, taken, open) => {
  const forms = { was, mine: { ...was, ...mine }, theirs: { ...was, ...theirs } };
  const join = (all: typeof forms) => ({
    lines: joinLines({ was: all.was.lines, mine: all.mine.lines, theirs: all.theirs.lines }, (it) => [it.id, it.count]),
  });
  expect(joinForms(forms, textsOf, join)).toEqual({ taken, open });
});
