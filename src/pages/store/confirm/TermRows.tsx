import { openInvoice } from '@/components/orders/InvoiceForm';
import { PullPicker } from '@/kit/fields/pickers';
import { NO_INVOICE } from '@/services/cart/fee';
import type { Checkout } from './checkout';
import { TermRow } from './sections';

const kinds = ['不需要', '普通发票', '增值税发票'];

function onShowInvoice({ draft, fees }: Checkout, kind: number): void {
  if (!kind) {
    Object.assign(draft, { invoice: NO_INVOICE, invoiceType: 0, nowInvoiceRate: 0 });
    return fees.calInvRate();
  }
  const { PTInvoiceRate, ZZInvoiceRate } = draft.invoiceRate;
  openInvoice({
    invoiceType: kind,
    nowInvoiceRate: kind === 1 ? PTInvoiceRate : ZZInvoiceRate,
    invoiceState: draft.invoiceState,
    invoiceCallBack: (saved) => {
      Object.assign(draft, saved);
      fees.calInvRate();
    },
  });
}

interface Props {
  checkout: Checkout;
  /** Asks again for what could not be learnt about invoices. */
  reload: () => void;
  /** Nothing follows in the card. */
  isLast: boolean;
}

/** How the order is paid, and the invoice for it. */
export function TermRows({ checkout, reload, isLast }: Props) {
  const { payData, payTypeId, invoiceRate, isInvoiceLost, invoiceType, nowInvoiceRate } = checkout.draft;
  const paid = payData.findIndex((one) => one.Id === payTypeId);
  const names = payData.map((one) => one.TypeName);
  const choosePay = () =>
    void PullPicker.show('支付方式', names, paid, (_, at) => checkout.change({ payTypeId: payData[at].Id }));
  const chooseInvoice = () =>
    void PullPicker.show('发票信息', kinds, invoiceType, (_, kind) => onShowInvoice(checkout, kind));
  const invoice = kinds[invoiceType] + (invoiceType ? ` ${nowInvoiceRate}%` : '');
  const hasInvoice = invoiceRate.IsInvoice || isInvoiceLost;
  return (
    <>
      <TermRow
        title="支付方式"
        value={names[paid] ?? ''}
        isLast={isLast && !hasInvoice}
        press={payData.length > 1 ? choosePay : undefined}
      />
      {hasInvoice ? (
        <TermRow
          title="发票信息"
          value={isInvoiceLost ? '获取失败，请点击重试' : invoice}
          isLast={isLast}
          press={isInvoiceLost ? reload : chooseInvoice}
        />
      ) : null}
    </>
  );
}
