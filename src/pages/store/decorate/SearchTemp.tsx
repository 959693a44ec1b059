import { type ReactNode, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Search } from '@/kit/fields/Search';
import { Icon } from '@/kit/Icon';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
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
  const waits = useRef(false);

  const onScanCallback = (code: string) => {
    // A device's own scanner may tell a code twice.
    if (!waits.current) return;
    waits.current = false;
    onSearchEvent(code);
  };
  const onClickScanner = () => {
    waits.current = true;
    NavigateHelper.navigate('Scanner', { onScanCallback });
  };

  return (
    <View style={styles.bar}>
      <View style={styles.box}>
        <Search
          placeholder={widget.More}
          value={text}
          onChangeText={setText}
          onPress={onSearchEvent}
          style={styles.search}
          inputStyle={styles.input}
        />
        <Touch aria-label="扫码" reach={{ top: 4, bottom: 4 }} style={styles.scan} onPress={onClickScanner}>
          <Icon icon="scan" size={20} color={theme.textSecond} />
        </Touch>
      </View>
      {children}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    bar: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 4,
      paddingVertical: 8,
      paddingHorizontal: theme.cardPadding,
      backgroundColor: theme.primaryColor,
    },
    box: {
      flex: 1,
      flexDirection: 'row',
      alignItems: 'center',
      borderRadius: 18,
      backgroundColor: theme.cardColor,
    },
    search: { flex: 1, flexDirection: 'row-reverse', backgroundColor: 'transparent' },
    input: { paddingLeft: 0 },
    scan: { width: theme.touchSize, height: 36, alignItems: 'center', justifyContent: 'center' },
  }),
);
