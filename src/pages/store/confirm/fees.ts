import type { Done } from '@/core/answer';
import { feedback } from '@/core/feedback';
import { latest } from '@/core/flow/latest';
import { toFloat } from '@/core/utils/common';
import { FeeService, type FreightQuery } from '@/services/fee';
import type { ConfirmSupplier } from '@/services/submit';

/** The whole-order discounts that staff may grant, with what the entered text must look like. */
export const discountKinds = [
  { name: '不优惠', value: '', reg: /^$/ },
  { name: '整单打折', value: 'Rebate', reg: /^(0|1|0\.\d{1,4})$/ },
  { name: '整单减价', value: 'Mins', reg: /^(0|[1-9]\d*|(0|[1-9]\d*)\.\d{1,4})$/ },
] as const;

/** What an order costs, and all that its cost depends on. */
export interface Costs {
  /** Goods, the promotions' discount and the applied coupon. */
  productAmount: number;
  discountAmount: number;
  couponIds: number;
  couponDiscount: number;
  /** Points: whether they are used, how many, and the money that the server gives for them. */
  useGrade: boolean;
  useIntegral: number | '';
  deductionTotal: number;
  maxUseIntegral: number;
  /** Money for a point. */
  deductRate: number;
  /** The whole-order discount: its kind, the entered text and the money. */
  discount_index: number;
  orderDiscountValue: string;
  orderDiscountAmount: number;
  /** Points come before the whole-order discount, else after it. */
  isGoodsTrading: boolean;
  /** 0 express, 1 pick-up. */
  deliveryType: number;
  /** 1: freight is charged to this buyer. */
  freightMode: number;
  isEnableLogisticsExp: boolean;
  deliveryId: number;
  consignee: { id?: number };
  buyerId: number;
  suppliers: ConfirmSupplier[];
  freight: number;
  /** In percent. */
  nowInvoiceRate: number;
  taxes: number;
  payables: number;
}

/** Takes the noise of binary fractions away: before amounts are compared, cut or shown. */
export const clean = (amount: unknown): number => toFloat(amount, 6);

const pointsMoney = (of: Costs) => (of.useGrade ? of.deductionTotal : 0);
const goodsDue = (of: Costs) => of.productAmount - of.discountAmount;

/** What each reduction may take at most. */
export const pointsBase = (of: Costs): number =>
  clean(goodsDue(of) - of.couponDiscount - (of.isGoodsTrading ? 0 : of.orderDiscountAmount));
export const discountBase = (of: Costs): number =>
  clean(goodsDue(of) - of.couponDiscount - (of.isGoodsTrading ? pointsMoney(of) : 0));
export const couponBase = (of: Costs): number => clean(goodsDue(of) - of.orderDiscountAmount - pointsMoney(of));

/** How many of the wanted points the order takes. */
export function allowedPoints(of: Costs, wanted: number): number {
  const byMoney = of.deductRate > 0 ? clean(pointsBase(of) / of.deductRate) : Number.POSITIVE_INFINITY;
  return Math.max(0, Math.floor(Math.min(wanted, clean(of.maxUseIntegral), byMoney)));
}

/** The number entered for a kind of discount; an unfinished or wrong text is none. */
export const readDiscount = (kind: number, text: string): number => {
  const { value, reg } = discountKinds[kind] ?? discountKinds[0];
  return value && reg.test(text) ? Number(text) : 0;
};

/** The money that the entered discount takes off, and the text, cut to what there is to take. */
export function orderDiscount(kind: number, text: string, base: number): { amount: number; text: string } {
  const entered = readDiscount(kind, text);
  const most = Math.max(0, base);
  if (discountKinds[kind]?.value === 'Rebate') {
    return { amount: entered > 0 && entered <= 1 ? clean(most * (1 - entered)) : 0, text };
  }
  return entered > most ? { amount: most, text: String(most) } : { amount: entered, text };
}

