import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { AmountRow } from '@/components/orders/OrderParts';
import { PictureRow } from '@/components/site/PictureRow';
import { wholesale } from '@/core/context/wholesale';
import { formatDateTime } from '@/core/utils/common';
import { Button } from '@/kit/Button';
import { CountDownTimer } from '@/kit/bars/CountDownTimer';
import { StatusBand } from '@/kit/bars/StatusBand';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { detailStatusText, payStatusText, statusTone } from '@/models/orders/orderRules';
import { parsePayName } from '@/models/orders/orders';
import type { DetailOrder } from './orderRecord';
import { Fact } from './parts';

interface HeaderProps {
  order: DetailOrder;
  payEndTime: number;
  /** Another number starts the countdown anew. */
  countdown: number;
  refresh: () => void;
}

/** The order's state, and how long or how much there is still to pay. */
export function OrderHeader({ order, payEndTime, countdown, refresh }: HeaderProps) {
  const status = detailStatusText(order);
  return (
    <StatusBand
      tone={statusTone(order.Status)}
      text={status}
      note={order.CancelStatus === 0 && order.CancelReason ? order.CancelReason : undefined}
    >
      {payEndTime > 0 ? (
        <CountDownTimer key={countdown} tone="warning" millisUntilFinished={payEndTime} refreshData={refresh} />
      ) : status === '待支付' ? (
        <Label type="warning" size="sm" number text={`还需要支付${amountText(order.Payables - order.PaidMoney)}`} />
      ) : null}
    </StatusBand>
  );
}

interface AmountsProps {
  order: DetailOrder;
  /** Asks again for a freight that could not be learnt. */
  askFreight?: () => void;
}

export function Amounts({ order, askFreight }: AmountsProps) {
  const points = { grade: order.PayableIntegral, diGrade: order.DeductionIntegral };
  return (
    <Card>
      <View style={styles.amounts}>
        <AmountRow name="商品总金额">
          <Price price={order.ProductAmount} {...points} />
        </AmountRow>
        <AmountRow name="优惠券优惠" text={amountText(order.CouponDiscount)} />
        <AmountRow name="订单优惠" text={amountText(order.OrderDiscount)} />
        <AmountRow name="运费" text={amountText(order.Freight)}>
          {askFreight ? <Button type="link" size="sm" title="获取失败，请点击重试" onPress={askFreight} /> : undefined}
        </AmountRow>
        <AmountRow name="税费" text={amountText(order.Taxes)} />
        {order.discounts.length ? (
          <AmountRow name="优惠信息">
            <View style={styles.discounts}>
              {order.discounts.map((line, at) => (
                <Label type="gray" size="sm" align="right" wrap key={at} text={line} />
              ))}
            </View>
          </AmountRow>
        ) : null}
        <AmountRow name="订单总金额">
          <Price price={order.Payables} {...points} size="xl" />
        </AmountRow>
        {order.Status !== 0 ? (
          <>
            <AmountRow name="已付定金" text={amountText(order.PaidMoney)} />
            <AmountRow name="未付款金额" text={amountText(order.WaitPayables)} />
          </>
        ) : null}
      </View>
    </Card>
  );
}

interface FactsProps {
  order: DetailOrder;
  /** The order's pay type may still be changed. */
  choosePayWay?: () => void;
}

export function OrderFacts({ order, choosePayWay }: FactsProps) {
  const payName = parsePayName(order.PayName, order.PayTypeId);
  const deliveryDay = wholesale.coreConfig.IsOpenDeliveryTime && formatDateTime(order.DeliveryTime, 'yyyy-MM-dd');
  return (
    <Card>
      <View style={styles.facts}>
        <Fact name="订单编号" value={order.OddNumber} />
        <Fact name="支付状态" value={payStatusText(order.PayStatus)} />
        <Fact name="支付方式" value={payName}>
          {choosePayWay ? (
            <Touch onPress={choosePayWay} reach={12} aria-label={`修改支付方式 ${payName}`} style={styles.payWay}>
              <Label size="sm" wrap text={payName} />
              <Icon icon="edit" size={16} color={theme.linkColor} />
            </Touch>
          ) : undefined}
        </Fact>
        <Fact name="订单类型" value={order.OrderType} />
        <Fact name="订单来源" value={order.SourceName} />
        <Fact name="下单时间" value={order.AddTime} />
        {order.PayTime ? <Fact name="付款时间" value={order.PayTime} /> : null}
        {deliveryDay ? <Fact name="送货时间" value={deliveryDay} /> : null}
        {order.fields.map(({ name, value, pictures }, at) => (
          <Fact key={at} name={name} value={value}>
            {pictures.length ? <PictureRow size={50} pictures={pictures} /> : undefined}
          </Fact>
        ))}
      </View>
    </Card>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    amounts: { paddingVertical: 6 },
    discounts: { flexShrink: 1, marginLeft: 20, paddingVertical: 6, gap: 2 },
    facts: { padding: theme.cardPadding, paddingVertical: 8 },
    payWay: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  }),
);
