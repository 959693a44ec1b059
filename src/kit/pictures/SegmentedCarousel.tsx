import { Children, type ReactNode, type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { Animated, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Pager } from '@/kit/bars/Pager';
import { nativeDriver } from '@/kit/overlays/motion';
import { theme } from '@/kit/theme';
import { useWhileSeen } from '@/kit/whileSeen';

export interface SegmentedCarouselHandle {
  scrollToPage(index: number): void;
}

export interface SegmentedCarouselProps {
  /** Turns by itself. */
  carousel?: boolean;
  /** The first page follows the last one. */
  cycle?: boolean;
  /** Page dots. */
  control?: boolean;
  horizontal?: boolean;
  onChange?: (index: number) => void;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
  ref?: Ref<SegmentedCarouselHandle>;
}

const INTERVAL = 3000;

export function SegmentedCarousel(props: SegmentedCarouselProps) {
  const { carousel = true, cycle = true, control = false, horizontal = true, onChange, style, ref } = props;
  const own = Children.toArray(props.children);
  const count = own.length;
  // The first page stands behind the last one once more, so that the turn always goes forward.
  const pages = cycle && count > 1 ? [...own, own[0]] : own;
  const [place, setPlace] = useState({ index: 0, animated: true });
  const [held, setHeld] = useState(false);
  const repeat = useWhileSeen();
  const index = Math.min(place.index, Math.max(0, pages.length - 1));

  const settle = (at: number) => {
    setPlace(at === count ? { index: 0, animated: false } : { index: at, animated: true });
    onChange?.(at % count);
  };
  useImperativeHandle(ref, () => ({ scrollToPage: (at) => setPlace({ index: at, animated: true }) }), []);

  useEffect(() => {
    if (!carousel || held || count < 2) return;
    const next = index + 1 < pages.length ? index + 1 : 0;
    return repeat(
      () => setPlace({ index: next, animated: true }),
      INTERVAL,
      () => {},
    );
  }, [carousel, held, count, index, pages.length, repeat]);

  return (
    <View style={[styles.box, style]}>
      {carousel && !horizontal ? (
        <Ticker pages={pages} index={index} animated={place.animated} onChange={settle} />
      ) : (
        <Pager
          pages={pages}
          index={index}
          animated={place.animated}
          horizontal={horizontal}
          onChange={settle}
          onTouch={setHeld}
        />
      )}
      {control ? (
        <View style={styles.dots} pointerEvents="none">
          {own.map((_, at) => (
            <View key={at} style={[styles.dot, at === index % count && styles.on]} />
          ))}
        </View>
      ) : null}
    </View>
  );
}

interface TickerProps {
  pages: readonly ReactNode[];
  index: number;
  animated: boolean;
  onChange: (index: number) => void;
}

/** Lines that move up by themselves and leave every drag to the page around them. */
function Ticker({ pages, index, animated, onChange }: TickerProps) {
  const [height, setHeight] = useState(0);
  const [at] = useState(() => new Animated.Value(0));
  const latest = useRef(onChange);
  latest.current = onChange;

  useEffect(() => {
    if (!animated || !height) return at.setValue(-index * height);
    const turn = Animated.timing(at, { toValue: -index * height, duration: 450, useNativeDriver: nativeDriver });
    turn.start(({ finished }) => {
      if (finished) latest.current(index);
    });
    return () => turn.stop();
  }, [at, index, height, animated]);

  return (
    <View style={styles.fill} onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
      <Animated.View style={{ transform: [{ translateY: at }] }}>
        {pages.map((page, each) => (
          <View key={each} style={[styles.line, { height }]}>
            {page}
          </View>
        ))}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden' },
  fill: { flex: 1 },
  line: { overflow: 'hidden' },
  dots: { position: 'absolute', left: 0, right: 0, bottom: 8, flexDirection: 'row', justifyContent: 'center', gap: 5 },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: theme.cardColor, opacity: 0.55 },
  on: { width: 14, opacity: 1 },
});
