import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { wholesale } from '@/core/context/wholesale';
import { Stepper, type StepperProps } from '@/kit/fields/Stepper';
import { Label } from '@/kit/Label';

interface QuantityRowProps extends Omit<StepperProps, 'style' | 'quantityDigits'> {
  /** "出库数量". */
  title: string;
  /** In place of the unit's name: the way to another unit. */
  children?: ReactNode;
}

/** How much of a document's goods moves. */
export const QuantityRow = ({ title, children, ...stepper }: QuantityRowProps) => (
  <View style={styles.row}>
    <Label type="gray" size="sm" text={title} />
    <View style={styles.quantity}>
      <Stepper isMost {...stepper} quantityDigits={wholesale.coreConfig.QuantityDigits} style={styles.stepper} />
      {children ?? <Label size="sm" text={stepper.unit} />}
    </View>
  </View>
);

const styles = StyleSheet.create({
  // A long unit stands below the title.
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6, minHeight: 34, marginTop: 4 },
  quantity: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 6,
    maxWidth: '100%',
    marginLeft: 'auto',
  },
  stepper: { alignSelf: 'center' },
});
