import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { GoodsPicture } from '@/components/goods/parts';
import { wholesale } from '@/core/context/wholesale';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat } from '@/core/utils/numbers';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { Onward } from '@/kit/Onward';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import type { ChosenGoods } from '@/models/orders/goodsLines';
import { ScrollView } from '@/platform/scroll';

interface FactProps {
  name: string;
  value?: string | number;
  /** In place of a text. */
  children?: ReactNode;
}

/** A fact with its name before it. */
export const OrderFact = ({ name, value, children }: FactProps) => (
  <View style={styles.fact}>
    <Label type="gray" size="sm">
      {name}：
    </Label>
    {children ?? <Label size="sm" selectable style={styles.value} text={value || value === 0 ? value : '-'} />}
  </View>
);

/** An amount with its name. */
export const AmountRow = ({ name, text, children }: { name: string; text?: string; children?: ReactNode }) => (
  <View style={styles.amount}>
    <Label text={name} />
    {children ?? <Label number text={text} />}
  </View>
);

interface GoodsAmountProps {
  price?: number;
  grade?: number;
  diGrade?: number;
}

/** What the goods cost, which may be points too. */
export const GoodsAmount = ({ price, grade = 0, diGrade = 0 }: GoodsAmountProps) => (
  <AmountRow name="商品总金额" text={amountText(price)}>
    {grade > 0 || diGrade > 0 ? (
      <Price price={price} grade={grade} diGrade={diGrade} size="md" tone="default" />
    ) : undefined}
  </AmountRow>
);

interface StripProps {
  goods: readonly ChosenGoods[];
  /** With the gifts that are no goods of the list. */
  kinds?: number;
  quantity: number;
  open: () => void;
}

/** The order's goods as pictures; each leads to their list. */
export function GoodsStrip({ goods, kinds = goods.length, quantity, open }: StripProps) {
  const count = formatFloat(quantity, wholesale.coreConfig.QuantityDigits);
  return (
    <Card title="商品清单">
      <View style={styles.strip}>
        <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.pictures}>
          <LongRows
            horizontal
            rows={goods}
            draw={({ productName, defaultPic }) => (
              <Touch onPress={open} aria-label={productName}>
                <GoodsPicture source={getImageUrl(defaultPic)} size={56} />
              </Touch>
            )}
          />
        </ScrollView>
        <Touch onPress={open} aria-label={`查看商品清单，种类:${kinds}，数量:${count}`} style={styles.more}>
          <View>
            <Label type="gray" size="sm" number align="right" text={`种类:${kinds}`} />
            <Label type="gray" size="sm" number align="right" text={`数量:${count}`} />
          </View>
          <Onward />
        </Touch>
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  fact: { flexDirection: 'row', alignItems: 'flex-start', minHeight: 26, paddingVertical: 3 },
  value: { flex: 1, minWidth: 0 },
  amount: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 34,
    paddingHorizontal: theme.cardPadding,
  },
  strip: { flexDirection: 'row', alignItems: 'center', paddingBottom: theme.cardPadding },
  pictures: { gap: 8, paddingLeft: theme.cardPadding },
  more: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 56, paddingHorizontal: theme.cardPadding },
});
