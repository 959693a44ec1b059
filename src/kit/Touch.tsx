import type { ReactNode, Ref } from 'react';
import {
  type Insets,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { isLeaving } from '@/core/flow/afterPress';

export interface TouchProps extends Omit<PressableProps, 'hitSlop' | 'style' | 'children'> {
  /** How far the touch area reaches beyond the look, so that a small control still has a finger's room of 44 points. */
  reach?: number | Insets;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
  ref?: Ref<View>;
}

function beyond(reach: number | Insets): ViewStyle {
  const {
    left = 0,
    right = 0,
    top = 0,
    bottom = 0,
  } = typeof reach === 'number' ? { left: reach, right: reach, top: reach, bottom: reach } : reach;
  return { left: -left, right: -right, top: -top, bottom: -bottom };
}

/** A press area that dims while pressed. A press that leads elsewhere is the last one that its page takes. */
export function Touch({ reach = 0, style, children, onPress, ...others }: TouchProps) {
  return (
    <Pressable
      role="button"
      {...others}
      onPress={onPress && ((event) => (isLeaving() ? null : onPress(event)))}
      hitSlop={reach}
      style={({ pressed }) => [style, pressed && !others.disabled && styles.pressed]}
    >
      {Platform.OS === 'web' && reach !== 0 ? <View style={[styles.reach, beyond(reach)]} /> : null}
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.65 }, reach: { position: 'absolute' } });
