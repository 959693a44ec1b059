import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { getImageUrl } from '@/core/utils/images';
import { inGroups } from '@/core/utils/records';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { headOf, WidgetBox } from './WidgetBox';
import { classNumber, type Link, type LinkTo, type WidgetProps } from './widget';

const SIZES: Record<number, number> = { 2: 4, 3: 5, 4: 5 };
/** Around each picture that stands under a title, and around them all: they are in line with it. */
const GAP = 3;
const INSET = theme.cardPadding - GAP;

interface PictureGroupProps {
  list: readonly Link[];
  /** The layout, 1 to 5. */
  type: number;
  borderType: 'none' | 'lines' | 'gaps' | 'wide gaps';
  width: number;
  onClickEvent: LinkTo;
}

/** Three to five pictures, a large one and smaller ones beside it. */
function PictureGroup({ list, type, borderType, width: room, onClickEvent }: PictureGroupProps) {
  const isApart = borderType === 'wide gaps';
  const width = isApart ? room - 2 * INSET : room;
  const tile = (at: number, style?: StyleProp<ViewStyle>, isEdge = false) => {
    const picture = list[at];
    if (!picture) return null;
    const lined = borderType === 'lines' && !(type === 2 && at === 0);
    return (
      <Touch
        key={at}
        role="link"
        aria-label={picture.Title || '图片'}
        style={[
          styles.tile,
          borderType === 'gaps' && styles.gap,
          isApart && styles.wideGap,
          lined && styles.topLine,
          lined && !isEdge && styles.rightLine,
          style,
        ]}
        onPress={() => onClickEvent(picture.Link)}
      >
        <Imager source={getImageUrl(picture.Src)} resizeMode="cover" style={[styles.fill, isApart && styles.round]} />
      </Touch>
    );
  };
  const row = (left: number) => (
    <View style={[styles.row, styles.fill]}>
      {tile(left, null, !list[left + 1])}
      {tile(left + 1, null, true)}
    </View>
  );
  const large = { flexGrow: 0, flexBasis: width / (type === 2 || type === 3 ? 3 : 2) };

  if (type === 5) {
    return (
      <View style={[styles.row, isApart && styles.inset, { height: (width * 5) / 18 }]}>
        {tile(0, styles.double, list.length === 1)}
        {tile(1, null, list.length === 2)}
        {tile(2, null, true)}
      </View>
    );
  }
  return (
    <View style={[styles.row, isApart && styles.inset, { height: (width * 5) / 9 }]}>
      {tile(0, large)}
      <View style={styles.fill}>
        {type === 1 ? [tile(1, null, true), tile(2, null, true)] : null}
        {type === 2 ? tile(1, null, true) : null}
        {type === 2 ? row(2) : null}
        {type > 2 ? row(1) : null}
        {type > 2 ? row(3) : null}
      </View>
    </View>
  );
}

/** Pictures in groups, one group under the other. */
export function ImgGroupTemp({ widget, width, onLinkTo }: WidgetProps) {
  const { Datas: pictures = [], CssName, Style } = widget;
  const type = classNumber(CssName, 'images-group-style') || 1;
  const size = SIZES[type] ?? 3;
  const groups = inGroups(pictures, size);
  const gaps = widget.IsShowTitle === 1 ? 'wide gaps' : 'gaps';
  return (
    <WidgetBox {...headOf(widget, onLinkTo)} style={Style === 'hasborder' && gaps === 'wide gaps' && styles.foot}>
      {type > 5
        ? null
        : groups.map((list, at) => (
            <PictureGroup
              key={at}
              list={list}
              type={type}
              borderType={Style === 'lineborder' ? 'lines' : Style === 'hasborder' ? gaps : 'none'}
              width={width}
              onClickEvent={onLinkTo}
            />
          ))}
    </WidgetBox>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  tile: { flex: 1, borderColor: theme.hairlineColor },
  double: { flex: 2 },
  fill: { flex: 1 },
  gap: { padding: 1 },
  wideGap: { padding: GAP },
  round: { borderRadius: 6 },
  inset: { marginHorizontal: INSET },
  foot: { paddingBottom: INSET },
  topLine: { borderTopWidth: 1 },
  rightLine: { borderRightWidth: 1 },
});
