import { createRef, type ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { Price } from '@/components/goods/Price';
import { CustomFields } from '@/components/orders/CustomFields';
import { AmountRow, GoodsStrip } from '@/components/orders/OrderParts';
import { reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import type { Command } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { TextArea } from '@/kit/fields/TextArea';
import { Label } from '@/kit/Label';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { UploadImager } from '@/kit/pictures/UploadImager';
import { theme } from '@/kit/theme';
import { confirmLines } from '@/models/orders/goodsRecords';
import { StoreProfileService } from '@/services/account/profile';
import { FeeService, type FreightQuery } from '@/services/cart/fee';
import { AnnexService } from '@/services/orders/annex';
import { type ConfirmData, type ConfirmSupplier, PlacingService } from '@/services/orders/placing';
import { Checkout } from './checkout';
import { clean, freightQueries } from './costs';
import { awaitedAddress, hasChoices, mayDiscount, newDraft, readConfirmData, renewConfirmData } from './draft';
import { OrderSubmission } from './orderSubmission';
import { DeliveryRows, PlaceCard } from './PlaceCards';
import { Place } from './place';
import { DiscountRows, MarketingCard } from './Reductions';
import { money } from './sections';
import { EARLIER_TEXT, type Submission } from './submission';
import { TermRows } from './TermRows';

interface ConfirmParams {
  /** The goods as Base64 text. */
  productinfo: string;
  /** 1 or true: staff order for a buyer. */
  worker: boolean | number;
  user: { buyerId?: number; buyerName?: string };
  /** The order has been accepted. */
  onPlaced: unknown;
  /** The message that says so is gone. */
  onSubmitNoticed: unknown;
  /** Staff go back after their order. */
  onCallBack: unknown;
}

const run = (callback: unknown) => {
  if (typeof callback === 'function') callback();
};

/** Settles what an order needs, keeps its amounts true and places it. */
export default class OrderConfirm extends BasePage {
  protected params = this.getNavigationParams<ConfirmParams>();
  protected checkout = new Checkout(this.startDraft(), {
    redraw: this.redraw,
    isOnTop: () => this.isOnTop(),
    leave: (...link) => {
      this.goLeftBack();
      if (link[0]) NavigateHelper.follow(link);
    },
    freightQueries: () => this.freightQueries(),
    renew: (done) => this.renewOrderData(done),
  });
  private place = new Place(this.checkout);
  private fields = createRef<CustomFields>();
  protected submission: Submission = new OrderSubmission(this.checkout, {
    productinfo: this.params.productinfo ?? '',
    fields: this.fields,
    placed: () => run(this.params.onPlaced),
    noticed: () => run(this.params.onSubmitNoticed),
    wentBack: () => run(this.params.onCallBack),
  });

  override state: FrameState = { pageTitle: '确认订单', isShowLoadAnim: true, isLoad: true };

  private startDraft() {
    const worker = Number(this.params.worker) === 1;
    const buyerId = worker ? Number(this.params.user?.buyerId) || 0 : user.fkId;
    if (worker) user.serve(buyerId);
    return { ...newDraft(wholesale.coreConfig), worker, buyerId };
  }

  protected freightQueries(): FreightQuery[] {
    return freightQueries(this.checkout.draft);
  }

  // ---- loading

  override _componentDidMount() {
    this.loadRights();
    this.submission.resume(() => this.calcOrderData((start) => this.initialize(true, start)));
    this.onReturn(this.place.settleArea);
  }

  override _componentWillUnmount() {
    this.submission.close();
    this.checkout.close();
  }

  /** Whoever goes back for two boxes more would order them to the usual address, without his remark and discount. */
  protected override isUnsent() {
    const { draft } = this.checkout;
    return draft.stage === 'open' && !this.submission.isDoubted && hasChoices(draft);
  }

  override parseCommander([command, told]: Command) {
    if (command === 'address_changed' && told.id === this.checkout.draft.consignee.id)
      this.place.onCallBackEvent('set', told);
    // The same goods were ordered on another page that a notification has opened: this one closes.
    if (command !== 'order_placed' || !this.submission.isForestalled(told)) return;
    this.onReturn(() => {
      Toast.message(EARLIER_TEXT, 2);
      this.goToBack();
    });
  }

  protected loadRights() {
    const { checkout } = this;
    const { worker, buyerId } = checkout.draft;
    if (worker) {
      const read = () =>
        checkout.change({
          discountAuthority: wholesale.canOperate('XS_DD_ZDH'),
          receiveAuthority: wholesale.canOperate('XS_DD_SK'),
          attachAuthority: wholesale.canOperate('XS_DD_FJ'),
        });
      return this.renewRights(read);
    }
    StoreProfileService.getIsShowMySalesMan(
      'orderconfir',
      // Once the order can be sent, nothing moves any more: a press on what stands below would land beside it.
      (ok, shown) => checkout.draft.isInitCompleted || checkout.change({ showMySalesMan: ok && shown }),
      buyerId,
    );
    StoreProfileService.getContactTips((ok, tips) => {
      if (ok && tips?.ContactButtonTip) checkout.change({ contactButtonTip: tips.ContactButtonTip });
    });
  }

  /** Asks for the confirmation data; `done` gets the step that fills the page with them. */
  protected calcOrderData(done: (start: () => void) => void) {
    PlacingService.initOrderConfirmData(this.checkout.draft.buyerId, this.params.productinfo ?? '', (ok, data) => {
      if (ok) done(() => this.initOrderData(data));
      else this.failLoading(data);
    });
  }

  /** Loads the order's data again after a refusal. If that fails, the old ones stay. */
  protected renewOrderData(done: () => void) {
    const { draft, fees } = this.checkout;
    PlacingService.initOrderConfirmData(
      draft.buyerId,
      this.params.productinfo ?? '',
      this.latest('renewed', (ok, data) => {
        if (ok) {
          this.checkout.change(renewConfirmData(draft, data));
          fees.reduce();
        }
        done();
      }),
    );
  }

  protected failLoading(message: string) {
    if (!this.alive) return;
    const reason = reasonOf(message);
    Toast.message(reason ? `订单结算失败：${reason}` : '订单结算失败！', 2, () => this.isOnTop() && this.goToBack());
  }

  protected initialize(force: boolean, done: () => void) {
    this.withSettings((site) => {
      const { PTInvoiceRate = 0, ZZInvoiceRate = 0, IsGoodsTrading, IsEnableLogisticsExp } = site;
      this.checkout.change({
        site,
        isGoodsTrading: IsGoodsTrading,
        isEnableLogisticsExp: IsEnableLogisticsExp,
        invoiceRate: { PTInvoiceRate, ZZInvoiceRate, IsInvoice: false },
      });
      this.settleConsignee();
      done();
      this.setState({ isLoad: false });
    }, force);
  }

  private settleConsignee() {
    const { areaId, selectAddress } = user.area;
    const hasArea = this.checkout.draft.site.AddressAssignDepot && areaId > 0;
    if (!hasArea || selectAddress) return this.place.getDefaultAddress();
    const open = () => void this.place.onCallBackEvent('open');
    const buttons = [{ text: '关闭' }, { text: '完善', main: true, press: open }];
    ask({ title: '提示', text: '您在浏览商品过程中选择了一个区域，请完善收货信息', buttons });
  }

  private initOrderData(data: ConfirmData) {
    this.checkout.change(readConfirmData(data));
    this.loadConditions();
  }

  /** Loads what freight and tax depend on. The order can be sent once that is here and the amount is known. */
  protected loadConditions() {
    const loads = [this.initInvoiceInfo, this.initFreightInfo, this.submission.prepare];
    if (this.checkout.draft.isEnableLogisticsExp) loads.push((done) => this.place.getLogisticsList(done));
    let open = loads.length;
    const loaded = () => {
      open -= 1;
      if (open) return;
      this.checkout.fees.calOrderDiscount();
      this.checkout.fees.whenKnown(() => this.checkout.change({ isInitCompleted: true }));
    };
    for (const load of loads) load(loaded);
  }

  private initInvoiceInfo = (done: () => void) => {
    const { checkout } = this;
    const { buyerId, invoiceRate } = checkout.draft;
    FeeService.initInvoiceInfo(buyerId, invoiceRate, (ok, stored) => {
      if (!this.alive) return;
      checkout.change({ isInvoiceLost: !ok });
      if (ok) {
        checkout.change({
          invoiceRate: stored.invoiceRate,
          invoiceState: { invoiceInfo: stored.invoiceInfo },
          invoice: stored.invoice,
          invoiceId: stored.InvoiceId,
          invoiceType: stored.InvoiceType,
          usualInvoiceType: stored.InvoiceType,
          usualInvoiceInfo: stored.invoiceInfo,
          nowInvoiceRate: stored.nowInvoiceRate,
        });
      }
      done();
    });
  };

  private reloadInvoice = () => {
    const { checkout } = this;
    checkout.change({ isInitCompleted: false });
    this.initInvoiceInfo(() => {
      checkout.change({ isInitCompleted: true });
      checkout.fees.calInvRate();
    });
  };

  private initFreightInfo = (done: () => void) =>
    this.checkout.insist<boolean>(
      (answer) => AnnexService.isFreeFreight(this.checkout.draft.buyerId, answer),
      (ok, isFree) => {
        this.checkout.change({ freightMode: ok && isFree ? 0 : 1 });
        done();
      },
    );

  // ---- the page

  showOrderGoodsList = () => {
    const callback = this.onChangeGoodsCallback;
    NavigateHelper.navigate('OrderGoodsList', { type: 1, sources: this.checkout.draft.suppliers, callback });
  };

  onChangeGoodsCallback = (suppliers: ConfirmSupplier[]) => this.checkout.change({ suppliers });

  protected renderGoods(): ReactNode {
    const { suppliers } = this.checkout.draft;
    const products = suppliers.flatMap((supplier) => supplier.Products ?? []);
    const goods = confirmLines(suppliers);
    const gifts = products.flatMap((product) => product.ProGifts ?? []);
    return (
      <GoodsStrip
        goods={goods}
        kinds={goods.length + gifts.length}
        quantity={suppliers.reduce((sum, supplier) => sum + (Number(supplier.Quantity) || 0), 0)}
        open={this.showOrderGoodsList}
      />
    );
  }

  private renderContact() {
    const { worker, showMySalesMan, contactButtonTip } = this.checkout.draft;
    if (worker || !showMySalesMan) return null;
    const open = () => NavigateHelper.navigate('MySalesMan');
    return (
      <View style={styles.contact}>
        <Label style={[styles.label, pageStyles.flex1]} text={contactButtonTip} />
        <Button size="sm" type="secondary" title="联系管家" onPress={open} />
      </View>
    );
  }

  protected renderMarketing(): ReactNode {
    return <MarketingCard checkout={this.checkout} />;
  }

  /** The freight, or the way to ask for it again. */
  protected renderFreight(text: string): ReactNode {
    const { draft, fees } = this.checkout;
    if (draft.isFetched || !draft.isEnableLogisticsExp) return null;
    return (
      <AmountRow name="运费" text={text}>
        {fees.isFreightLost ? (
          <Button type="link" size="sm" title="获取失败，请点击重试" onPress={fees.retryFreight} />
        ) : null}
      </AmountRow>
    );
  }

  protected renderAmounts(): ReactNode {
    const { productAmount, discountAmount, freight, taxes } = this.checkout.draft;
    return (
      <>
        <AmountRow name="货品总金额" text={money(productAmount)} />
        <AmountRow name="优惠金额" text={money(discountAmount)} />
        {this.renderFreight(money(freight))}
        <AmountRow name="税费" text={money(taxes)} />
      </>
    );
  }

  /** One letter is enough: the page is not drawn again for each. */
  private noteFields = () => {
    if (!this.checkout.draft.hasOwnFields) this.checkout.change({ hasOwnFields: true });
  };

  /** What stands only on the page of ordinary orders, under the amounts. */
  protected renderUpload(): ReactNode {
    const { attachAuthority, virtualImage } = this.checkout.draft;
    return (
      <>
        <CustomFields ref={this.fields} onTyped={this.noteFields} />
        {attachAuthority ? (
          <View style={styles.block}>
            <Label style={styles.label} text="上传附件" />
            <UploadImager
              maxCount={9}
              buttonText="添加图片"
              idKey="virtual"
              selectImages={virtualImage}
              onChooseImageCompleted={(images) => this.checkout.change({ virtualImage: images })}
            />
          </View>
        ) : null}
      </>
    );
  }

  /** What is paid now, and what the button says. */
  protected amountDue(): { due: number; points: number; title: string } {
    const { payables, payableIntegral } = this.checkout.draft;
    return { due: payables, points: payableIntegral, title: '提交订单' };
  }

  private renderFooter() {
    const { stage, isInitCompleted, consignee, isFetched } = this.checkout.draft;
    const isBusy = stage !== 'open' && stage !== 'placed';
    const isReady = isInitCompleted && (consignee !== awaitedAddress || isFetched);
    const { due, points, title } = this.amountDue();
    return (
      <View style={[pageStyles.footerOrder, styles.footer]}>
        <View style={pageStyles.footerDue}>
          <Label text="实付款：" />
          <Price price={clean(due)} grade={points} size="xxl" />
        </View>
        <Button
          size="lg"
          type="primary"
          title={isBusy ? '正在提交' : title}
          disabled={!isReady || isBusy}
          onPress={this.submission.onSubmitOrder}
          style={styles.submit}
        />
      </View>
    );
  }

  override _render() {
    const { checkout, place } = this;
    const { draft } = checkout;
    const hasDiscount = mayDiscount(draft);
    return (
      <View style={pageStyles.flex1}>
        {/* The address may be that of a branch. */}
        <CustomerLine name={this.params.user?.buyerName} />
        <ScrollView style={pageStyles.flex1} keyboardShouldPersistTaps="handled">
          {/* From the press on the button the page shows what is being ordered. */}
          <View style={pageStyles.cards} pointerEvents={draft.stage === 'open' ? 'auto' : 'none'}>
            <PlaceCard place={place} />
            <Card>
              <DeliveryRows place={place} />
              <TermRows checkout={checkout} reload={this.reloadInvoice} isLast={!hasDiscount} />
              {hasDiscount ? <DiscountRows checkout={checkout} /> : null}
            </Card>
            {this.renderGoods()}
            <Card>
              <TextArea
                maxLength={800}
                placeholder="选填：给商家留言（800字以内）"
                defaultValue={draft.buyRemark}
                onChangeText={(buyRemark) => {
                  const isFirst = !draft.buyRemark;
                  Object.assign(draft, { buyRemark });
                  // From now on a swipe back is asked about, too.
                  if (isFirst) this.redraw();
                }}
                style={styles.remark}
              />
            </Card>
            {this.renderContact()}
            {this.renderMarketing()}
            <View style={styles.amounts}>{this.renderAmounts()}</View>
            {this.renderUpload()}
          </View>
        </ScrollView>
        {this.renderFooter()}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  label: { marginRight: 12 },
  remark: { minHeight: 60, paddingVertical: theme.cardPadding, borderWidth: 0, backgroundColor: 'transparent' },
  contact: {
    flexDirection: 'row',
    alignItems: 'center',
    padding: theme.cardPadding,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  amounts: { paddingVertical: 6, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  block: { padding: theme.cardPadding, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
  footer: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: theme.cardPadding, paddingTop: 8 },
  submit: { minWidth: 116, marginBottom: 8 },
});
