import { useState } from 'react';
import { type Done, reading } from '@/core/answer';
import { reporting } from '@/core/feedback';
import { asSeen } from '@/core/flow/asSeen';
import { type End, sheetWrite } from '@/core/flow/rowActions';
import { toFloat } from '@/core/utils/numbers';
import { NumberRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import { Overlay } from '@/kit/overlays/Overlay';
import { Sheet } from '@/kit/overlays/Sheet';
import { amountText } from '@/models/goods/prices';
import { unreadOrder } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { type AskedOrder, OrderHead } from './OrderAuditDialog';

export interface Verification {
  collectionMoney: number | null;
  verifiedMoney: number;
  verifyMoney: number | null;
}

interface VerifyViewProps {
  order: Collected;
  closed: () => void;
  onSave: (values: Verification, close: () => void) => void;
}

const REFUSAL = '请输入正确的数据';

/** What was collected on delivery for an order, and how much of it has been checked. */
export function VerifyView({ order, closed, onSave }: VerifyViewProps) {
  const { CollectionMoney: collectionMoney = 0, VerifyCollectionMoney: verifiedMoney = 0 } = order;
  const [collected, setCollected] = useState<number | null>(collectionMoney);
  const [checked, setChecked] = useState<number | null>(0);
  const save = (close: () => void) =>
    onSave({ collectionMoney: collected, verifiedMoney, verifyMoney: checked }, close);
  return (
    <Sheet
      title="代收核销"
      isUnsent={() => collected !== collectionMoney || !!checked}
      closed={closed}
      buttons={[{ text: '取消' }, { text: '确定', main: true, press: save }]}
      render={() => (
        <>
          <OrderHead {...order} />
          <ListRow title="订单编号" detail={order.OddNumber} />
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
        </>
      )}
    />
  );
}

interface Collected extends Pick<AskedOrder, 'BuyerName' | 'Payables'> {
  OddNumber: string;
  CollectionMoney?: number;
  VerifyCollectionMoney?: number;
}

/** Opens the sheet for an order and sends what it hands back; a refusal leaves it open. */
export function openVerifySheet(order: Collected, end: End): void {
  const sending = sheetWrite(end);
  // What is checked adds up: sent twice, it would count twice.
  const seen = {
    name: `order ${order.OddNumber}`,
    shown: order,
    read: (done: Done<Collected>) => SupplierOrderService.readOrderDetail(order.OddNumber, unreadOrder, done),
    told: ({ CollectionMoney, VerifyCollectionMoney }: Collected) => ({ CollectionMoney, VerifyCollectionMoney }),
  };
  const save = ({ collectionMoney, verifyMoney }: Verification, close: () => void) => {
    const of = { collectionMoney: collectionMoney ?? '', verifyMoney: verifyMoney ?? '' };
    const checked = toFloat((order.VerifyCollectionMoney ?? 0) + (verifyMoney ?? 0));
    const writing = {
      send: (done: Done<unknown>) =>
        SupplierOrderService.verifyCollectionMoney({ oddNumber: order.OddNumber, ...of }, done),
      isDone: ({ VerifyCollectionMoney = 0 }: Collected) => toFloat(VerifyCollectionMoney) === checked,
    };
    sending.send(
      (done) =>
        asSeen(
          seen,
          writing,
          reading(() => '代收核销成功！', reporting(done)),
        ),
      close,
    );
  };
  Overlay.show(<VerifyView order={order} closed={sending.closed} onSave={save} />);
}
