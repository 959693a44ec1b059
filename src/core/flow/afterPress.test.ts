import { expect, test } from 'vitest';
import { isMeant, pageTurned } from './afterPress';

const [first, other] = [{}, {}];
let now = 0;

test.each([
  { what: 'what has come up under the finger', control: other, after: 200, counts: false },
  { what: 'what has stood there for a while', control: other, after: 400, counts: true },
  { what: 'a button that a slow double tap has brought up', control: other, after: 600, once: true, counts: false },
  { what: 'a button that could be read', control: other, after: 700, once: true, counts: true },
  { what: 'another button elsewhere', control: other, after: 50, x: 150, counts: true },
  { what: 'a stepper', control: first, after: 100, counts: true },
  { what: 'a button that is pressed once', control: first, after: 100, once: true, counts: false },
])('a second press on $what counts: $counts', ({ control, after, x = 104, once, counts }) => {
  now += 2000;
  expect(isMeant({ control: first, x: 100, y: 100, at: now }, once)).toBe(true);
  expect(isMeant({ control, x, y: 100, at: now + after }, once)).toBe(counts);
});

test.each([
  { what: 'has just come up', age: 100, counts: false },
  { what: 'has been there for a while', age: 700, counts: true },
  { what: 'has come up elsewhere', age: 100, x: 150, counts: true },
  { what: 'was pressed before', age: 100, control: first, counts: true },
  { what: 'lay under another page until now', age: 5000, turns: true, counts: false },
])('a press on a button that $what counts: $counts', ({ age, turns, x = 104, control = other, counts }) => {
  now += 2000;
  isMeant({ control: first, x: 100, y: 100, at: now });
  if (turns) pageTurned();
  expect(isMeant({ control, x, y: 100, at: now + 1000 }, true, Date.now() - age)).toBe(counts);
});
