import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { Address } from '@/components/places/Address';
import { PictureRow } from '@/components/site/PictureRow';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { Badge } from '@/kit/Badge';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineAbove, sheetOnUse, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import type { DetailOrder } from '@/models/orders/detailOrder';
import type { OrderModel } from '@/models/orders/orderRecord';
import { OrderStatus, parsePayName, payStatusText } from '@/models/orders/orderStates';
import { AmountRow, GoodsAmount, OrderFact } from './OrderParts';
import { isFetched, NO_ADDRESS, wantedDay } from './orderSteps';

interface PlaceProps {
  order: OrderModel;
  consignee: { name?: string; mobile?: string; detail?: string };
  /** Chooses another address. */
  edit?: () => void;
}

/** Where the order goes, and who takes it there. */
export function OrderPlace({ order, consignee, edit }: PlaceProps) {
  const hasCompany = wholesale.coreConfig.IsEnableLogisticsExp && order.DeliveryId > 0;
  const hasPoint = isFetched(order);
  const detail = consignee.detail || (hasPoint ? '' : NO_ADDRESS);
  return (
    <Card>
      <Address {...consignee} detail={detail} isChecked isEdit={!!edit} onEditEvent={edit} />
      {hasCompany || hasPoint ? (
        <View style={styles.delivery}>
          {hasCompany ? <OrderFact name="快递公司" value={order.DeliveryName} /> : null}
          {hasPoint ? (
            <View style={styles.point}>
              <Badge type="square" count="自提" />
              <View style={pageStyles.flex1}>
                <Label size="sm" text={order.PointName} />
                <Label type="gray" size="sm" numberOfLines={2} text={order.PointAddress} />
              </View>
            </View>
          ) : null}
        </View>
      ) : null}
    </Card>
  );
}

interface AmountsProps {
  order: DetailOrder;
  /** Staff see all of them, whatever the order's state. */
  isStaff?: boolean;
  /** Asks again for a freight that could not be learnt. */
  askFreight?: () => void;
}

export function Amounts({ order, isStaff, askFreight }: AmountsProps) {
  const points = { grade: order.PayableIntegral, diGrade: order.DeductionIntegral };
  return (
    <Card>
      <View style={styles.amounts}>
        <GoodsAmount price={order.ProductAmount} {...points} />
        <AmountRow name="优惠券优惠" text={amountText(order.CouponDiscount)} />
        <AmountRow name="订单优惠" text={amountText(order.OrderDiscount)} />
        <AmountRow name="运费" text={amountText(order.Freight)}>
          {askFreight ? <Button type="link" size="sm" title="获取失败，请点击重试" onPress={askFreight} /> : undefined}
        </AmountRow>
        <AmountRow name="税费" text={amountText(order.Taxes)} />
        {isStaff && flags.hasStorage ? <AmountRow name="预估运费" text={amountText(order.PredictFreight)} /> : null}
        {order.discounts.length ? (
          <AmountRow name="优惠信息">
            <View style={styles.discounts}>
              {order.discounts.map((line, at) => (
                <Label type="gray" size="sm" align="right" key={at} text={line} />
              ))}
            </View>
          </AmountRow>
        ) : null}
        <View style={styles.total}>
          <AmountRow name="订单总金额">
            <Price price={order.Payables} {...points} size="xl" />
          </AmountRow>
        </View>
        {isStaff || order.Status !== OrderStatus.saved ? (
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
  /** Staff also see who bought, and how the goods leave the depot. */
  isStaff?: boolean;
  /** The order's pay type may still be changed. */
  choosePayWay?: () => void;
}

export function OrderFacts({ order, isStaff, choosePayWay }: FactsProps) {
  const payName = parsePayName(order.PayName, order.PayTypeId);
  const deliveryDay = wantedDay(order);
  return (
    <View style={styles.facts}>
      <OrderFact name="订单编号" value={order.OddNumber} />
      {isStaff ? <OrderFact name="下单商家" value={order.BuyerName} /> : null}
      <OrderFact name="支付状态" value={payStatusText(order.PayStatus)} />
      <OrderFact name="支付方式" value={payName}>
        {choosePayWay ? (
          <Touch onPress={choosePayWay} reach={12} aria-label={`修改支付方式 ${payName}`} style={pageStyles.pair}>
            <Label size="sm" text={payName} />
            <Icon icon="edit" size={16} color={theme.linkColor} />
          </Touch>
        ) : undefined}
      </OrderFact>
      <OrderFact name="订单类型" value={order.OrderType} />
      <OrderFact name="订单来源" value={order.SourceName} />
      <OrderFact name="下单时间" value={order.AddTime} />
      {order.PayTime ? <OrderFact name="付款时间" value={order.PayTime} /> : null}
      {isStaff && flags.hasStorage ? (
        <>
          <OrderFact name="运送方式" value={order.MoveMode === 'ZT' ? '自提' : '配送'} />
          <OrderFact name="时效产品" value={order.Prescription} />
        </>
      ) : null}
      {deliveryDay ? <OrderFact name="送货时间" value={deliveryDay} /> : null}
      {isStaff ? <OrderFact name="订单备注" value={order.BuyRemark} /> : null}
      {order.fields.map(({ name, value, pictures }, at) => (
        <OrderFact key={at} name={name} value={value}>
          {pictures.length ? <PictureRow size={50} pictures={pictures} /> : undefined}
        </OrderFact>
      ))}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    delivery: { ...lineAbove, gap: 6, marginHorizontal: theme.cardPadding, paddingVertical: 8 },
    point: { flexDirection: 'row', gap: 8 },
    amounts: { paddingVertical: 6 },
    // What comes before it adds up to it.
    total: { ...lineAbove, marginTop: 6, paddingTop: 6 },
    discounts: { flexShrink: 1, marginLeft: 20, paddingVertical: 6, gap: 2 },
    facts: { padding: theme.cardPadding, paddingVertical: 8 },
  }),
);
