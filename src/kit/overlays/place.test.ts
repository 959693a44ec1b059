import { expect, test } from 'vitest';
import { placePopover } from './place';

const phone = { width: 390, height: 844 };
const menu = { width: 120, height: 100 };

test.each([
  ['below the middle of its control', { x: 100, y: 100, width: 60, height: 20 }, 'down', 'center', 70, 124, 'down'],
  ['inside the right edge', { x: 350, y: 100, width: 30, height: 20 }, 'down', 'center', 262, 124, 'down'],
  ['above when there is no room below', { x: 100, y: 780, width: 60, height: 20 }, 'down', 'start', 100, 676, 'up'],
  [
    'on the left when there is no room on the right',
    { x: 340, y: 400, width: 40, height: 20 },
    'right',
    'center',
    216,
    360,
    'left',
  ],
] as const)('a popover stands %s', (_, from, wanted, align, x, y, direction) => {
  expect(placePopover(from, menu, phone, wanted, align, 4, true)).toMatchObject({ x, y, direction });
});
