import { useEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, type TextInput, View, type ViewStyle } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { Input, type InputProps } from './Input';
import type { SearchText } from './searchText';

export interface SearchProps extends Omit<InputProps, 'onPress' | 'style' | 'ref' | 'size'> {
  /** For pages that read what has been typed. */
  typed?: SearchText;
  /** The user searches: by the button or by the keyboard's search key. */
  onPress?: (text: string) => void;
  /** Emptied after a search, it ends that at once: a tab or category pressed next would still lack what it has hidden. */
  isOfList?: boolean;
  /** Offers the scanner at the right end. */
  onScan?: () => void;
  /** Stands on the brand's colour. */
  onBrand?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** The one search box: its button on the left, on the right at most the scanner. */
export function Search(props: SearchProps) {
  const { typed, value, defaultValue, onPress, isOfList, onChangeText, onScan, onBrand, style, ...others } = props;
  const field = useRef<TextInput>(null);
  const [own, setOwn] = useState(typed?.text ?? defaultValue ?? '');
  const text = value ?? own;
  const searched = useRef(own);
  useEffect(() => {
    // Pages show what they search for, as a scanned code.
    if (typed)
      typed.show = (next) => {
        setOwn(next);
        searched.current = next;
      };
  }, [typed]);

  const search = () => {
    field.current?.blur();
    searched.current = text;
    onPress?.(text);
  };

  return (
    <View accessibilityRole="search" style={[styles.box, onBrand && styles.onBrand, style]}>
      <Touch aria-label="搜索" reach={{ top: 4, bottom: 4 }} onPress={search} style={styles.button}>
        <Icon icon="icon_search" size={20} color={theme.textSecond} />
      </Touch>
      <Input
        returnKeyType="search"
        // The next search takes the place of the last.
        selectTextOnFocus
        placeholderTextColor={theme.textSecond}
        {...others}
        ref={field}
        value={text}
        onChangeText={(next) => {
          setOwn(next);
          if (typed) typed.text = next;
          onChangeText?.(next);
          if (!isOfList || next || !searched.current) return;
          searched.current = '';
          onPress?.('');
        }}
        onSubmitEditing={search}
        style={styles.input}
      />
      {onScan ? (
        <Touch aria-label="扫码" reach={{ top: 4, bottom: 4 }} style={styles.button} onPress={onScan}>
          <Icon icon="scan" size={20} color={theme.textColor} />
        </Touch>
      ) : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    box: {
      flexDirection: 'row',
      alignItems: 'center',
      height: 36,
      borderRadius: 18,
      backgroundColor: theme.groundColor,
    },
    onBrand: { backgroundColor: theme.cardColor },
    input: {
      flex: 1,
      height: '100%',
      minHeight: 0,
      paddingHorizontal: 0,
      marginRight: 12,
      borderWidth: 0,
      outlineWidth: 0,
      outlineStyle: 'solid',
      backgroundColor: 'transparent',
    },
    button: { width: 42, height: '100%', alignItems: 'center', justifyContent: 'center' },
  }),
);
