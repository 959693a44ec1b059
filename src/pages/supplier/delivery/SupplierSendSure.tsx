import { RefreshControl, StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { Goods } from '@/components/goods/Goods';
import { type Data, type Done, isLost, reading, reasonOf } from '@/core/answer';
import type { CoreConfig } from '@/core/context/wholesale';
import { CHANGED_TEXT, differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { difference, list, num, record } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { tellCorrected } from '@/kit/fields/leave';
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
import { lineName } from '@/models/orders/goodsLines';
import { OrderStatus } from '@/models/orders/orderStates';
import { ScrollView } from '@/platform/scroll';
import { type Dispatch, OrderService } from '@/services/orders/order';
import { collect, UNCOLLECTED } from '@/services/payment/collecting';
import { worded } from '@/services/refusals';
import {
  type DeliveredLine,
  type DeliveredOrder,
  deliveryFault,
  isLocked,
  isVendors,
  quantityFault,
} from './deliveryRules';

/** A dispatch that is handed over, and its order. */
interface Delivery {
  order: DeliveredOrder;
  /** The lines of this dispatch, as staff have noted them. */
  lines: DeliveredLine[];
  /** The order's others, which end with the delivery when nothing more is sent. */
  others: DeliveredLine[];
  /** A part of the order is still to be sent, and staff decide whether it will be. */
  isLast: boolean;
  /** The customer has the goods. */
  isReceived: boolean;
  /** The server itself says that he has not got them yet. */
  isUnderWay: boolean;
}

interface State extends FrameState {
  /** As it was read. */
  shown?: Delivery;
  /** With the quantities as they are typed. */
  lines: DeliveredLine[];
  continueSend: boolean;
  digits: Pick<CoreConfig, 'PriceDigits' | 'QuantityDigits'>;
}

const toLine = (from: Data): DeliveredLine => {
  const item = toItemModel('delivered', from);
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

/** For a user who may not read the saved quantities: those that were entered on this page. */
const withNoted = (lines: DeliveredLine[], noted: DeliveredLine[] = []): DeliveredLine[] =>
  lines.map((line) => {
    const { actualQuantity } = noted.find(({ Id }) => Id === line.Id) ?? line;
    return { ...line, actualQuantity };
  });

/** Whether the customer has received the dispatch. If it has no status: whether less is under way than it contains. */
function hasArrived(lines: DeliveredLine[], dispatch?: Dispatch): boolean {
  if (dispatch?.Status !== undefined) return num(dispatch.Status) !== 0;
  return lines.some(({ receivedQuantity = 0, sippingQuantity, shippedQuantity }) => {
    const underWay = difference(sippingQuantity, receivedQuantity);
    return receivedQuantity > 0 && underWay < shippedQuantity;
  });
}

/** The lines with another quantity than was sent, to be confirmed: boxes and bottles are easily mixed up. */
const differing = (lines: DeliveredLine[]): string[] =>
  lines
    .filter(({ shippedQuantity, actualQuantity }) => actualQuantity !== shippedQuantity)
    .map((line) => {
      const { shippedQuantity, actualQuantity, unit = '' } = line;
      return `${lineName(line)} 应送${shippedQuantity}${unit}，实送${actualQuantity}${unit}`;
    });

/** By pay status: why no cashier opens at the door. A remittance may still be refused by the office. */
const PAID: Record<number, string[]> = { 1: ['订单已付款，无需再收款'], 2: ['客户已提交汇款，订单待入账'] };

type Noting = (lines: DeliveredLine[]) => DeliveredLine[];

function toDelivery(from: Data, note: Noting, dispatches: Dispatch[], dispatchId: number): Delivery {
  const [Id, Status, PayStatus, PayTypeId] = [from.Id, from.Status, from.PayStatus, from.PayTypeId].map(num);
  const order = { Id, Status, PayStatus, PayTypeId };
  const all = list(from.children).map(toLine);
  const sent = all.filter((line) => line.shippedQuantity > 0);
  const lines = note(sent).map((line) =>
    isLocked(order, line) ? { ...line, actualQuantity: line.shippedQuantity } : line,
  );
  const others = all
    .filter((line) => !(line.shippedQuantity > 0))
    .map((line) => ({ ...line, actualQuantity: line.sippingQuantity - (line.receivedQuantity ?? 0) }));
  const dispatch = dispatches.find(({ Id }) => Id === dispatchId);
  const isReceived = hasArrived(sent, dispatch);
  const isUnderWay = !isReceived && dispatch?.Status !== undefined;
  const isLast = Status === OrderStatus.partlyShipped && dispatches.length === 1;
  return { order, lines, others, isReceived, isUnderWay, isLast };
}

const traceOf = ({ order, lines, isReceived }: Delivery): string => {
  const counts = lines.map(({ Id, receivedQuantity, shippedQuantity, actualQuantity }) => [
    Id,
    receivedQuantity,
    shippedQuantity,
    actualQuantity,
  ]);
  return JSON.stringify([order, isReceived, counts]);
};

/** One step of the delivery; above 0 the server has done it. */
const step =
  (done: Done<unknown>, words: string, next: () => void): Done<number> =>
  (ok, answer) => {
    if (ok && answer > 0) next();
    else done(false, ok ? words : reasonOf(answer) || words);
  };

/** Goods are handed over: what the customer really got, and the money for it. */
export default class SupplierSendSure extends BasePage<State> {
  private params = this.getNavigationParams<'SupplierSendSure'>();
  private dispatchId = Number(this.params.dispatchId) || 0;
  /** Names the customer: whoever has left the page may be with the next one when he reads it. */
  private uncollected = [this.params.storeName, UNCOLLECTED].filter(Boolean).join('：');
  private saving = this.writeAction();
  private submitting = this.writeAction();
  private delivery = sharedRecord<Delivery>({
    name: `order ${this.params.oddNumber}`,
    read: (done) => this.read(done),
    // The user also agrees to what is not delivered any more.
    isChanged: differsIn((it) => traceOf(it) + this.dropped(it)),
    renew: (now, isChanged) => {
      this.isPaidMeanwhile = now.order.PayStatus in PAID && this.state.shown?.order.PayStatus === 0;
      if (isChanged && this.alive) this.take(now);
    },
  });
  private isPaidMeanwhile = false;

  override state: State = {
    pageTitle: '确认送货',
    lines: [],
    continueSend: true,
    digits: { PriceDigits: 2, QuantityDigits: 0 },
  };

  override _componentDidMount() {
    this.open();
  }

  private open(anew = false) {
    this.withSettings((digits) => this.setState({ digits }), anew);
    this.refresh();
  }

  protected override isUnsent() {
    const { shown, lines } = this.state;
    return lines.some((line) => shown?.lines.find(({ Id }) => Id === line.Id)?.actualQuantity !== line.actualQuantity);
  }

  override refresh() {
    this.load(this.delivery.read, (delivery) => this.take(delivery));
  }

  private read(done: Done<Delivery>) {
    const { storeId = 0, oddNumber = '' } = this.params;
    const { dispatchId } = this;
    OrderService.getDispatchDetail(storeId, oddNumber, dispatchId, (ok, orders) => {
      if (!ok) return done(false, orders);
      const [order] = orders;
      if (!order) return done(false, '您没有权限查看此订单信息！');
      // The customer pays for the saved quantities. If the user has no right to read them, he is told once.
      OrderService.getOrderSendInfo(num(order.Id), dispatchId, (isRead, answer) => {
        if (!isRead && isLost(answer)) return done(false, answer);
        const { shown } = this.state;
        if (!isRead && !shown) Toast.message('未能读取已保存的送货数量，请核对');
        const note: Noting = (lines) => (isRead ? withSaved(lines, answer) : withNoted(lines, shown?.lines));
        OrderService.getShippedQuantity(
          num(order.Id),
          reading((dispatches) => toDelivery(order, note, dispatches, dispatchId), done),
        );
      });
    });
  }

  /** Typed quantities stay as long as they are allowed. A dispatch that the customer has received has no lines left. */
  private take(now: Delivery) {
    const { order, isReceived } = now;
    this.setState(({ shown, lines: typed, continueSend }) => {
      const lines = now.lines.map((line) => {
        const [was, own] = [shown?.lines, typed].map((all) => all?.find(({ Id }) => Id === line.Id)?.actualQuantity);
        const isOwn = own !== undefined && own !== was && !quantityFault(order, line, own);
        return isOwn ? { ...line, actualQuantity: own } : line;
      });
      const goesOn = !now.isLast || (shown !== undefined && continueSend);
      return { shown: now, lines: isReceived ? [] : lines, continueSend: goesOn };
    });
  }

  private isFinal = ({ isLast }: Delivery) => isLast && !this.state.continueSend;

  private change = (order: DeliveredOrder, line: DeliveredLine, wanted: number) => {
    const fault = quantityFault(order, line, wanted);
    if (fault) tellCorrected(fault);
    const actualQuantity = fault ? line.shippedQuantity : wanted;
    this.setState(({ lines }) => ({
      lines: lines.map((one) => (one.Id === line.Id ? { ...one, actualQuantity } : one)),
    }));
  };

  private save = () => {
    const { shown, lines } = this.state;
    if (!shown) return;
    const kept = { ...shown, lines };
    const of = { orderId: shown.order.Id, dispatchId: this.dispatchId, goodsList: lines };
    const send = (done: Done<unknown>) =>
      OrderService.saveOrderSendInfo(
        of,
        step(done, '数量调整保存失败', () => {
          this.setState({ shown: kept });
          done(true, null);
        }),
      );
    const isDone = (now: Delivery) => traceOf(now) === traceOf(kept);
    this.commit(this.saving, (done) => this.delivery.write({ shown, send, isDone }, done), {
      success: '数量调整保存成功',
      stays: true,
      again: true,
    });
  };

  private submit = () => {
    const { shown, lines } = this.state;
    if (!shown || this.submitting.busy) return;
    const fault = deliveryFault(shown.order, lines);
    if (fault) return void Toast.message(fault);
    const paid = PAID[shown.order.PayStatus] ?? [];
    ask({
      title: '提示',
      text: ['确认客户已收到货？', ...paid, ...differing(lines), ...this.dropped(shown)].join('\n'),
      buttons: [{ text: '确定', main: true, press: () => this.deliver(shown) }, { text: '取消' }],
    });
  };

  /** What the customer won't get any more once this is confirmed. */
  private dropped(delivery: Delivery): string[] {
    if (!this.isFinal(delivery)) return [];
    const open = [...delivery.lines, ...delivery.others]
      .map((line) => ({ ...line, left: difference(line.quantity, line.sippingQuantity) }))
      .filter(({ left }) => left > 0);
    return open.length ? ['以下货品将不再发货：', ...open.map((one) => `${lineName(one)} ${one.left}${one.unit}`)] : [];
  }

  private deliver(shown: Delivery) {
    const { lines } = this.state;
    const { order } = shown;
    // After a lost reply: compare what the customer has received. A colleague may have delivered another quantity, or
    // another part of the order.
    const isDone = (now: Delivery) =>
      !now.isUnderWay &&
      lines.every(({ Id, receivedQuantity = 0, actualQuantity }) => {
        const line = now.lines.find((one) => one.Id === Id);
        return toFloat(line?.receivedQuantity ?? 0) === toFloat(receivedQuantity + actualQuantity);
      });
    const send = (done: Done<unknown>) => this.send(shown, done);
    const write = (done: Done<unknown>) =>
      this.delivery.write(
        { shown, send, isDone },
        worded(done, (why) => (why === CHANGED_TEXT && this.isPaidMeanwhile ? '客户已付款或汇款，请核对后确认' : why)),
      );
    const isOwed = order.PayStatus === 0;
    this.commit(this.submitting, write, {
      success: () => (isOwed && !this.alive ? this.uncollected : isOwed && this.isOnTop() ? '' : '确认收货成功'),
      next: () => (isOwed ? this.collect(order) : this.goToBack()),
    });
  }

  /** Notes the quantities, lets the order take them over, and receives the goods for the customer. */
  private send(shown: Delivery, done: Done<unknown>) {
    const { lines } = this.state;
    const { order, others } = shown;
    const isDelivery = this.isFinal(shown);
    const of = { orderId: order.Id, dispatchId: this.dispatchId, goodsList: lines };
    const receive = () =>
      OrderService.submitOrderReceive(
        { oddNumber: this.params.oddNumber ?? '', dispatchId: this.dispatchId },
        step(done, '确认收货失败', () => done(true, null)),
      );
    const confirm = () =>
      OrderService.submitOrderSendInfo(
        { ...of, isDelivery, goodsList: isDelivery ? [...lines, ...others] : lines },
        step(done, '提交送货失败', receive),
      );
    const look = () =>
      OrderService.getOrderSendInfo(order.Id, this.dispatchId, (ok, saved) => {
        if (!ok && isLost(saved)) done(false, saved);
        // A user who may not read the quantities has saved them nevertheless.
        else if (!ok || saved.length || isDelivery) confirm();
        else receive();
      });
    OrderService.saveOrderSendInfo(of, step(done, '数量调整保存失败', look));
  }

  private collect({ Id, PayTypeId: payTypeId }: DeliveredOrder) {
    let isHere = true;
    const refresh = () => this.refreshNavigation();
    const { storeName: customer } = this.params;
    const of = { orderIds: String(Id), customer, payTypeId, mergePayType: 0, refresh, before: this.uncollected };
    collect({ ...of, isWanted: () => isHere }, (isOpen) => {
      isHere = this.isOnTop();
      if (isHere) this.goToBack();
      else if (isOpen) Toast.message(this.uncollected, 3);
    });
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
          productName={lineName(line)}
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
              <View style={pageStyles.pair}>
                <Stepper
                  isMost
                  primaryId={line.Id}
                  value={actualQuantity}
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
    const { shown, lines, continueSend } = this.state;
    if (!shown) return null;
    const { order } = shown;
    const isBusy = this.saving.busy || this.submitting.busy;
    return (
      <>
        <CustomerLine name={this.params.storeName} note={`订单编号：${this.params.oddNumber}`} />
        <ScrollView
          style={pageStyles.flex1}
          contentContainerStyle={styles.body}
          keyboardShouldPersistTaps="handled"
          refreshControl={<RefreshControl refreshing={false} onRefresh={() => this.open(true)} />}
        >
          {/* While it is sent, nothing can be changed. */}
          <View style={styles.lines} pointerEvents={isBusy ? 'none' : 'auto'}>
            {shown.isLast ? (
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
            <LongRows rows={lines} draw={(line) => this.renderLine(order, line)} />
            {lines.length ? null : (
              // The customer himself or a colleague has confirmed them.
              <Placeholder text={shown.isReceived && order.PayStatus === 0 ? UNCOLLECTED : '暂无送货信息'} />
            )}
          </View>
        </ScrollView>
        <FootBar>
          <Button
            type="secondary"
            size="lg"
            title={this.saving.running ? '正在保存' : '确认送货数量'}
            disabled={isBusy || !lines.length}
            onPress={this.save}
          />
          <Button
            type="primary"
            size="lg"
            // The button is busy until the cashier has opened.
            title={this.submitting.busy ? '正在提交' : '确认收货并收款'}
            disabled={isBusy}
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
  counts: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    paddingHorizontal: theme.cardPadding,
    paddingTop: 10,
  },
});
