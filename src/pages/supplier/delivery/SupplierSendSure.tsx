import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { type Data, type Done, isLost } from '@/core/answer';
import type { CoreConfig } from '@/core/context/wholesale';
import { formatFloat } from '@/core/utils/common';
import { list, num, record } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { Stepper } from '@/kit/fields/Stepper';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { LongRows } from '@/kit/lists/LongRows';
import { Placeholder } from '@/kit/lists/Placeholder';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { toItemModel } from '@/models/goods/item';
import { specText } from '@/models/goods/specs';
import { ScrollView } from '@/platform/scroll';
import { OrderService } from '@/services/orders/order';
import { collect } from '@/services/payment/collecting';
import {
  type DeliveredLine,
  type DeliveredOrder,
  deliveryFault,
  isLocked,
  isVendors,
  quantityFault,
} from './deliveryRules';

interface State extends FrameState {
  order?: DeliveredOrder;
  /** The lines of this dispatch. */
  lines: DeliveredLine[];
  /** The order's others, which end with the delivery when nothing more is sent. */
  others: DeliveredLine[];
  continueSend: boolean;
  digits: Pick<CoreConfig, 'PriceDigits' | 'QuantityDigits'>;
}

const DELIVERED = 12;

const toLine = (from: Data): DeliveredLine => {
  const item = toItemModel(DELIVERED, from);
  const { shippedQuantity = 0, actualQuantity = 0 } = item;
  return { ...item, shippedQuantity, actualQuantity, deducted: num(from.DeductionIntegral) };
};

/** What staff noted for the lines before; a line that is missing there was not delivered. */
function withSaved(lines: DeliveredLine[], saved: Data[]): DeliveredLine[] {
  if (!saved.length) return lines;
  const orders = list(saved[0].OrderInfo);
  return lines.map((line) => {
    const items = list(record(orders.find((one) => num(one.Id) === line.orderId)).OrderItem);
    const item = items.find((one) => num(one.OrderItemId) === line.Id);
    return { ...line, actualQuantity: num(item?.AfterQuantity) };
  });
}

/** Goods are handed over: what the customer really got, and the money for it. */
export default class SupplierSendSure extends BasePage<State> {
  private params = this.getNavigationParams<'SupplierSendSure'>();
  private dispatchId = Number(this.params.dispatchId) || 0;
  private saving = this.writeAction();
  private submitting = this.writeAction();

  override state: State = {
    pageTitle: '确认送货',
    lines: [],
    others: [],
    continueSend: true,
    digits: { PriceDigits: 2, QuantityDigits: 0 },
  };

  override _componentDidMount() {
    this.withSettings((digits) => this.setState({ digits }));
    this.refresh();
  }

  override refresh() {
    const { storeId = 0, oddNumber = '' } = this.params;
    const { dispatchId } = this;
    this.load<{ order: Data; saved: Data[] }>(
      (done) =>
        OrderService.getDispatchDetail(storeId, oddNumber, dispatchId, (ok, orders) => {
          if (!ok) return done(false, orders);
          const [order] = orders;
          if (!order) return done(false, '您没有权限查看此订单信息！');
          OrderService.getOrderSendInfo(num(order.Id), dispatchId, (isRead, saved) => {
            if (!isRead) Toast.message(saved);
            done(true, { order, saved: isRead ? saved : [] });
          });
        }),
      ({ order, saved }) => this.take(order, saved),
    );
  }

  private take(from: Data, saved: Data[]) {
    const [Id, Status, PayStatus, PayTypeId] = [from.Id, from.Status, from.PayStatus, from.PayTypeId].map(num);
    const order = { Id, Status, PayStatus, PayTypeId };
    const all = list(from.children).map(toLine);
    const lines = withSaved(
      all.filter((line) => line.shippedQuantity > 0),
      saved,
    ).map((line) => (isLocked(order, line) ? { ...line, actualQuantity: line.shippedQuantity } : line));
    const others = all
      .filter((line) => !(line.shippedQuantity > 0))
      .map((line) => ({ ...line, actualQuantity: line.sippingQuantity - (line.receivedQuantity ?? 0) }));
    this.setState({ order, lines, others, continueSend: !this.isLast(order) });
  }

  /** A part of the order is still to be sent, and staff decide whether it will be. */
  private isLast = ({ Status }: DeliveredOrder) => Status === 10 && Number(this.params.dispatchCount) === 1;

  private change = (order: DeliveredOrder, line: DeliveredLine, wanted: number) => {
    const fault = quantityFault(order, line, wanted);
    if (fault) Toast.message(fault);
    const actualQuantity = fault ? line.shippedQuantity : wanted;
    this.setState(({ lines }) => ({
      lines: lines.map((one) => (one.Id === line.Id ? { ...one, actualQuantity } : one)),
    }));
  };

  /** One step of the delivery; above 0 the server has done it. */
  private step(done: (message: string) => void, words: string): Done<number> {
    return (ok, answer) => done(!ok ? answer || words : answer > 0 ? '' : words);
  }

  private keep(order: DeliveredOrder, done: (message: string) => void) {
    const of = { orderId: order.Id, dispatchId: this.dispatchId, goodsList: this.state.lines };
    OrderService.saveOrderSendInfo(of, this.step(done, '数量调整保存失败'));
  }

  private save = () => {
    const { order } = this.state;
    if (!order) return;
    this.saving.run((end) =>
      this.keep(order, (message) => {
        end(false);
        if (message) Toast.message(message);
        else Toast.success('数量调整保存成功');
      }),
    );
  };

