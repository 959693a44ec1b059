import { useRef } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { type PickerItem, PopoverPicker, PullPicker } from './pickers';

export interface SelectProps<T extends PickerItem> {
  /** The text shown; the entry of `items` that equals it is marked in the picker. */
  value?: PickerItem | null;
  items?: readonly T[];
  placeholder?: string;
  pickerTitle?: string;
  pickerType?: 'pull' | 'popover';
  icon?: IconName;
  iconSize?: string | number;
  iconTintColor?: string;
  disabled?: boolean;
  /** In a row of a form: no box of its own, the text at the right end. */
  bare?: boolean;
  style?: StyleProp<ViewStyle>;
  onSelected?: (item: T, index: number) => void;
}

/** A field that opens a picker of its items. */
export function Select<T extends PickerItem>({
  value,
  items = [],
  placeholder = '请选择',
  pickerTitle = placeholder,
  pickerType = 'pull',
  icon = 'arrow_down',
  iconSize = 16,
  iconTintColor = theme.textHint,
  disabled,
  bare,
  style,
  onSelected,
}: SelectProps<T>) {
  const field = useRef<View>(null);
  const empty = value === undefined || value === null || value === '';
  const chosen = (item: T, index: number) => onSelected?.(item, index);
  const open = () => {
    const at = (items as readonly unknown[]).indexOf(value);
    if (pickerType !== 'popover') PullPicker.show(pickerTitle, items, at, chosen);
    else
      field.current?.measureInWindow((x, y, width, height) =>
        PopoverPicker.show(pickerTitle, { x, y, width, height }, items, at, chosen),
      );
  };
  return (
    <View ref={field} style={[styles.field, disabled && styles.off, bare && styles.bare, style]}>
      <Touch
        disabled={disabled}
        aria-haspopup="listbox"
        aria-label={`${pickerTitle} ${empty ? '' : value}`.trim()}
        reach={5}
        onPress={open}
        style={[styles.touch, bare && styles.flush]}
      >
        <Label
          type={empty ? 'lightgray' : 'default'}
          align={bare ? 'right' : 'left'}
          style={styles.value}
          text={empty ? placeholder : value}
        />
        {bare ? <Onward /> : <Icon icon={icon} size={iconSize} color={iconTintColor} />}
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 36,
    borderWidth: theme.hairline,
    borderColor: theme.inputBorderColor,
    borderRadius: 6,
    backgroundColor: theme.inputColor,
  },
  touch: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 6, paddingHorizontal: 10 },
  value: { flex: 1 },
  off: { opacity: 0.4 },
  bare: { flex: 1, borderWidth: 0, backgroundColor: 'transparent' },
  flush: { paddingHorizontal: 0 },
});
