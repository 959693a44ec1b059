import type { Call } from '../call.ts';
import { stamp } from '../dates.ts';
import type { LogRow, Order } from './order.ts';

/** Keeps what somebody has done with an order. */
export function note(call: Call, order: Order, ProcInfo: string, Descs = ''): void {
  const Operator = call.text('OperatorName') || call.text('LoginName') || call.account?.name || '';
  order.Log = [...(order.Log ?? []), { Operator, ProcTime: stamp(new Date()), ProcInfo, Descs }];
}

/** All that has happened to an order, the latest first. */
export function logOf(order: Order): LogRow[] {
  const rows = [
    { Operator: order.UserName, ProcTime: order.AddTime, ProcInfo: '提交订单', Descs: order.SourceName },
    { Operator: order.UserName, ProcTime: order.PayTime, ProcInfo: '支付订单', Descs: order.PayName },
    ...order.Dispatchs.flatMap(({ OddNumber, DeliveryTime, UpTime, Receiver, LogisticsName }) => [
      {
        Operator: order.SellerName,
        ProcTime: DeliveryTime,
        ProcInfo: '订单发货',
        Descs: `${OddNumber} ${LogisticsName}`,
      },
      { Operator: Receiver || order.UserName, ProcTime: UpTime, ProcInfo: '确认收货', Descs: OddNumber },
    ]),
    ...(order.Log ?? []),
  ];
  return rows.filter((row) => row.ProcTime).sort((a, b) => b.ProcTime.localeCompare(a.ProcTime));
}
