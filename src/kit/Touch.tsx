import { memo, type ReactNode, type Ref, useRef } from 'react';
import {
  type GestureResponderEvent,
  type Insets,
  type NativeTouchEvent,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { isMeant } from '@/core/flow/afterPress';

export interface TouchProps extends Omit<PressableProps, 'hitSlop' | 'style' | 'children'> {
  /** How far the touch area reaches beyond the look, so that a small control still has a finger's room of 44 points. */
  reach?: number | Insets;
  /** A double tap is one press, as on every button with words; a stepper counts each. */
  once?: boolean;
  /** Shared by buttons that do the same in each row: whoever presses on means the next row, which has moved up. */
  control?: object;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
  ref?: Ref<View>;
}

function beyond(reach: number | Insets): Insets {
  const {
    left = 0,
    right = 0,
    top = 0,
    bottom = 0,
  } = typeof reach === 'number' ? { left: reach, right: reach, top: reach, bottom: reach } : reach;
  return { left: -left, right: -right, top: -top, bottom: -bottom };
}

/** In browsers an element has no touch area but its own. */
const Reach = memo((edges: Insets) => <View style={[styles.reach, edges]} />);

/**
 * A press area that dims while pressed. A press that leads elsewhere is the last one that its page takes, and a double tap
 * reaches nothing that has come up since its first one: pages need no guard of their own against either.
 */
export function Touch({ reach = 0, once, control: shared, style, children, onPress, ...others }: TouchProps) {
  const own = useRef(null);
  const control = shared ?? own;
  const press = (event: GestureResponderEvent) => {
    // For Enter on what is no button, a browser hands over its own event.
    const touch = (event.nativeEvent ?? event) as NativeTouchEvent;
    const { pageX: x, pageY: y, timestamp: at = event.timeStamp } = touch;
    if (isMeant({ control, x, y, at }, once)) onPress?.(event);
  };
  return (
    <Pressable
      role="button"
      {...others}
      onPress={onPress && press}
      hitSlop={reach}
      style={({ pressed }) => [style, pressed && !others.disabled && styles.pressed]}
    >
      {Platform.OS === 'web' && reach !== 0 ? <Reach {...beyond(reach)} /> : null}
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.65 }, reach: { position: 'absolute' } });
