import { expect, it } from 'vitest';
import { closeStep, type PriceStep, removeStep } from '@/models/goods/priceSteps';

const OPEN = 2147483647;
const ladder = (...ends: (number | string)[]): PriceStep[] =>
  ends.map((MaxQuantity, i) => ({ MinQuantity: i ? Number(ends[i - 1]) + 1 : 1, MaxQuantity }));
const written = (steps: PriceStep[]) => steps.map((step) => `${step.MinQuantity}-${step.MaxQuantity}`).join(' ');

it.each([
  [0, '15', '1-15 16-20 21-'],
  [0, '25', '1-25 26-26 27-'],
  [1, '5', '1-10 11- 21-'],
  [2, '50', '1-10 11-20 21-50 51-'],
  [2, '', '1-10 11-20 21-'],
  [2, OPEN, `1-10 11-20 21-${OPEN}`],
])('joins the ranges when range %i ends at %s', (at, end, result) => {
  const steps = ladder(10, 20, '');
  steps[at].MaxQuantity = end;
  expect(closeStep(steps, at)).toBe(end !== '5');
  expect(written(steps)).toBe(result);
});

it('leaves an open end open when its range is pushed on', () => {
  const steps = ladder('30', 20, OPEN);
  closeStep(steps, 0);
  expect(written(steps)).toBe(`1-30 31-31 32-${OPEN}`);
});

it.each([
  [1, '1-10 11-'],
  [2, '1-10 11-'],
])('joins the ranges when range %i is removed', (at, result) => {
  const steps = ladder(10, 20, '');
  removeStep(steps, at);
  expect(written(steps)).toBe(result);
});

it('lets a new range cost the points of the one before it', () => {
  const steps: PriceStep[] = [{ MinQuantity: 1, MaxQuantity: 9, Price: 9.9, Integral: 30 }];
  closeStep(steps, 0);
  expect(steps[1]).toMatchObject({ MinQuantity: 10, Price: '', Integral: 30 });
});
