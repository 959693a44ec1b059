import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { SwiperRow } from '@/kit/pictures/SwiperRow';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

interface SwipeAction {
  title: string;
  /** It can't be undone. */
  danger?: boolean;
  onPress: () => void;
}

const WIDTH = 60;

/** A row of a list as a card that slides aside and uncovers what can be done with it. */
export const SwipeCard = ({ actions, children }: { actions: readonly SwipeAction[]; children: ReactNode }) => (
  <SwiperRow actWidth={actions.length * WIDTH} style={styles.card}>
    <View style={styles.actions}>
      {actions.map(({ title, danger, onPress }) => (
        <Touch key={title} onPress={onPress} style={[styles.action, danger && styles.danger]}>
          <Label type="white" text={title} />
        </Touch>
      ))}
    </View>
    {children}
  </SwiperRow>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: {
      marginHorizontal: theme.cardGap,
      marginBottom: theme.cardGap,
      borderRadius: theme.cardRadius,
      overflow: 'hidden',
    },
    // A little smaller than the card, whose round corners would show their colour.
    actions: {
      flex: 1,
      flexDirection: 'row',
      justifyContent: 'flex-end',
      margin: 1,
      borderRadius: theme.cardRadius,
      overflow: 'hidden',
    },
    action: { width: WIDTH, alignItems: 'center', justifyContent: 'center', backgroundColor: theme.linkColor },
    danger: { backgroundColor: theme.priceColor },
  }),
);
