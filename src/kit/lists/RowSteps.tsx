import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Button } from '@/kit/Button';

interface RowStep {
  text: string;
  /** The next step. */
  isMain?: boolean;
  press: () => void;
}

interface RowStepsProps {
  steps: readonly RowStep[];
  isBusy?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** What can be done with a record of a list, at the foot of its card. */
export const RowSteps = ({ steps, isBusy, style }: RowStepsProps) => (
  <View style={[styles.steps, style]}>
    {steps.map(({ text, isMain, press }) => (
      <Button
        key={text}
        size="sm"
        type={isMain ? 'secondary' : 'default'}
        title={text}
        disabled={isBusy}
        onPress={press}
      />
    ))}
  </View>
);

const styles = StyleSheet.create({
  steps: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', gap: 8 },
});
