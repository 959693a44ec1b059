import { type Done, isLost, reasonOf } from '@/core/answer';
import { feedback } from '@/core/feedback';
import { latest } from '@/core/flow/latest';
import { exact, FeeService, type FreightQuery } from '@/services/cart/fee';
import { askFirst } from '@/services/refusals';
import {
  allowedPoints,
  type Costs,
  clean,
  couponBase,
  discountBase,
  discountKinds,
  freightQueries,
  goodsDue,
  orderDiscount,
  pointsBase,
  pointsMoney,
} from './costs';

/** Keeps an order's amounts true while the buyer changes what they depend on. */
export class OrderFees {
  private onlyPoints = latest();
  private onlyFreight = latest();
  /** The points that the user asked for. Depending on coupons and discounts, the order may take fewer. */
  private wanted = 0;
  /** The server is being asked what the points are worth. */
  private pointsOpen = false;
  /** The user has been told why the points pay nothing. */
  private arePointsTold = false;
  /** How many questions about the freight have no answer yet. */
  private freightOpen = 0;
  /** Why the freight is unknown; empty if the user has been told. Null: it is known. */
  private freightFault: string | null = null;
  /** Steps that wait until no amount is being asked for. */
  private waiting: (() => void)[] = [];

  constructor(
    readonly of: Costs,
    private changed: () => void,
    /** What is asked for the freight; a group order asks once. */
    private queries: (of: Costs) => FreightQuery[] = freightQueries,
    private ask: Pick<typeof FeeService, 'calFreight' | 'calDeductionTotal'> = FeeService,
  ) {}

  /** The freight could not be learnt: the amounts lack it. */
  get isFreightLost(): boolean {
    return this.freightFault !== null;
  }

  /** Drops the answers still on their way. */
  close(): void {
    this.onlyPoints.cancel();
    this.onlyFreight.cancel();
    this.waiting = [];
  }

  /** Runs once no amount is on its way. */
  whenKnown(step: () => void): void {
    this.waiting.push(step);
    this.report();
  }

  /** Asks for the freight again, and tells the user if that fails. */
  retryFreight = (): void => {
    this.calFreight();
    this.whenKnown(() => this.freightFault && feedback.message(this.freightFault));
  };

  /** Answers once every amount is known. It refuses if the user would pay more than the page showed when he pressed. */
  settled(done: Done<null>): void {
    const { of, pointsOpen: wantsPoints } = this;
    const seen = of.payables;
    if (this.isFreightLost) this.calFreight();
    this.whenKnown(() => {
      const fault = this.freightFault;
      const goOn = () => done(true, null);
      if (fault === '' || isLost(fault)) return done(false, String(fault));
      if (wantsPoints && !of.deductionTotal) {
        return done(false, this.arePointsTold ? '' : '积分未能抵扣金额，请核对后再提交');
      }
      if (of.payables > seen) return done(false, '订单金额已更新，请核对后再提交');
      if (fault === null) return goOn();
      // Some servers refuse to tell the freight, but take the order.
      const question = `${reasonOf(fault)}\n是否继续提交订单？`.trim();
      askFirst('运费获取失败', question, goOn, () => done(false, ''), ['继续提交', '取消']);
    });
  }

  private report(): void {
    this.changed();
    if (this.pointsOpen || this.freightOpen) return;
    const all = this.waiting;
    this.waiting = [];
    for (const one of all) one();
  }

  deductPoints(wanted: number | null): void {
    const { of } = this;
    this.wanted = wanted ?? 0;
    const points = allowedPoints(of, this.wanted);
    of.useIntegral = wanted === null ? '' : points;
    this.pointsOpen = points > 0;
    if (!points) {
      this.onlyPoints.cancel();
      of.deductionTotal = 0;
      return this.calOrderDiscount();
    }
    this.report();
    this.ask.calDeductionTotal(
      points,
      this.onlyPoints((...answer) => {
        const base = pointsBase(of);
        const worth = answer[0] ? answer[1] : 0;
        const isOver = clean(worth) > base;
        const limit = isOver ? `积分抵扣金额大于订单金额(不含运费)，最多允许抵扣：${base}元` : '';
        const fault = answer[0] ? limit : answer[1];
        this.arePointsTold = fault !== '';
        if (fault) feedback.message(fault);
        of.deductionTotal = Math.max(0, isOver ? base : worth);
        this.pointsOpen = false;
        this.calOrderDiscount();
      }),
    );
  }

