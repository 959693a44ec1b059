import { StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { isFetched, NO_ADDRESS, wantedDay } from '@/components/orders/orderSteps';
import { type Done, isLost, reasonOf } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { inTime } from '@/core/flow/awaited';
import { CHANGED_TEXT, differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { thisLogin } from '@/core/flow/thisLogin';
import { joinPictures } from '@/core/http/upload';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { SelectImage } from '@/core/utils/fileUtils';
import { toFloat } from '@/core/utils/numbers';
import { text } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { InputRow } from '@/kit/fields/InputRow';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Placeholder } from '@/kit/lists/Placeholder';
import { ask } from '@/kit/overlays/ask';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import { receiverOf } from '@/models/orders/detailOrder';
import type { OrderModel } from '@/models/orders/orderRecord';
import { wantsCancel } from '@/models/orders/orderStates';
import { shortText } from '@/models/stock/documentGoods';
import { unreadOrder } from '@/services/orders/order';
import type { AssignmentToSend, GoodsToSend, Shipment } from '@/services/orders/shipping';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { SendRows } from './SendRows';
import {
  asBefore,
  headOf,
  isCounted,
  linesOf,
  rowsOf,
  type SendRow,
  shippedOf,
  shortOf,
  sumOf,
  type ToSend,
} from './shipment';

/** To whom an assignment goes, and where: the same wherever the district stands, in its field or before the street. */
const placeOf = ({ ConsigneeName, Mobile, Province, City, Area, Address }: AssignmentToSend) => ({
  receiver: [ConsigneeName, Mobile].filter(Boolean).join(' '),
  address: [Province, City, Area, Address].filter(Boolean).join(''),
});

const hasChanged = differsIn<ToSend>((it) =>
  JSON.stringify([
    'OrderId' in it && placeOf(it),
    linesOf(it).map((line) => [line.Id, line.Quantity, shippedOf(line)]),
  ]),
);

const WISHES_TEXT = '送货要求或备注已更新，请核对';

interface State extends FrameState {
  /** As it was read. */
  record?: ToSend;
  rows: SendRow[];
  depotId: number;
  /** The depot that was just chosen, until its stock has been loaded. */
  nextDepotId?: number;
  /** 0: none. */
  courierId: number;
  /** The user has chosen the courier: another depot does not change it. */
  isCourierChosen?: boolean;
  trackingNumber: string;
  pictures: SelectImage[];
  /** Undefined if the user has no right to read it. */
  order?: OrderModel;
}

/** Ships an order from one depot, or an assignment of it, as much at a time as there is. */
export default class SupplierOrderSendGoods extends BasePage<State> {
  override state: State = {
    pageTitle: '订单发货',
    rows: [],
    depotId: -1,
    courierId: 0,
    trackingNumber: '',
    pictures: [],
  };
  private params = this.getNavigationParams<'SupplierOrderSendGoods'>();
  private assignId = Math.max(0, Number(this.params.assignId) || 0);
  private oddNumber = String(this.params.oddNumber ?? '');
  private sending = this.writeAction();
  private shipment = sharedRecord<ToSend>({
    name: this.assignId ? `assignment ${this.assignId}` : `order ${this.oddNumber}`,
    read: (done) => this.read(done),
    isChanged: hasChanged,
    renew: (record, isChanged) => this.renew(record, isChanged),
  });
  /** A colleague has shipped meanwhile: a second press must not send at once what nobody has read yet. */
  private isRenewed = false;

  /**
   * Goods that are wanted next week must not leave today, nor go to a shop whose owner fetches them or has moved. An
   * assignment names its address itself.
   */
  private wishesOf = (order?: OrderModel): string[][] => {
    if (!order) return [];
    const { name, mobile, detail } = receiverOf(order);
    const address = [name, mobile, detail || NO_ADDRESS].filter(Boolean).join(' ');
    return [
      ['运送方式：', order.MoveMode === 'ZT' ? '自提' : ''],
      isFetched(order) ? ['自提点：', order.PointName] : ['收货地址：', this.assignId ? '' : address],
      ['送货时间：', wantedDay(order)],
      ['订单备注：', order.BuyRemark],
    ].filter(([, wish]) => wish);
  };

  private wantsOther = differsIn((order?: OrderModel) => {
    const remarks = (order?.data ?? []).filter(({ buyRemark }) => buyRemark);
    return JSON.stringify([this.wishesOf(order), remarks.map(({ Id, buyRemark }) => [Id, buyRemark])]);
  });

  override _componentDidMount() {
    this.withSettings(() => this.refresh());
    this.onWake(this.lookAgain);
  }

  override refresh() {
    const order = new Promise<void>((end) => inTime<void>((told) => this.readOrder(told), undefined, end));
    this.load<ToSend>(
      // Shown together, as the customer's wishes stand above the goods.
      (done) => this.shipment.read((...answer) => order.then(() => done(...answer))),
      (record) => this.take(record),
      (message) => message || '获取发货信息失败',
    );
  }

  protected override isUnsent() {
    const { trackingNumber, pictures, rows } = this.state;
    return trackingNumber !== '' || pictures.length > 0 || rows.some(isCounted);
  }

  private readOrder(end?: () => void) {
    SupplierOrderService.readOrderDetail(this.oddNumber, unreadOrder, (ok, order) => {
      if (ok && this.alive) {
        const { order: shown, record } = this.state;
        this.setState({ order });
        // On a slow network even the first ones may arrive after the user has begun to enter quantities.
        if (record && this.wantsOther(order, shown)) Toast.message(WISHES_TEXT);
      }
      end?.();
    });
  }

  private read(done: Done<ToSend>) {
    const { assignId, oddNumber } = this;
    if (assignId) SupplierOrderService.getOrderAssignDetail(assignId, done);
    else SupplierOrderService.getSendGoods({ oddNumber, depotId: this.state.depotId }, done);
  }

  private take(record: ToSend) {
    const { depots, couriers, usualCourier } = headOf(record);
    this.setState(({ depotId, courierId, isCourierChosen }) => {
      const wanted = isCourierChosen ? courierId : usualCourier;
      return {
        record,
        rows: rowsOf(record),
        depotId: depots.findLast(({ checked }) => Number(checked) === 1)?.Id ?? depotId,
        courierId: couriers.some(({ Id }) => Id === wanted) ? wanted : 0,
      };
    });
  }

  private renew(record: ToSend, isChanged: boolean) {
    this.isRenewed ||= isChanged;
    if (this.alive) this.takeAgain(record);
  }

  /** Reads again what is left to ship: colleagues may have shipped some of it meanwhile. */
  private lookAgain = () => {
    const { record } = this.state;
    this.readOrder();
    this.shipment.read((ok, now) => {
      // The page shows a newer record by now, or is sending.
      if (!ok || !record || record !== this.state.record || this.sending.busy) return;
      const isChanged = hasChanged(now, record);
      this.renew(now, isChanged);
      if (isChanged) Toast.message(CHANGED_TEXT);
    });
  };

  private takeAgain(record: ToSend, before = this.state.rows) {
    this.take(record);
    this.setState(
      ({ rows }) => ({ rows: asBefore(rows, before) }),
      () => {
        const short = shortOf(this.state.rows, before).map(({ item }) => item);
        const names = short.map(({ productName: name, specValue }) => ({ name, spec: specText(specValue) }));
        // After a refusal its reason is read first.
        if (names.length) Toast.outdated(shortText(names, '发货'));
      },
    );
  }

  private chooseDepot(depotId: number) {
    if (depotId === (this.state.nextDepotId ?? this.state.depotId)) return;
    this.setState({ nextDepotId: depotId });
    const taken = this.latest<GoodsToSend>('depot', (ok, answer) => {
      this.setState({ nextDepotId: undefined });
      // Only entered quantities stay. For the other rows the new depot proposes its own.
      if (ok) this.takeAgain(answer, this.state.rows.filter(isCounted));
      else Toast.error(reasonOf(answer) || '获取发货信息失败');
    });
    SupplierOrderService.getSendGoods({ oddNumber: this.oddNumber, depotId }, taken);
  }

  private changeRow = (at: number, row: SendRow) =>
    this.setState(({ rows }) => ({ rows: rows.map((one, index) => (index === at ? row : one)) }));

  /** The server keeps the batches. Only the one in the goods' record can be shown. */
  private showBatch = ({ item, quantity, stock }: SendRow) => {
    const batch = text(item.source.BatchNumber);
    const rows = [['批次号', '数量', '库存'], ...(batch ? [[batch, quantity, stock]] : [])];
    openSheet({
      title: '选择批次号',
      render: () => (
        <>
          {rows.map((cells, at) => (
            <View key={at} style={styles.batch}>
              {cells.map((cell, column) => (
                <Label key={column} type={at ? 'default' : 'gray'} size="sm" style={pageStyles.flex1} text={cell} />
              ))}
            </View>
          ))}
          {batch ? null : <Placeholder text="暂无批次信息" />}
        </>
      ),
      buttons: [{ text: '取消' }, { text: '确定', main: true }],
    });
  };

  private submit = () => {
    if (this.sending.busy) return;
    const { now, isFull, isLast } = sumOf(this.state.rows);
    if (now <= 0) return void Toast.message('请添加发货数量');
    const shown = this.state;
    if (isFull || (isLast && !this.isRenewed)) return this.send(isFull, shown);
    ask({
      title: '确认发货',
      text: '此订单商品尚未全部发货，确认要分多次发货吗？',
      buttons: [{ text: '确定', main: true, press: () => this.send(false, shown) }, { text: '取消' }],
    });
  };

  /** `shown`: what the user was asked about. The page may have been read anew since. */
  private send(isFull: boolean, shown: State) {
    const { rows, depotId, courierId, trackingNumber, pictures, record } = shown;
    if (!record) return;
    const { orderId, couriers } = headOf(record);
    const shipment: Shipment = {
      orderId,
      isFull,
      assignId: this.assignId,
      depotId: this.assignId ? rows[0]?.depotId : depotId,
      logisticsId: courierId,
      logisticsName: couriers.find(({ Id }) => Id === courierId)?.Name ?? '',
      logisticsNumber: trackingNumber.trim(),
    };
    const goods = rows.map(({ item, quantity, depotId: from }) => ({ ...item, _quantity: quantity, depotId: from }));
    const wanted = linesOf(record).map((line, at) => toFloat(shippedOf(line) + rows[at].quantity, 6));
    // After a lost reply: whether this shipment has been stored, and not a colleague's.
    const isDone = (now: ToSend) => linesOf(now).every((line, at) => shippedOf(line) === wanted[at]);
    // Pictures may take minutes: they are stored first, so that no other write on the order waits for them.
    const save = (done: Done<unknown>) =>
      joinPictures(pictures, ',', (stored, voucher) => {
        if (!stored) return done(false, voucher);
        const send = (sent: Done<unknown>) =>
          SupplierOrderService.submitSendGoods({ ...shipment, voucher }, goods, sent);
        const write = () => this.shipment.write({ shown: record, send, isDone }, done);
        const isSameLogin = thisLogin();
        SupplierOrderService.readOrderDetail(this.oddNumber, unreadOrder, (ok, order) => {
          // Sent after another login, it would be somebody else's.
          if (!isSameLogin()) return done(false, '');
          if (!ok && isLost(order) && shown.order) return done(false, order);
          // If the user has no right to read the order, or it never gets a reply, the goods are sent without this check.
          if (ok && wantsCancel(order.CancelStatus)) return done(false, '客户已申请取消此订单，请先审核');
          if (!ok || !this.wantsOther(order, shown.order)) return write();
          // The customer's wishes have changed since the page read the order: they are shown before anything is sent.
          if (this.alive) this.setState({ order });
          done(false, WISHES_TEXT);
        });
      });
    this.commit(this.sending, save, {
      success: '发货成功',
      next: () => this.later(this.toOrders, 1000),
    });
  }

  private toOrders = () => {
    this.goToBack();
    NavigateHelper.navigate('SupplierOrderList');
  };

  private renderHead(record: ToSend) {
    const { depotId, nextDepotId = depotId } = this.state;
    if ('OrderId' in record) {
      const { receiver, address } = placeOf(record);
      return (
        <Card>
          <ListRow title="子单单号：" detail={record.OddNumber} />
          <ListRow title="收件人：" detail={receiver} />
          <ListRow title="收货地址：" bottomSeparator="none" detail={address} />
        </Card>
      );
    }
    return (
      <>
        {/* The goods alone do not tell which order this is. */}
        <Card>
          <ListRow title="订单编号：" bottomSeparator="none" detail={this.oddNumber} />
        </Card>
        <Card inside title="选择发货仓库">
          <View style={styles.depots}>
            {headOf(record).depots.map(({ Id, depotName }) => (
              <ChoseItem key={Id} text={depotName} checked={Id === nextDepotId} onPress={() => this.chooseDepot(Id)} />
            ))}
          </View>
        </Card>
      </>
    );
  }

  private renderWishes() {
    const wishes = this.wishesOf(this.state.order);
    return wishes.length ? (
      <Card>
        {wishes.map(([title, wish], at) => (
          <ListRow
            key={title}
            title={title}
            detail={wish}
            bottomSeparator={at < wishes.length - 1 ? 'indent' : 'none'}
          />
        ))}
      </Card>
    ) : null;
  }

  /** What the customer wrote on the line. The rows to be shipped lack it, so it is read from the order. */
  private remarkOf = ({ item }: SendRow) =>
    this.state.order?.data.find(({ Id }) => Id === item.orderItemId)?.buyRemark ?? '';

  override _render() {
    const { record, order, rows, courierId, trackingNumber, pictures, nextDepotId } = this.state;
    if (!record) return null;
    const { couriers, hasBatches } = headOf(record);
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    const { busy, running } = this.sending;
    return (
      <>
        <CustomerLine name={order?.BuyerName} />
        <EditorFrame saving={this.sending}>
          {this.renderHead(record)}
          {this.renderWishes()}
          <Card title="确认发货数量">
            <SendRows
              rows={rows}
              choosesDepot={this.assignId > 0}
              chooseBatch={hasBatches ? this.showBatch : undefined}
              remarkOf={this.remarkOf}
              priceDigits={PriceDigits}
              quantityDigits={QuantityDigits}
              change={this.changeRow}
            />
          </Card>
          <Card title="填写物流信息">
            <ChoiceRow
              title="快递公司："
              pickerTitle="选择快递公司"
              none="请选择快递公司"
              items={couriers.map(({ Name }) => Name)}
              index={couriers.findIndex(({ Id }) => Id === courierId)}
              onSelected={(at) => this.setState({ courierId: couriers[at]?.Id ?? 0, isCourierChosen: true })}
            />
            <InputRow
              isLast
              title="快递单号："
              placeholder="请输入快递单号"
              value={trackingNumber}
              onChangeText={(typed) => this.setState({ trackingNumber: typed })}
            />
          </Card>
          <Card inside title="上传发货凭证">
            <UploadImager
              maxCount={9}
              idKey="voucher"
              buttonText="添加图片"
              selectImages={pictures}
              onChooseImageCompleted={(images) => this.setState({ pictures: images })}
            />
          </Card>
        </EditorFrame>
        <FootBar>
          <Button
            size="lg"
            type="primary"
            disabled={busy || nextDepotId !== undefined}
            title={running ? '正在提交' : '确认发货'}
            onPress={this.submit}
          />
        </FootBar>
      </>
    );
  }
}

const styles = StyleSheet.create({
  depots: { flexDirection: 'row', flexWrap: 'wrap', margin: -4 },
  batch: { flexDirection: 'row', padding: theme.cardPadding },
});
