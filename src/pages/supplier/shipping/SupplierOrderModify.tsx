import { createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { Price } from '@/components/goods/Price';
import { CustomFields } from '@/components/orders/CustomFields';
import { AmountRow, GoodsStrip } from '@/components/orders/OrderParts';
import { OrderPlace } from '@/components/orders/OrderSections';
import type { Done, Reply } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { awaited } from '@/core/flow/awaited';
import { differsIn, sharedRecord } from '@/core/flow/sharedRecord';
import { NavigateHelper } from '@/core/navigation/navigate';
import { addUp, toFloat } from '@/core/utils/numbers';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { EditorFrame } from '@/kit/EditorFrame';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { NumberRow } from '@/kit/fields/InputRow';
import { TextArea } from '@/kit/fields/TextArea';
import { ListRow } from '@/kit/lists/ListRow';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { isRemoved } from '@/models/orders/goodsLines';
import type { OrderModel } from '@/models/orders/orderRecord';
import { type PayType, refusedOrder, unreadOrder } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { type AreaAddress, isSameAddress } from '@/services/places/address';
import { AreaService } from '@/services/places/area';
import { Adjustment } from './adjustment';
import { type Line, lineText, toForm } from './orderForm';
import { type WholeDiscount, wholeDiscount } from './orderSums';

const REFUSAL = '请输入正确的数据';
const DISCOUNTS: [type: NonNullable<WholeDiscount['type']>, name: string][] = [
  ['', '不优惠'],
  ['Rebate', '整单打折'],
  ['Mins', '整单减价'],
];

interface State extends FrameState {
  areaId: number;
  /** The site's own fields have been changed. */
  hasTyped: boolean;
}

/** What can be changed here, and whether the order is paid. If it differs, the order has been changed meanwhile. */
const traceOf = (order: OrderModel): string => {
  const { Payables, PayStatus, PayTypeId, BuyRemark, RealName, Mobile, Address: street, CustomizeFields } = order;
  const lines = order.data.map(lineText);
  return JSON.stringify([Payables, PayStatus, PayTypeId, BuyRemark, RealName, Mobile, street, CustomizeFields, lines]);
};

/** Changes an order before it is shipped: its goods and prices, who gets it, how it is paid. */
export default class SupplierOrderModify extends BasePage<State> {
  override state: State = {
    pageTitle: '修改订单',
    isShowLoadAnim: true,
    isLoad: true,
    areaId: 0,
    hasTyped: false,
  };
  private params = this.getNavigationParams<'SupplierOrderModify'>();
  private oddNumber = String(this.params.oddNumber ?? '');
  private storeId = Number(this.params.storeId) || 0;
  private adjustment = new Adjustment(this.storeId, this.redraw);
  private saving = this.writeAction();
  private payTypes = this.askedChoices<PayType[]>((done) =>
    SupplierOrderService.getPaytypeList(
      { supplierId: Number(this.params.supplierId) || 0, storeId: this.storeId },
      done,
    ),
  );
  private fields = createRef<CustomFields>();
  /** Looks up where the order goes: by its area it gets to its depot. */
  private areas = awaited();
  private record = sharedRecord<OrderModel>({
    name: `order ${this.oddNumber}`,
    read: (done) => SupplierOrderService.readOrderDetail(this.oddNumber, this.refused, done),
    isChanged: differsIn(traceOf),
    renew: (order, isChanged) => {
      if (!isChanged || !this.alive) return;
      this.adjustment.takeAgain(order);
      this.taken(order);
    },
  });

  /** Once the order stands here, a refusal leads nobody away from what he has changed. */
  private refused = (reply: Reply) =>
    this.adjustment.order ? unreadOrder(reply) : refusedOrder(reply, 'SupplierOrderList', 'SupplierOrderModify');

  override _componentDidMount() {
    this.renewRights();
    this.withSettings(() => this.refresh());
  }

  override _componentWillUnmount() {
    this.adjustment.close();
  }

  override refresh() {
    this.load(this.record.read, (order) => {
      this.adjustment.take(order);
      this.taken(order);
    });
  }

  protected override isUnsent() {
    return this.state.hasTyped || this.adjustment.isChanged();
  }

  private taken({ PayStatus }: OrderModel) {
    this.findArea(this.adjustment.form.consignee);
    if (PayStatus === 0 && !this.payTypes.content) this.payTypes.load();
  }

  private findArea({ province = '', city = '', area = '' }: Partial<AreaAddress>) {
    if (!wholesale.coreConfig.AddressAssignDepot) return;
    this.setState({ areaId: 0 });
    this.areas.ask((end) =>
      AreaService.getAreaIdByAddress(
        [province, city, area].join('-'),
        this.latest('area', (areaId: number) => this.setState({ areaId }, end)),
      ),
    );
  }

  // ---- ways out

  private openGoods = () => {
    const { order, form } = this.adjustment;
    if (!order) return;
    const { lines } = form;
    const callback = (changed: Line[]) => this.alive && this.adjustment.setLines([...changed]);
    if (order.PayStatus !== 0) NavigateHelper.navigate('OrderGoodsList', { type: 0, sources: lines });
    else if (flags.hasStorage) NavigateHelper.navigate('SupplierOrderProduct', { goodslist: lines, callback });
    else
      NavigateHelper.navigate('OrderGoodsList', {
        type: 2,
        areaId: this.state.areaId,
        storeId: this.storeId,
        sources: lines,
        callback,
      });
  };

  private openAddresses = () =>
    NavigateHelper.navigate('AddressList', {
      fkId: this.adjustment.order?.UserId,
      fkFlag: 1,
      worker: true,
      // The order has an address already: the default one counts only if it is chosen.
      setDefault: false,
      onCallBackEvent: (event, address) => {
        if (event === 'get') return this.adjustment.form.consignee;
        if (address && this.alive) this.sendTo(address);
        return undefined;
      },
    });

  private sendTo(consignee: AreaAddress) {
    const isElsewhere = consignee.detail !== this.adjustment.form.consignee.detail;
    this.adjustment.sendTo(consignee);
    if (isElsewhere) this.findArea(consignee);
  }

  private onSave = () => {
    const { type, value } = this.adjustment.form.discount;
    if (type && !value) return void Toast.message(type === 'Rebate' ? '请输入正确的打折率' : '请输入正确的减价金额');
    if (this.fields.current && !this.fields.current.formValidate()) return;
    // What is confirmed is what the order will cost.
    this.adjustment.whenKnown(() => {
      if (!this.isOnTop() || this.saving.busy) return;
      ask({
        title: this.adjustment.isFreightLost ? '运费获取失败，请先核对运费' : '提示',
        text: '您确定要修改此订单信息吗？',
        buttons: [{ text: '确定', main: true, press: this.save }, { text: '取消' }],
      });
    });
  };

  private save = () =>
    this.commit(
      this.saving,
      (done) => {
        const fields = this.fields.current;
        const send = (xml: string) => this.areas.after(() => this.send(xml, done));
        if (!fields) return send('');
        fields.save((ok, xml) => (ok ? send(xml) : done(false, xml)));
      },
      { success: '恭喜您，修改成功', failure: '', next: () => this.later(() => this.goToBack(), 1000) },
    );

  private send(customizeFields: string, done: Done<unknown>) {
    const { order, form } = this.adjustment;
    const { lines, sums, discount, remark, consignee, payType } = form;
    if (!order) return done(false, '');
    const { Taxes, Freight } = sums;
    const changed = {
      Id: order.Id,
      PayStatus: order.PayStatus,
      BuyRemark: remark,
      Taxes: Taxes ?? 0,
      Freight: Freight ?? 0,
    };
    const change = {
      areaId: this.state.areaId,
      customizeFields,
      payTypeId: payType?.Id ?? order.PayTypeId,
      consigneeId: consignee.id ?? 0,
      discountType: discount.type,
      discountValue: discount.value ?? '',
    };
    const send = (sent: Done<unknown>) => SupplierOrderService.updateOrder(lines, changed, change, sent);
    const wanted = lines.filter((line) => !isRemoved(line)).map(({ goodsId, auxQty }) => [goodsId, auxQty]);
    // After a lost reply: a colleague's change would lead to other amounts.
    const isDone = (now: OrderModel) =>
      now.BuyRemark === remark &&
      now.PayTypeId === change.payTypeId &&
      (!consignee.id || isSameAddress(toForm(now).consignee, consignee)) &&
      toFloat(now.Payables) === toFloat(sums.Payables ?? 0) &&
      JSON.stringify(now.data.map(({ goodsId, auxQty }) => [goodsId, auxQty])) === JSON.stringify(wanted);
    this.record.write({ shown: order, send, isDone }, done);
  }

  // ---- the page

  private renderDiscount() {
    const { adjustment } = this;
    const { type, value } = adjustment.form.discount;
    const typed = { refusal: REFUSAL, digits: 4, isLast: true, value };
    return (
      <Card title="整单优惠">
        <View style={styles.chips}>
          {DISCOUNTS.map(([kind, name]) => (
            <ChoseItem
              key={name}
              text={name}
              checked={kind === (type ?? '')}
              onPress={() => adjustment.setDiscount({ type: kind, value: null })}
            />
          ))}
        </View>
        {type === 'Rebate' ? (
          <NumberRow
            {...typed}
            title="打折率"
            most={1}
            placeholder="如八五折输入数字0.85"
            onChange={(rate) => adjustment.setDiscount({ type, value: rate })}
          />
        ) : null}
        {type === 'Mins' ? (
          <NumberRow
            {...typed}
            title="立减金额"
            placeholder="请输入减价金额"
            onChange={(amount) => adjustment.setDiscount({ type, value: amount })}
          />
        ) : null}
      </Card>
    );
  }

  private renderAmounts(order: OrderModel) {
    const { adjustment } = this;
    const { sums, discount, payType } = adjustment.form;
    const { ProductAmount, OrderDiscount, PayableIntegral, Taxes, Freight, Payables } = sums;
    const whole = wholeDiscount(sums, discount);
    const points = { grade: PayableIntegral, diGrade: order.DeductionIntegral };
    const isOpen = order.PayStatus === 0;
    // Until the pay types have been loaded, the order's own one is shown.
    const chosen = payType ?? { Id: order.PayTypeId, TypeName: order.PayName };
    const payTypes = this.payTypes.content ?? [chosen];
    const typed = (title: string, name: 'Taxes' | 'Freight', value: number | null) =>
      isOpen ? (
        <NumberRow
          title={title}
          digits={4}
          refusal={REFUSAL}
          placeholder="0.00"
          value={value}
          onChange={(amount) => adjustment.typeAmount({ [name]: amount })}
        />
      ) : (
        <ListRow title={title} detail={amountText(value ?? 0)} />
      );
    return (
      <Card title="订单信息">
        {isOpen ? (
          <ChoiceRow
            title="支付方式："
            pickerTitle="选择支付方式"
            placeholder={order.PayName || '请选择支付方式'}
            asked={this.payTypes}
            items={payTypes.map(({ TypeName }) => TypeName)}
            index={payTypes.findIndex(({ Id }) => Id === chosen.Id)}
            onSelected={(at) => adjustment.change({ payType: payTypes[at] })}
          />
        ) : null}
        <ListRow
          title="商品总金额："
          detail={<Price enableZero price={ProductAmount} {...points} priceDigits={2} size="md" tone="default" />}
        />
        <ListRow title="优惠：" detail={amountText(-OrderDiscount)} />
        {whole > 0 ? <ListRow title="整单优惠：" detail={amountText(-toFloat(whole))} /> : null}
        {typed('税费：', 'Taxes', Taxes)}
        {typed('运费：', 'Freight', Freight)}
        <View style={styles.due}>
          <AmountRow name="应付总金额：">
            <Price enableZero price={Payables} {...points} priceDigits={2} size="xl" />
          </AmountRow>
        </View>
      </Card>
    );
  }

  override _render() {
    const { adjustment } = this;
    const { order, form } = adjustment;
    if (!order) return null;
    const { lines, remark, consignee } = form;
    const live = lines.filter((line) => !isRemoved(line));
    return (
      <>
        {/* The customer may have several, with the same goods. */}
        <CustomerLine name={order.BuyerName} note={`订单编号：${order.OddNumber}`} />
        <EditorFrame title="确定修改" saving={this.saving} save={this.onSave}>
          <OrderPlace order={order} consignee={consignee} edit={this.openAddresses} />
          {wholesale.canOperate('XS_DD_ZDH') && order.PayStatus === 0 ? this.renderDiscount() : null}
          <GoodsStrip goods={live} quantity={addUp(live, ({ auxQty = 0 }) => auxQty)} open={this.openGoods} />
          <Card inside>
            <TextArea
              autoExpanding
              aria-label="订单备注"
              maxLength={800}
              placeholder="可修改订单备注（800字以内）"
              value={remark}
              onChangeText={(text) => adjustment.change({ remark: text })}
              style={styles.remark}
            />
          </Card>
          {this.renderAmounts(order)}
          <CustomFields
            ref={this.fields}
            saved={order.CustomizeFields}
            onTyped={() => this.setState({ hasTyped: true })}
          />
        </EditorFrame>
      </>
    );
  }
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: theme.cardPadding - 4, paddingBottom: 8 },
  due: { paddingVertical: 6 },
  remark: { minHeight: 80, paddingVertical: 8 },
});
