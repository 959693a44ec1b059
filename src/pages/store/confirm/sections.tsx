import { StyleSheet, View } from 'react-native';
import { formatFloat } from '@/core/utils/common';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { currency } from '@/models/goods/prices';
import { clean } from './costs';

export const money = (amount: number, digits = 2): string => currency() + formatFloat(clean(amount), digits);

interface SwitchProps {
  items: readonly string[];
  index: number;
  choose: (index: number) => void;
}

/** Two or three texts in one track, the chosen one raised. */
export const Track = ({ items, index, choose }: SwitchProps) => (
  <View role="radiogroup" style={styles.track}>
    {items.map((text, at) => (
      <Touch
        key={text}
        role="radio"
        aria-checked={at === index}
        reach={{ top: 4, bottom: 4 }}
        onPress={() => choose(at)}
        style={[styles.choice, at === index && styles.chosen]}
      >
        <Label type={at === index ? 'accent' : 'gray'} bold={at === index} wrap text={text} />
      </Touch>
    ))}
  </View>
);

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
  isPrice?: boolean;
  isLast?: boolean;
  press?: () => void;
}

/** A choice of the order; it opens where it can be changed. */
export const ChoiceRow = ({ title, value, isHint, isPrice, isLast, press }: RowProps) => (
  <ListRow
    title={title}
    detail={value}
    aria-label={`${title} ${value}`}
    detailType={isHint ? 'lightgray' : isPrice ? 'danger' : 'default'}
    bottomSeparator={isLast ? 'none' : 'indent'}
    onPress={press}
  />
);

const styles = StyleSheet.create({
  track: { flexDirection: 'row', flex: 1, padding: 3, borderRadius: 8, backgroundColor: theme.groundColor },
  choice: { flex: 1, alignItems: 'center', justifyContent: 'center', minHeight: 32, borderRadius: 6 },
  chosen: { backgroundColor: theme.cardColor, boxShadow: '0 1px 3px rgba(31, 35, 41, 0.14)' },
  edge: { flexDirection: 'row', gap: 8, height: 3, marginLeft: -4, overflow: 'hidden' },
  stripe: { width: 14, height: 3, transform: [{ skewX: '-45deg' }] },
  red: { backgroundColor: theme.primaryColor },
  blue: { backgroundColor: theme.linkColor },
});
