import { Component } from 'react';
import { type StyleProp, StyleSheet, View, type ViewProps, type ViewStyle } from 'react-native';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';

export interface PaginationProps extends ViewProps {
  /** The page shown, from 1; the owner keeps it. */
  current?: number;
  total?: number;
  size?: number;
  onChange?: (page: number) => void;
  style?: StyleProp<ViewStyle>;
}

/** The pager row of a list that is shown page by page. */
export class Pagination extends Component<PaginationProps> {
  private get current(): number {
    return this.props.current ?? 1;
  }

  getEndPage(): number {
    const { total = 1, size = 20 } = this.props;
    return Math.max(1, Math.ceil(total / size));
  }

  toFirst = (): void => this.props.onChange?.(1);
  toPrevious = (): void => this.props.onChange?.(Math.max(1, this.current - 1));
  toNext = (): void => this.props.onChange?.(Math.min(this.getEndPage(), this.current + 1));
  toEnd = (): void => this.props.onChange?.(this.getEndPage());

  private link(text: string, go: () => void, off = false) {
    return (
      <Touch disabled={off} reach={4} onPress={go} style={styles.link}>
        <Label type={off ? 'off' : 'link'} size="sm" text={text} />
      </Touch>
    );
  }

  override render() {
    const { current: _page, total, size, onChange, style, ...others } = this.props;
    const end = this.getEndPage();
    const atEnd = this.current >= end;
    return (
      <View {...others} style={[styles.row, style]}>
        <View style={styles.side}>
          {this.link('首页', this.toFirst)}
          {this.link('上一页', this.toPrevious, this.current <= 1)}
        </View>
        <Label size="sm" number>
          {this.current}/{end}
        </Label>
        <View style={styles.side}>
          {this.link('下一页', this.toNext, atEnd)}
          {this.link('尾页', this.toEnd, atEnd)}
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingVertical: 10 },
  side: { flexDirection: 'row', marginHorizontal: -10 },
  link: { minHeight: 36, justifyContent: 'center', paddingHorizontal: 10 },
});
