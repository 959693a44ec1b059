import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useRedraw } from '@/kit/useRedraw';

export interface PagerProps {
  pages: readonly ReactNode[];
  index: number;
  /** The page on which the pages came to rest, turned by a finger or by a new `index`. */
  onChange: (index: number) => void;
  horizontal?: boolean;
  /** False jumps to a new `index`. */
  animated?: boolean;
  /** A finger lies on the pages, or has left them. */
  onTouch?: (touched: boolean) => void;
  style?: StyleProp<ViewStyle>;
}

/** Pages side by side, turned by a finger. A page is drawn when it first comes into sight. */
export function Pager({ pages, index, onChange, horizontal = true, animated = true, onTouch, style }: PagerProps) {
  const view = useRef<ScrollView>(null);
  const [size, setSize] = useState({ width: 0, height: 0 });
  const length = horizontal ? size.width : size.height;
  const [seen] = useState(() => new Set<number>());
  const redraw = useRedraw();
  seen.add(index);
  const move = useRef({ at: 0, target: -1, length: 0 });

  useEffect(() => {
    const { current } = move;
    if (!length || (current.length === length && Math.round(current.at) === index)) return;
    const glides = animated && current.length === length;
    current.length = length;
    current.target = glides ? index : -1;
    current.at = index;
    const offset = index * length;
    view.current?.scrollTo({ x: horizontal ? offset : 0, y: horizontal ? 0 : offset, animated: glides });
  }, [index, length, horizontal, animated]);

  const scrolled = (offset: number) => {
    const at = offset / length;
    const page = Math.round(at);
    const { current } = move;
    const rests = Math.abs(at - page) < 0.02;
    // On its way to a chosen page it passes others without a word.
    if (current.target >= 0) {
      if (!rests || page !== current.target) return;
      current.target = -1;
      onChange(page);
      return;
    }
    current.at = at;
    const sight = [Math.floor(at + 0.02), Math.ceil(at - 0.02)].filter((each) => !seen.has(each));
    for (const each of sight) seen.add(each);
    if (sight.length) redraw();
    if (rests && page !== index) onChange(page);
  };

  const touch = (touched: boolean) => {
    if (touched) move.current.target = -1;
    onTouch?.(touched);
  };

  return (
    <ScrollView
      ref={view}
      horizontal={horizontal}
      // Before the pages have their size they lie upon one another, and a browser might settle on the last.
      pagingEnabled={length > 0}
      showsHorizontalScrollIndicator={false}
      showsVerticalScrollIndicator={false}
      scrollEventThrottle={16}
      keyboardShouldPersistTaps="handled"
      style={[styles.pager, style]}
      onLayout={({ nativeEvent: { layout } }) => setSize({ width: layout.width, height: layout.height })}
      onScroll={({ nativeEvent: { contentOffset } }) => {
        if (length) scrolled(horizontal ? contentOffset.x : contentOffset.y);
      }}
      onTouchStart={() => touch(true)}
      onTouchEnd={() => touch(false)}
      onTouchCancel={() => touch(false)}
    >
      {pages.map((page, at) => (
        <View key={at} style={[styles.page, horizontal ? { width: length || '100%' } : { height: length || '100%' }]}>
          {seen.has(at) ? page : null}
        </View>
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ pager: { flex: 1 }, page: { flexGrow: 1, flexShrink: 1 } });
