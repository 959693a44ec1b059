import { ScrollView, StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { OrderFoot } from '@/components/orders/OrderFoot';
import { AmountRow, GoodsAmount, GoodsStrip, OrderFact } from '@/components/orders/OrderParts';
import { InvoiceFacts } from '@/components/orders/OrderRecords';
import { Address } from '@/components/places/Address';
import { found } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { CountDownTimer } from '@/kit/bars/CountDownTimer';
import { StatusBand } from '@/kit/bars/StatusBand';
import { Card } from '@/kit/Card';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { timeUntil } from '@/models/orders/detailOrder';
import { groupOrderLines } from '@/models/orders/goodsRecords';
import { GroupBuyOrderService, type GroupFlag, type GroupOrderDetail } from '@/services/marketing/groupBuyOrder';
import { awaitsFirst, type GroupAction, groupActions } from './groupActions';
import { groupPayText, groupStatusText, owesRetainage, paysOnce } from './groupOrderText';

interface State extends FrameState {
  order?: GroupOrderDetail;
  /** What is left to pay, in milliseconds, when the order was read. */
  payEndTime: number;
}

/** One place of the store in a group buy or presale. */
export default class MOrderDetail extends BasePage<State> {
  private orderId = Number(this.getNavigationParams<'MOrderDetail'>().orderId) || 0;
  private flag: GroupFlag = Number(this.getNavigationParams<'MOrderDetail'>().flag ?? 1) === 1 ? 1 : 2;
  private word = this.flag === 1 ? '拼团' : '预售';
  /** A new one with each reading, which also starts a countdown of its own. */
  private row = { Id: this.orderId };
  private countdown = 0;
  private actions = groupActions({
    ...this.pageHooks,
    word: () => this.word,
  });

  override state: State = { pageTitle: `${this.word}详情`, payEndTime: 0 };

  override _componentDidMount() {
    this.withSettings();
    this.refresh();
  }

  override refresh() {
    this.load<GroupOrderDetail>(
      (done) => GroupBuyOrderService.getMarketingOrderDetail(this.orderId, this.flag, found('订单不存在', done)),
      (order) => {
        this.countdown += 1;
        this.row = { Id: this.orderId };
        this.setState({ order, payEndTime: order.PayStatus === 1 ? 0 : timeUntil(order.PayEndTime ?? '') });
      },
    );
  }

  private openGoods = () =>
    NavigateHelper.navigate('OrderGoodsList', { type: 4, sources: this.state.order?.ProductInfo ?? [] });

  private renderAmounts(order: GroupOrderDetail) {
    const points = { grade: order.PayableIntegral, diGrade: order.DeductionIntegral };
    return (
      <Card>
        <View style={styles.amounts}>
          <GoodsAmount price={order.TotalAmount} {...points} />
          <AmountRow name="运费" text={amountText(order.Freight)} />
          <AmountRow name="税费" text={amountText(order.InvoiceAmount)} />
          {this.flag === 2 && paysOnce(order) ? null : (
            <>
              <AmountRow name="定金" text={amountText(order.Earnest)} />
              <AmountRow name="尾款" text={amountText(order.Retainage)} />
            </>
          )}
          <AmountRow name="订单总金额">
            <Price price={order.TotalOrderAmount} {...points} size="xl" />
          </AmountRow>
        </View>
      </Card>
    );
  }

  private renderFacts(order: GroupOrderDetail) {
    const [invoice] = order.Invoice ?? [];
    const deliveryDay = wholesale.coreConfig.IsOpenDeliveryTime && formatDateTime(order.DeliveryTime, 'yyyy-MM-dd');
    return (
      <>
        <Card>
          <View style={styles.facts}>
            {order.OddNumber ? (
              <OrderFact name="订单编号" value={order.OddNumber} />
            ) : (
              <OrderFact name="下单账号" value={order.UserName} />
            )}
            <OrderFact name="支付方式" value="在线支付" />
            <OrderFact name="支付状态" value={groupPayText(this.flag, order)} />
            <OrderFact name="下单时间" value={order.AddTime} />
            {order.DeliveryName1 ? <OrderFact name="快递公司" value={order.DeliveryName1} /> : null}
            {deliveryDay ? <OrderFact name="送货时间" value={deliveryDay} /> : null}
          </View>
        </Card>
        {invoice?.InvType ? (
          <Card title="发票信息" inside>
            <InvoiceFacts invoice={invoice} />
          </Card>
        ) : null}
      </>
    );
  }

  override _render() {
    const { order, payEndTime } = this.state;
    if (!order) return null;
    const goods = order.ProductInfo ?? [];
    const [to = {}] = order.Consignee ?? [];
    const { Province = '', City = '', Area = '' } = to;
    const status = groupStatusText(order);
    const isOpen = awaitsFirst(order) || owesRetainage(order);
    const buttons: { action: GroupAction; text: string; isMain: boolean }[] = [
      ...(awaitsFirst(order) ? [{ action: 'pay' as const, text: '立即付款', isMain: true }] : []),
      ...(owesRetainage(order) ? [{ action: 'retainage' as const, text: '支付尾款', isMain: true }] : []),
    ];
    return (
      <View style={pageStyles.flex1}>
        <StatusBand
          tone={isOpen ? 'warning' : order.Status === -1 ? 'gray' : 'success'}
          text={status}
          note={`${this.word}订单`}
        >
          {payEndTime > 0 && status !== '已取消' ? (
            <CountDownTimer
              key={this.countdown}
              tone="warning"
              millisUntilFinished={payEndTime}
              refreshData={this.refresh}
            />
          ) : null}
        </StatusBand>
        <ScrollView contentContainerStyle={pageStyles.cards}>
          <Card>
            <Address name={to.Name} mobile={to.Mobile} detail={Province + City + Area + (to.Address ?? '')} isChecked />
          </Card>
          <GoodsStrip
            goods={groupOrderLines(goods)}
            quantity={goods.reduce((sum, { Quantity }) => sum + Quantity, 0)}
            open={this.openGoods}
          />
          {order.Remark ? (
            <Card inside>
              <OrderFact name="订单备注" value={order.Remark} />
            </Card>
          ) : null}
          {this.renderAmounts(order)}
          {this.renderFacts(order)}
        </ScrollView>
        <OrderFoot
          buttons={buttons}
          isBusy={this.actions.isBusy(this.row)}
          run={(action) => this.actions.run(action, this.row)}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  amounts: { paddingVertical: 6 },
  facts: { padding: theme.cardPadding, paddingVertical: 8 },
});
