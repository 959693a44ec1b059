import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { GoodsPicture } from '@/components/goods/parts';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { Section, Tile } from './sections';

interface CatalogueSectionProps extends Omit<Section, 'data'> {
  /** Of neighbours without tiles, which make up one card. */
  isFirst?: boolean;
  isLast?: boolean;
  dataSource: readonly Tile[];
  onClickTitle?: () => void;
  onClickItem: (tile: Tile) => void;
}

/** Three tiles a row, under a title that leads to all of them. */
export function CatalogueSection(props: CatalogueSectionProps) {
  const { title, showTitle, defaultPic, dataSource, onClickTitle, onClickItem } = props;
  const width = Math.floor((useWindowDimensions().width - 120) / 3);
  const side = width - 16;
  if (showTitle && !dataSource.length) {
    return (
      <ListRow
        title={title}
        icon={<GoodsPicture source={defaultPic} size={44} />}
        accessory="indicator"
        bottomSeparator={props.isLast ? 'none' : 'indent'}
        onPress={onClickTitle}
        style={[props.isFirst && styles.first, props.isLast && styles.last]}
      />
    );
  }
  return (
    <View style={styles.section}>
      {showTitle ? (
        <Touch onPress={onClickTitle} style={styles.head}>
          <Label bold style={styles.title} text={title} />
        </Touch>
      ) : null}
      <View style={styles.tiles}>
        <LongRows
          wraps
          rows={dataSource}
          mark={() => width}
          keyOf={({ type, id }) => `${type} ${id}`}
          draw={(tile) => (
            <Touch onPress={() => onClickItem(tile)} style={[styles.tile, { width }]}>
              <GoodsPicture source={tile.defaultPic} size={side} />
              <Label type="gray" size="xs" align="center" numberOfLines={2} style={styles.name} text={tile.name} />
            </Touch>
          )}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  section: { marginBottom: theme.cardGap, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  head: { minHeight: theme.touchSize, justifyContent: 'center', paddingHorizontal: 8, paddingVertical: 6 },
  title: { lineHeight: 32 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap' },
  tile: { alignItems: 'center', paddingVertical: 8 },
  name: { marginTop: 4 },
  first: { borderTopLeftRadius: theme.cardRadius, borderTopRightRadius: theme.cardRadius },
  last: {
    marginBottom: theme.cardGap,
    borderBottomLeftRadius: theme.cardRadius,
    borderBottomRightRadius: theme.cardRadius,
  },
});
