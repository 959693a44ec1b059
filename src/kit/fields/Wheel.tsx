import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { Pressable, ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { afterPress } from '@/core/flow/afterPress';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';

export interface WheelProps {
  items: readonly (string | number)[];
  index: number;
  onChange: (index: number) => void;
  /** It has begun to turn, or come to rest. */
  onTurn?: (isTurning: boolean) => void;
  /** What the column chooses, for screen readers. */
  label?: string;
  style?: StyleProp<ViewStyle>;
}

type Timer = ReturnType<typeof setTimeout> | undefined;

const ROW = 40;
const BESIDE = 2;
export const WHEEL_HEIGHT = ROW * (2 * BESIDE + 1);

/** One column of a wheel picker: the entry that comes to rest in the middle is the chosen one. */
export function Wheel({ items, index, onChange, onTurn, label, style }: WheelProps) {
  const view = useRef<ScrollView>(null);
  const state = useRef({ at: index * ROW, touched: false, index, timer: undefined as Timer });
  state.current.index = index;
  const last = items.length - 1;
  // The others follow once the column shows.
  const [isWhole, setWhole] = useState(false);
  useEffect(() => afterPress(() => setWhole(true)), []);
  const [first, end] = isWhole ? [0, items.length] : [Math.max(0, index - BESIDE), index + BESIDE + 1];
  const limit = (at: number) => Math.max(0, Math.min(at, last));

  const choose = (at: number) => {
    const to = limit(at);
    view.current?.scrollTo({ y: to * ROW, animated: true });
    if (to !== index) onChange(to);
  };

  // There is no one event for "has come to rest" on all platforms: a pause without a finger on the column is it.
  const rest = () => {
    clearTimeout(state.current.timer);
    onTurn?.(true);
    state.current.timer = setTimeout(() => {
      if (state.current.touched) return;
      const to = limit(Math.round(state.current.at / ROW));
      if (Math.abs(state.current.at - to * ROW) > 1) view.current?.scrollTo({ y: to * ROW, animated: true });
      if (to !== state.current.index) onChange(to);
      onTurn?.(false);
    }, 120);
  };
  const touch = (touched: boolean) => {
    state.current.touched = touched;
    if (!touched) rest();
  };

  const turned = useRef(onTurn);
  turned.current = onTurn;
  useEffect(
    () => () => {
      clearTimeout(state.current.timer);
      turned.current?.(false);
    },
    [],
  );
  // In a browser `onLayout` comes a frame later: that one would show an empty column.
  useLayoutEffect(() => view.current?.scrollTo({ y: state.current.at, animated: false }), []);
  // The owner chose another entry, or the column became shorter.
  useEffect(() => {
    const to = Math.min(index, last) * ROW;
    if (Math.round(state.current.at / ROW) * ROW !== to) view.current?.scrollTo({ y: to, animated: false });
  }, [index, last]);

  return (
    <View
      role="spinbutton"
      aria-label={label}
      accessibilityRole="adjustable"
      aria-valuetext={String(items[index] ?? '')}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) => choose(index + (nativeEvent.actionName === 'increment' ? 1 : -1))}
      accessible
      {...{
        tabIndex: 0,
        onKeyDown: (event: { key: string; preventDefault(): void }) => {
          const step = { ArrowDown: 1, ArrowUp: -1, PageDown: 5, PageUp: -5 }[event.key];
          if (!step) return;
          event.preventDefault();
          choose(index + step);
        },
      }}
      style={[styles.wheel, style]}
    >
      <View style={styles.chosen} pointerEvents="none" />
      <ScrollView
        ref={view}
        // Safari keeps to the place in the row of entries at which it has snapped, not to the entry.
        style={[styles.fill, isWhole && snapping]}
        contentContainerStyle={[styles.content, { height: (items.length + 2 * BESIDE) * ROW }]}
        showsVerticalScrollIndicator={false}
        snapToInterval={ROW}
        decelerationRate="fast"
        nestedScrollEnabled
        scrollEventThrottle={16}
        onLayout={() => view.current?.scrollTo({ y: limit(state.current.index) * ROW, animated: false })}
        onScroll={({ nativeEvent }) => {
          state.current.at = nativeEvent.contentOffset.y;
          rest();
        }}
        onTouchStart={() => touch(true)}
        onTouchEnd={() => touch(false)}
        onTouchCancel={() => touch(false)}
      >
        <View style={{ height: first * ROW }} />
        {items.slice(first, end).map((item, at) => (
          <Pressable
            key={item}
            accessible={false}
            tabIndex={-1}
            onPress={() => choose(first + at)}
            style={[styles.row, snapped]}
          >
            <Label size="lg" number text={item} />
          </Pressable>
        ))}
      </ScrollView>
      <View style={[styles.veil, styles.above]} pointerEvents="none" />
      <View style={[styles.veil, styles.below]} pointerEvents="none" />
    </View>
  );
}

// The browser's own snapping; phones take `snapToInterval`.
const snapping = { scrollSnapType: 'y mandatory' } as ViewStyle;
const snapped = { scrollSnapAlign: 'center' } as ViewStyle;

const styles = StyleSheet.create({
  wheel: { flex: 1, height: WHEEL_HEIGHT },
  fill: { flex: 1 },
  content: { paddingVertical: ROW * BESIDE },
  row: { height: ROW, alignItems: 'center', justifyContent: 'center' },
  chosen: {
    position: 'absolute',
    top: ROW * BESIDE,
    left: 4,
    right: 4,
    height: ROW,
    borderRadius: 8,
    backgroundColor: theme.groundColor,
  },
  veil: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: ROW * BESIDE,
    backgroundColor: theme.cardColor,
    opacity: 0.6,
  },
  above: { top: 0 },
  below: { bottom: 0 },
});
