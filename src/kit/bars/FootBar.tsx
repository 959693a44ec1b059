import { Children, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse } from '@/kit/theme';

/** The foot of a page with its buttons, as wide as one another: the main one last, of size "lg". */
export const FootBar = ({ children }: { children: ReactNode }) => (
  <View style={[pageStyles.footer, styles.bar]}>
    {Children.toArray(children).map((child, at) => (
      <View key={at} style={styles.share}>
        {child}
      </View>
    ))}
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({ bar: { gap: 10, paddingHorizontal: 12 }, share: { flex: 1, minWidth: 0 } }),
);
