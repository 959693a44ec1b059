import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Tag, type TagTone } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { PromotionRow } from '@/services/marketing/promotion';

/** The states of promotions, as lists have them under tabs. */
export const promotionTabs = [
  { key: 1, name: '进行中' },
  { key: 2, name: '未开始' },
  { key: 3, name: '已结束' },
];
const tones: Record<number, TagTone | undefined> = { 1: 'success', 2: 'warning' };

interface PromotionCardProps {
  item: PromotionRow;
  /** The press chooses it, in place of opening it. */
  isChoice?: boolean;
  onPress: () => void;
}

/** A promotion of a list: its rules, and how far it has come. */
export const PromotionCard = ({ item, isChoice, onPress }: PromotionCardProps) => (
  <Touch role={isChoice ? 'button' : 'link'} onPress={onPress} style={[pageStyles.listCard, styles.card]}>
    <View style={pageStyles.line}>
      <Tag text={item.mark} />
      <Label bold style={pageStyles.flex1} text={item.name} />
      {item.statusText ? <Tag text={item.statusText} tone={tones[item.dataType] ?? 'gray'} /> : null}
    </View>
    {item.ladders.map((line, at) => (
      <Label key={at} type="gray" size="sm" number text={line} />
    ))}
    <Label type="lightgray" size="xs" number text={item.timeText} />
  </Touch>
);

const styles = sheetOnUse(() => StyleSheet.create({ card: { gap: 6, padding: theme.cardPadding } }));
