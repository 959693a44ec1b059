import {
  Image,
  type ImageSourcePropType,
  ScrollView,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { NamedLink, PageLink } from '@/core/navigation/pages';
import { toInt } from '@/core/utils/common';
import { Badge } from '@/kit/Badge';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

/** `link` is the page that a press opens when the owner takes no press itself. */
export type MenuEntry = (NamedLink | { link?: undefined; linkParameter?: undefined }) & {
  title: string;
  img?: ImageSourcePropType;
  icon?: IconName;
  /** A count on the picture. */
  dot?: number | string;
  /** 0 or false leaves the entry out. */
  show?: number | boolean;
};

interface GridProps {
  columns?: number;
  /** The width that the cells of a row share. */
  contWidth?: number;
  itemStyle?: StyleProp<ViewStyle>;
  titleStyle?: StyleProp<TextStyle>;
  imageStyle?: StyleProp<ViewStyle>;
  onClickIcon?: (entry: MenuEntry) => void;
}

interface TitleProps {
  type?: 'title';
  title?: string;
  hasTitle?: boolean;
  hasRefresh?: boolean;
  moreText?: string;
  moreLink?: PageLink[0];
  itemSource?: readonly MenuEntry[];
  onClickMoreText?: (link?: PageLink[0]) => void;
  onRefresh?: () => void;
}

interface TabProps {
  type: 'tab';
  tabs: readonly string[];
  /** The entries of each tab. */
  itemSource?: readonly (readonly MenuEntry[])[];
}

export type FuncSecProps = GridProps & { style?: StyleProp<ViewStyle> } & (TitleProps | TabProps);

export function openEntry({ link, linkParameter }: MenuEntry): void {
  if (link) NavigateHelper.follow([link, linkParameter] as unknown as PageLink);
}

function Grid({ entries = [], ...props }: GridProps & { entries?: readonly MenuEntry[] }) {
  const window = useWindowDimensions();
  const { columns = 4, contWidth = window.width, itemStyle, titleStyle, imageStyle, onClickIcon = openEntry } = props;
  const width = contWidth / columns;
  const side = Math.min(width / 2, 25);
  return (
    <View style={styles.grid}>
      {entries
        .filter(({ show }) => show === undefined || Number(show) !== 0)
        .map((entry) => (
          <Touch
            key={entry.title}
            role="link"
            style={[styles.cell, { width }, itemStyle]}
            onPress={() => onClickIcon(entry)}
          >
            <View style={[styles.picture, { width: side, height: side }, imageStyle]}>
              {entry.img ? <Image source={entry.img} resizeMode="contain" style={StyleSheet.absoluteFill} /> : null}
              {entry.icon ? <Icon icon={entry.icon} size={25} color={theme.primaryColor} /> : null}
              {toInt(entry.dot) > 0 ? <Badge count={entry.dot} style={styles.badge} /> : null}
            </View>
            <Label size="sm" style={[styles.name, titleStyle]} text={entry.title} />
          </Touch>
        ))}
    </View>
  );
}

function Head({ title, hasRefresh, moreText, moreLink, onClickMoreText, onRefresh }: TitleProps) {
  const more = () => {
    if (onClickMoreText) onClickMoreText(moreLink);
    else if (moreLink) NavigateHelper.follow([moreLink] as PageLink);
  };
  return (
    <View style={styles.head}>
      <Label bold wrap role="heading" text={title} />
      {hasRefresh ? (
        <Touch reach={13} onPress={onRefresh} aria-label="刷新">
          <Icon icon="refresh" size={18} color={theme.textHint} />
        </Touch>
      ) : null}
      {moreText ? (
        <Touch role="link" reach={12} onPress={more} style={styles.more}>
          <Label type="lightgray" size="sm" wrap text={moreText} />
          <Icon icon="arrow_right" size={14} color={theme.textHint} />
        </Touch>
      ) : null}
    </View>
  );
}

/** A section of menu entries as a grid of pictures and titles, or one grid to a tab. */
export function FuncSec(props: FuncSecProps) {
  const { style, columns, contWidth, itemStyle, titleStyle, imageStyle, onClickIcon } = props;
  const grid = { columns, contWidth, itemStyle, titleStyle, imageStyle, onClickIcon };
  if (props.type === 'tab') {
    return (
      <SegmentedView type="projector" animated style={style}>
        {props.tabs.map((tab, at) => (
          <SegmentedView.Sheet key={tab} title={tab}>
            <ScrollView>
              <Grid {...grid} entries={props.itemSource?.[at]} />
            </ScrollView>
          </SegmentedView.Sheet>
        ))}
      </SegmentedView>
    );
  }
  return (
    <View style={[styles.section, style]}>
      {props.hasTitle === false ? null : <Head {...props} />}
      <Grid {...grid} entries={props.itemSource} />
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    section: { backgroundColor: theme.cardColor },
    head: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: theme.rowHeight, paddingHorizontal: 12 },
    more: { flexDirection: 'row', alignItems: 'center', marginLeft: 'auto' },
    grid: { flexDirection: 'row', flexWrap: 'wrap' },
    cell: { alignItems: 'center', gap: 8, paddingVertical: 12 },
    picture: { alignItems: 'center', justifyContent: 'center' },
    badge: { position: 'absolute', top: -8, right: -8, minWidth: 16, height: 16 },
    name: { maxWidth: '100%', paddingHorizontal: 2 },
  }),
);
