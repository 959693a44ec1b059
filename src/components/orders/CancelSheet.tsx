import { useRef, useState } from 'react';
import { View } from 'react-native';
import { locks } from '@/core/context/locks';
import { reporting, telling } from '@/core/feedback';
import { type End, sheetWrite } from '@/core/flow/rowActions';
import { Overlay, type OverlayHandle } from '@/kit/overlays/Overlay';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { OrderService } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { CancelOrder, type CancelOrderHandle } from './CancelOrder';
import { asShown, type ShownOrder } from './orderSteps';

interface CancelSheetProps {
  order: ShownOrder & { Id: number };
  /** 1 the buyer, 2 the supplier: each has reasons of its own. */
  role: 1 | 2;
  end: End;
}

const LOCK = 'cancel_dialog_key';

function CancelSheet({ order, role, end }: CancelSheetProps) {
  const sheet = useRef<OverlayHandle>(null);
  const form = useRef<CancelOrderHandle>(null);
  const [sending] = useState(() => sheetWrite(end));
  const close = () => sheet.current?.close();

  const gone = () => {
    locks.unlock(LOCK);
    sending.closed();
  };

  const send = () => {
    const { cause = '', otherCause = '', cancelValue } = form.current?.getSubmitForm() ?? {};
    if (cancelValue === '其他' && !otherCause.trim()) return Toast.message('请填写取消订单的原因');
    const reason = { OrderId: order.Id, Cause: cause, OtherCause: otherCause.trim() };
    sending.send((done) => {
      if (role === 2) asShown(order, (sent) => SupplierOrderService.cancelOrder(reason, sent), reporting(done));
      else asShown(order, (sent) => OrderService.cancelOrder(reason, sent), telling(done));
    }, close);
  };

  return (
    <Overlay.PullView ref={sheet} onDisappearCompleted={gone}>
      <SheetFrame
        title="请选择取消订单的原因"
        close={close}
        buttons={[{ text: '取消' }, { text: '确定', main: true, press: send }]}
      >
        <View style={overlayStyles.main}>
          <CancelOrder ref={form} cancelRole={role} />
        </View>
      </SheetFrame>
    </Overlay.PullView>
  );
}

/** Asks why an order is cancelled, and cancels it. One sheet at a time. */
export function openCancelSheet(order: CancelSheetProps['order'], end: End, role: 1 | 2 = 1): void {
  if (locks.get(LOCK)) return end(false, '');
  locks.lock(LOCK);
  Overlay.show(<CancelSheet order={order} role={role} end={end} />);
}
