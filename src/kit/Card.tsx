import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Label } from './Label';
import { Onward } from './Onward';
import { Touch } from './Touch';
import { sheetOnUse, theme } from './theme';

interface CardProps {
  title?: ReactNode;
  /** At the right end of the title's line: a small switch, a count. */
  side?: ReactNode;
  /** Leads on, at the right end of the title's line: "全部订单". */
  more?: string;
  onMore?: () => void;
  /** Gives the content the card's inner space; rows bring their own. */
  inside?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** One of the white cards that pages consist of. */
export const Card = ({ title, side, more, onMore, inside, style, children }: CardProps) => (
  <View style={[styles.card, style]}>
    {title || side || more ? (
      <View style={styles.head}>
        {typeof title === 'string' ? <Label role="heading" size="lg" bold text={title} style={styles.title} /> : title}
        {side}
        {more ? (
          <Touch role="link" reach={{ top: 12, bottom: 12, left: 8 }} onPress={onMore} style={styles.more}>
            <Label type="gray" size="sm" text={more} />
            <Onward />
          </Touch>
        ) : null}
      </View>
    ) : null}
    {inside ? (
      <View style={[styles.inside, !!title && styles.below]}>{children}</View>
    ) : (
      <>
        {children}
        <View style={styles.end} pointerEvents="none" />
      </>
    )}
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: { borderRadius: theme.cardRadius, backgroundColor: theme.cardColor, overflow: 'hidden' },
    head: {
      // What doesn't fit beside the title, as with large letters, stands below it.
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      alignContent: 'center',
      justifyContent: 'space-between',
      columnGap: 10,
      minHeight: theme.headingHeight,
      paddingHorizontal: theme.cardPadding,
      paddingVertical: 6,
    },
    title: { flexShrink: 1 },
    more: { flexDirection: 'row', alignItems: 'center' },
    inside: { padding: theme.cardPadding },
    // Nothing follows the last row that a line would part it from.
    end: {
      position: 'absolute',
      left: 0,
      right: 0,
      bottom: 0,
      height: theme.hairline,
      backgroundColor: theme.cardColor,
    },
    below: { paddingTop: 0 },
  }),
);