/** What is asked of the server for the freight of each supplier's share. */
export function freightQueries(of: Costs): FreightQuery[] {
  const less = of.couponDiscount + of.orderDiscountAmount + pointsMoney(of);
  return of.suppliers.map((supplier) => {
    const charged = (supplier.Products ?? [])
      .flatMap((product) => product.Goods ?? [])
      .filter((goods) => Number(goods.IsGift) !== 1 && Number(goods.FreeFreight) !== 1);
    const sum = (part: (goods: (typeof charged)[number]) => number) =>
      clean(charged.reduce((total, goods) => total + part(goods), 0));
    return {
      Quantity: sum((goods) => Number(goods.Quantity) || 0),
      Weight: sum((goods) => toFloat((Number(goods.Weight) || 0) * (Number(goods.Quantity) || 0))),
      TotalAmount: goodsDue(of) - less,
      FreightAmount: sum((goods) => Number(goods.Amount) || 0) - less,
      AddressId: of.consignee.id,
      DeliveryId: of.deliveryId,
      FreightMode: of.freightMode,
      FreeFreight: supplier.FreeFreight,
      SettleType: supplier.SettleType,
      SupplierId: supplier.SupplierId,
      BuyerId: of.buyerId,
      Flag: charged.length ? 0 : 1,
    };
  });
}

/** Points go with an order only together with the money that was answered for them. */
export const sentPoints = (of: Costs): { UseIntegral: number; DeductionTotal: number } =>
  of.useGrade && of.deductionTotal > 0 && Number(of.useIntegral) > 0
    ? { UseIntegral: Number(of.useIntegral), DeductionTotal: of.deductionTotal }
    : { UseIntegral: 0, DeductionTotal: 0 };

/** Keeps an order's amounts true while the buyer changes what they depend on. */
export class OrderFees {
  private onlyPoints = latest();
  private onlyFreight = latest();
  /** As many as the user asked for; coupons and discounts leave more or less room for them. */
  private wanted = 0;
  private pointsOpen = false;
  private freightOpen = 0;
  private lostFreight = '';
  private waiting: (() => void)[] = [];

  constructor(
    readonly of: Costs,
    private changed: () => void,
    private ask: Pick<typeof FeeService, 'calFreight' | 'calDeductionTotal'> = FeeService,
  ) {}

  /** The freight could not be learnt: the amounts lack it. */
  get isFreightLost(): boolean {
    return !!this.lostFreight;
  }

  /** Drops the answers still on their way. */
  close(): void {
    this.onlyPoints.cancel();
    this.onlyFreight.cancel();
    this.waiting = [];
  }

  /** Answers once every amount is known; whoever saw amounts without their freight is to look again. */
  settled(done: Done<null>): void {
    const wasLost = this.isFreightLost;
    if (wasLost) this.calFreight();
    this.waiting.push(() => {
      if (this.lostFreight) done(false, this.lostFreight);
      else if (wasLost) done(false, '运费已更新，请核对金额后再提交');
      else done(true, null);
    });
    this.report();
  }

  private report(): void {
    this.changed();
    if (this.pointsOpen || this.freightOpen) return;
    const all = this.waiting;
    this.waiting = [];
    for (const one of all) one();
  }

