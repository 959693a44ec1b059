import { StyleSheet, View } from 'react-native';
import { formatFloat } from '@/core/utils/numbers';
import { ListRow } from '@/kit/lists/ListRow';
import { theme } from '@/kit/theme';
import { currency } from '@/models/goods/prices';
import { clean } from './costs';

export const money = (amount: number, digits = 2): string => currency() + formatFloat(clean(amount), digits);

const stripes = Array.from({ length: 40 }, (_, at) => at);

/** The edge of an airmail letter. */
export const MailEdge = () => (
  <View style={styles.edge} aria-hidden>
    {stripes.map((at) => (
      <View key={at} style={[styles.stripe, at % 2 ? styles.blue : styles.red]} />
    ))}
  </View>
);

interface RowProps {
  title: string;
  value: string;
  /** Nothing is chosen yet. */
  isHint?: boolean;
  isLast?: boolean;
  press?: () => void;
}

/** A choice of the order; it opens where it can be changed. */
export const ChoiceRow = ({ title, value, isHint, isLast, press }: RowProps) => (
  <ListRow
    title={title}
    detail={value}
    aria-label={`${title} ${value}`}
    detailType={isHint ? 'lightgray' : 'default'}
    bottomSeparator={isLast ? 'none' : 'indent'}
    onPress={press}
  />
);

const styles = StyleSheet.create({
  edge: { flexDirection: 'row', gap: 8, height: 3, marginLeft: -4, overflow: 'hidden' },
  stripe: { width: 14, height: 3, transform: [{ skewX: '-45deg' }] },
  red: { backgroundColor: theme.primaryColor },
  blue: { backgroundColor: theme.linkColor },
});