  private submit = () => {
    const { order, lines } = this.state;
    if (!order || this.submitting.busy) return;
    const fault = deliveryFault(order, lines);
    if (fault) return void Toast.message(fault);
    const press = () => void this.submitting.run((end) => this.deliver(order, end));
    ask({
      title: '提示',
      text: '确认客户已收到货？',
      buttons: [{ text: '确定', main: true, press }, { text: '取消' }],
    });
  };

  /** Notes the quantities, lets the order take them over, receives the goods for the customer, then asks for the money. */
  private deliver(order: DeliveredOrder, end: (finished: boolean) => void) {
    const { lines, others, continueSend } = this.state;
    const isDelivery = this.isLast(order) && !continueSend;
    const { dispatchId } = this;
    const stop = (message: string) => {
      end(false);
      Toast.message(message);
    };
    const confirm = () =>
      OrderService.submitOrderSendInfo(
        { orderId: order.Id, dispatchId, isDelivery, goodsList: isDelivery ? [...lines, ...others] : lines },
        this.step((message) => (message ? stop(message) : receive()), '提交送货失败'),
      );
    const receive = () =>
      OrderService.submitOrderReceive({ oddNumber: this.params.oddNumber ?? '', dispatchId }, (ok, answer) => {
        if (ok && answer > 0) return this.received(order, end);
        const message = ok || !answer ? '确认收货失败' : answer;
        // An earlier attempt without a reply may have come through.
        if (!ok && !isLost(answer)) return stop(message);
        OrderService.getShippedQuantity(order.Id, (isRead, dispatches) => {
          const isDone = isRead && dispatches.some((one) => one.Id === dispatchId && one.Status === 1);
          if (isDone) this.received(order, end);
          else stop(message);
        });
      });
    this.keep(order, (message) => {
      if (message) return stop(message);
      OrderService.getOrderSendInfo(order.Id, dispatchId, (ok, saved) => {
        // Without the saved quantities the customer would pay for what was not delivered.
        if (!ok) stop(saved);
        else if (saved.length || isDelivery) confirm();
        else receive();
      });
    });
  }

  private received(order: DeliveredOrder, end: (finished: boolean) => void) {
    const isHere = this.isOnTop();
    const leave = () => {
      end(true);
      this.refreshNavigation();
      if (this.isOnTop()) this.goToBack();
    };
    if (order.PayStatus !== 0) {
      Toast.message('确认收货成功', 1);
      return leave();
    }
    const { Id, PayTypeId: payTypeId } = order;
    const refresh = () => this.refreshNavigation();
    collect({ orderIds: String(Id), payTypeId, mergePayType: 0, refresh, isWanted: () => isHere }, leave);
  }

  private renderLine = (order: DeliveredOrder, line: DeliveredLine) => {
    const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = this.state.digits;
    const { market: _, ...goods } = line;
    const { unit = '', receivedQuantity = 0, shippedQuantity, actualQuantity } = line;
    const count = (quantity: number) => `${formatFloat(quantity, quantityDigits)}${unit}`;
    return (
      <Card>
        <Goods
          {...goods}
          type="orderItem"
          specValue={specText(goods.specValue)}
          enableZero
          priceDigits={priceDigits}
          quantityDigits={quantityDigits}
        />
        <View style={styles.counts}>
          <Label type="gray" size="sm" number text={`已收货数量：${count(receivedQuantity)}`} />
          <Label type="gray" size="sm" number text={`应送货数量：${count(shippedQuantity)}`} />
        </View>
        <ListRow
          title="实际送货数量："
          bottomSeparator="none"
          detail={
            isVendors(line) ? (
              count(actualQuantity)
            ) : (
              <View style={styles.quantity}>
                <Stepper
                  isMost
                  primaryId={line.Id}
                  value={actualQuantity}
                  min={isLocked(order, line) ? shippedQuantity : 0}
                  unit={unit}
                  quantityDigits={quantityDigits}
                  onChange={({ value }) => this.change(order, line, value)}
                />
                {/* Boxes were ordered, bottles are counted. */}
                <Label size="sm" text={unit} />
              </View>
            )
          }
        />
      </Card>
    );
  };

  override _render() {
    const { order, lines, continueSend } = this.state;
    if (!order) return null;
    return (
      <>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={styles.body} keyboardShouldPersistTaps="handled">
          {/* What is on its way is what stands here. */}
          <View style={styles.lines} pointerEvents={this.submitting.busy ? 'none' : 'auto'}>
            {this.isLast(order) ? (
              <Card>
                <ListRow
                  title="部分发货剩下货品是否继续发货："
                  bottomSeparator="none"
                  detail={
                    <SwitchBar
                      aria-label="继续发货"
                      value={continueSend}
                      onValueChange={(isOn) => this.setState({ continueSend: isOn })}
                    />
                  }
                />
              </Card>
            ) : null}
            <LongRows rows={lines} keyOf={({ Id }) => Id} draw={(line) => this.renderLine(order, line)} />
            {lines.length ? null : <Placeholder text="暂无送货信息" />}
          </View>
        </ScrollView>
        <FootBar>
          <Button
            type="secondary"
            size="lg"
            title={this.saving.running ? '正在保存' : '确认送货数量'}
            disabled={this.saving.busy || this.submitting.busy}
            onPress={this.save}
          />
          <Button
            type="primary"
            size="lg"
            title={this.submitting.running ? '正在提交' : '确认收货并收款'}
            disabled={this.submitting.busy}
            onPress={this.submit}
          />
        </FootBar>
      </>
    );
  }
}

const styles = StyleSheet.create({
  body: { padding: theme.cardGap },
  lines: { gap: theme.cardGap },
  quantity: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  counts: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: theme.cardPadding,
    paddingTop: 10,
  },
});
