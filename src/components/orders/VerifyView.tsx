import { createRef, useState } from 'react';
import { IN_DOUBT_TEXT } from '@/core/answer';
import { lookFirst } from '@/core/flow/lookFirst';
import { writeAction } from '@/core/flow/write';
import { NumberRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { Overlay, type OverlayHandle } from '@/kit/overlays/Overlay';
import { SheetFrame } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { amountText } from '@/models/goods/prices';
import { SupplierOrderService } from '@/services/orders/supplierOrder';

export interface Verification {
  collectionMoney: number | null;
  verifiedMoney: number;
  verifyMoney: number | null;
}

interface VerifyViewProps {
  collectionMoney?: number;
  verifiedMoney?: number;
  onClosed: () => void;
  onSave: (values: Verification) => void;
}

const REFUSAL = '请输入正确的数据';

/** What was collected on delivery for an order, and how much of it has been checked. */
export function VerifyView({ collectionMoney = 0, verifiedMoney = 0, onClosed, onSave }: VerifyViewProps) {
  const [collected, setCollected] = useState<number | null>(collectionMoney);
  const [checked, setChecked] = useState<number | null>(0);
  const save = () => onSave({ collectionMoney: collected, verifiedMoney, verifyMoney: checked });
  return (
    <SheetFrame
      title="代收核销"
      close={onClosed}
      buttons={[{ text: '取消' }, { text: '确定', main: true, press: save }]}
    >
      <NumberRow
        title="代收金额"
        placeholder="请输入代收金额"
        refusal={REFUSAL}
        digits={4}
        value={collected}
        onChange={setCollected}
      />
      <ListRow title="已核销金额" detail={amountText(verifiedMoney)} />
      <NumberRow
        title="核销金额"
        placeholder="请输入核销金额"
        refusal={REFUSAL}
        digits={4}
        isLast
        value={checked}
        onChange={setChecked}
      />
    </SheetFrame>
  );
}

interface Collected {
  OddNumber: string;
  CollectionMoney?: number;
  VerifyCollectionMoney?: number;
}

const traceOf = ({ CollectionMoney = 0, VerifyCollectionMoney = 0 }: Collected) =>
  `${CollectionMoney} ${VerifyCollectionMoney}`;

/** Opens the sheet for an order and sends what it hands back; a refusal leaves it open. */
export function openVerifySheet(order: Collected, end: (isChanged: boolean) => void): void {
  const sending = writeAction();
  // What is checked adds up: sent twice, it would count twice.
  const verified = lookFirst<object, unknown>({
    name: `verify ${order.OddNumber}`,
    find: (_, done) =>
      SupplierOrderService.getOrderDetail(order.OddNumber, (ok, now) =>
        ok ? done(true, traceOf(now) === traceOf(order) ? null : now) : done(false, now),
      ),
    isHeard: () => true,
  });
  let isChanged = false;
  const save = ({ collectionMoney, verifyMoney }: Verification) =>
    sending.run((ready) => {
      const of = { collectionMoney: collectionMoney ?? '', verifyMoney: verifyMoney ?? '' };
      verified.write(
        {},
        (done) => SupplierOrderService.verifyCollectionMoney({ oddNumber: order.OddNumber, ...of }, done),
        (ok, message) => {
          ready(ok);
          // Without an answer it may have changed too.
          isChanged ||= ok || message === IN_DOUBT_TEXT;
          if (!ok) return void Toast.message(String(message));
          close();
          Toast.success('代收核销成功！');
        },
      );
    });
  const sheet = createRef<OverlayHandle>();
  const close = () => sheet.current?.close();
  Overlay.show(
    <Overlay.PullView ref={sheet} onDisappearCompleted={() => end(isChanged)}>
      <VerifyView
        collectionMoney={order.CollectionMoney}
        verifiedMoney={order.VerifyCollectionMoney}
        onClosed={close}
        onSave={save}
      />
    </Overlay.PullView>,
  );
}
