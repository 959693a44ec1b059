import type { ReactNode } from 'react';
import { AmountRow, GoodsStrip } from '@/components/business/OrderParts';
import { Toast } from '@/components/Toast';
import { NO_REPLY_TEXT } from '@/core/answer';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat } from '@/core/utils/common';
import type { PageProps } from '@/pages/BasePage';
import { type GroupConfirmData, type GroupGoods, GroupOrder } from '@/services/groupOrder';
import { MarketActivityService } from '@/services/market';
import { PaymentService } from '@/services/payment';
import { placeFault, placeFields } from './draft';
import { clean } from './fees';
import OrderConfirm from './OrderConfirm';

/** Confirms an order of one product in a group buy or a presale. It is paid online, often with a deposit first. */
export default class GroupOrderComfirm extends OrderConfirm {
  /** 1 group buying, 2 presale. */
  private groupFlag = Number(this.getNavigationParams().groupFlag) || 2;
  private data: GroupConfirmData = {};
  /** Leads to the payment of the accepted order. */
  private payText = '';
  /** The buyer's orders in the activity before a submission that got no reply. */
  private before = -1;

  constructor(props: PageProps) {
    super(props);
    const payData = [{ Id: 2, TypeName: '在线支付' }];
    Object.assign(this.draft, { worker: false, buyerId: user.fkId, payTypeId: 2, payData });
  }

  protected override loadRights() {
    this.pageVisit(this.groupFlag === 1 ? 'GroupConfirm' : 'PresellConfirm');
  }

  protected override calcOrderData(done: (start: () => void) => void) {
    GroupOrder.initGroupOrderConfirmData(this.params.productinfo ?? '', (ok, data) => {
      if (ok) done(() => this.fill(data));
      else this.failLoading(data);
    });
  }

  private fill(data: GroupConfirmData) {
    const { GroupType, SupplierId = 0, SettleType } = data;
    this.data = { ...data, Goods: (data.Goods ?? []).map((one) => ({ ...one, Flag: this.groupFlag, GroupType })) };
    const [Quantity, Amount, weight] = [data.TotalQuantity, data.TotalAmount, data.TotalWeight].map(
      (sum) => Number(sum) || 0,
    );
    // The freight is asked for the order as a whole.
    const whole = { GoodsId: 0, Quantity, Amount, Weight: Quantity ? weight / Quantity : 0 };
    const FreeFreight = this.isSupplierFree() ? 1 : 0;
    this.change({
      productAmount: Amount,
      payables: Number(data.TotalOrderAmount) || 0,
      suppliers: [{ SupplierId, SettleType, FreeFreight, Quantity, Products: [{ Goods: [whole] }] }],
    });
    this.loadConditions();
  }

  private isSupplierFree = () => ['1', 'true'].includes(String(this.data.IsFreeFreight).toLowerCase());

  override showOrderGoodsList = () => {
    const callback = (Goods: GroupGoods[]) => {
      this.data = { ...this.data, Goods };
      this.redraw();
    };
    NavigateHelper.navigate('OrderGoodsList', { type: 3, sources: this.data.Goods, callback });
  };

  // ---- submission

  override onSubmitOrder() {
    const { draft } = this;
    if (draft.isSubmitOrder) return;
    const fault = draft.isPlaced ? '' : placeFault(draft);
    if (fault) return void Toast.message(fault);
    this.change({ isSubmitOrder: true });
    if (draft.isPlaced) this.getRecordToken(this.payText);
    else this.fees.settled((ok, message) => (ok ? this.countOrders() : this.failSubmit(message)));
  }

  /** A submission that got no reply may have come through: then there is one order more than before it. */
  private countOrders() {
    const of = { flag: this.groupFlag, buyerId: this.draft.buyerId, groupId: this.data.GroupId ?? 0 };
    MarketActivityService.getGroupOrderCount(of, (ok, count) => {
      if (!this.alive) return;
      if (!ok && count === NO_REPLY_TEXT) return this.failSubmit(count);
      if (ok && this.before >= 0 && count > this.before) {
        Toast.message('订单提交成功！');
        return this.leaveTo(this.groupFlag === 1 ? 'Group' : 'Presale');
      }
      this.before = ok ? count : -1;
      this.place();
    });
  }

