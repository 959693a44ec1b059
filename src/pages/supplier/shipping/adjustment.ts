import { changes } from '@/core/flow/changes';
import { toFloat } from '@/core/utils/numbers';
import type { OrderModel } from '@/models/orders/orderRecord';
import { AnnexService } from '@/services/orders/annex';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import type { AreaAddress } from '@/services/places/address';
import { costText, type Line, lineText, merge, type OrderForm, sumsOf, toForm } from './orderForm';
import {
  discounted,
  limited,
  NO_DISCOUNT,
  type OrderSums,
  reckon,
  type WholeDiscount,
  withPayables,
  withTaxes,
} from './orderSums';

const NOTHING: OrderSums = {
  ProductAmount: 0,
  OrderDiscount: 0,
  PayableIntegral: 0,
  Taxes: 0,
  Freight: 0,
  Payables: 0,
};

/** An order while staff change it. Its amounts follow each change at once, the freight once the server has told it. */
export class Adjustment {
  /** The order as it was read. */
  order?: OrderModel;
  /** What has been changed; never edited in place, but replaced. */
  form: OrderForm = { lines: [], sums: NOTHING, discount: NO_DISCOUNT, remark: '', consignee: {} };

  /** The store pays no freight. Undefined: nobody has told yet. */
  private isFree?: boolean;
  /** The amounts before a discount on the whole order was entered: they come back when it is removed. */
  private full?: Pick<OrderForm, 'sums' | 'typed'>;
  /** Questions about the freight: only the last one counts. */
  private freight = changes();
  /** The new freight could not be loaded: the old one is still shown. */
  isFreightLost = false;
  private alive = true;

  constructor(
    private storeId: number,
    private redraw: () => void,
  ) {}

  change(part: Partial<OrderForm>): void {
    this.form = { ...this.form, ...part };
    this.redraw();
  }

  take(order: OrderModel): void {
    this.read(order, toForm(order));
    // The order costs what it says, even if its store pays no freight by now.
    this.full = { sums: sumsOf(order) };
  }

  private read(order: OrderModel, form: Partial<OrderForm>): void {
    this.full = undefined;
    this.order = order;
    this.change(form);
    this.freight.put('freight', this.askFree);
  }

  /** Before the freight is asked for, it must be known whether the store pays any. */
  private askFree = (done: () => void): void =>
    AnnexService.isFreeFreight(this.storeId, (ok, isFree) => {
      if (ok) this.isFree = isFree;
      done();
    });

  /** A colleague has changed the order: what was changed here stays, the rest is taken over. */
  takeAgain(order: OrderModel): void {
    const merged = (mine: OrderForm) => merge(this.order ?? order, order, mine);
    const { isFreightOpen, ...form } = merged(this.form);
    // The same without the discount that was entered here: it may still be removed.
    const { sums, typed } = (this.form.discount.value ? this.full : this.form) ?? {};
    const full = sums && merged({ ...this.form, sums, typed, discount: NO_DISCOUNT });
    this.read(order, form);
    if (full && !full.isFreightOpen) this.full = { sums: full.sums, typed };
    if (isFreightOpen) this.askFreight();
  }

  /** Whether something has been changed. */
  isChanged(): boolean {
    const { order } = this;
    if (!order) return false;
    const { lines, remark, consignee, discount, payType, sums } = this.form;
    const [now, before] = [
      { data: lines, BuyRemark: remark, PayTypeId: payType?.Id ?? order.PayTypeId, ...sums },
      { ...order, ...sumsOf(order) },
    ].map(({ data, BuyRemark, PayTypeId, Taxes, Freight }) =>
      JSON.stringify([data.map(lineText), BuyRemark, PayTypeId, Taxes || 0, Freight || 0]),
    );
    return now !== before || !!consignee.id || !!discount.type;
  }

  // ---- what the order comes to

  private reckon(part: Partial<Pick<OrderForm, 'lines' | 'discount'>>): void {
    const { order } = this;
    if (!order) return;
    const { lines, sums, discount } = { ...this.form, ...part };
    this.change({ ...part, sums: reckon(sums, lines, discount, order.TaxRate), typed: undefined });
    this.askFreight();
  }

