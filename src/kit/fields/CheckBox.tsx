import { type ReactElement, type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { still } from '@/kit/still';
import { Touch, type TouchProps } from '@/kit/Touch';
import { theme } from '@/kit/theme';

export interface CheckBoxProps extends Omit<TouchProps, 'reach'> {
  /** The owner's state; without it the box keeps its own. */
  checked?: boolean;
  title?: ReactNode;
  size?: 'sm' | 'md' | 'lg';
  /** Pictures in place of the box's own marks. */
  checkedIcon?: ReactElement;
  uncheckedIcon?: ReactElement;
  checkedIconStyle?: StyleProp<ViewStyle>;
  uncheckedIconStyle?: StyleProp<ViewStyle>;
  onChange?: (checked: boolean) => void;
}

const sizes = { sm: 18, md: 20, lg: 24 };

export const CheckBox = still(function CheckBox({
  checked,
  title,
  size = 'md',
  checkedIcon,
  uncheckedIcon,
  checkedIconStyle,
  uncheckedIconStyle,
  onChange,
  disabled,
  style,
  onPress,
  ...others
}: CheckBoxProps) {
  const [own, setOwn] = useState(false);
  const on = checked ?? own;
  const width = sizes[size] ?? sizes.md;
  const picture = on ? checkedIcon : uncheckedIcon;
  return (
    <Touch
      {...others}
      role="checkbox"
      aria-checked={on}
      disabled={disabled}
      reach={(theme.touchSize - width) / 2}
      onPress={(event) => {
        setOwn(!on);
        onChange?.(!on);
        onPress?.(event);
      }}
      style={[pageStyles.line, disabled && styles.off, style]}
    >
      {picture ? (
        <View style={on ? checkedIconStyle : uncheckedIconStyle}>{picture}</View>
      ) : (
        <View
          style={[styles.mark, { width, height: width }, on && styles.on, on ? checkedIconStyle : uncheckedIconStyle]}
        >
          {/* Unseen until the box is ticked: that changes a style, and draws no icon. */}
          <View style={on ? null : styles.unseen}>
            <Icon icon="check-fill" size={width * 0.62} color={theme.textInverse} />
          </View>
        </View>
      )}
      {typeof title === 'string' || typeof title === 'number' ? (
        <Label
          type={size === 'sm' ? 'gray' : 'default'}
          size={size === 'sm' ? 'sm' : 'md'}
          style={pageStyles.shrink}
          text={title}
        />
      ) : (
        title
      )}
    </Touch>
  );
});

const styles = StyleSheet.create({
  mark: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 99,
    borderWidth: 1.5,
    borderColor: theme.radioUncheckedTintColor,
    backgroundColor: theme.cardColor,
  },
  on: { backgroundColor: theme.radioCheckedTintColor, borderColor: theme.radioCheckedTintColor },
  off: { opacity: 0.4 },
  // White on white would do, but phones and browsers may darken the grounds of apps.
  unseen: { opacity: 0 },
});
