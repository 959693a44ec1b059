import {
  Image,
  type ImageSourcePropType,
  ScrollView,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { NamedLink, PageLink } from '@/core/navigation/pages';
import { toInt } from '@/core/utils/numbers';
import { Badge } from '@/kit/Badge';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import type { TagTone } from '@/kit/Tag';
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
  /** Puts the icon on a tile of this colour. */
  tone?: TagTone;
};

interface GridProps {
  columns?: number;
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

function Grid({ entries = [], columns = 4, onClickIcon = openEntry }: GridProps & { entries?: readonly MenuEntry[] }) {
  return (
    <View style={styles.grid}>
      {entries
        .filter(({ show }) => show === undefined || Number(show) !== 0)
        .map((entry) => (
          <Touch
            key={entry.title}
            role="link"
            style={[styles.cell, entry.tone && styles.tiled, { width: `${100 / columns}%` }]}
            onPress={() => onClickIcon(entry)}
          >
            <View style={[styles.picture, entry.tone && [styles.tile, styles[entry.tone]]]}>
              {entry.img ? <Image source={entry.img} resizeMode="contain" style={StyleSheet.absoluteFill} /> : null}
              {entry.icon ? (
                <Icon icon={entry.icon} size={entry.tone ? 22 : 26} color={theme[colours[entry.tone ?? 'dark']]} />
              ) : null}
              {toInt(entry.dot) > 0 ? <Badge count={entry.dot} style={styles.badge} /> : null}
            </View>
            <Label size="sm" align="center" numberOfLines={2} style={styles.name} text={entry.title} />
          </Touch>
        ))}
    </View>
  );
}

const Refresh = ({ onPress }: { onPress?: () => void }) => (
  <Touch reach={13} onPress={onPress} aria-label="刷新" style={styles.refresh}>
    <Icon icon="refresh" size={18} color={theme.textSecond} />
  </Touch>
);

/** A card of menu entries as a grid of pictures and titles, or one grid to a tab. */
export function FuncSec(props: FuncSecProps) {
  const { style, columns, onClickIcon } = props;
  const grid = { columns, onClickIcon };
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
  const { moreText, moreLink, onClickMoreText } = props;
  const more = () => {
    if (onClickMoreText) onClickMoreText(moreLink);
    else if (moreLink) NavigateHelper.follow([moreLink] as unknown as PageLink);
  };
  return (
    <Card
      title={props.hasTitle === false ? undefined : props.title}
      side={props.hasRefresh ? <Refresh onPress={props.onRefresh} /> : undefined}
      more={moreText}
      onMore={more}
      style={style}
    >
      <Grid {...grid} entries={props.itemSource} />
    </Card>
  );
}

const colours = {
  dark: 'textColor',
  accent: 'primaryOnTint',
  gray: 'textSecond',
  link: 'linkColor',
  warning: 'warningColor',
  success: 'successColor',
} as const;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    grid: { flexDirection: 'row', flexWrap: 'wrap', paddingBottom: 6 },
    // Icons stand in one line, also where a name takes two.
    cell: { alignItems: 'center', gap: 6, minHeight: 72, paddingTop: 10.5 },
    tiled: { paddingTop: 3.5 },
    picture: { width: 26, height: 26, alignItems: 'center', justifyContent: 'center' },
    tile: { width: 40, height: 40, borderRadius: 10 },
    badge: { position: 'absolute', top: -7, left: 15 },
    name: { maxWidth: '100%', paddingHorizontal: 2 },
    refresh: { marginRight: 'auto' },
    accent: { backgroundColor: theme.primaryTint },
    gray: { backgroundColor: theme.groundColor },
    link: { backgroundColor: theme.linkTint },
    warning: { backgroundColor: theme.warningTint },
    success: { backgroundColor: theme.successTint },
  }),
);
