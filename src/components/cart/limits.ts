import { feedback } from '@/core/feedback';
import { toFloat } from '@/core/utils/numbers';
import { rulesOf } from '@/kit/fields/quantityField';
import { quantityBounds, settleQuantity } from '@/kit/fields/stepperRules';
import { type Limits, stepperLimits } from '../goods/rules';

/** Something that is about to be ordered from a cart. */
interface Wanted {
  name: string;
  count: number;
  unit: string;
  limits: Limits;
  setCount: (count: number) => void;
}

/**
 * A cart may hold more than there is by now, or less than is sold: such counts are put right before they are ordered, and
 * the user is told. True if there were any.
 */
export function correctCounts(wanted: readonly Wanted[], quantityDigits: number): boolean {
  const corrected = wanted.flatMap(({ name, count, unit, limits, setCount }) => {
    const rules = rulesOf({ ...stepperLimits(limits), quantityDigits, minAllowZero: false });
    const allowed = settleQuantity(count, rules);
    const { low, high } = quantityBounds(rules);
    // What is left may be a part of a case, with more decimals. And where the limits contradict each other, none is right.
    if (allowed === toFloat(count, 6) || low > high) return [];
    setCount(allowed);
    return `${name} ${allowed}${unit}`;
  });
  const names = `${corrected.slice(0, 3).join('、')}${corrected.length > 3 ? '等' : ''}`;
  if (names) feedback.message(`数量已按购买限制修改，请核对：${names}`);
  return corrected.length > 0;
}
