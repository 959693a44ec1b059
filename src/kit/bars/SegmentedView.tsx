import { Children, isValidElement, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useChosen } from '@/kit/fields/useChosen';
import { Projector } from '@/kit/overlays/Projector';
import { Pager } from './Pager';
import { SegmentedBar, type SegmentedBarProps, type SegmentedItemProps } from './SegmentedBar';

export interface SegmentedSheetProps extends SegmentedItemProps {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export interface SegmentedViewProps extends Omit<SegmentedBarProps, 'style'> {
  /** "carousel" lets a finger turn the pages; "projector" shows one at a time. */
  type?: 'projector' | 'carousel';
  barPosition?: 'top' | 'bottom';
  barStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
}

/** One page and its tab. */
const Sheet = ({ style, children }: SegmentedSheetProps) => <View style={[styles.fill, style]}>{children}</View>;

/** A strip of tabs over their pages. */
function Tabs({ type, barPosition, barStyle, style, activeIndex, onChange, children, ...bar }: SegmentedViewProps) {
  const [active, setActive] = useChosen(activeIndex);
  const sheets = Children.toArray(children).filter((child) => isValidElement<SegmentedSheetProps>(child));
  const change = (index: number) => {
    if (index === active) return;
    setActive(index);
    onChange?.(index);
  };
  const strip = (
    <SegmentedBar {...bar} activeIndex={active} onChange={change} style={barStyle}>
      {sheets.map(({ key, props: { title, titleStyle, activeTitleStyle, badge } }) => (
        <SegmentedBar.Item
          key={key}
          title={title}
          titleStyle={titleStyle}
          activeTitleStyle={activeTitleStyle}
          badge={badge}
        />
      ))}
    </SegmentedBar>
  );
  return (
    <View style={[styles.fill, style]}>
      {barPosition === 'bottom' ? null : strip}
      {type === 'carousel' ? (
        <Pager pages={sheets} index={active} onChange={change} animated={bar.animated} />
      ) : (
        <Projector index={active}>{sheets}</Projector>
      )}
      {barPosition === 'bottom' ? strip : null}
    </View>
  );
}

export const SegmentedView = Object.assign(Tabs, { Sheet });

const styles = StyleSheet.create({ fill: { flex: 1 } });
