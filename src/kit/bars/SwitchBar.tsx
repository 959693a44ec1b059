import { useEffect, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, type SwitchProps, type ViewStyle } from 'react-native';
import { move } from '@/kit/overlays/motion';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

export interface SwitchBarProps
  extends Pick<SwitchProps, 'value' | 'disabled' | 'accessibilityLabel' | 'aria-label' | 'testID'> {
  onValueChange?: (value: boolean) => void;
  style?: StyleProp<ViewStyle>;
}

/** The on/off switch; what it shows follows `value` alone. */
export function SwitchBar({ value = false, disabled, onValueChange, style, ...others }: SwitchBarProps) {
  const on = !!value;
  const [at] = useState(() => new Animated.Value(on ? 1 : 0));
  useEffect(() => move(at, on ? 1 : 0, undefined, 150), [at, on]);
  return (
    <Touch
      {...others}
      role="switch"
      aria-checked={on}
      disabled={!!disabled}
      reach={{ top: 10, bottom: 10, left: 2, right: 2 }}
      onPress={() => onValueChange?.(!on)}
      style={[styles.track, on && styles.on, disabled && styles.off, style]}
    >
      <Animated.View style={[styles.thumb, { transform: [{ translateX: Animated.multiply(at, WIDTH - HEIGHT) }] }]} />
    </Touch>
  );
}

const WIDTH = 40;
const HEIGHT = 24;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    track: { width: WIDTH, height: HEIGHT, padding: 2, borderRadius: HEIGHT / 2, backgroundColor: theme.textDisabled },
    on: { backgroundColor: theme.primaryColor },
    off: { opacity: 0.4 },
    thumb: {
      width: HEIGHT - 4,
      height: HEIGHT - 4,
      borderRadius: HEIGHT / 2,
      backgroundColor: theme.cardColor,
      boxShadow: '0 1px 3px rgba(31, 35, 41, 0.2)',
    },
  }),
);
