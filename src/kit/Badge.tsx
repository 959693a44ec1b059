import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Label } from './Label';
import { theme } from './theme';

export interface BadgeProps {
  /** A number, or a short word such as "赠品". */
  count?: number | string;
  /** "dot" is a plain mark, "square" a filled tag, "market" a tinted tag. */
  type?: 'capsule' | 'square' | 'market' | 'dot';
  maxCount?: number;
  style?: StyleProp<ViewStyle>;
}

/** A small mark on a picture, a tab or a price. A count of nothing shows nothing. */
export function Badge({ count, type = 'capsule', maxCount = 99, style }: BadgeProps) {
  if (type === 'dot') return <View style={[styles.dot, style]} />;
  if (!count) return null;
  const market = type === 'market';
  const text = Number(count) > maxCount ? `${maxCount}+` : count;
  return (
    <View style={[styles.badge, type === 'capsule' ? styles.capsule : styles.tag, market && styles.market, style]}>
      <Label type={market ? 'accent' : 'white'} size="xxs" number text={text} />
    </View>
  );
}

const styles = StyleSheet.create({
  dot: { width: 8, height: 8, borderRadius: 4, backgroundColor: theme.priceColor },
  badge: { alignSelf: 'flex-start', alignItems: 'center', justifyContent: 'center', backgroundColor: theme.priceColor },
  capsule: { minWidth: 16, minHeight: 16, paddingHorizontal: 4, borderRadius: 8 },
  tag: { minHeight: 16, paddingHorizontal: 4, borderRadius: 3 },
  market: { backgroundColor: theme.primaryTint },
});
