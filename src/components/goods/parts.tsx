import { memo, type ReactNode } from 'react';
import { PixelRatio, Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { formatDateTime } from '@/core/utils/dates';
import { getImageUrl, type ImageSource, smallerPicture } from '@/core/utils/images';
import { deUnicode } from '@/core/utils/text';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { Imager } from '@/kit/pictures/Imager';
import { still } from '@/kit/still';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { enlarged, lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { type LadderRule, type SaleTerms, takesMoney } from '@/models/goods/prices';
import { saleFigures } from '@/models/goods/priceText';
import { Price, type PriceProps } from './Price';
import { Tap } from './Tap';

const LARGEST = 400;
/** What the address of one ends with. */
const MADE = smallerPicture('/', LARGEST, LARGEST).slice(1);

/** The thumbnail for a square of that size. There are few, which cards share, so that each is loaded once. */
export function thumbnail(source?: ImageSource, size = LARGEST): ImageSource | undefined {
  const path = source?.uri.split(MADE)[0] ?? '';
  if (!/^https?:[^?]+$/.test(path)) return source;
  const side = [100, 200].find((one) => one >= size * PixelRatio.get()) ?? LARGEST;
  return getImageUrl(path, side, side);
}

interface GoodsPictureProps {
  source?: ImageSource;
  /** The side of the square; as wide as its room without it. */
  size?: number;
  soldOut?: boolean;
  onPress?: () => void;
}

export const GoodsPicture = still(function GoodsPicture({ source, size, soldOut, onPress }: GoodsPictureProps) {
  const side = size ? { width: size, height: size } : styles.wide;
  const picture = (
    <View style={[styles.picture, side]}>
      <Imager source={thumbnail(source, size)} style={StyleSheet.absoluteFill} />
      <View style={styles.shade} pointerEvents="none" />
      {soldOut ? (
        <View style={styles.veil}>
          <Label type="white" size="xxs" align="center" style={styles.stamp} text="补货中" />
        </View>
      ) : null}
    </View>
  );
  // The name beside it opens the same: screen readers and the keyboard need only one of the two.
  return onPress ? (
    <Touch onPress={() => onPress()} aria-hidden tabIndex={-1} accessible={false} style={size ? null : styles.stretch}>
      {picture}
    </Touch>
  ) : (
    picture
  );
});

interface GoodsRowProps {
  source?: ImageSource;
  picture?: boolean;
  /** The picture's side. */
  size?: number;
  /** Opens the goods: the picture and the body take the press. */
  onPress?: () => void;
  body: ReactNode;
  /** Right of the body. */
  corner?: ReactNode;
  /** Under the body, beside the picture. */
  children?: ReactNode;
  /** Under both. */
  foot?: ReactNode;
  style?: StyleProp<ViewStyle>;
}

/** The frame of a row: it brings its own inner space and the line that parts it from the next. */
export function GoodsRow({
  source,
  picture = true,
  size = 72,
  onPress,
  body,
  corner,
  children,
  foot,
  style,
}: GoodsRowProps) {
  return (
    <View style={[styles.row, style]}>
      <View style={styles.inside}>
        {picture ? <GoodsPicture source={source} size={size} onPress={onPress} /> : null}
        <View style={styles.details}>
          <View style={styles.bodyRow}>
            <Tap onPress={onPress} style={styles.details}>
              {body}
            </Tap>
            {corner}
          </View>
          {children}
        </View>
      </View>
      {foot}
    </View>
  );
}

/** The last line of a row: the price left, what is done with the goods right. */
export function EndRow({ onPress, children }: { onPress?: () => void; children: ReactNode }) {
  return (
    <Tap quiet onPress={onPress} style={styles.end}>
      {children}
    </Tap>
  );
}

interface BuyRowProps {
  price: ReactNode;
  /** The way to another unit. */
  unit?: ReactNode;
  /** The stepper, or what stands in its place. */
  children?: ReactNode;
  /** The stepper may stand below the unit: give it its whole room, or it jumps there from under a finger. */
  breaks?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Beside it, a quantity has little room on a small phone. */
export const isLongUnit = (name = ''): boolean => name.length * enlarged() > 2;

/** The price has its line: what changes the quantity shares it if it fits, else it has the next. */
export const BuyRow = ({ price, unit, children, breaks, style }: BuyRowProps) => (
  <View style={[styles.buying, style]}>
    <View style={styles.price}>{price}</View>
    <View style={[styles.controls, breaks && styles.breaking]}>
      {unit}
      <View style={styles.atEnd}>{children}</View>
    </View>
  </View>
);

interface GoodsNameProps {
  name?: string;
  /** Marks before the name. */
  tags?: readonly string[];
  noCoupon?: boolean;
  /** Keeps the room of two lines, so that the cells of a grid line up. */
  even?: boolean;
}

export const GoodsName = memo(function GoodsName({ name, tags, noCoupon, even }: GoodsNameProps) {
  return (
    <Label numberOfLines={2} style={even ? styles.even : null}>
      {noCoupon ? <Mark text="不可用券" tone="gray" /> : null}
      {tags?.map((tag) => (
        <Mark key={tag} text={tag} />
      ))}
      {name}
    </Label>
  );
});

/**
 * A tag that runs with the text. Phones want to know the width of a view in a text: its letters are square. To Safari a view
 * in a text is one more line of it, after which "…" would follow a whole name.
 */
export const Mark = ({ text, tone = 'accent' }: { text: string; tone?: 'accent' | 'gray' }) =>
  Platform.OS === 'web' ? (
    <>
      <Run type={tone} size="xxs" number style={[styles.run, tone === 'gray' && styles.grayRun]}>
        {text}
      </Run>
      <Run size="xxs"> </Run>
    </>
  ) : (
    <View style={[styles.mark, { width: 11 * enlarged() * text.length + 15 }]}>
      <Tag text={text} tone={tone} />
    </View>
  );

/** A server's own tags; those about coupons count as promotions. */
export const tagsOf = (tags: readonly { TagName?: unknown }[] = []): ReactNode[] =>
  tags
    .map((tag) => String(tag.TagName ?? ''))
    .filter(Boolean)
    .map((text) => <Tag key={text} text={text} tone={text.includes('券') ? 'accent' : 'gray'} />);

export function TagRow({ children }: { children: ReactNode }) {
  return <View style={styles.tags}>{children}</View>;
}

/** A small grey text; nothing when it is empty. */
export const Note = memo(function Note({ text }: { text: ReactNode }) {
  if (!text) return null;
  return (
    <Label type="gray" size="xs" number>
      {text}
    </Label>
  );
});

export interface GoodsFacts {
  modelSpec?: string;
  manufacturer?: string;
  productionDate?: string;
  effectivePeriod?: string;
}

const day = (title: string, date?: string) => {
  const text = formatDateTime(date, 'yyyy-MM-dd');
  return text && title + text;
};

/** What stands on the package: model, maker and, unless `noDates`, the dates. */
export function Facts({
  modelSpec,
  manufacturer,
  productionDate,
  effectivePeriod,
  noDates,
}: GoodsFacts & { noDates?: boolean }) {
  return (
    <>
      <Note text={modelSpec} />
      <Note text={manufacturer} />
      {noDates ? null : (
        <>
          <Note text={day('生产日期：', productionDate)} />
          <Note text={day('有效期：', effectivePeriod)} />
        </>
      )}
    </>
  );
}

interface GoodsPriceProps
  extends SaleTerms,
    Pick<PriceProps, 'enableZero' | 'priceDigits' | 'priceText' | 'diGrade' | 'unit' | 'isFrom' | 'tone'> {
  price?: number;
  points?: number;
  deduction?: number;
  isMax?: boolean;
}

/** The price of a goods under its terms of sale. */
export const GoodsPrice = memo(function GoodsPrice({
  saleMode,
  isDeduction,
  price,
  points,
  deduction,
  enableZero,
  ...others
}: GoodsPriceProps) {
  const terms = { saleMode, isDeduction };
  const figures = saleFigures(terms, price, points, deduction);
  // Points are the whole price here, and as large as one.
  const only = !takesMoney(terms) && figures.grade > 0;
  return <Price {...others} {...figures} enableZero={only ? false : (enableZero ?? true)} size="xl" />;
});

export interface Market {
  name?: string;
  detail?: string;
}

/** The activities of a goods, a line each. */
export const MarketList = memo(function MarketList({ market }: { market?: readonly Market[] }) {
  if (!market?.length) return null;
  return market.map(({ name = '', detail }, i) => (
    <View key={`${i} ${name}`} style={styles.market}>
      {name ? <Tag text={name} /> : null}
      <Label type="gray" size="xs" number style={styles.shrink} text={deUnicode(detail)} />
    </View>
  ));
});

export interface Ladder extends LadderRule {
  ladder?: string;
  price?: string | number;
}

const asList = <T,>(value?: T | readonly T[] | null): readonly T[] =>
  Array.isArray(value) ? value : value ? [value as T] : [];

/** The steps of a price, side by side. */
export function LadderLine({ ladder }: { ladder?: Ladder | readonly Ladder[] | null }) {
  const texts = asList(ladder).map((step) => `${step.ladder ?? ''}${step.price ?? ''}`);
  return <LadderTexts ladders={texts} />;
}

export const LadderTexts = memo(function LadderTexts({ ladders }: { ladders?: readonly string[] | string }) {
  if (!Array.isArray(ladders) || !ladders.length) return null;
  return (
    <TagRow>
      {ladders.map((text) => (
        <Tag key={text} text={text} tone="gray" />
      ))}
    </TagRow>
  );
});

const bins = {};

export const TrashButton = still(({ onPress, style }: { onPress?: () => void; style?: StyleProp<ViewStyle> }) => (
  <Touch once control={bins} aria-label="删除" onPress={onPress} reach={9} style={[styles.trash, style]}>
    <Icon icon="trash" size={18} color={theme.textHint} />
  </Touch>
));

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { ...lineBelow, padding: theme.cardPadding, backgroundColor: theme.cardColor },
    inside: { flexDirection: 'row', gap: 10 },
    details: { flex: 1, minWidth: 0 },
    bodyRow: { flexDirection: 'row', gap: 8 },
    end: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      columnGap: 8,
      minHeight: 28,
      marginTop: 4,
    },
    buying: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 4, marginTop: 4 },
    price: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 4, maxWidth: '100%' },
    controls: { flexGrow: 1, flexDirection: 'row', alignItems: 'center', gap: 8 },
    breaking: { flexWrap: 'wrap', rowGap: 4, maxWidth: '100%' },
    atEnd: { flexDirection: 'row', alignItems: 'center', gap: 4, marginLeft: 'auto' },
    picture: { borderRadius: 8, overflow: 'hidden', backgroundColor: theme.groundColor },
    wide: { width: '100%', aspectRatio: 1, borderRadius: theme.cardRadius },
    stretch: { alignSelf: 'stretch' },
    // Goods are photographed on white: this makes a tile of it.
    shade: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(31, 35, 41, 0.035)' },
    veil: {
      ...StyleSheet.absoluteFill,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: 'rgba(255, 255, 255, 0.55)',
    },
    stamp: {
      width: 46 * enlarged(),
      paddingVertical: 15 * enlarged(),
      borderRadius: 23 * enlarged(),
      overflow: 'hidden',
      backgroundColor: 'rgba(31, 35, 41, 0.6)',
    },
    even: { minHeight: 40 },
    // On phones a view in a text stands on the line of its letters.
    mark: {
      height: 16 * enlarged() + 2,
      flexDirection: 'row',
      transform: [{ translateY: 4 }],
    },
    run: {
      paddingHorizontal: 5,
      paddingVertical: 1,
      marginRight: 2,
      borderRadius: 4,
      verticalAlign: 1 as never,
      backgroundColor: theme.primaryTint,
      // For browsers: no style of a phone knows it.
      ...{ whiteSpace: 'nowrap' },
    },
    grayRun: { backgroundColor: theme.groundColor },
    tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4, marginTop: 4 },
    shrink: { flexShrink: 1 },
    market: { flexDirection: 'row', alignItems: 'flex-start', gap: 6, marginTop: 4 },
    trash: { width: 26, height: 26, alignItems: 'center', justifyContent: 'center' },
  }),
);
