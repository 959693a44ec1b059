import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomInput } from '@/kit/fields/CustomInput';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, tabular, theme } from '@/kit/theme';
import { currency } from '@/models/goods/prices';
import { closeStep, isOpen, newStep, type PriceStep, removeStep } from './priceSteps';

export interface SteppedPriceProps {
  /** Edited in place: the owner's list always holds what is shown. */
  sources?: PriceStep[] | null;
  priceDigits?: number;
  quantityDigits?: number;
  onChanged?: (steps: PriceStep[]) => void;
}

const wrong = { errorType: 'background', errorColor: 'danger', enableMessage: false } as const;

/** Edits the price ladder of one goods. */
export function SteppedPrice({ sources, priceDigits = 2, quantityDigits = 0, onChanged }: SteppedPriceProps) {
  const [own] = useState(() => [newStep()]);
  const steps = Array.isArray(sources) && sources.length ? sources : own;
  // A field keeps its text when its owner's becomes empty: a new one takes its place.
  const [drawn, setDrawn] = useState({ all: 0, row: -1, ends: 0 });

  const leave = (at: number) => {
    const isSound = closeStep(steps, at, quantityDigits);
    if (!isSound) Toast.message('最大数量不能小于最小数量', 1);
    setDrawn((now) => (isSound ? { ...now } : { ...now, row: at, ends: now.ends + 1 }));
  };
  const remove = (at: number) => {
    removeStep(steps, at);
    setDrawn((now) => ({ ...now, all: now.all + 1 }));
  };
  const write = (step: PriceStep, field: 'MaxQuantity' | 'Price', text: string) => {
    step[field] = text;
    onChanged?.(steps);
  };

  return (
    <View style={styles.list}>
      {steps.map((step, at) => (
        <View key={`${drawn.all} ${at}`} style={styles.row}>
          <Label number align="right" style={styles.from} text={step.MinQuantity} />
          <Label type="gray" text="~" />
          <CustomInput
            key={drawn.row === at ? drawn.ends : 0}
            {...wrong}
            express="int+"
            placeholder="以上"
            value={isOpen(step) ? '' : step.MaxQuantity}
            onInputCompleted={(text) => write(step, 'MaxQuantity', text)}
            onInputBlur={() => leave(at)}
            style={styles.field}
          />
          <Label type="gray" wrap text={currency()} />
          <CustomInput
            {...wrong}
            express={`digits${priceDigits}`}
            placeholder="单价"
            value={step.Price}
            onInputCompleted={(text) => write(step, 'Price', text)}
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
    row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    from: { minWidth: 36 },
    field: { flex: 1, minHeight: 36, paddingHorizontal: 10, ...tabular },
    noDelete: { width: 26 },
  }),
);
