import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { theme } from '@/kit/theme';
import { ARROW, type Direction } from './place';

export interface PopoverProps {
  /** The side of its control on which it stands; the arrow points back. */
  direction?: Direction;
  /** Distance of the arrow's middle from the left or upper end; none without it. */
  arrow?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The frame of a popover: a floating card with an arrow. */
export function Popover({ direction = 'down', arrow, style, children }: PopoverProps) {
  const ground = StyleSheet.flatten(style)?.backgroundColor ?? theme.cardColor;
  const upright = direction === 'up' || direction === 'down';
  const tip: ViewStyle = { [upright ? 'left' : 'top']: (arrow ?? 0) - ARROW, [tips[direction].side]: ground };
  return (
    <View style={tips[direction].room}>
      <View style={[styles.card, style]}>{children}</View>
      {arrow === undefined ? null : <View style={[styles.tip, tips[direction].place, tip]} />}
    </View>
  );
}

const tips = {
  down: { side: 'borderBottomColor', place: { top: -ARROW }, room: { paddingTop: ARROW } },
  up: { side: 'borderTopColor', place: { bottom: -ARROW }, room: { paddingBottom: ARROW } },
  right: { side: 'borderRightColor', place: { left: -ARROW }, room: { paddingLeft: ARROW } },
  left: { side: 'borderLeftColor', place: { right: -ARROW }, room: { paddingRight: ARROW } },
} as const;

const styles = StyleSheet.create({
  card: { backgroundColor: theme.cardColor, borderRadius: 8, boxShadow: theme.floatShadow },
  tip: { position: 'absolute', width: 0, height: 0, borderWidth: ARROW, borderColor: 'transparent' },
});
