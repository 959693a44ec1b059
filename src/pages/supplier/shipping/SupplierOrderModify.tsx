import { createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { askedBlock } from '@/components/figures/Block';
import { Price } from '@/components/goods/Price';
import { CustomFields } from '@/components/orders/CustomFields';
import { AmountRow, GoodsStrip } from '@/components/orders/OrderParts';
import { Address } from '@/components/places/Address';
import type { Done } from '@/core/answer';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { changes } from '@/core/flow/changes';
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
import { AnnexService } from '@/services/orders/annex';
import type { PayType } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { type AreaAddress, isSameAddress } from '@/services/places/address';
import { AreaService } from '@/services/places/area';
import { costText, type Line, lineText, merge, type OrderForm, sumsOf, toForm } from './orderForm';
import {
  discounted,
  limited,
  NO_DISCOUNT,
  type OrderSums,
  reckon,
  type WholeDiscount,
  wholeDiscount,
  withPayables,
  withTaxes,
} from './orderSums';

const REFUSAL = '请输入正确的数据';
const DISCOUNTS: [type: NonNullable<WholeDiscount['type']>, name: string][] = [
  ['', '不优惠'],
  ['Rebate', '整单打折'],
  ['Mins', '整单减价'],
];

interface State extends FrameState, OrderForm {
  order?: OrderModel;
  areaId: number;
  isFree: boolean;
  /** The site's own fields have been changed. */
  hasTyped?: boolean;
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
    lines: [],
    sums: { ProductAmount: 0, OrderDiscount: 0, PayableIntegral: 0, Taxes: 0, Freight: 0, Payables: 0 },
    discount: NO_DISCOUNT,
    remark: '',
    consignee: {},
    areaId: 0,
    isFree: false,
  };
  private params = this.getNavigationParams<'SupplierOrderModify'>();
  private oddNumber = String(this.params.oddNumber ?? '');
  private storeId = Number(this.params.storeId) || 0;
  private saving = this.writeAction();
  private freight = changes();
  /** The amounts before a discount on the whole order was entered: they come back when it is removed. */
  private full?: Pick<State, 'sums' | 'typed'>;
  private payTypes = askedBlock<PayType[]>(
    (done) =>
      SupplierOrderService.getPaytypeList(
        { supplierId: Number(this.params.supplierId) || 0, storeId: this.storeId },
        done,
      ),
    this.redraw,
  );
  private fields = createRef<CustomFields>();
  private adjusted = sharedRecord<OrderModel>({
    name: `order ${this.oddNumber}`,
    read: (done) => SupplierOrderService.getOrderDetail(this.oddNumber, done),
    isChanged: differsIn(traceOf),
    renew: (order, isChanged) => isChanged && this.alive && this.takeAgain(order),
  });

  override _componentDidMount() {
    this.withRights(undefined, true);
    this.withSettings(() => this.refresh());
  }

  override _componentWillUnmount() {
    this.freight.clear();
  }

  override refresh() {
    this.load(this.adjusted.read, (order) => this.takeOrder(order));
  }

  protected override isUnsent() {
    const { order, lines, remark, consignee, discount, payType, sums, hasTyped } = this.state;
    if (!order) return false;
    const [now, before] = [
      { data: lines, BuyRemark: remark, PayTypeId: payType?.Id ?? order.PayTypeId, ...sums },
      { ...order, ...sumsOf(order) },
    ].map(({ data, BuyRemark, PayTypeId, Taxes, Freight }) =>
      JSON.stringify([data.map(lineText), BuyRemark, PayTypeId, Taxes || 0, Freight || 0]),
    );
    return hasTyped || now !== before || !!consignee.id || !!discount.type;
  }

  private takeOrder(order: OrderModel, form: Omit<OrderForm, 'discount'> = toForm(order)) {
    this.full = undefined;
    this.setState({ order, ...form });
    this.findArea(form.consignee);
    // Before the freight is asked for, it must be known whether the store pays any.
    this.freight.put('freight', (done) =>
      AnnexService.isFreeFreight(
        this.storeId,
        this.latest('free', (ok, isFree) => {
          if (ok) this.setState({ isFree }, done);
          else done();
        }),
      ),
    );
    if (order.PayStatus === 0 && !this.payTypes.content) this.payTypes.load();
  }

  /** A colleague has changed the order: what was changed here stays, the rest is taken over. */
  private takeAgain(order: OrderModel) {
    const { isFreightOpen, ...form } = merge(this.state.order ?? order, order, this.state);
    this.takeOrder(order, form);
    if (isFreightOpen) this.setState({}, this.askFreight);
  }

  private findArea({ province = '', city = '', area = '' }: Partial<AreaAddress>) {
    if (!wholesale.coreConfig.AddressAssignDepot) return;
    this.setState({ areaId: 0 });
    AreaService.getAreaIdByAddress(
      [province, city, area].join('-'),
      this.latest('area', (areaId: number) => this.setState({ areaId })),
    );
  }

  // ---- what the order comes to

  /** The amounts follow at once, the freight once the server has told it. */
  private reckon(part: Partial<Pick<State, 'lines' | 'discount'>>) {
    const { order, lines, sums, discount } = { ...this.state, ...part };
    if (!order) return;
    if (part.lines) this.full = undefined;
    const next = reckon(sums, lines, discount, order.TaxRate);
    this.setState({ ...part, sums: next, typed: undefined } as State, this.askFreight);
  }

  private askFreight = () =>
    this.freight.put('freight', (answered) => {
      const { order, consignee, lines, sums, discount, isFree } = this.state;
      if (isFree) {
        this.setFreight(0);
        return answered();
      }
      SupplierOrderService.calculateFreight(
        {
          orderId: order?.Id ?? 0,
          consigneeId: consignee.id,
          deliveryId: order?.OrderDeliveryId,
          totalAmount: discounted(sums, discount).toFixed(2),
        },
        lines,
        (ok, freight) => {
          if (!this.alive) return;
          if (ok && !this.freight.waits('freight')) this.setFreight(freight);
          answered();
        },
      );
    });

  private typeAmount = (part: OrderForm['typed']) => {
    // A freight that is still being asked for is for the old amount: it is ignored.
    if (part?.Freight !== undefined) this.freight.put('freight', (done) => done());
    this.setState(({ typed }) => ({ typed: { ...typed, ...part } }));
    this.setSums({ ...part });
  };

  private setFreight = (Freight: number) => this.setSums({ Freight: toFloat(Freight) });

  private setSums = (part: Partial<OrderSums>) =>
    this.setState(({ sums, discount }) => ({ sums: withPayables({ ...sums, ...part }, discount) }));

  private setDiscount = (wanted: WholeDiscount) => {
    const { sums, typed, discount: was } = this.state;
    const discount = limited(sums, wanted);
    // While the freight is being asked for, the full amounts are not known yet.
    if (!was.value && !this.freight.busy) this.full = { sums, typed };
    const { full } = this;
    if (discount.value || !full) return this.reckon({ discount });
    // A freight that is still being asked for is for the amount with the discount: it is ignored.
    if (was.value) this.freight.put('freight', (done) => done());
    const agreed = { ...full.typed, ...typed };
    this.setState({ discount, typed: agreed, sums: withPayables({ ...full.sums, ...agreed }, discount) });
  };

  // ---- ways out

  private openGoods = () => {
    const { order, lines, areaId } = this.state;
    if (!order) return;
    const callback = (changed: Line[]) => {
      if (!this.alive) return;
      // If only remarks were changed, or nothing, the amounts stay: they may have been agreed with the customer.
      if (costText(changed) === costText(this.state.lines)) this.setState({ lines: [...changed] });
      else this.reckon({ lines: [...changed] });
    };
    if (order.PayStatus !== 0) NavigateHelper.navigate('OrderGoodsList', { type: 0, sources: lines });
    else if (flags.hasStorage) NavigateHelper.navigate('SupplierOrderProduct', { goodslist: lines, callback });
    else
      NavigateHelper.navigate('OrderGoodsList', { type: 2, areaId, storeId: this.storeId, sources: lines, callback });
  };

  private openAddresses = () =>
    NavigateHelper.navigate('AddressList', {
      fkId: this.state.order?.UserId,
      fkFlag: 1,
      worker: true,
      // The order has an address already: the default one counts only if it is chosen.
      setDefault: false,
      onCallBackEvent: (event, address) => {
        if (event === 'get') return this.state.consignee;
        if (address && this.alive) this.sendTo(address);
        return undefined;
      },
    });

  private sendTo(consignee: AreaAddress) {
    const { order, sums, discount, consignee: former } = this.state;
    this.setState({ consignee });
    // Another name or phone costs nothing.
    if (!order || consignee.detail === former.detail) return;
    this.full = undefined;
    this.findArea(consignee);
    // Goods and discounts cost the same. Only taxes and freight depend on the address.
    this.setState({ sums: withTaxes(sums, discount, order.TaxRate), typed: undefined }, this.askFreight);
  }

  private onSave = () => {
    const { type, value } = this.state.discount;
    if (type && !value) return void Toast.message(type === 'Rebate' ? '请输入正确的打折率' : '请输入正确的减价金额');
    if (this.fields.current && !this.fields.current.formValidate()) return;
    // What is confirmed is what the order will cost.
    this.freight.afterAll(() => {
      if (!this.isOnTop() || this.saving.busy) return;
      ask({
        title: '提示',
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
        if (!fields) return this.send('', done);
        fields.save((ok, xml) => (ok ? this.send(xml, done) : done(false, xml)));
      },
      { success: '恭喜您，修改成功', failure: '', next: () => this.later(() => this.goToBack(), 1000) },
    );

  private send(customizeFields: string, done: Done<unknown>) {
    const { order, lines, sums, discount, remark, consignee, areaId, payType } = this.state;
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
      areaId,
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
    this.adjusted.write({ shown: order, send, isDone }, done);
  }

  // ---- the page

  private renderDiscount() {
    const { discount } = this.state;
    const { type, value } = discount;
    const typed = { refusal: REFUSAL, digits: 4, isLast: true, value };
    return (
      <Card title="整单优惠">
        <View style={styles.chips}>
          {DISCOUNTS.map(([kind, name]) => (
            <ChoseItem
              key={name}
              text={name}
              checked={kind === (type ?? '')}
              onPress={() => this.setDiscount({ type: kind, value: null })}
            />
          ))}
        </View>
        {type === 'Rebate' ? (
          <NumberRow
            {...typed}
            title="打折率"
            placeholder="如八五折输入数字0.85"
            onChange={(rate) => {
              if (Number(rate) <= 1) return this.setDiscount({ type, value: rate });
              Toast.message(REFUSAL);
            }}
          />
        ) : null}
        {type === 'Mins' ? (
          <NumberRow
            {...typed}
            title="立减金额"
            placeholder="请输入减价金额"
            onChange={(amount) => this.setDiscount({ type, value: amount })}
          />
        ) : null}
      </Card>
    );
  }

  private renderAmounts(order: OrderModel) {
    const { sums, discount, payType } = this.state;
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
          onChange={(amount) => this.typeAmount({ [name]: amount })}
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
            onSelected={(at) => this.setState({ payType: payTypes[at] })}
          />
        ) : null}
        <ListRow
          title="商品总金额："
          detail={<Price enableZero price={ProductAmount} {...points} priceDigits={2} size="md" tone="default" />}
        />
        <ListRow title="优惠：" detail={`-${amountText(OrderDiscount)}`} />
        {whole > 0 ? <ListRow title="整单优惠：" detail={`-${amountText(whole)}`} /> : null}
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
    const { order, lines, remark, consignee } = this.state;
    if (!order) return null;
    const live = lines.filter((line) => !isRemoved(line));
    return (
      <EditorFrame title="确定修改" saving={this.saving} save={this.onSave}>
        <Card>
          <Address {...consignee} isChecked isEdit onEditEvent={this.openAddresses} />
        </Card>
        {wholesale.canOperate('XS_DD_ZDH') && order.PayStatus === 0 ? this.renderDiscount() : null}
        <GoodsStrip goods={live} quantity={addUp(live, ({ auxQty = 0 }) => auxQty)} open={this.openGoods} />
        <Card inside>
          <TextArea
            aria-label="订单备注"
            maxLength={800}
            placeholder="可修改订单备注（800字以内）"
            value={remark}
            onChangeText={(text) => this.setState({ remark: text })}
          />
        </Card>
        {this.renderAmounts(order)}
        <CustomFields
          ref={this.fields}
          saved={order.CustomizeFields}
          onTyped={() => this.setState({ hasTyped: true })}
        />
      </EditorFrame>
    );
  }
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: theme.cardPadding - 4, paddingBottom: 8 },
  due: { paddingVertical: 6 },
});