  calIntegralDeuct(text: string, count: number): void {
    const { of } = this;
    this.wanted = count;
    const points = allowedPoints(of, count);
    of.useIntegral = points || text || count > 0 ? points : '';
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
        const worth = answer[0] ? clean(answer[1]) : 0;
        if (!answer[0]) feedback.message(answer[1]);
        else if (worth > base) feedback.message(`积分抵扣金额大于订单金额(不含运费)，最多允许抵扣：${base}元`);
        of.deductionTotal = Math.max(0, Math.min(worth, base));
        this.pointsOpen = false;
        this.calOrderDiscount();
      }),
    );
  }

  onSwitchGrade(on: boolean): void {
    this.of.useGrade = on;
    this.calIntegralDeuct('', on ? Math.max(0, Math.floor(clean(this.of.maxUseIntegral))) : 0);
  }

  onChangeIntegral(text: string): void {
    const whole = /^\s*\+?\d+/.exec(text);
    if (text && !whole) feedback.message('请输入正整数！');
    this.calIntegralDeuct(text, Number(whole?.[0] ?? 0));
  }

  private applyDiscount(): void {
    const { of } = this;
    const { amount, text } = orderDiscount(of.discount_index, of.orderDiscountValue, discountBase(of));
    of.orderDiscountAmount = amount;
    of.orderDiscountValue = text;
  }

  calOrderDiscount(): void {
    this.applyDiscount();
    this.calFreight();
    this.calInvRate();
  }

  /** After a change of the coupon or the whole-order discount: the points may no longer fit, or fit again. */
  private reduce(): void {
    const { of } = this;
    if (!of.isGoodsTrading) this.applyDiscount();
    const fit = allowedPoints(of, this.wanted) === Number(of.useIntegral) && of.deductionTotal <= pointsBase(of);
    if (of.useGrade && this.wanted > 0 && !(fit && of.deductionTotal > 0)) this.calIntegralDeuct('', this.wanted);
    else this.calOrderDiscount();
  }

  onOrderDiscountTabChange(index: number): void {
    Object.assign(this.of, { discount_index: index, orderDiscountValue: '', orderDiscountAmount: 0 });
    this.reduce();
  }

  onOrderDiscountInputChange(text: string): void {
    // A decimal is typed by way of "0.".
    const { value, reg } = discountKinds[this.of.discount_index];
    if (text && value && !reg.test(text.replace(/\.$/, ''))) return feedback.message('请输入正确的数据');
    this.of.orderDiscountValue = text;
    this.reduce();
  }

  /** Applies a coupon, or takes the applied one off; false: nothing changed. */
  onSelectCoupon({ id, discountAmount }: { id: number; discountAmount: number }): boolean {
    const { of } = this;
    const amount = clean(discountAmount);
    if (amount <= 0) return false;
    const off = of.couponIds === id;
    if (!off && amount > couponBase(of)) {
      feedback.message('优惠金额大于了订单金额(不含运费)');
      return false;
    }
    Object.assign(of, off ? { couponIds: 0, couponDiscount: 0 } : { couponIds: id, couponDiscount: amount });
    this.reduce();
    return true;
  }

  /** What is asked for the freight; a group order asks once. */
  protected queries(): FreightQuery[] {
    return freightQueries(this.of);
  }

  calFreight(): void {
    const { of } = this;
    const isFree = of.deliveryType === 1 || of.freightMode === 0 || !of.isEnableLogisticsExp;
    if (!isFree && !of.deliveryId) return this.report();
    const queries = isFree ? [] : this.queries();
    this.onlyFreight.cancel();
    this.freightOpen = queries.length;
    this.lostFreight = '';
    if (!queries.length) of.freight = 0;
    let sum = 0;
    // One run: a later one drops all its answers.
    const answered = this.onlyFreight((ok: boolean, freight: number | string | null) => {
      this.freightOpen -= 1;
      if (!ok) this.lostFreight = String(freight);
      else sum = clean(sum + Number(freight));
      if ((ok && freight !== null) || (!this.freightOpen && !this.lostFreight)) of.freight = sum;
      this.calPayablesAmount();
    });
    this.calPayablesAmount();
    for (const query of queries) this.ask.calFreight(query, answered);
  }

  calInvRate(): void {
    const { of } = this;
    of.taxes = FeeService.calInvRate({
      ProductAmount: goodsDue(of) - of.orderDiscountAmount,
      CouponDiscount: of.couponDiscount,
      DeductionTotal: pointsMoney(of),
      NowInvoiceRate: of.nowInvoiceRate,
    });
    this.calPayablesAmount();
  }

  calPayablesAmount(): void {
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
    this.report();
  }
}
