import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from '@/kit/Icon';
import { sheetOnUse, theme } from '@/kit/theme';

interface ChosenFrameProps {
  chosen: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** Around a row of a chooser: a ticked one has a frame, with the tick in its corner. */
export const ChosenFrame = ({ chosen, style, children }: ChosenFrameProps) => (
  <View style={[styles.row, chosen && styles.chosen, style]}>
    {children}
    {chosen ? (
      <View style={styles.corner} pointerEvents="none">
        <Icon icon="check" size={14} color={theme.textInverse} />
      </View>
    ) : null}
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { borderWidth: 1.5, borderColor: 'transparent', borderRadius: theme.cardRadius, overflow: 'hidden' },
    chosen: { borderColor: theme.primaryColor, backgroundColor: theme.cardColor },
    corner: {
      position: 'absolute',
      right: 0,
      bottom: 0,
      width: 24,
      height: 18,
      alignItems: 'center',
      justifyContent: 'center',
      borderTopLeftRadius: 10,
      backgroundColor: theme.primaryColor,
    },
  }),
);
