import { expect, test } from 'vitest';
import { restingWheel, startWheel, turnWheel, type Wheel } from './wheel';

function draw(from: Wheel, prize: number, random: number) {
  const delays: number[] = [];
  let now = { wheel: startWheel(from), isOver: false };
  while (!now.isOver) {
    delays.push(now.wheel.delay);
    now = turnWheel(now.wheel, prize, random);
  }
  return { ...now.wheel, delays };
}

test('the light ends on the prize, not before seven rounds', () => {
  const first = draw(restingWheel, 3, 0.01);
  expect(first.delays.slice(0, 11)).toEqual([300, 270, 240, 210, 180, 150, 120, 90, 60, 30, 30]);
  expect([first.cell, first.steps]).toEqual([3, 59]);
  // The next draw begins as fast as this one ended, and has the shorter way.
  const second = draw(first, 6, 0.01);
  expect([second.cell, second.steps, second.delays[0]]).toEqual([6, 54, first.delay]);
  expect(draw(restingWheel, 7, 1).steps).toBe(103);
});
