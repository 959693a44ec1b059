import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse, theme } from '@/kit/theme';
import { Search, type SearchProps } from './Search';

/** The search box across the head of a list; `children` stand before it. */
export const SearchBar = ({ children, ...search }: SearchProps & { children?: ReactNode }) => (
  <View style={styles.bar}>
    {children}
    <Search isOfList {...search} style={pageStyles.flex1} />
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    bar: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      paddingVertical: 8,
      paddingHorizontal: theme.cardPadding,
      backgroundColor: theme.cardColor,
    },
  }),
);
