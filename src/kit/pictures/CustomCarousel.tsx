import { Component } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Label } from '@/kit/Label';
import { SnapCarousel, type SnapCarouselProps } from './SnapCarousel';

export interface CustomCarouselProps<T> extends Omit<SnapCarouselProps<T>, 'data' | 'onSnapToItem'> {
  datas?: readonly T[];
  /** Shows the position over the lower edge. */
  control?: boolean;
  onChange?: (index: number) => void;
  style?: StyleProp<ViewStyle>;
}

export function PageControl({ index, total }: { index: number; total: number }) {
  const text = `${total ? index + 1 : 0}/${total}`;
  return (
    <View style={styles.control} pointerEvents="none" accessible accessibilityLabel={`第${index + 1}张，共${total}张`}>
      <Label type="white" size="xs" number text={text} />
    </View>
  );
}

/** A carousel that keeps the index of the slide shown. */
export class CustomCarousel<T> extends Component<CustomCarouselProps<T>, { slideIndex: number }> {
  override state = { slideIndex: this.props.firstItem ?? 0 };
  /** Owners read its `currentIndex`. */
  _carousel: SnapCarousel<T> | null = null;

  private keep = (carousel: SnapCarousel<T> | null): void => {
    this._carousel = carousel;
  };

  override render() {
    const { datas = [], control, onChange, style, ...rest } = this.props;
    return (
      <View style={[styles.outer, style]}>
        <SnapCarousel
          {...rest}
          ref={this.keep}
          data={datas}
          onSnapToItem={(slideIndex) => {
            this.setState({ slideIndex });
            onChange?.(slideIndex);
          }}
        />
        {control && <PageControl index={this.state.slideIndex} total={datas.length} />}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  outer: { alignItems: 'stretch' },
  control: {
    position: 'absolute',
    right: 12,
    bottom: 10,
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 10,
    backgroundColor: 'rgba(31, 35, 41, 0.65)',
  },
});
