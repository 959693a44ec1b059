import { StyleSheet } from 'react-native';
import { thumbnail } from '@/components/goods/parts';
import { getImageUrl } from '@/core/utils/images';
import { Label } from '@/kit/Label';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { WidgetBox } from './WidgetBox';
import type { WidgetProps } from './widget';

/** Cells a row. */
const COLUMNS: Record<string, number> = { 'nav-style-1': 2, 'nav-style-2': 3, 'nav-style-3': 4, 'nav-style-4': 5 };

/** The ways into the shop: a grid of pictures and words. */
export function NavTemp({ widget, width, onLinkTo }: WidgetProps) {
  const words = (widget.CssName || 'arry-vertical').trimEnd().split(' ');
  const [arrangement, style] = words;
  const cell = width / (COLUMNS[style] ?? 4);
  const isVertical = arrangement === 'arry-vertical';
  const onlyPicture = arrangement === 'arry-onlyimg';
  const picture = isVertical
    ? styles.round
    : onlyPicture
      ? { width: cell * 0.6, height: cell }
      : { width: 25, height: 25 };
  return (
    <WidgetBox style={[styles.grid, isVertical && styles.room]}>
      {widget.Datas?.map(({ Src, Title, Link }, at) => (
        <Touch
          key={at}
          role="link"
          aria-label={Title}
          style={[
            styles.cell,
            isVertical ? styles.vertical : styles.horizontal,
            words.length !== 2 && styles.lines,
            { width: cell },
          ]}
          onPress={() => onLinkTo(Link)}
        >
          {arrangement === 'arry-onlywords' ? null : (
            <Imager source={thumbnail(getImageUrl(Src), picture.height)} style={picture} />
          )}
          {onlyPicture ? null : (
            <Label
              size="sm"
              align={arrangement === 'arry-horizontal' ? 'left' : 'center'}
              style={styles.text}
              text={Title}
            />
          )}
        </Touch>
      ))}
    </WidgetBox>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  room: { paddingVertical: 6 },
  cell: { alignItems: 'center', justifyContent: 'center' },
  // Pictures stay in line where a name takes two.
  vertical: { justifyContent: 'flex-start', gap: 6, paddingVertical: 6, paddingHorizontal: 4 },
  horizontal: { flexDirection: 'row', gap: 6, minHeight: theme.touchSize },
  lines: { borderRightWidth: theme.hairline, borderBottomWidth: theme.hairline, borderColor: theme.hairlineColor },
  round: { width: 44, height: 44, borderRadius: 22, backgroundColor: theme.fieldColor },
  text: { maxWidth: '100%' },
});
