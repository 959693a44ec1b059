import { useRef, useState } from 'react';
import { View } from 'react-native';
import { locks } from '@/core/context/locks';
import { reporting, telling } from '@/core/feedback';
import { type End, sheetWrite } from '@/core/flow/rowActions';
import { Label } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { Sheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { OrderService } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { CancelOrder, type CancelOrderHandle } from './CancelOrder';
import { asShown, namedOrder, type ShownOrder } from './orderSteps';

interface CancelSheetProps {
  order: ShownOrder & { Id: number };
  /** 1 the buyer, 2 the supplier: each has reasons of its own. */
  role: 1 | 2;
  end: End;
}

const LOCK = 'cancel_dialog_key';

function CancelSheet({ order, role, end }: CancelSheetProps) {
  const form = useRef<CancelOrderHandle>(null);
  const [sending] = useState(() => sheetWrite(end));

  const gone = () => {
    locks.unlock(LOCK);
    sending.closed();
  };

  const send = (close: () => void) => {
    const { cause = '', otherCause = '', cancelValue } = form.current?.getSubmitForm() ?? {};
    if (cancelValue === '其他' && !otherCause.trim()) return Toast.message('请填写取消订单的原因');
    const reason = { OrderId: order.Id, Cause: cause, OtherCause: otherCause.trim() };
    sending.send((done) => {
      if (role === 2) asShown(order, (sent) => SupplierOrderService.cancelOrder(reason, sent), reporting(done));
      else asShown(order, (sent) => OrderService.cancelOrder(reason, sent), telling(done));
    }, close);
  };

  return (
    <Sheet
      title="请选择取消订单的原因"
      isUnsent={() => !!form.current?.getSubmitForm().otherCause?.trim()}
      closed={gone}
      buttons={[{ text: '取消' }, { text: '确定', main: true, press: send }]}
      render={() => (
        <View style={overlayStyles.main}>
          <Label bold text={namedOrder(order)} />
          <CancelOrder ref={form} cancelRole={role} />
        </View>
      )}
    />
  );
}

/** Asks why an order is cancelled, and cancels it. One sheet at a time. */
export function openCancelSheet(order: CancelSheetProps['order'], end: End, role: 1 | 2 = 1): void {
  if (locks.get(LOCK)) return end(false, '');
  locks.lock(LOCK);
  Overlay.show(<CancelSheet order={order} role={role} end={end} />);
}
