import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { Price } from '@/components/goods/Price';
import { GoodsPicture } from '@/components/goods/parts';
import { formatFloat } from '@/core/utils/numbers';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { RowSteps } from '@/kit/lists/RowSteps';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import { type BuyerAction, buyerButtons } from '@/models/orders/buyerButtons';
import type { OrderModel } from '@/models/orders/orderRecord';
import { statusTone } from '@/models/orders/orderStates';
import { ScrollView } from '@/platform/scroll';

export interface CardHandlers {
  open: (order: OrderModel) => void;
  act: (action: BuyerAction, order: OrderModel) => void;
  merge: (order: OrderModel) => void;
  commit: (order: OrderModel) => void;
}

interface OrderCardProps {
  order: OrderModel;
  priceDigits: number;
  quantityDigits: number;
  /** Whether the order is ticked to be paid or submitted with others; undefined: there is no box. */
  merged?: boolean;
  committed?: boolean;
  isBusy: boolean;
  on: CardHandlers;
}

const MOST_CARDS = 2;

/** One order of the list. */
export const OrderCard = memo(function OrderCard(props: OrderCardProps) {
  const { order, priceDigits, quantityDigits, merged, committed, isBusy, on } = props;
  const { OddNumber, Status, data } = order;
  const open = () => on.open(order);
  const steps = buyerButtons(order).map(({ action, ...step }) => ({ ...step, press: () => on.act(action, order) }));

  return (
    <View style={pageStyles.listCard}>
      {order.CancelStatus === 0 && order.CancelReason ? (
        <Label type="warning" size="sm" style={styles.tip} text={order.CancelReason} />
      ) : null}
      <View style={styles.head}>
        {merged === undefined ? null : (
          <CheckBox aria-label={`合并支付${OddNumber}`} checked={merged} onChange={() => on.merge(order)} />
        )}
        {committed === undefined ? null : (
          <CheckBox aria-label={`批量提交${OddNumber}`} checked={committed} onChange={() => on.commit(order)} />
        )}
        <Touch role="link" onPress={open} style={styles.title}>
          <View style={pageStyles.line}>
            <Label type="gray" size="sm" number style={pageStyles.flex1}>
              订单编号：{OddNumber}
            </Label>
            <Tag tone={statusTone(Status)} text={order.StatusText} />
          </View>
          <View style={pageStyles.line}>
            <Icon icon="ft_user" size={16} color={theme.textSecond} />
            <Label bold style={pageStyles.shrink} text={order.SellerName} />
            {order.PayName ? <Tag tone="gray" text={order.PayName} /> : null}
          </View>
        </Touch>
      </View>

      {data.length > MOST_CARDS ? (
        <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.strip}>
          <View style={styles.pictures}>
            <LongRows
              horizontal
              rows={data}
              draw={({ imageSource }) => <GoodsPicture source={imageSource} size={72} onPress={open} />}
            />
          </View>
        </ScrollView>
      ) : (
        data.map(({ market: _, ...goods }, at) => (
          <Goods
            key={`${at} ${goods.goodsId}`}
            {...goods}
            type="orderItem"
            specValue={specText(goods.specValue)}
            enableZero
            priceDigits={priceDigits}
            quantityDigits={quantityDigits}
            onItemClick={open}
          />
        ))
      )}

      <View style={styles.foot}>
        <View style={pageStyles.line}>
          <Label type="gray" size="xs" number style={pageStyles.flex1} text={order.AddTime} />
          <Label type="gray" size="xs" number>
            种类:{order.ChildrenCount}
          </Label>
          <Label type="gray" size="xs" number>
            数量:{formatFloat(order.ProductNum, quantityDigits)}
          </Label>
        </View>
        <View style={styles.end}>
          <Price
            price={order.Payables}
            grade={order.PayableIntegral}
            diGrade={order.DeductionIntegral}
            style={styles.price}
            size="xl"
          />
          <RowSteps steps={steps} isBusy={isBusy} style={styles.steps} />
        </View>
      </View>
    </View>
  );
});

const styles = StyleSheet.create({
  tip: { paddingHorizontal: theme.cardPadding, paddingVertical: 8, backgroundColor: theme.warningTint },
  head: { ...lineBelow, flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: theme.cardPadding },
  title: { flex: 1, minWidth: 0, gap: 6, paddingVertical: 10 },
  strip: lineBelow,
  pictures: { flexDirection: 'row', gap: 8, padding: theme.cardPadding },
  foot: { gap: 10, padding: theme.cardPadding },
  end: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  price: { flexGrow: 1 },
  steps: { flexShrink: 1, marginLeft: 'auto' },
});
