import { StyleSheet, View } from 'react-native';
import { formatDateTime } from '@/core/utils/dates';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';

interface LedgerRowProps {
  title?: string;
  /** Signed, as it is to be read. */
  amount: string;
  isGain: boolean;
  text?: string;
  time?: string;
  /** Opens what has caused the entry. */
  onPress?: () => void;
}

/** A movement on an account: money or points. */
export const LedgerRow = ({ title, amount, isGain, text, time, onPress }: LedgerRowProps) => (
  <Touch role={onPress ? 'link' : 'none'} disabled={!onPress} onPress={onPress} style={styles.row}>
    <View style={styles.line}>
      <Label style={styles.fill} text={title} />
      <Label type={isGain ? 'success' : 'default'} size="lg" bold number text={amount} />
    </View>
    {text ? <Label type="gray" size="sm" numberOfLines={2} text={text} /> : null}
    <Label type="lightgray" size="xs" number text={formatDateTime(time)} />
  </Touch>
);

const styles = StyleSheet.create({
  row: { ...lineBelow, gap: 4, padding: theme.cardPadding, backgroundColor: theme.cardColor },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  fill: { flex: 1 },
});
