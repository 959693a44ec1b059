import { CountDownTimer } from '@/kit/bars/CountDownTimer';
import { StatusBand } from '@/kit/bars/StatusBand';
import { Label } from '@/kit/Label';
import { amountText } from '@/models/goods/prices';
import type { DetailOrder } from '@/models/orders/detailOrder';
import { detailStatusText, statusTone } from '@/models/orders/orderStates';

interface HeaderProps {
  order: DetailOrder;
  payEndTime: number;
  /** Another number starts the countdown anew. */
  countdown: number;
  refresh: () => void;
}

/** The order's state, and how long or how much there is still to pay. */
export function OrderHeader({ order, payEndTime, countdown, refresh }: HeaderProps) {
  const status = detailStatusText(order);
  return (
    <StatusBand
      tone={statusTone(order.Status)}
      text={status}
      note={order.CancelStatus === 0 && order.CancelReason ? order.CancelReason : undefined}
    >
      {payEndTime > 0 ? (
        <CountDownTimer key={countdown} tone="warning" millisUntilFinished={payEndTime} refreshData={refresh} />
      ) : status === '待支付' ? (
        <Label type="warning" size="sm" number text={`还需要支付${amountText(order.Payables - order.PaidMoney)}`} />
      ) : null}
    </StatusBand>
  );
}
