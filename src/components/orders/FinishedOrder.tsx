import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { GoodsPicture } from '@/components/goods/parts';
import { wholesale } from '@/core/context/wholesale';
import { formatFloat } from '@/core/utils/numbers';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineAbove, sheetOnUse, theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import type { OrderModel } from '@/models/orders/orderRecord';
import { ScrollView } from '@/platform/scroll';

interface FinishedOrderProps {
  order: OrderModel;
  onOpen: () => void;
  /** Up to so many goods stand there with their names, more as pictures. */
  named?: number;
  /** Without pictures they all have their names. */
  showImage?: boolean;
  /** Above the order's number. */
  head?: ReactNode;
  /** Beside the order's number. */
  side?: ReactNode;
  /** Above the figures. */
  note?: string;
  /** What can be done with the order. */
  children: ReactNode;
}

/** An order that is over: what it held, and the one thing to do with it. */
export function FinishedOrder(props: FinishedOrderProps) {
  const { order, onOpen, named = 1, showImage = true } = props;
  const { head, side, note, children } = props;
  const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
  const { data } = order;
  const isNamed = data.length <= named || !showImage;
  const goods = (
    <LongRows
      horizontal
      rows={data}
      draw={({ market: _, ...one }) =>
        isNamed ? (
          <View style={data.length > 1 ? styles.half : pageStyles.flex1}>
            <Goods
              {...one}
              type="orderItem"
              specValue={specText(one.specValue)}
              showBasePrice
              showImage={showImage}
              enableZero
              priceDigits={PriceDigits}
              quantityDigits={QuantityDigits}
              onItemClick={onOpen}
            />
          </View>
        ) : (
          <GoodsPicture source={one.imageSource} size={72} onPress={onOpen} />
        )
      }
    />
  );

  return (
    <View style={pageStyles.listCard}>
      <Touch role="link" onPress={onOpen} style={styles.head}>
        {head}
        <View style={pageStyles.line}>
          <Label type="gray" number style={pageStyles.flex1} text={`订单编号：${order.OddNumber}`} />
          {side ?? <Onward />}
        </View>
      </Touch>
      {data.length > 1 ? (
        <ScrollView horizontal showsHorizontalScrollIndicator={false}>
          <View style={isNamed ? styles.pair : styles.pictures}>{goods}</View>
        </ScrollView>
      ) : (
        <View style={styles.pair}>{goods}</View>
      )}
      <View style={[styles.foot, data.length === 1 && styles.underGoods]}>
        <View style={pageStyles.flex1}>
          {note ? <Label type="lightgray" size="xs" number text={note} /> : null}
          <Label type="gray" size="sm" number>
            种类:{order.ChildrenCount} 数量:{formatFloat(order.ProductNum, QuantityDigits)}
          </Label>
          <View style={styles.total}>
            <Label size="sm" text="商品合计：" />
            <Figure type="danger" size="lg" text={order.TotalText} />
          </View>
        </View>
        {children}
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: { gap: 6, paddingVertical: 12, paddingHorizontal: theme.cardPadding },
    // The goods cards bring an inner space of their own.
    pair: { flexDirection: 'row', marginTop: -theme.cardPadding },
    half: { width: 300 },
    pictures: { flexDirection: 'row', gap: 8, paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardPadding },
    foot: {
      ...lineAbove,
      flexDirection: 'row',
      alignItems: 'center',
      marginHorizontal: theme.cardPadding,
      paddingVertical: theme.cardPadding,
    },
    // One goods card ends with a line.
    underGoods: { borderTopWidth: 0 },
    total: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline' },
  }),
);
