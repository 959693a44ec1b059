import { Children, isValidElement, type ReactNode, useEffect, useRef, useState } from 'react';
import {
  Animated,
  type LayoutChangeEvent,
  ScrollView,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { Badge } from '@/kit/Badge';
import { FitLabel } from '@/kit/FitLabel';
import { useChosen } from '@/kit/fields/useChosen';
import { nativeDriver } from '@/kit/overlays/motion';
import { still } from '@/kit/still';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

export interface SegmentedItemProps {
  title?: ReactNode;
  titleStyle?: StyleProp<TextStyle>;
  activeTitleStyle?: StyleProp<TextStyle>;
  /** A count, or an element of its own. */
  badge?: ReactNode;
}

export interface SegmentedBarProps {
  activeIndex?: number;
  /** Every press of a tab. */
  onChange?: (index: number) => void;
  /** "scrollable" gives each tab the room of its title and lets the strip scroll. */
  justifyItem?: 'fixed' | 'scrollable';
  /** The line under the active tab: as wide as its title, as wide as the tab, or none. */
  indicatorType?: 'itemWidth' | 'boxWidth' | 'none';
  /** The thickness of that line. */
  indicatorLineWidth?: number;
  animated?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** One tab; the strip draws it from its properties. */
const Item = (_: SegmentedItemProps) => null;

interface TabProps extends SegmentedItemProps {
  isActive: boolean;
  scrollable: boolean;
  onPress: () => void;
  onPlace: (event: LayoutChangeEvent) => void;
  onTitlePlace: (event: LayoutChangeEvent) => void;
}

const Tab = still(({ title, badge, isActive, scrollable, onPress, onPlace, onTitlePlace, ...item }: TabProps) => (
  <Touch
    role="tab"
    aria-selected={isActive}
    onLayout={onPlace}
    onPress={onPress}
    style={[styles.tab, scrollable ? styles.ownWidth : styles.share]}
  >
    <View style={styles.title} onLayout={onTitlePlace}>
      {typeof title === 'string' || typeof title === 'number' ? (
        <FitLabel
          type={isActive ? 'accent' : 'gray'}
          bold={isActive}
          align="center"
          style={[item.titleStyle, isActive && item.activeTitleStyle]}
          text={title}
        />
      ) : (
        title
      )}
      {typeof badge === 'string' || typeof badge === 'number' ? (
        <Badge count={badge} style={styles.badge} />
      ) : badge ? (
        <View style={styles.badge}>{badge}</View>
      ) : null}
    </View>
  </Touch>
));

interface Box {
  x: number;
  width: number;
}

function Bar(props: SegmentedBarProps) {
  const {
    onChange,
    justifyItem = 'fixed',
    indicatorType = 'itemWidth',
    indicatorLineWidth = 3,
    animated = true,
  } = props;
  const [active, setActive] = useChosen(props.activeIndex);
  const [tabs, setTabs] = useState<Record<number, Box>>({});
  const [titles, setTitles] = useState<Record<number, Box>>({});
  const strip = useRef<ScrollView>(null);
  const [room, setRoom] = useState(0);
  const scrollable = justifyItem === 'scrollable';

  const tab = tabs[active];
  const title = titles[active];
  useEffect(() => {
    if (scrollable && room && tab) strip.current?.scrollTo({ x: Math.max(0, tab.x + tab.width / 2 - room / 2) });
  }, [scrollable, room, tab]);

  // A browser tells no new place of a title that keeps its size.
  const under = tab && title && { x: tab.x + (tab.width - title.width) / 2, width: title.width };
  const line = indicatorType === 'boxWidth' ? tab : under;
  const items = Children.toArray(props.children).filter((child) => isValidElement<SegmentedItemProps>(child));
  const content = (
    <>
      {items.map(({ props: item }, index) => (
        <Tab
          key={index}
          {...item}
          isActive={index === active}
          scrollable={scrollable}
          onPress={() => {
            setActive(index);
            onChange?.(index);
          }}
          onPlace={({ nativeEvent: { layout } }) => setTabs((all) => ({ ...all, [index]: layout }))}
          onTitlePlace={({ nativeEvent: { layout } }) => setTitles((all) => ({ ...all, [index]: layout }))}
        />
      ))}
      {line && indicatorType !== 'none' ? <Line {...line} thickness={indicatorLineWidth} animated={animated} /> : null}
    </>
  );

  if (!scrollable) {
    return (
      <View role="tablist" style={[styles.bar, props.style]}>
        {content}
      </View>
    );
  }
  return (
    <ScrollView
      ref={strip}
      horizontal
      keyboardShouldPersistTaps="handled"
      role="tablist"
      showsHorizontalScrollIndicator={false}
      onLayout={({ nativeEvent }) => setRoom(nativeEvent.layout.width)}
      style={[styles.bar, styles.strip, props.style]}
      contentContainerStyle={styles.content}
    >
      {content}
    </ScrollView>
  );
}

function Line({ x, width, thickness, animated }: Box & { thickness: number; animated: boolean }) {
  const [at] = useState(() => new Animated.Value(x));
  useEffect(() => {
    if (animated) Animated.timing(at, { toValue: x, duration: 200, useNativeDriver: nativeDriver }).start();
    else at.setValue(x);
  }, [at, x, animated]);
  return (
    <Animated.View
      pointerEvents="none"
      style={[styles.line, { width, height: thickness, borderRadius: thickness, transform: [{ translateX: at }] }]}
    />
  );
}

/** A strip of tabs. */
export const SegmentedBar = Object.assign(Bar, { Item });

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', height: theme.touchSize, backgroundColor: theme.cardColor },
  strip: { flexGrow: 0, flexShrink: 0 },
  content: { paddingHorizontal: 4 },
  tab: { height: theme.touchSize, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 6 },
  share: { flex: 1, minWidth: 0 },
  ownWidth: { paddingHorizontal: 12 },
  title: { maxWidth: '100%', height: theme.touchSize, justifyContent: 'center' },
  badge: { position: 'absolute', top: 4, left: '100%', marginLeft: -4 },
  line: { position: 'absolute', left: 0, bottom: 0, backgroundColor: theme.primaryColor },
});
