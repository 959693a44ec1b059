import type { RefObject } from 'react';
import type { CustomFields } from '@/components/business/CustomFields';
import { Toast } from '@/components/Toast';
import { pushCommander } from '@/core/events';
import { storePictures } from '@/core/http/upload';
import { Order, type OrderOutcome, type OrderParam } from '@/services/submit';
import { clean, discountKinds, readDiscount, sentPoints } from './costs';
import type { Desk } from './desk';
import { type Draft, mayDiscount } from './draft';
import { deliveryDayFault, orderTerms, placeFault } from './place';
import { onWorkerSuccess } from './StaffSheet';
import { Submission } from './submission';

/** What the order still lacks: the text and for how many seconds it shows. */
export function orderFault(of: Draft, now = new Date()): [text: string, seconds: number] | null {
  const place = placeFault(of);
  if (place) return [place, 2];
  const kind = mayDiscount(of) ? discountKinds[of.discount_index].value : '';
  if (kind && !readDiscount(of.discount_index, of.orderDiscountValue)) {
    return [kind === 'Rebate' ? '请输入正确的打折率' : '请输入正确的减价金额', 2];
  }
  const { IsOpenDeliveryTime, DeliveryDeadLine } = of.site;
  const late = IsOpenDeliveryTime && of.deliveryTime ? deliveryDayFault(of.deliveryTime, DeliveryDeadLine, now) : '';
  return late ? [late, late.includes('晚于') ? 3 : 2] : null;
}

export function orderParam(of: Draft): OrderParam {
  const kind = discountKinds[of.discount_index].value;
  return {
    ...of.fixedVariable,
    ...orderTerms(of),
    ...sentPoints(of),
    Taxes: of.taxes,
    DiscountAmount: of.discountAmount,
    Payables: of.payables,
    CouponIds: of.couponIds,
    CouponDiscount: of.couponDiscount,
    Suppliers: of.suppliers,
    DiscountType: kind,
    Rebate: kind === 'Rebate' ? of.orderDiscountValue : 0,
    Minus: kind === 'Mins' ? of.orderDiscountValue : 0,
  };
}

export interface PlacedOrder {
  Data?: string;
  OddNumber?: string;
}

/** How the placement ended: the order, the text of a refusal, or nothing as long as it is under way. */
export function readOutcome(outcome?: OrderOutcome): { placed?: PlacedOrder; text?: string } | null {
  if (Number(outcome?.IsBack) !== 1) return null;
  const content = outcome?.Content;
  if (Number(outcome?.Success) !== 1) {
    return { text: `订单提交失败！${typeof content === 'string' ? content : (content?.Error ?? '')}` };
  }
  if (!content || typeof content === 'string') return { text: '订单提交失败！请稍后再试！' };
  if (Number(content.Result) !== 1) return { text: `订单提交失败！${content.Error ?? ''}` };
  return { placed: content };
}

interface Parts {
  fields: RefObject<CustomFields | null>;
  /** The order has been accepted. */
  noticed: () => void;
  /** Staff go back after their order. */
  wentBack: () => void;
}

/** Places an ordinary order: its pictures first, then the order, whose outcome is asked for until there is one. */
export class OrderSubmission extends Submission {
  constructor(
    desk: Desk,
    private parts: Parts,
  ) {
    super(desk);
  }

  protected isReady(): boolean {
    const fault = orderFault(this.desk.draft);
    if (fault) Toast.message(...fault);
    return !fault && this.parts.fields.current?.formValidate() !== false;
  }

  protected place(): void {
    const { virtualImage, attachAuthority } = this.desk.draft;
    const send = (CustomizeFields: string) =>
      storePictures(attachAuthority ? virtualImage : [], (ok, stored) => {
        if (ok) this.submit({ CustomizeFields, VirtualImage: stored.map(({ path }) => path) });
        else this.fail(stored);
      });
    const fields = this.parts.fields.current;
    if (fields) fields.save((ok, xml) => (ok ? send(xml) : this.fail(xml)));
    else send('');
  }

  private submit(uploaded: { CustomizeFields: string; VirtualImage: string[] }): void {
    if (!this.desk.alive) return;
    const { worker, buyer, buyerId } = this.desk.draft;
    const param = { ...orderParam(this.desk.draft), ...uploaded };
    Order.submitOrder({ worker, buyer, buyerId, param }, (ok, id) => {
      if (ok) this.selectOrderById(id);
      else this.fail(id && `订单提交失败！${id}`);
    });
  }

  /** Asks how the placement ended until it has, or until the page goes. */
  private selectOrderById(id: number | string): void {
    if (!this.desk.alive) return;
    Order.selectOrder(id, (ok, rows) => {
      if (!this.desk.alive) return;
      const outcome = readOutcome(ok ? rows?.[0] : undefined);
      if (!outcome) this.desk.wait(1000, () => this.selectOrderById(id));
      else if (outcome.placed) this.finish(outcome.placed);
      else this.fail(outcome.text ?? '');
    });
  }

  private finish({ Data, OddNumber }: PlacedOrder): void {
    this.accept(Data);
    pushCommander('refresh_order_count');
    Toast.message('订单提交成功！', 2, this.parts.noticed);
    if (!this.desk.draft.worker) return this.getRecordToken();
    this.desk.change({ isSubmitOrder: false });
    const { wentBack } = this.parts;
    onWorkerSuccess(this.desk, { oddNumber: OddNumber, collect: this.getRecordToken, wentBack });
  }

  protected openPayment(recordToken: string): void {
    const { worker, payTypeId, payables } = this.desk.draft;
    const toPay = worker || (![1, 5].includes(payTypeId) && clean(payables) !== 0);
    this.desk.page.leave(toPay ? 'TradePay' : 'TradeSuccess', { recordToken });
  }

  /** The order waits in the list of orders, where it can be paid as well. */
  protected override failPayment(message: string): void {
    Toast.message(message, 2, () => this.desk.page.isOnTop() && this.desk.page.leave());
  }
}
