import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { formatDateTime } from '@/core/utils/dates';
import { formatFloat } from '@/core/utils/numbers';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { RowSteps } from '@/kit/lists/RowSteps';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';
import type { OrderModel } from '@/models/orders/orderRecord';
import { statusTone } from '@/models/orders/orderStates';
import { type StaffAction, staffButtons } from '@/models/orders/staffButtons';

interface SupplierOrderCardProps {
  order: OrderModel;
  quantityDigits: number;
  isBusy: boolean;
  /** Changes when the user's rights have been loaded: the buttons depend on them. */
  rights: object;
  open: (order: OrderModel) => void;
  act: (action: StaffAction, order: OrderModel) => void;
}

/** One order of the supplier's list: whose it is, what it comes to and what is to be done. */
export const SupplierOrderCard = memo(function SupplierOrderCard(props: SupplierOrderCardProps) {
  const { order, quantityDigits, isBusy, open, act } = props;
  const steps = staffButtons(order).map(({ action, ...step }) => ({ ...step, press: () => act(action, order) }));
  return (
    <View style={pageStyles.listCard}>
      <Touch role="link" onPress={() => open(order)}>
        {order.CancelStatus === 0 ? (
          <Label type="warning" size="sm" style={styles.tip} text={order.CancelReason || '客户申请取消'} />
        ) : null}
        <View style={styles.body}>
          <View style={pageStyles.line}>
            <Label type="gray" size="sm" number style={pageStyles.flex1}>
              订单编号：{order.OddNumber}
            </Label>
            <Tag tone={statusTone(order.Status)} text={order.StatusText} />
          </View>
          <View style={pageStyles.line}>
            <Icon icon="ft_user" size={18} color={theme.textSecond} />
            <Label size="lg" bold style={pageStyles.shrink} text={order.BuyerName} />
            {order.SourceName ? <Tag tone="gray" text={order.SourceName} /> : null}
          </View>
          <View style={[pageStyles.line, styles.sums]}>
            <Label type="gray" size="sm" number text={formatDateTime(order.AddTime, 'yyyy-MM-dd HH:mm')} />
            <Label type="gray" size="sm" number>
              {`种类:${order.ChildrenCount}  数量:${formatFloat(order.ProductNum, quantityDigits)}`}
            </Label>
            <Price
              price={order.Payables}
              grade={order.PayableIntegral}
              diGrade={order.DeductionIntegral}
              priceDigits={2}
              size="xl"
              style={styles.amount}
            />
          </View>
        </View>
      </Touch>
      {steps.length ? <RowSteps steps={steps} isBusy={isBusy} style={styles.steps} /> : null}
    </View>
  );
});

const styles = StyleSheet.create({
  tip: { paddingHorizontal: theme.cardPadding, paddingVertical: 8, backgroundColor: theme.warningTint },
  body: { gap: 6, padding: theme.cardPadding },
  sums: { flexWrap: 'wrap', rowGap: 0 },
  amount: { marginLeft: 'auto' },
  steps: { ...lineAbove, marginHorizontal: theme.cardPadding, paddingVertical: 8 },
});
