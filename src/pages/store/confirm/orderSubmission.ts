import type { RefObject } from 'react';
import type { CustomFields } from '@/components/orders/CustomFields';
import { pushCommander } from '@/core/events';
import { feedback } from '@/core/feedback';
import { storePictures } from '@/core/http/upload';
import { Order } from '@/services/orders/placing';
import { clean } from './costs';
import type { Desk } from './desk';
import { orderFault, orderParam, type PlacedOrder, readOutcome } from './order';
import { onWorkerSuccess } from './StaffSheet';
import { Submission } from './submission';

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
    if (fault) feedback.message(...fault);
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
    feedback.message('订单提交成功！', 2, this.parts.noticed);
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
    feedback.message(message, 2, () => this.desk.page.isOnTop() && this.desk.page.leave());
  }
}
