import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { sheetOnUse, theme } from '@/kit/theme';

/** The first card of a page under a tall red head: it reaches up into it. */
export const UnderHead = ({ children }: { children: ReactNode }) => (
  <View>
    <View style={styles.strip} />
    {children}
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    strip: {
      position: 'absolute',
      top: -theme.cardGap,
      left: -theme.cardGap,
      right: -theme.cardGap,
      height: 20 + theme.cardGap,
      backgroundColor: theme.primaryColor,
    },
  }),
);
