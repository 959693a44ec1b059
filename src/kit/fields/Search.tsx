import { isValidElement, type ReactElement, useRef, useState } from 'react';
import {
  Image,
  type ImageSourcePropType,
  type ImageStyle,
  type StyleProp,
  StyleSheet,
  type TextInput,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { Icon } from '@/kit/Icon';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { Input, type InputProps } from './Input';

export interface SearchProps extends Omit<InputProps, 'onPress' | 'style' | 'ref' | 'size'> {
  /** What the button shows in place of its picture. */
  searchButton?: ReactElement;
  searchIcon?: ImageSourcePropType;
  iconStyle?: StyleProp<ImageStyle>;
  style?: StyleProp<ViewStyle>;
  inputStyle?: StyleProp<TextStyle>;
  btnStyle?: StyleProp<ViewStyle>;
  /** The user searches: by the button or by the keyboard's search key. */
  onPress?: (text: string) => void;
}

export function Search(props: SearchProps) {
  const { value, defaultValue, searchButton, searchIcon, iconStyle, style, inputStyle, btnStyle, ...rest } = props;
  const { onPress, onChangeText, ...others } = rest;
  const field = useRef<TextInput>(null);
  const [typed, setTyped] = useState(value ?? defaultValue ?? '');
  const text = value ?? typed;

  const search = () => {
    field.current?.blur();
    onPress?.(text);
  };

  return (
    <View accessibilityRole="search" style={[styles.box, style]}>
      <Input
        returnKeyType="search"
        {...others}
        ref={field}
        size="sm"
        value={text}
        onChangeText={(next) => {
          setTyped(next);
          onChangeText?.(next);
        }}
        onSubmitEditing={search}
        style={[styles.input, inputStyle]}
      />
      <Touch aria-label="搜索" reach={{ top: 5, bottom: 5 }} onPress={search} style={[styles.button, btnStyle]}>
        {isValidElement(searchButton) ? (
          searchButton
        ) : searchIcon ? (
          <Image source={searchIcon} style={[styles.picture, iconStyle]} />
        ) : (
          <Icon icon="icon_search" size={20} color={theme.textSecond} />
        )}
      </Touch>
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
    input: {
      flex: 1,
      height: '100%',
      paddingLeft: 16,
      paddingRight: 0,
      borderWidth: 0,
      outlineWidth: 0,
      outlineStyle: 'solid',
      borderRadius: 18,
      backgroundColor: 'transparent',
      fontSize: 14,
    },
    button: { height: '100%', minWidth: 48, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 14 },
    picture: { width: 18, height: 18, tintColor: theme.textSecond },
  }),
);
