import type { ReactNode } from 'react';
import { AmountRow, GoodsStrip } from '@/components/orders/OrderParts';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageProps } from '@/frame/BasePage';
import { groupLines } from '@/models/orders/goodsRecords';
import { PaidBy } from '@/models/orders/orderStates';
import { type GroupConfirmData, type GroupGoods, GroupPlacingService } from '@/services/marketing/groupPlacing';
import { freightWay } from './costs';
import { keepRemarks } from './draft';
import { type GroupBuy, GroupSubmission, isSupplierFree } from './groupSubmission';
import OrderConfirm from './OrderConfirm';
import { money } from './sections';

/** Confirms an order of one product in a group buy or a presale. It is paid online, often with a deposit first. */
export default class GroupOrderComfirm extends OrderConfirm {
  private group: GroupBuy = { flag: Number(this.getNavigationParams().groupFlag) || 2, data: {} };
  protected override submission = new GroupSubmission(this.checkout, this.group, this.params.productinfo ?? '');

  constructor(props: PageProps) {
    super(props);
    const payTypeId = PaidBy.online;
    const payData = [{ Id: payTypeId, TypeName: '在线支付' }];
    Object.assign(this.checkout.draft, { worker: false, buyerId: user.fkId, payTypeId, payData });
  }

  protected override loadRights() {
    this.pageVisit(this.group.flag === 1 ? 'GroupConfirm' : 'PresellConfirm');
  }

  protected override calcOrderData(done: (start: () => void) => void) {
    GroupPlacingService.initGroupOrderConfirmData(this.params.productinfo ?? '', (ok, data) => {
      if (!ok) return this.failLoading(data);
      done(() => {
        this.fill(data);
        this.loadConditions();
      });
    });
  }

  protected override renewOrderData(done: () => void) {
    const renewed = this.latest<GroupConfirmData>('renewed', (ok, data) => {
      if (ok) {
        this.fill(data);
        this.checkout.fees.reduce();
      }
      done();
    });
    GroupPlacingService.initGroupOrderConfirmData(this.params.productinfo ?? '', renewed);
  }

  private fill(data: GroupConfirmData) {
    const { flag: Flag, data: before } = this.group;
    const now = (data.Goods ?? []).map((one) => ({ ...one, Flag, GroupType: data.GroupType }));
    this.group.data = { ...data, Goods: keepRemarks<GroupGoods>(before.Goods ?? [], now) };
    const productAmount = Number(data.TotalAmount) || 0;
    this.checkout.change({ productAmount, payables: Number(data.TotalOrderAmount) || 0 });
  }

  /** The freight is asked for the order as a whole. */
  protected override freightQueries() {
    const { data } = this.group;
    const { productAmount } = this.checkout.draft;
    return [
      {
        ...freightWay(this.checkout.draft),
        SupplierId: data.SupplierId,
        SettleType: data.SettleType,
        FreeFreight: isSupplierFree(data),
        Quantity: data.TotalQuantity,
        Weight: data.TotalWeight,
        TotalAmount: productAmount,
        FreightAmount: productAmount,
      },
    ];
  }

  override showOrderGoodsList = () => {
    const callback = (Goods: GroupGoods[]) => {
      this.group.data = { ...this.group.data, Goods };
      this.checkout.redraw();
    };
    NavigateHelper.navigate('OrderGoodsList', { type: 3, sources: this.group.data.Goods ?? [], callback });
  };

  /** A presale without a deposit is paid as a whole. */
  private isWhole = () => this.group.flag === 2 && Number(this.group.data.GroupType) === 1;

  protected override renderGoods(): ReactNode {
    const { Goods = [], TotalQuantity = 0 } = this.group.data;
    return <GoodsStrip goods={groupLines(Goods)} quantity={TotalQuantity} open={this.showOrderGoodsList} />;
  }

  protected override renderMarketing(): ReactNode {
    return null;
  }

  protected override renderUpload(): ReactNode {
    return null;
  }

  protected override renderAmounts(): ReactNode {
    const { productAmount, freight, taxes, payables } = this.checkout.draft;
    const earnest = Number(this.group.data.TotalEarnest) || 0;
    return (
      <>
        <AmountRow name="货品总金额" text={money(productAmount)} />
        {this.renderFreight(money(freight))}
        <AmountRow name="税费" text={money(taxes)} />
        <AmountRow name="订单总金额" text={money(payables)} />
        {this.isWhole() ? null : (
          <>
            <AmountRow name="定金" text={money(earnest)} />
            <AmountRow name="尾款" text={money(payables - earnest)} />
          </>
        )}
      </>
    );
  }

  protected override amountDue() {
    const due = this.isWhole()
      ? this.checkout.draft.payables
      : Number(this.group.data.TotalEarnest) || this.checkout.draft.payables;
    return { due, points: 0, title: this.group.flag === 1 ? '提交拼团' : '提交预售' };
  }
}