  /** With its old goods and address an order keeps its freight, which may have been agreed with the customer. */
  private ownFreight(): number | undefined {
    const { order, form } = this;
    if (!order || form.discount.value) return undefined;
    const { lines, consignee } = toForm(order);
    const isAsRead = costText(form.lines) === costText(lines) && form.consignee.detail === consignee.detail;
    return isAsRead ? order.Freight : undefined;
  }

  private askFreight(): void {
    if (this.isFree === undefined) this.freight.put('freight', this.askFree);
    this.freight.put('freight', (answered) => {
      const { order, form, isFree } = this;
      this.isFreightLost = false;
      const known = this.ownFreight() ?? (isFree ? 0 : undefined);
      if (known !== undefined) {
        this.setSums({ Freight: known });
        return answered();
      }
      const request = {
        orderId: order?.Id ?? 0,
        consigneeId: form.consignee.id,
        deliveryId: order?.OrderDeliveryId,
        totalAmount: discounted(form.sums, form.discount).toFixed(2),
      };
      SupplierOrderService.calculateFreight(request, form.lines, (ok, freight) => {
        if (!this.alive) return;
        if (ok && !this.freight.waits('freight')) this.setSums({ Freight: toFloat(freight) });
        this.isFreightLost = !ok;
        answered();
      });
    });
  }

  /** Ignores a freight that is still being loaded: it is for an amount that has changed since. */
  private dropFreight(): void {
    this.freight.put('freight', (done) => {
      this.isFreightLost = false;
      done();
    });
  }

  private setSums(part: Partial<OrderSums>): void {
    const { sums, discount } = this.form;
    this.change({ sums: withPayables({ ...sums, ...part }, discount) });
  }

  /** Taxes or freight have been typed. */
  typeAmount(part: NonNullable<OrderForm['typed']>): void {
    if (part.Freight !== undefined) this.dropFreight();
    this.change({ typed: { ...this.form.typed, ...part } });
    this.setSums(part);
  }

  setLines(lines: Line[]): void {
    // If only remarks were changed, or nothing, the amounts stay: they may have been agreed with the customer.
    if (costText(lines) === costText(this.form.lines)) return this.change({ lines });
    this.full = undefined;
    this.reckon({ lines });
  }

  setDiscount(wanted: WholeDiscount): void {
    const { sums, typed, discount: was } = this.form;
    const discount = limited(sums, wanted);
    // A kind without a value takes nothing off.
    if (!was.value && !discount.value) return this.change({ discount });
    // While the freight of other goods or to another place is being asked for, the full amounts are not known yet.
    if (!was.value && (this.full || !this.freight.busy)) this.full = { sums, typed };
    const { full } = this;
    if (discount.value || !full) return this.reckon({ discount });
    this.dropFreight();
    // If taxes depend on the amount, those typed meanwhile were for the lower one.
    const { Taxes: _, ...freight } = typed ?? {};
    const agreed = { ...full.typed, ...(this.order?.TaxRate ? freight : typed) };
    this.change({ discount, typed: agreed, sums: withPayables({ ...full.sums, ...agreed }, discount) });
  }

  sendTo(consignee: AreaAddress): void {
    const { order } = this;
    const { sums, discount, consignee: former } = this.form;
    this.change({ consignee });
    // Costs depend on the address, not on the name or phone, and what was paid stays as it is.
    if (order?.PayStatus !== 0 || consignee.detail === former.detail) return;
    this.full = undefined;
    // Goods and discounts cost the same. Only taxes and freight depend on the address.
    this.change({ sums: withTaxes(sums, discount, order.TaxRate), typed: undefined });
    this.askFreight();
  }

  /** Runs once the freight is known. */
  whenKnown(step: () => void): void {
    this.freight.afterAll(step);
  }

  close(): void {
    this.alive = false;
    this.freight.clear();
  }
}
