import { NO_REPLY_TEXT } from '@/core/answer';
import { feedback } from '@/core/feedback';
import { NavigateHelper } from '@/core/navigation/navigate';
import { type GroupConfirmData, GroupOrder, type GroupOrderParam } from '@/services/marketing/groupOrder';
import { MarketActivityService } from '@/services/marketing/market';
import type { Desk } from './desk';
import type { Draft } from './draft';
import { orderTerms, placeFault } from './order';
import { Submission } from './submission';

/** What is bought in an activity. */
export interface GroupBuy {
  /** 1 group buying, 2 presale. */
  flag: number;
  data: GroupConfirmData;
}

export const isSupplierFree = ({ IsFreeFreight }: GroupConfirmData): boolean =>
  ['1', 'true'].includes(String(IsFreeFreight).toLowerCase());

function groupParam(of: Draft, { flag, data }: GroupBuy): GroupOrderParam {
  const { SupplierId = 0, SettleType, SupplierName, Freight } = data;
  const IsFreeFreight = isSupplierFree(data);
  const isCharged = of.deliveryType === 0 && of.isEnableLogisticsExp && of.freightMode === 1;
  return {
    ...orderTerms(of),
    Flag: flag,
    GroupId: data.GroupId ?? 0,
    GroupItemId: data.GroupItemId ?? 0,
    ProductId: data.ProductId ?? 0,
    Earnest: data.TotalEarnest,
    TotalAmount: of.productAmount,
    TotalOrderAmount: of.payables,
    Taxes: of.taxes,
    Freight: of.freight,
    FreeFreight: isCharged ? IsFreeFreight : of.freightMode === 0,
    TotalWeight: data.TotalWeight ?? 0,
    PaymentId: 0,
    InvoiceType: of.invoiceType,
    Goods: data.Goods ?? [],
    Supplier: { SupplierId, SettleType, SupplierName, Freight, IsFreeFreight },
  };
}

/** Places a group order, whose outcome comes with the answer. */
export class GroupSubmission extends Submission {
  /** The buyer's orders in the activity before a submission that got no reply. */
  private before = -1;

  constructor(
    desk: Desk,
    private group: GroupBuy,
  ) {
    super(desk);
  }

  protected isReady(): boolean {
    const fault = placeFault(this.desk.draft);
    feedback.message(fault);
    return !fault;
  }

  /** A submission that got no reply may have come through: then there is one order more than before it. */
  protected place(): void {
    const { desk, group } = this;
    const of = { flag: group.flag, buyerId: desk.draft.buyerId, groupId: group.data.GroupId ?? 0 };
    MarketActivityService.getGroupOrderCount(of, (ok, count) => {
      if (!desk.alive) return;
      if (!ok && count === NO_REPLY_TEXT) return this.fail(count);
      if (ok && this.before >= 0 && count > this.before) {
        feedback.message('订单提交成功！');
        return desk.page.leave(group.flag === 1 ? 'Group' : 'Presale');
      }
      this.before = ok ? count : -1;
      this.submit();
    });
  }

  private submit(): void {
    GroupOrder.submitGroupOrder(groupParam(this.desk.draft, this.group), (ok, outcome) => {
      if (!this.desk.alive) return;
      if (ok || outcome !== NO_REPLY_TEXT) this.before = -1;
      if (!ok) return this.fail(outcome);
      const { Result, Content = '' } = outcome;
      if (Result === 'OK') {
        this.accept(Content);
        return this.getRecordToken();
      }
      this.fail(Result === 'Limit' ? `提交失败:${Content}` : Content);
      if (Result === 'Limit') NavigateHelper.navigate('Group');
    });
  }

  /** The page stays beneath the cashier. */
  protected openPayment(recordToken: string): void {
    if (this.desk.page.isOnTop()) NavigateHelper.navigate('TradePay', { recordToken });
  }
}
