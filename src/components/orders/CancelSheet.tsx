import { useRef, useState } from 'react';
import { View } from 'react-native';
import { NO_REPLY_TEXT } from '@/core/answer';
import { locks } from '@/core/context/locks';
import { writeAction } from '@/core/flow/write';
import { Overlay, type OverlayHandle } from '@/kit/overlays/Overlay';
import { overlayStyles } from '@/kit/overlays/overlayStyles';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { OrderService } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { CancelOrder, type CancelOrderHandle } from './CancelOrder';

interface CancelSheetProps {
  orderId: number;
  /** 1 the buyer, 2 the supplier: each has reasons of its own. */
  role: 1 | 2;
  /**
   * Runs once: with the tenant's answer, or without one when the order was left as it is. `isUnsure`: a reply got lost,
   * so it may have been cancelled.
   */
  done: (code?: number, isUnsure?: boolean) => void;
}

const LOCK = 'cancel_dialog_key';

function CancelSheet({ orderId, role, done }: CancelSheetProps) {
  const sheet = useRef<OverlayHandle>(null);
  const form = useRef<CancelOrderHandle>(null);
  const isGone = useRef(false);
  const isUnsure = useRef(false);
  const [sending] = useState(() => writeAction());
  const close = () => sheet.current?.close();

  const gone = () => {
    locks.unlock(LOCK);
    isGone.current = true;
    if (!sending.busy) done(undefined, isUnsure.current);
  };

  const send = () => {
    const { cause = '', otherCause = '', cancelValue } = form.current?.getSubmitForm() ?? {};
    if (cancelValue === '其他' && !otherCause.trim()) return Toast.message('请填写取消订单的原因');
    const { cancelOrder } = role === 2 ? SupplierOrderService : OrderService;
    sending.run((end) =>
      cancelOrder({ OrderId: orderId, Cause: cause, OtherCause: otherCause.trim() }, (ok, code) => {
        end(ok);
        isUnsure.current ||= code === NO_REPLY_TEXT;
        if (ok) {
          close();
          done(code);
        } else if (isGone.current) done(undefined, isUnsure.current);
      }),
    );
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
export function openCancelSheet(orderId: number, done: CancelSheetProps['done'], role: 1 | 2 = 1): void {
  if (locks.get(LOCK)) return done();
  locks.lock(LOCK);
  Overlay.show(<CancelSheet orderId={orderId} role={role} done={done} />);
}
