import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { Onward } from '@/kit/Onward';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { colourOf, type WidgetProps } from './widget';

interface Layout {
  stacked?: boolean;
  centred?: boolean;
  /** A rule under the text, a bar left of it, or a line on each side. */
  mark?: 'rule' | 'bar' | 'lines';
}

/** "headtitle-style1" to "headtitle-style11"; every other class has the last one. */
const layouts: Layout[] = [
  {},
  { mark: 'rule' },
  { mark: 'bar' },
  { stacked: true },
  { stacked: true, mark: 'bar' },
  { stacked: true, mark: 'rule' },
  { centred: true },
  { centred: true, mark: 'rule' },
  { centred: true, stacked: true },
  { centred: true, stacked: true, mark: 'rule' },
  { centred: true, mark: 'lines' },
  { centred: true, stacked: true, mark: 'lines' },
];
const LAST = layouts.length - 1;

/** A heading between parts of a page. */
export function TitleTemp({ widget, onLinkTo }: WidgetProps) {
  const { CssName, Color, BGColor, Title, Subtitle, IsShowMore, More, MoreUrl } = widget;
  const at = layouts.findIndex((_, index) => index < LAST && CssName === `headtitle-style${index + 1}`);
  const { stacked, centred, mark } = layouts[at < 0 ? LAST : at];
  const colour = colourOf(Color);
  // The shop's own colour, where it chose one.
  const own = colour ? { color: colour } : null;
  const line = mark === 'lines' ? <View style={styles.line} /> : null;
  return (
    <Touch
      role={MoreUrl ? 'link' : 'heading'}
      disabled={!MoreUrl}
      style={[styles.row, line && styles.middle, !!BGColor && [styles.filled, { backgroundColor: BGColor }]]}
      onPress={() => onLinkTo(MoreUrl)}
    >
      {line}
      <View style={[styles.space, (centred || at === 0) && !line && styles.fill, centred && styles.middle]}>
        {mark === 'bar' ? <View style={[styles.bar, stacked && styles.highBar]} /> : null}
        <View style={styles.shrink}>
          <View style={[stacked ? styles.stacked : styles.beside, centred && styles.centred]}>
            {Title ? <Label size="lg" bold style={own} text={Title} /> : null}
            {Subtitle ? <Label type="gray" style={[styles.subtitle, own]} text={Subtitle} /> : null}
          </View>
          {mark === 'rule' ? <View style={styles.rule} /> : null}
        </View>
      </View>
      {IsShowMore === 1 ? (
        <View style={styles.more}>
          <Label type="gray" style={[styles.subtitle, own]} text={More} />
          <Onward color={colour || theme.textSecond} />
        </View>
      ) : null}
      {line}
    </Touch>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: theme.rowHeight, paddingHorizontal: 2 },
  filled: { paddingVertical: 6, paddingHorizontal: theme.cardPadding },
  middle: { justifyContent: 'center' },
  space: { flexShrink: 1, flexDirection: 'row', alignItems: 'center' },
  fill: { flex: 1 },
  shrink: { flexShrink: 1 },
  beside: { flexDirection: 'row', alignItems: 'baseline', gap: 3 },
  stacked: { gap: 3 },
  centred: { alignItems: 'center' },
  subtitle: { flexShrink: 1 },
  more: { flexDirection: 'row', alignItems: 'center' },
  bar: { width: 3, height: 12, marginRight: 5, backgroundColor: theme.textDisabled },
  highBar: { height: 26, marginRight: 10 },
  rule: { height: 3, marginTop: 3, backgroundColor: theme.hairlineColor },
  line: { width: '20%', height: 1, backgroundColor: theme.textDisabled },
});
