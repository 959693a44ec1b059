import type { ReactNode } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { Icon } from '@/components/Icon';
import { Imager } from '@/components/Imager';
import { ListRow } from '@/components/kit/ListRow';
import { Touch } from '@/components/kit/Touch';
import { tabular, theme } from '@/components/theme';
import { formatFloat } from '@/core/utils/common';
import { ModelService } from '@/models/ModelService';

export const Card = ({ children }: { children: ReactNode }) => <View style={styles.card}>{children}</View>;

interface SwitchProps {
  items: readonly string[];
  index: number;
  choose: (index: number) => void;
}

/** Two or three texts in one track, the chosen one raised. */
export const Track = ({ items, index, choose }: SwitchProps) => (
  <View role="radiogroup" style={styles.track}>
    {items.map((text, at) => (
      <Touch
        key={text}
        role="radio"
        aria-checked={at === index}
        reach={{ top: 4, bottom: 4 }}
        onPress={() => choose(at)}
        style={[styles.choice, at === index && styles.chosen]}
      >
        <Text style={[styles.choiceText, at === index && styles.chosenText]}>{text}</Text>
      </Touch>
    ))}
  </View>
);

const stripes = Array.from({ length: 40 }, (_, at) => at);

/** The edge of an airmail letter. */
export const MailEdge = () => (
  <View style={styles.edge} aria-hidden>
    {stripes.map((at) => (
      <View key={at} style={[styles.stripe, at % 2 ? styles.blue : styles.red]} />
    ))}
  </View>
);

interface RowProps {
  title: string;
  value: string;
  /** Nothing is chosen yet. */
  isHint?: boolean;
  isPrice?: boolean;
  isLast?: boolean;
  press?: () => void;
}

/** A choice of the order; it opens where it can be changed. */
export const ChoiceRow = ({ title, value, isHint, isPrice, isLast, press }: RowProps) => (
  <ListRow
    title={title}
    detail={value}
    aria-label={`${title} ${value}`}
    detailStyle={[styles.value, isHint && styles.hint, isPrice && styles.price]}
    bottomSeparator={isLast ? 'none' : 'indent'}
    onPress={press}
  />
);

/** An amount with its name. */
export const AmountRow = ({ name, text, children }: { name: string; text: string; children?: ReactNode }) => (
  <View style={styles.amount}>
    <Text style={styles.name}>{name}</Text>
    {children ?? <Text style={[styles.value, tabular]}>{text}</Text>}
  </View>
);

interface StripProps {
  goods: readonly { GoodsId: number; DefaultPic?: string; ProductName?: string }[];
  kinds: number;
  quantity: number;
  digits: number;
  open: () => void;
}

/** The order's goods as pictures; each leads to their list. */
export const GoodsStrip = ({ goods, kinds, quantity, digits, open }: StripProps) => (
  <Card>
    <Text role="heading" style={styles.head}>
      商品清单
    </Text>
    <View style={styles.strip}>
      <FlatList
        horizontal
        data={goods}
        showsHorizontalScrollIndicator={false}
        keyExtractor={({ GoodsId }, at) => `${GoodsId}_${at}`}
        contentContainerStyle={styles.pictures}
        renderItem={({ item }) => (
          <Touch onPress={open} aria-label={item.ProductName}>
            <Imager source={ModelService.getImageUrl(item.DefaultPic, 80, 80)} style={styles.picture} />
          </Touch>
        )}
      />
      <Touch onPress={open} aria-label="查看商品清单" style={styles.more}>
        <View>
          <Text style={styles.count}>{`种类:${kinds}`}</Text>
          <Text style={styles.count}>{`数量:${formatFloat(quantity, digits)}`}</Text>
        </View>
        <Icon icon="arrow_right" size={16} color={theme.textHint} />
      </Touch>
    </View>
  </Card>
);

const styles = StyleSheet.create({
  card: { borderRadius: theme.cardRadius, backgroundColor: theme.cardColor, overflow: 'hidden' },
  track: { flexDirection: 'row', flex: 1, padding: 3, borderRadius: 8, backgroundColor: theme.groundColor },
  choice: { flex: 1, alignItems: 'center', justifyContent: 'center', minHeight: 32, borderRadius: 6 },
  chosen: { backgroundColor: theme.cardColor, boxShadow: '0 1px 3px rgba(31, 35, 41, 0.14)' },
  choiceText: { color: theme.textSecond, fontSize: theme.labelFontSizeMD },
  chosenText: { color: theme.primaryOnTint, fontWeight: '600' },
  edge: { flexDirection: 'row', gap: 8, height: 3, marginLeft: -4, overflow: 'hidden' },
  stripe: { width: 14, height: 3, transform: [{ skewX: '-45deg' }] },
  red: { backgroundColor: theme.primaryColor },
  blue: { backgroundColor: theme.linkColor },
  value: { color: theme.textColor, fontSize: theme.labelFontSizeMD },
  hint: { color: theme.textHint },
  price: { color: theme.priceColor, ...tabular },
  name: { color: theme.textColor, fontSize: theme.labelFontSizeMD },
  amount: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 34,
    paddingHorizontal: theme.cardPadding,
  },
  head: { paddingTop: theme.cardPadding, paddingHorizontal: theme.cardPadding, fontSize: 15, color: theme.textColor },
  strip: { flexDirection: 'row', alignItems: 'center' },
  pictures: { gap: 8, padding: theme.cardPadding, paddingRight: 0 },
  picture: { width: 56, height: 56, borderRadius: 8, backgroundColor: theme.fieldColor },
  more: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 56, paddingHorizontal: theme.cardPadding },
  count: { color: theme.textSecond, fontSize: theme.labelFontSizeSM, lineHeight: 18, textAlign: 'right', ...tabular },
});