  private place() {
    const { draft, data } = this;
    const { SupplierId = 0, SettleType, SupplierName, Freight } = data;
    const IsFreeFreight = this.isSupplierFree();
    const isCharged = draft.deliveryType === 0 && draft.isEnableLogisticsExp && draft.freightMode === 1;
    const order = {
      ...placeFields(draft),
      Flag: this.groupFlag,
      GroupId: data.GroupId ?? 0,
      GroupItemId: data.GroupItemId ?? 0,
      ProductId: data.ProductId ?? 0,
      Earnest: data.TotalEarnest,
      TotalAmount: draft.productAmount,
      TotalOrderAmount: draft.payables,
      Taxes: draft.taxes,
      Freight: draft.freight,
      FreeFreight: isCharged ? IsFreeFreight : draft.freightMode === 0,
      TotalWeight: data.TotalWeight ?? 0,
      PaymentId: 0,
      InvoiceType: draft.invoiceType,
      Goods: data.Goods ?? [],
      Supplier: { SupplierId, SettleType, SupplierName, Freight, IsFreeFreight },
    };
    GroupOrder.submitGroupOrder(order, (ok, outcome) => {
      if (!this.alive) return;
      if (ok || outcome !== NO_REPLY_TEXT) this.before = -1;
      if (!ok) return this.failSubmit(outcome);
      const { Result, Content = '' } = outcome;
      if (Result === 'OK') {
        this.payText = Content;
        this.draft.isPlaced = true;
        return this.getRecordToken(Content);
      }
      this.failSubmit(Result === 'Limit' ? `提交失败:${Content}` : Content);
      if (Result === 'Limit') NavigateHelper.navigate('Group');
    });
  }

  protected override getRecordToken(data: string) {
    PaymentService.getRecordToken(data, (ok, recordToken) => {
      if (!ok) return this.failSubmit(recordToken);
      this.change({ isSubmitOrder: false });
      if (this.isOnTop()) NavigateHelper.navigate('TradePay', { recordToken });
    });
  }

  // ---- the page

  /** A presale without a deposit is paid as a whole. */
  private isWhole = () => this.groupFlag === 2 && Number(this.data.GroupType) === 1;

  protected override getGoodsComponent(): ReactNode {
    const { Goods = [], TotalQuantity = 0 } = this.data;
    const digits = this.draft.site.QuantityDigits;
    return (
      <GoodsStrip
        goods={Goods}
        kinds={Goods.length}
        quantity={TotalQuantity}
        digits={digits}
        open={this.showOrderGoodsList}
      />
    );
  }

  protected override getMarketingComponent(): ReactNode {
    return null;
  }

  protected override getUploadComponent(): ReactNode {
    return null;
  }

  protected override getAmountItemsComponent(): ReactNode {
    const { productAmount, freight, taxes, payables } = this.draft;
    const earnest = Number(this.data.TotalEarnest) || 0;
    const text = (amount: number) => String(formatFloat(clean(amount)));
    return (
      <>
        <AmountRow name="货品总金额" text={text(productAmount)} />
        {this.renderFreight(text(freight))}
        <AmountRow name="税费" text={text(taxes)} />
        <AmountRow name="订单总金额" text={text(payables)} />
        {this.isWhole() ? null : (
          <>
            <AmountRow name="定金" text={text(earnest)} />
            <AmountRow name="尾款" text={text(payables - earnest)} />
          </>
        )}
      </>
    );
  }

  protected override getPaymentAmountComponent() {
    const due = this.isWhole() ? this.draft.payables : Number(this.data.TotalEarnest) || this.draft.payables;
    return { due, points: 0, title: this.groupFlag === 1 ? '提交拼团' : '提交预售' };
  }
}
