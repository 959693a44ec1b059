import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { tellCorrected } from '@/kit/fields/leave';
import { NumberInput } from '@/kit/fields/NumberInput';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, tabular, theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import { closeStep, isOpen, newStep, type PriceStep, removeStep } from '@/models/goods/priceSteps';
import { currency } from '@/models/goods/prices';

export interface SteppedPriceProps {
  /** Edited in place: the owner's list always holds what is shown. */
  sources?: PriceStep[] | null;
  priceDigits?: number;
  quantityDigits?: number;
  onChanged?: (steps: PriceStep[]) => void;
}

/** Edits the price ladder of one goods. */
export function SteppedPrice({ sources, priceDigits = 2, quantityDigits = 0, onChanged }: SteppedPriceProps) {
  const [own] = useState(() => [newStep()]);
  const steps = Array.isArray(sources) && sources.length ? sources : own;
  const redraw = useRedraw();

  const leave = (at: number) => {
    if (!closeStep(steps, at, quantityDigits)) tellCorrected('最大数量不能小于最小数量', 1);
    redraw();
  };
  const remove = (at: number) => {
    removeStep(steps, at);
    redraw();
    onChanged?.(steps);
  };
  const write = (step: PriceStep, field: 'MaxQuantity' | 'Price', number: number | null) => {
    step[field] = number ?? '';
    redraw();
    onChanged?.(steps);
  };

  return (
    <View style={styles.list}>
      {steps.map((step, at) => (
        <View key={at} style={pageStyles.line}>
          <Label number align="right" style={styles.from} text={step.MinQuantity} />
          <Label type="gray" text="~" />
          <NumberInput
            placeholder="以上"
            value={isOpen(step) ? null : step.MaxQuantity}
            digits={0}
            onChange={(end) => write(step, 'MaxQuantity', end)}
            onDone={() => leave(at)}
            style={styles.field}
          />
          <Label type="gray" text={currency()} />
          <NumberInput
            placeholder="单价"
            value={step.Price}
            digits={priceDigits}
            onChange={(price) => write(step, 'Price', price)}
            style={styles.field}
          />
          {at > 0 ? (
            <Touch aria-label="删除" onPress={() => remove(at)} reach={9}>
              <Icon icon="icon_delete" size={26} color={theme.textHint} />
            </Touch>
          ) : (
            <View style={styles.noDelete} />
          )}
        </View>
      ))}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    list: { gap: 8 },
    from: { minWidth: 36 },
    field: { flex: 1, minHeight: 36, paddingHorizontal: 10, ...tabular },
    noDelete: { width: 26 },
  }),
);
