import { createRef, type ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { ask } from '@/components/ask';
import { Address } from '@/components/business/Address';
import { CouponPicker } from '@/components/business/CouponPicker';
import { CustomFields } from '@/components/business/CustomFields';
import { openInvoice } from '@/components/business/InvoiceForm';
import { AmountRow, Card, GoodsStrip } from '@/components/business/OrderParts';
import { Price } from '@/components/business/Price';
import { openSheet } from '@/components/business/Sheet';
import { DateSelect } from '@/components/DateSelect';
import { Icon } from '@/components/Icon';
import { Button } from '@/components/kit/Button';
import { Input } from '@/components/kit/Input';
import { ListRow } from '@/components/kit/ListRow';
import { PullPicker } from '@/components/kit/pickers';
import { Touch } from '@/components/kit/Touch';
import { pageStyles } from '@/components/pageStyles';
import { SwitchBar } from '@/components/SwitchBar';
import { TextArea } from '@/components/TextArea';
import { Toast } from '@/components/Toast';
import { theme } from '@/components/theme';
import { UploadImager } from '@/components/UploadImager';
import { type Done, NO_REPLY_TEXT } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { storePictures } from '@/core/http/upload';
import { NavigateHelper, type Params } from '@/core/navigation/navigate';
import { Setting } from '@/core/site/settings';
import { formatFloat, toFloat } from '@/core/utils/common';
import { CallOnceInInterval } from '@/core/utils/press';
import { currency } from '@/models/prices';
import { BasePage, type PageProps } from '@/pages/BasePage';
import { AccountAddress, type AddressRow, type AreaAddress, toAreaAddress } from '@/services/address';
import { AnnexService, type Logistics, type PickPoint } from '@/services/annex';
import { AreaService } from '@/services/area';
import { FeeService, type InvoiceDefaults, NO_INVOICE } from '@/services/fee';
import { PaymentService } from '@/services/payment';
import { Profile } from '@/services/profile';
import { type ConfirmData, type ConfirmSupplier, Order } from '@/services/submit';
import {
  couponsText,
  type Draft,
  decorateCoupon,
  deliveryDayFault,
  mayDiscount,
  newDraft,
  orderFault,
  orderParam,
  type PlacedOrder,
  readConfirmData,
  readOutcome,
} from './draft';
import { discountKinds, OrderFees } from './fees';
import { ChoiceRow, MailEdge, Track } from './sections';

interface ConfirmParams {
  /** The goods as Base64 text. */
  productinfo: string;
  /** 1 or true: staff order for a buyer. */
  worker: boolean | number;
  user: { buyerId?: number };
  /** The order has been accepted. */
  onSubmitNoticed: unknown;
  /** Staff go back after their order. */
  onCallBack: unknown;
}

const invoiceKinds = ['不需要', '普通发票', '增值税发票'];
const distance = (metres: number) =>
  metres > 1000 ? `${formatFloat(metres / 1000)} Km` : `${formatFloat(metres || 0)} m`;
/** "12月24日 (周四)" */
const dayText = (day: string) => {
  const [year, month, date] = day.split('-').map(Number);
  return `${month}月${date}日 (周${'日一二三四五六'[new Date(year, month - 1, date).getDay()]})`;
};
const run = (callback: unknown) => {
  if (typeof callback === 'function') callback();
};

/** Settles what an order needs, keeps its amounts true and places it. */
export default class OrderConfirm extends BasePage {
  protected params = this.getNavigationParams<ConfirmParams>();
  protected draft = this.startDraft();
  protected fees = new OrderFees(this.draft, () => this.redraw());
  private fields = createRef<CustomFields>();
  private pickHint = '正在获取附近自提点……';
  private steps = new Set<ReturnType<typeof setTimeout>>();
  private closeSheet = () => {};

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '确认订单', isShowLoadAnim: true, isLoad: true };
  }

  private startDraft(): Draft {
    const worker = this.params.worker === true || Number(this.params.worker) === 1;
    const buyerId = worker ? Number(this.params.user?.buyerId) || 0 : user.fkId;
    return { ...newDraft(wholesale.coreConfig), worker, buyerId };
  }

  protected redraw() {
    if (this.alive) this.setState({});
  }

  protected change(part: Partial<Draft>) {
    Object.assign(this.draft, part);
    this.redraw();
  }

  // ---- loading

  override _componentDidMount() {
    this.loadRights();
    this.calcOrderData((start) => this.initialize(true, start));
  }

  override _componentWillUnmount() {
    for (const step of this.steps) clearTimeout(step);
    this.fees.close();
    this.closeSheet();
  }

  /** Runs while the page is there, on top or not. */
  private wait(ms: number, step: () => void) {
    const timer = setTimeout(() => {
      this.steps.delete(timer);
      step();
    }, ms);
    this.steps.add(timer);
  }

  /** Loads what an order can't do without: a lost reply is asked for again. */
  private insist<T>(load: (done: Done<T>) => void, done: Done<T>, isAgain = false) {
    load((...answer) => {
      if (!this.alive) return;
      if (answer[0] || answer[1] !== NO_REPLY_TEXT) return done(...answer);
      if (!isAgain) Toast.message(NO_REPLY_TEXT);
      this.wait(2000, () => this.insist(load, done, true));
    });
  }

  protected loadRights() {
    const { worker, buyerId } = this.draft;
    if (worker) {
      const { fkFlag, fkId, token } = user;
      const read = () =>
        this.change({
          discountAuthority: wholesale.canOperate('XS_DD_ZDH'),
          receiveAuthority: wholesale.canOperate('XS_DD_SK'),
          attachAuthority: wholesale.canOperate('XS_DD_FJ'),
        });
      return Setting.Wholesale.authorityConfig(read, true, fkFlag, fkId, token);
    }
    Profile.getIsShowMySalesMan('orderconfir', (ok, shown) => this.change({ showMySalesMan: ok && shown }), buyerId);
    Profile.getContactTips((ok, tips) => {
      if (ok && tips?.ContactButtonTip) this.change({ contactButtonTip: tips.ContactButtonTip });
    });
  }

  /** Asks for the confirmation data; `done` gets the step that fills the page with them. */
  protected calcOrderData(done: (start: () => void) => void) {
    Order.initOrderConfirmData(this.draft.buyerId, this.params.productinfo ?? '', (ok, data) => {
      if (ok) done(() => this.initOrderData(data));
      else this.failLoading(data);
    });
  }

  protected failLoading(message: string) {
    if (!this.alive || !message) return;
    Toast.message(`订单结算失败：${message}`, 2, () => this.isOnTop() && this.goToBack());
  }

  protected initialize(force: boolean, done: () => void) {
    Setting.Wholesale.loadConfig((site) => {
      if (!this.alive) return;
      const { PTInvoiceRate = 0, ZZInvoiceRate = 0, IsGoodsTrading, IsEnableLogisticsExp } = site;
      this.change({
        site,
        isGoodsTrading: IsGoodsTrading,
        isEnableLogisticsExp: IsEnableLogisticsExp,
        invoiceRate: { PTInvoiceRate, ZZInvoiceRate, IsInvoice: false },
      });
      const { areaId, selectAddress } = user.area;
      if (!site.AddressAssignDepot || !(areaId > 0)) this.getDefaultAddress();
      else if (selectAddress) this.change({ consignee: selectAddress as Partial<AreaAddress> });
      else {
        const buttons = [{ text: '关闭' }, { text: '完善', main: true, press: () => this.onCallBackEvent('open') }];
        ask({ title: '提示', text: '您在浏览商品过程中选择了一个区域，请完善收货信息', buttons });
      }
      done();
      this.setState({ isLoad: false });
    }, force);
  }

  private initOrderData(data: ConfirmData) {
    this.change(readConfirmData(data));
    this.loadConditions();
  }

  /** What freight and tax depend on. */
  protected loadConditions() {
    if (this.draft.isEnableLogisticsExp) this.getLogisticsList();
    this.initInvoiceInfo();
    this.initFreightInfo();
  }

  private getLogisticsList() {
    const { fkFlag, fkId, token } = user;
    this.insist<Logistics[]>(
      (done) => AnnexService.getLogisticsList({ fkFlag, fkId, token }, done),
      (ok, rows) => {
        const logistics = ok ? rows : [];
        this.change({ logistics, deliveryId: logistics[0]?.Id ?? 0 });
        this.fees.calFreight();
      },
    );
  }

  private initInvoiceInfo() {
    const { buyerId, invoiceRate } = this.draft;
    this.insist<InvoiceDefaults | undefined>(
      (done) => FeeService.initInvoiceInfo(buyerId, invoiceRate, done),
      (ok, stored) => {
        if (!ok || !stored) return;
        this.change({
          invoiceRate: stored.invoiceRate,
          invoiceState: { invoiceInfo: stored.invoiceInfo },
          invoice: stored.invoice,
          invoiceId: stored.InvoiceId,
          invoiceType: stored.InvoiceType,
          nowInvoiceRate: stored.nowInvoiceRate,
        });
        this.fees.calInvRate();
      },
    );
  }

  private initFreightInfo() {
    this.insist<boolean>(
      (done) => AnnexService.isFreeFreight(this.draft.buyerId, done),
      (ok, isFree) => {
        this.change({ freightMode: ok && isFree ? 0 : 1, isInitCompleted: true });
        this.fees.calFreight();
      },
    );
  }

  // ---- where the goods go

  private getDefaultAddress() {
    this.insist<AddressRow | undefined>(
      (done) => AccountAddress.getBuyerAddress(this.draft.buyerId, done),
      (ok, row) => {
        // One that was chosen meanwhile stays.
        if (ok && row && !this.draft.consignee.id) this.onCallBackEvent('set', toAreaAddress(row));
      },
    );
  }

  /** What the address list asks ("get") and hands back ("set"); anything else opens it. */
  onCallBackEvent = (kind: string, address?: AreaAddress): Partial<AreaAddress> | undefined => {
    const { worker, buyerId, site } = this.draft;
    if (kind === 'get') return this.draft.consignee;
    if (kind !== 'set') {
      const params = { worker, fkId: buyerId, fkFlag: 1, onCallBackEvent: this.onCallBackEvent };
      NavigateHelper.navigate('AddressList', params);
    } else if (address && this.alive) {
      this.change({ consignee: address });
      this.fees.calFreight();
      if (site.AddressAssignDepot) this.storeArea(address);
    }
    return undefined;
  };

  private storeArea(address: AreaAddress) {
    const region = [address.province, address.city, address.area];
    AreaService.getAreaIdByAddress(region.join('-'), (areaId) => {
      const isCurrent = this.alive && this.draft.consignee === address;
      if (areaId && isCurrent) user.setArea(areaId, address.area, address.detail, { ...address }, region);
    });
  }

  switchDeliveryType = (kind: number) => {
    this.draft.deliveryType = kind;
    this.fees.calFreight();
    if (kind === 1 && !this.draft.pickPoint.Id) this.getCurrentLocation();
    if (kind === 0 && !this.draft.consignee.id) this.getDefaultAddress();
  };

  private letPick = () => {
    this.pickHint = '请选择自提点';
    this.redraw();
  };

  private getCurrentLocation() {
    AreaService.getCurrentLocation(
      ({ latitude, longitude }) => this.getPickPointList(latitude, longitude),
      this.letPick,
    );
  }

  private getPickPointList(latitude: number, longitude: number) {
    AnnexService.getPickPointPage({ latitude, longitude, pageIndex: 1, pageSize: 1 }, (ok, page) => {
      if (!this.alive || this.draft.pickPoint.Id) return;
      if (!ok) {
        Toast.message(page);
        this.letPick();
      } else if (page.rows[0]) this.onSelectPickPoint(page.rows[0]);
      else Toast.message('附近没有可选自提点噢！');
    });
  }

  onSelectPickPoint = (pickPoint: PickPoint) => this.change({ pickPoint });

  onClickPickPoint = () => {
    const defaultId = this.draft.pickPoint.Id ?? 0;
    NavigateHelper.navigate('PickPointList', { defaultId, callback: this.onSelectPickPoint });
  };

  onLogisticsChangeEvent = (index: number) => {
    this.draft.deliveryId = this.draft.logistics[index]?.Id ?? 0;
    this.fees.calFreight();
  };

  onChangeDeliveryTime = (deliveryTime: string) => {
    const fault = deliveryDayFault(deliveryTime, this.draft.site.DeliveryDeadLine);
    if (fault) Toast.message(fault, 3);
    // Drawn again, the field shows the day that holds.
    this.change(fault ? {} : { deliveryTime });
  };

  // ---- what else is chosen

  private choosePayType = () => {
    const { payData, payTypeId } = this.draft;
    const names = payData.map((one) => one.TypeName);
    const at = payData.findIndex((one) => one.Id === payTypeId);
    PullPicker.show('支付方式', names, at, (_, index) => this.change({ payTypeId: payData[index].Id }));
  };

  private chooseInvoice = () =>
    void PullPicker.show('发票信息', invoiceKinds, this.draft.invoiceType, (_, kind) => this.onShowInvoice(kind));

  onShowInvoice = (kind: number) => {
    const { invoiceRate, invoiceState } = this.draft;
    if (!kind) {
      Object.assign(this.draft, { invoice: NO_INVOICE, invoiceType: 0, nowInvoiceRate: 0 });
      return this.fees.calInvRate();
    }
    openInvoice({
      invoiceType: kind,
      nowInvoiceRate: kind === 1 ? invoiceRate.PTInvoiceRate : invoiceRate.ZZInvoiceRate,
      invoiceState,
      invoiceCallBack: (saved) => {
        Object.assign(this.draft, saved);
        this.fees.calInvRate();
      },
    });
  };

  private chooseDiscount = () => {
    const names = discountKinds.map((one) => one.name);
    PullPicker.show('整单优惠', names, this.draft.discount_index, (_, index) =>
      this.fees.onOrderDiscountTabChange(index),
    );
  };

  onShowCoupon = () => {
    const { couponIds, coupons } = this.draft;
    this.closeSheet = openSheet({
      title: '优惠券',
      height: '50%',
      render: (close) => (
        <CouponPicker
          coupons={decorateCoupon(couponIds, coupons)}
          callback={(coupon) => this.fees.onSelectCoupon(coupon) && close()}
        />
      ),
    });
  };

  showOrderGoodsList = () => {
    const callback = this.onChangeGoodsCallback;
    NavigateHelper.navigate('OrderGoodsList', { type: 1, sources: this.draft.suppliers, callback });
  };

  onChangeGoodsCallback = (suppliers: ConfirmSupplier[]) => this.change({ suppliers });

  private openSalesman = () => CallOnceInInterval.onPress(() => NavigateHelper.navigate('MySalesMan'));

  // ---- submission

  onSubmitOrder() {
    CallOnceInInterval.onPress(() => {
      const fault = orderFault(this.draft);
      if (fault) return Toast.message(...fault);
      if (this.fields.current?.formValidate() === false || this.draft.isSubmitOrder) return;
      this.change({ isSubmitOrder: true });
      this.fees.settled((ok, message) => (ok ? this.uploadAll() : this.failSubmit(message)));
    }, 2000);
  }

  /** Says why nothing was ordered, and lets the user go on. */
  protected failSubmit(message: string) {
    if (!this.alive) return;
    this.change({ isSubmitOrder: false });
    Toast.message(message);
  }

  private uploadAll() {
    const { virtualImage, attachAuthority } = this.draft;
    const send = (CustomizeFields: string) =>
      storePictures(attachAuthority ? virtualImage : [], (ok, stored) => {
        if (!ok) return this.failSubmit(stored);
        const VirtualImage = stored.map(({ path }) => path);
        this.submit({ CustomizeFields, VirtualImage });
      });
    if (!this.fields.current) return send('');
    this.fields.current.save((ok, xml) => (ok ? send(xml) : this.failSubmit(xml)));
  }

  private submit(uploaded: { CustomizeFields: string; VirtualImage: string[] }) {
    if (!this.alive) return;
    const { worker, buyer, buyerId } = this.draft;
    Order.submitOrder({ worker, buyer, buyerId, param: { ...orderParam(this.draft), ...uploaded } }, (ok, id) => {
      if (!ok) this.failSubmit(id && `订单提交失败！${id}`);
      else if (this.alive) this.selectOrderById(id);
    });
  }

  /** Asks how the placement ended until it has, or until the page goes. */
  private selectOrderById(id: number | string) {
    Order.selectOrder(id, (ok, rows) => {
      if (!this.alive) return;
      const outcome = readOutcome(ok ? rows?.[0] : undefined);
      if (!outcome) this.wait(1000, () => this.selectOrderById(id));
      else if (outcome.placed) this.onPlaced(outcome.placed);
      else this.failSubmit(outcome.text ?? '');
    });
  }

  private onPlaced(order: PlacedOrder) {
    pushCommander('refresh_order_count');
    Toast.message('订单提交成功！', 2, () => run(this.params.onSubmitNoticed));
    if (this.draft.worker) this.onWorkerSuccess(order);
    else this.getRecordToken(order.Data ?? '');
  }

  /** The order stands: from here on the page only leads to its payment. */
  protected getRecordToken(data: string) {
    PaymentService.getRecordToken(data, (ok, recordToken) => {
      if (!this.alive) return;
      if (!ok) {
        Toast.message(recordToken, 2, () => this.isOnTop() && this.goLeftBack());
        return;
      }
      const { worker, payTypeId, payables } = this.draft;
      const toPay = worker || (![1, 5].includes(payTypeId) && toFloat(payables) !== 0);
      this.leaveTo(toPay ? 'TradePay' : 'TradeSuccess', { recordToken });
    });
  }

  protected leaveTo(route: string, params?: Params) {
    this.goLeftBack();
    NavigateHelper.navigate(route, params);
  }

  private onWorkerSuccess({ Data: data = '', OddNumber: oddNumber }: PlacedOrder) {
    const { site, payTypeId, receiveAuthority, buyer } = this.draft;
    const toAffirm = user.manager.DutyType === 1 && site.IsStoreAffirmOrder;
    const toAudit = (payTypeId === 1 && site.CODOrderAudit) || (payTypeId === 5 && site.OfflinePayOrderAudit);
    // "×" goes back too.
    let next = () => {
      this.goLeftBack();
      run(this.params.onCallBack);
    };
    const button = (text: string, press = next, main = false) => ({
      text,
      main,
      press: (close: () => void) => {
        next = press;
        close();
      },
    });
    this.closeSheet = openSheet({
      title: '消息',
      modal: true,
      closed: () => this.alive && next(),
      buttons: [
        ...(!toAffirm && !toAudit && receiveAuthority ? [button('去收款', () => this.getRecordToken(data), true)] : []),
        button('查看订单', () => this.leaveTo(buyer === 2 ? 'SupplierOrderDetail' : 'OrderDetail', { oddNumber })),
        button('管理中心', () => this.leaveTo(user.softwareVersion === 2 ? 'SupplierHome' : 'SupplierMain')),
        button('返回'),
      ],
      render: () => (
        <View style={styles.success}>
          <Icon icon="icon_success" size={56} color={theme.successColor} />
          <Text style={styles.successText}>{toAffirm ? '订单已提交，请等待客户确认!' : '订单提交成功!'}</Text>
        </View>
      ),
    });
  }

  // ---- the page

  protected money = (amount: number, digits = 2) => currency() + formatFloat(toFloat(amount, 6), digits);

  private renderPlace() {
    const { site, isEnableLogisticsExp, deliveryType, consignee, worker, buyerId } = this.draft;
    return (
      <Card>
        {site.IsEnableSelfPickup ? (
          <View style={[pageStyles.formItem, styles.kind]}>
            <Text style={styles.label}>收货方式</Text>
            <Track
              items={[isEnableLogisticsExp ? '快递' : '无需物流', '自提']}
              index={deliveryType}
              choose={this.switchDeliveryType}
            />
          </View>
        ) : null}
        <Text role="heading" style={[styles.caption, styles.over]}>
          收货地址
        </Text>
        <Address
          {...consignee}
          link="AddressList"
          hasLocIcon={false}
          worker={worker}
          fkId={buyerId}
          fkFlag={1}
          onCallBackEvent={this.onCallBackEvent}
          style={styles.address}
        />
        <MailEdge />
      </Card>
    );
  }

  private renderDelivery() {
    const { site, isEnableLogisticsExp, deliveryType, logistics, deliveryId, deliveryTime, pickPoint } = this.draft;
    if (deliveryType === 1) {
      const { Id, Name, Tel, Province = '', City = '', Area = '', Address: street = '' } = pickPoint;
      return (
        <Touch onPress={this.onClickPickPoint} style={styles.point}>
          <View style={pageStyles.flex1}>
            <Text style={styles.caption}>自提点</Text>
            {Id ? (
              <>
                <Text style={styles.pointName}>{`${Name ?? ''}  ${Tel ?? ''}`}</Text>
                <Text numberOfLines={2} style={styles.small}>
                  {Province + City + Area + street}
                </Text>
                <Text style={styles.small}>{distance(Number(pickPoint.distance))}</Text>
              </>
            ) : (
              <Text style={styles.small}>{this.pickHint}</Text>
            )}
          </View>
          <Icon icon="arrow_right" size={16} color={theme.textHint} />
        </Touch>
      );
    }
    const at = logistics.findIndex((one) => one.Id === deliveryId);
    const choose = () =>
      void PullPicker.show(
        '选择快递公司',
        logistics.map((one) => one.Name),
        at,
        (_, index) => this.onLogisticsChangeEvent(index),
      );
    return (
      <>
        {isEnableLogisticsExp ? (
          <ChoiceRow title="快递公司" value={logistics[at]?.Name ?? '选择快递公司'} isHint={at < 0} press={choose} />
        ) : null}
        {site.IsOpenDeliveryTime ? (
          <ListRow title="送货时间" accessory="indicator">
            <DateSelect
              currentDate={deliveryTime}
              placeholder="请选择送货时间"
              show={dayText}
              onChanged={this.onChangeDeliveryTime}
              style={styles.date}
            />
          </ListRow>
        ) : null}
      </>
    );
  }

  private renderDiscount() {
    const { discount_index, orderDiscountValue } = this.draft;
    const { name, value } = discountKinds[discount_index];
    const isRate = value === 'Rebate';
    return (
      <>
        <ChoiceRow title="整单优惠" value={name} press={this.chooseDiscount} />
        {value ? (
          <ListRow title={isRate ? '打折率' : '立减金额'}>
            <Input
              value={orderDiscountValue}
              keyboardType="decimal-pad"
              placeholder={isRate ? '如八五折输入数字0.85' : '请输入减价金额'}
              onChangeText={(text) => this.fees.onOrderDiscountInputChange(text)}
              style={styles.input}
            />
          </ListRow>
        ) : null}
      </>
    );
  }

  protected getGoodsComponent(): ReactNode {
    const { suppliers, site } = this.draft;
    const products = suppliers.flatMap((supplier) => supplier.Products ?? []);
    const goods = products.flatMap((product) => product.Goods ?? []);
    const gifts = products.flatMap((product) => product.ProGifts ?? []);
    return (
      <GoodsStrip
        goods={goods}
        kinds={goods.length + gifts.length}
        quantity={suppliers.reduce((sum, supplier) => sum + (Number(supplier.Quantity) || 0), 0)}
        digits={site.QuantityDigits}
        open={this.showOrderGoodsList}
      />
    );
  }

  protected getMarketingComponent(): ReactNode {
    const { draft, fees } = this;
    const { useGrade, useIntegral, deductionTotal, accountIntegral, maxUseIntegral } = draft;
    const hasPoints = draft.deductionIntegral > 0 && accountIntegral > 0;
    return (
      <Card>
        <ChoiceRow
          title="优惠券"
          value={couponsText(draft)}
          isPrice={draft.couponDiscount > 0}
          isLast={!hasPoints}
          press={this.onShowCoupon}
        />
        {hasPoints ? (
          <ListRow title="积分抵扣" bottomSeparator={useGrade ? 'indent' : 'none'}>
            <SwitchBar value={useGrade} aria-label="积分抵扣" onValueChange={(on: boolean) => fees.onSwitchGrade(on)} />
          </ListRow>
        ) : null}
        {hasPoints && useGrade ? (
          <View style={styles.points}>
            <View style={styles.pointsRow}>
              <Text style={styles.label}>使用</Text>
              <Input
                size="sm"
                value={String(useIntegral)}
                keyboardType="number-pad"
                placeholder="请输入积分数量"
                onChangeText={(text) => fees.onChangeIntegral(text)}
                style={styles.pointsInput}
              />
              <Text style={[styles.label, pageStyles.flex1]}>积分抵扣</Text>
              <Text style={styles.price}>{this.money(deductionTotal, draft.site.PriceDigits || 2)}</Text>
            </View>
            <Text style={styles.small}>{`您有${accountIntegral}积分，可用${maxUseIntegral}积分`}</Text>
          </View>
        ) : null}
      </Card>
    );
  }

  /** The freight, or the way to ask for it again. */
  protected renderFreight(text: string): ReactNode {
    const { deliveryType, isEnableLogisticsExp } = this.draft;
    if (deliveryType !== 0 || !isEnableLogisticsExp) return null;
    return (
      <AmountRow name="运费" text={text}>
        {this.fees.isFreightLost ? (
          <Button type="link" size="sm" title="获取失败，请点击重试" onPress={() => this.fees.calFreight()} />
        ) : null}
      </AmountRow>
    );
  }

  protected getAmountItemsComponent(): ReactNode {
    const { productAmount, discountAmount, freight, taxes } = this.draft;
    return (
      <>
        <AmountRow name="货品总金额" text={this.money(productAmount)} />
        <AmountRow name="优惠金额" text={this.money(discountAmount)} />
        {this.renderFreight(this.money(freight))}
        <AmountRow name="税费" text={this.money(taxes)} />
      </>
    );
  }

  /** What stands only on the page of ordinary orders, under the amounts. */
  protected getUploadComponent(): ReactNode {
    const { attachAuthority, virtualImage } = this.draft;
    return (
      <>
        <CustomFields ref={this.fields} />
        {attachAuthority ? (
          <View style={styles.block}>
            <Text style={styles.label}>上传附件</Text>
            <UploadImager
              maxCount={9}
              buttonText="添加图片"
              idKey="virtual"
              selectImages={virtualImage}
              onChooseImageCompeleted={(images) => this.change({ virtualImage: images })}
            />
          </View>
        ) : null}
      </>
    );
  }

  /** What is paid now, and what the button says. */
  protected getPaymentAmountComponent(): { due: number; points: number; title: string } {
    return { due: this.draft.payables, points: this.draft.payableIntegral, title: '提交订单' };
  }

  override _render() {
    const { draft } = this;
    const { payData, payTypeId, invoiceRate, invoiceType, nowInvoiceRate, isSubmitOrder } = draft;
    const { due, points, title } = this.getPaymentAmountComponent();
    const hasContact = !draft.worker && draft.showMySalesMan;
    return (
      <View style={pageStyles.flex1}>
        <ScrollView style={pageStyles.flex1} keyboardShouldPersistTaps="handled">
          {/* What is on its way to the server is what stands here. */}
          <View style={styles.body} pointerEvents={isSubmitOrder || draft.isPlaced ? 'none' : 'auto'}>
            {this.renderPlace()}
            <Card>
              {this.renderDelivery()}
              <ChoiceRow
                title="支付方式"
                value={payData.find((one) => one.Id === payTypeId)?.TypeName ?? ''}
                isLast={!invoiceRate.IsInvoice && !mayDiscount(draft)}
                press={payData.length > 1 ? this.choosePayType : undefined}
              />
              {invoiceRate.IsInvoice ? (
                <ChoiceRow
                  title="发票信息"
                  value={invoiceKinds[invoiceType] + (invoiceType ? ` ${nowInvoiceRate}%` : '')}
                  isLast={!mayDiscount(draft)}
                  press={this.chooseInvoice}
                />
              ) : null}
              {mayDiscount(draft) ? this.renderDiscount() : null}
            </Card>
            {this.getGoodsComponent()}
            <Card>
              <TextArea
                maxLength={800}
                placeholder="选填：给商家留言（800字以内）"
                defaultValue={draft.buyRemark}
                onChangeText={(buyRemark) => Object.assign(draft, { buyRemark })}
                style={styles.remark}
              />
            </Card>
            {hasContact ? (
              <View style={styles.contact}>
                <Text style={[styles.label, pageStyles.flex1]}>{draft.contactButtonTip}</Text>
                <Button size="sm" type="secondary" title="联系管家" onPress={this.openSalesman} />
              </View>
            ) : null}
            {this.getMarketingComponent()}
            <View style={styles.amounts}>{this.getAmountItemsComponent()}</View>
            {this.getUploadComponent()}
          </View>
        </ScrollView>
        <View style={[pageStyles.footerOrder, styles.footer]}>
          <Text style={styles.total}>实付款：</Text>
          <Price
            price={toFloat(due, draft.site.PriceDigits || 2)}
            grade={points}
            priceStyle={styles.due}
            style={pageStyles.flex1}
          />
          <Button
            size="lg"
            type="primary"
            title={isSubmitOrder ? '正在提交' : title}
            disabled={!draft.isInitCompleted || isSubmitOrder}
            onPress={() => this.onSubmitOrder()}
            style={styles.submit}
          />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  body: { padding: theme.cardGap, gap: theme.cardGap },
  label: { color: theme.textColor, fontSize: theme.labelFontSizeMD, marginRight: 12 },
  kind: { paddingVertical: 6 },
  caption: { color: theme.textHint, fontSize: 12 },
  over: { paddingTop: theme.cardPadding, paddingHorizontal: theme.cardPadding },
  address: { marginTop: -6, backgroundColor: 'transparent' },
  point: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: theme.cardPadding,
    borderBottomWidth: theme.hairline,
    borderBottomColor: theme.hairlineColor,
  },
  pointName: { marginTop: 6, color: theme.textColor, fontSize: theme.labelFontSizeMD, fontWeight: '600' },
  small: { marginTop: 4, color: theme.textSecond, fontSize: theme.labelFontSizeSM, lineHeight: 18 },
  date: { textAlign: 'right' },
  input: { flex: 1, borderWidth: 0, backgroundColor: 'transparent', textAlign: 'right' },
  remark: { minHeight: 60, paddingVertical: theme.cardPadding, borderWidth: 0, backgroundColor: 'transparent' },
  contact: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: theme.cardPadding,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  points: { padding: theme.cardPadding },
  pointsRow: { flexDirection: 'row', alignItems: 'center' },
  pointsInput: { width: 120, marginRight: 12 },
  price: { color: theme.priceColor, fontSize: theme.labelFontSizeMD },
  amounts: { paddingVertical: 6, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  block: { padding: theme.cardPadding, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  footer: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: theme.cardPadding, paddingTop: 8 },
  total: { color: theme.textColor, fontSize: theme.labelFontSizeMD },
  due: { fontSize: 24 },
  submit: { minWidth: 116, marginBottom: 8 },
  success: { alignItems: 'center', gap: 12, padding: 24 },
  successText: { color: theme.textColor, fontSize: theme.labelFontSizeLG },
});
