import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { scanOnce } from '@/components/goods/scanOnce';
import { Search } from '@/kit/fields/Search';
import { theme } from '@/kit/theme';
import type { Widget } from './widget';

interface SearchTempProps {
  widget: Widget;
  onSearchEvent: (text: string) => void;
  /** Right of the box. */
  children?: ReactNode;
}

/** Where goods are looked for, by words or by their bar code. */
export function SearchTemp({ widget, onSearchEvent, children }: SearchTempProps) {
  const [text, setText] = useState('');

  return (
    <View style={styles.bar}>
      <Search
        onBrand
        placeholder={widget.More}
        value={text}
        onChangeText={setText}
        onPress={onSearchEvent}
        onScan={() => scanOnce(onSearchEvent)}
        style={styles.search}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 8,
    paddingHorizontal: theme.cardPadding,
    backgroundColor: theme.primaryColor,
  },
  search: { flex: 1 },
});