  onSwitchGrade(on: boolean): void {
    this.of.useGrade = on;
    this.deductPoints((on && Math.max(0, Math.floor(clean(this.of.maxUseIntegral)))) || null);
  }

  onChangeIntegral(points: number | null): void {
    this.deductPoints(points);
  }

  private applyDiscount(): void {
    const { of } = this;
    const { amount, entered } = orderDiscount(of.discount_index, of.orderDiscountValue, discountBase(of));
    of.orderDiscountAmount = amount;
    of.orderDiscountValue = entered;
  }

  /** The freight is asked for last: once its answer is here, all amounts are up to date. */
  calOrderDiscount(): void {
    this.applyDiscount();
    this.applyRates();
    this.calFreight();
  }

  /** After a change of the goods, the coupon or the whole-order discount: the points may no longer fit, or fit again. */
  reduce(): void {
    const { of } = this;
    if (!of.isGoodsTrading) this.applyDiscount();
    const fit = allowedPoints(of, this.wanted) === Number(of.useIntegral) && of.deductionTotal <= pointsBase(of);
    if (of.useGrade && this.wanted > 0 && !(fit && of.deductionTotal > 0)) this.deductPoints(this.wanted);
    else this.calOrderDiscount();
  }

  onOrderDiscountTabChange(index: number): void {
    Object.assign(this.of, { discount_index: index, orderDiscountValue: null, orderDiscountAmount: 0 });
    this.reduce();
  }

  onOrderDiscountInputChange(entered: number | null): void {
    const isRate = discountKinds[this.of.discount_index].value === 'Rebate';
    if (isRate && Number(entered) > 1) return feedback.message('请输入正确的数据');
    this.of.orderDiscountValue = entered;
    this.reduce();
  }

  /** Applies a coupon, or takes the applied one off; false: nothing changed. */
  onSelectCoupon({ id, discountAmount }: { id: number; discountAmount: number }): boolean {
    const { of } = this;
    const amount = clean(discountAmount);
    if (amount <= 0) return false;
    const off = of.couponIds === id;
    if (!off && amount > couponBase(of)) {
      feedback.message('优惠金额大于订单金额(不含运费)');
      return false;
    }
    Object.assign(of, off ? { couponIds: 0, couponDiscount: 0 } : { couponIds: id, couponDiscount: amount });
    of.isCouponChosen = true;
    this.reduce();
    return true;
  }

  calFreight(): void {
    const { of } = this;
    const isFree = of.isFetched || of.freightMode === 0 || !of.isEnableLogisticsExp;
    if (!isFree && !of.deliveryId) return this.report();
    const queries = isFree ? [] : this.queries(of);
    this.onlyFreight.cancel();
    this.freightOpen = queries.length;
    this.freightFault = null;
    if (!queries.length) of.freight = 0;
    let sum = 0;
    // If the freight is asked for again meanwhile, these answers are ignored.
    const answered = this.onlyFreight((ok: boolean, freight: number | string | null) => {
      this.freightOpen -= 1;
      if (ok) sum = exact(sum + Number(freight));
      else if (!isLost(this.freightFault)) this.freightFault = String(freight);
      // After a lost reply the old freight stays.
      if ((ok && freight !== null) || (!this.freightOpen && !isLost(this.freightFault))) of.freight = sum;
      this.calPayablesAmount();
    });
    this.calPayablesAmount();
    for (const query of queries) this.ask.calFreight(query, answered);
  }

  calInvRate(): void {
    this.applyRates();
    this.report();
  }

  calPayablesAmount(): void {
    this.applyPayables();
    this.report();
  }

  private applyRates(): void {
    const { of } = this;
    of.taxes = FeeService.calInvRate({
      ProductAmount: goodsDue(of) - of.orderDiscountAmount,
      CouponDiscount: of.couponDiscount,
      DeductionTotal: pointsMoney(of),
      NowInvoiceRate: of.nowInvoiceRate,
    });
    this.applyPayables();
  }

  private applyPayables(): void {
    const { of } = this;
    const due = FeeService.calPayables({
      ProductAmount: of.productAmount,
      Freight: of.freight,
      Taxes: of.taxes,
      DiscountAmount: of.discountAmount,
      CouponDiscount: of.couponDiscount,
      OrderDiscountAmount: of.orderDiscountAmount,
      DeductionTotal: of.deductionTotal,
      useGrade: of.useGrade,
    });
    of.payables = Math.max(0, due);
  }
}
