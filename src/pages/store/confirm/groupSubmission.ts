import { type Done, isInDoubt, reasonOf } from '@/core/answer';
import { pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { type LookFirst, lookFirst } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import {
  type GroupConfirmData,
  type GroupOrderParam,
  type GroupOutcome,
  GroupPlacingService,
} from '@/services/marketing/groupPlacing';
import { MarketActivityService } from '@/services/marketing/market';
import { goodsText } from '@/services/orders/placing';
import { PaymentService } from '@/services/payment/payment';
import type { Checkout } from './checkout';
import type { Draft } from './draft';
import { orderTerms, placeFault } from './order';
import { EARLIER_TEXT, PLACED_TEXT, Submission } from './submission';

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
  const isCharged = !of.isFetched && of.isEnableLogisticsExp && of.freightMode === 1;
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

/** Where the server gives no reason. */
const REFUSED = '订单提交失败！';
/** The result of an order that had to be looked for. */
const FOUND = 'Found';

/** Places a group order, whose outcome comes with the answer. */
export class GroupSubmission extends Submission {
  protected readonly subjects: readonly [name: string];
  private readonly groupId: number;
  /** How many orders the buyer had placed in the activity when the page opened. */
  private count?: number;
  private sent: LookFirst<{ count: number }, GroupOutcome>;

  constructor(
    checkout: Checkout,
    private group: GroupBuy,
    productinfo: string,
  ) {
    super(checkout);
    this.groupId = Number(/<GroupId>(\d+)/.exec(goodsText(productinfo))?.[1]);
    this.subjects = [`group_${group.flag}_${this.groupId}`];
    this.sent = lookFirst({
      name: this.subjects[0],
      find: ({ count }, done) =>
        // Once this page is closed, the next one looks for the order.
        checkout.alive &&
        this.countOrders((ok, now) => (ok ? done(true, now > count ? { Result: FOUND } : null) : done(false, now))),
    });
  }

  private countOrders(done: Done<number>): void {
    const { groupId, group, checkout } = this;
    MarketActivityService.getGroupOrderCount({ flag: group.flag, buyerId: checkout.draft.buyerId, groupId }, done);
  }

  override resume(next: () => void): void {
    this.sent.checkEarlier((ok, outcome) => (ok && outcome ? this.finish(outcome, EARLIER_TEXT) : next()));
  }

  override prepare = (done: () => void): void =>
    this.checkout.insist<number>(
      (answer) => this.countOrders(answer),
      (ok, count) => {
        if (ok) this.count = count;
        done();
      },
    );

  protected isReady(): boolean {
    const fault = placeFault(this.checkout.draft);
    feedback.message(fault);
    return !fault;
  }

  protected place(): void {
    this.checkout.change({ stage: 'sending' });
    const order = groupParam(this.checkout.draft, this.group);
    this.sent.write(
      this.count === undefined ? null : { count: this.count },
      (done) => GroupPlacingService.submitGroupOrder(order, done),
      (ok, outcome) => {
        if (ok) this.finish(outcome);
        else if (isInDoubt(outcome) || !outcome) this.fail(outcome);
        else this.refuse(reasonOf(outcome) || REFUSED);
      },
    );
  }

  private finish({ Result, Content = '' }: GroupOutcome, said = PLACED_TEXT): void {
    const { checkout, group } = this;
    pushCommander('refresh_order_count');
    if (Result === 'OK' && !checkout.alive) feedback.message(said);
    else if (Result === 'OK') {
      this.accept((done) => PaymentService.getRecordToken(Content, done));
      this.getRecordToken();
    } else if (Result === FOUND) {
      checkout.change({ stage: 'placed' });
      feedback.message(said);
      checkout.page.leave(group.flag === 1 ? 'Group' : 'Presale');
    } else {
      this.refuse(Result === 'Limit' ? `提交失败:${Content}` : Content || REFUSED);
      if (Result === 'Limit' && checkout.alive) NavigateHelper.navigate('Group');
    }
  }

  protected openPayment(recordToken: string): void {
    if (this.checkout.page.isOnTop()) this.checkout.page.leave('TradePay', { recordToken });
  }
}
