import { toFloat } from '@/core/utils/numbers';
import { type LadderRule, NO_END } from '@/models/goods/prices';

/** One range of a price ladder while it is edited; typed numbers are texts. */
export interface PriceStep extends Omit<LadderRule, 'MinQuantity' | 'MaxQuantity' | 'Price' | 'Integral'> {
  MinQuantity?: number | string;
  MaxQuantity?: number | string | null;
  Price?: number | string | null;
  Integral?: number | string | null;
}

export const newStep = (MinQuantity = 1): PriceStep => ({ MinQuantity, MaxQuantity: '', Price: '', Integral: '' });

/** Without an end; a text that is no number is none. */
export const isOpen = ({ MaxQuantity: max }: PriceStep): boolean => !(Number(max) > 0) || Number(max) === NO_END;

/** A new ladder with the points of the one before it: only prices are typed. */
export const withPoints = (steps: readonly PriceStep[], before: readonly PriceStep[]): PriceStep[] =>
  steps.map((step) => {
    const held = before.findLast(({ MinQuantity }) => Number(MinQuantity) <= Number(step.MinQuantity));
    return { ...step, Integral: held?.Integral ?? '' };
  });

/** Takes a range's new end and keeps the ranges behind it joined on; false when the end lies before its start. */
export function closeStep(steps: PriceStep[], at: number, quantityDigits = 0): boolean {
  const step = steps[at];
  if (isOpen(step)) return true;
  const end = Number(step.MaxQuantity);
  if (end < Number(step.MinQuantity)) {
    step.MaxQuantity = '';
    return false;
  }
  const next = steps[at + 1];
  if (!next) {
    steps.push({ ...newStep(toFloat(end, quantityDigits) + 1), Integral: step.Integral });
    return true;
  }
  next.MinQuantity = Math.trunc(end) + 1;
  const push = isOpen(next) ? 0 : next.MinQuantity - Number(next.MaxQuantity);
  if (push <= 0) return true;
  steps.slice(at + 1).forEach((later, i) => {
    if (i > 0) later.MinQuantity = Number(later.MinQuantity) + push;
    if (!isOpen(later)) later.MaxQuantity = Number(later.MaxQuantity) + push;
  });
  return true;
}

/** The range behind a removed one takes its start; the last one is open. */
export function removeStep(steps: PriceStep[], at: number): void {
  const [gone] = steps.splice(at, 1);
  if (steps[at]) steps[at].MinQuantity = gone.MinQuantity;
  else steps[at - 1].MaxQuantity = '';
}
