import { expect, test } from 'vitest';
import { isMeant, noteTouch } from './afterPress';

const [first, other] = [{}, {}];
let now = 0;

test.each([
  { what: 'what has come up under the finger', control: other, after: 200, counts: false },
  { what: 'what has stood there for a while', control: other, after: 400, counts: true },
  { what: 'a button that a slow double tap has brought up', control: other, after: 600, once: true, counts: false },
  { what: 'a button that could be read', control: other, after: 700, once: true, counts: true },
  { what: 'a button that came up while he tapped on', control: other, taps: [500, 1000], once: true, counts: false },
  {
    what: 'a button that came up while he scrolled',
    control: other,
    taps: [500, 1000],
    away: 90,
    once: true,
    counts: true,
  },
  { what: 'another button elsewhere', control: other, after: 50, x: 150, counts: true },
  { what: 'a stepper', control: first, after: 100, counts: true },
  { what: 'a button that is pressed once', control: first, after: 100, once: true, counts: false },
])(
  'a second press on $what counts: $counts',
  ({ control, taps = [], away = 0, after = 1500, x = 104, once, counts }) => {
    now += 3000;
    const touch = (at: number, x: number) => noteTouch({ x, y: 100, at: now + at });
    touch(0, 100);
    expect(isMeant({ control: first, x: 100, y: 100, at: now }, once)).toBe(true);
    for (const at of taps) touch(at, 100 + away);
    touch(after, x);
    expect(isMeant({ control, x, y: 100, at: now + after }, once)).toBe(counts);
  },
);

test('keys press one button after the other, also after a double click elsewhere', () => {
  now += 3000;
  for (const at of [0, 200]) noteTouch({ x: 100, y: 100, at: now + at });
  const press = (control: object, after: number) => isMeant({ control, x: 0, y: 0, at: now + after }, true);
  expect([press(first, 2000), press(other, 3000)]).toEqual([true, true]);
});
