import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { telling } from '@/core/feedback';
import { inTime } from '@/core/flow/awaited';
import { type End, type Flow, opening, rowActions, sheetWrite } from '@/core/flow/rowActions';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { PageLink } from '@/core/navigation/pages';
import { num } from '@/core/utils/read';
import { ListRow } from '@/kit/lists/ListRow';
import { openSheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { openTextSheet } from '@/kit/overlays/textSheet';
import { isOwed, type StaffAction } from '@/models/orders/staffButtons';
import { type Dispatch, OrderService } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { collect, UNCOLLECTED } from '@/services/payment/collecting';
import { openCancelSheet } from './CancelSheet';
import { type AskedOrder, OrderHead, openAuditSheet } from './OrderAuditDialog';
import { orderDeletion, orderStep } from './orderSteps';
import { openVerifySheet } from './VerifyView';

/** What the actions need of an order: a list's model, or a detail's record. */
export interface StaffOrder extends AskedOrder {
  PayTypeId?: number;
  PayStatus?: number;
  /** The supplier. */
  FKId?: number;
  StoreId?: number;
  /** The buyer, as deliveries ask for it. */
  UserId?: number;
  VerifyCollectionMoney?: number;
}

interface Options {
  isOnTop: () => boolean;
  /** Loads the page's orders anew. */
  refresh: () => void;
  /** Reads one order of a list again, where it stands. */
  renew?: (order: StaffOrder) => void;
  /** The order is gone; without it the page loads anew as after any change. */
  deleted?: () => void;
  print?: (order: StaffOrder) => void;
  /** An order has begun or ended an action: the page draws its buttons anew. */
  changed: () => void;
}

/** What was noted of a delivery counts only where that is confirmed. */
const RECEIVE_TEXT = '是否确认收货？将按发货数量收货，少送的请在“送货”中确认。';

const STOP_TEXT =
  '确认订单终止发货吗？确认后，已付款订单将生成一个未发货商品的退款单，货到付款订单未发货商品将从订单中删除。';

/** Answers a buyer who wants to cancel. */
function openCancelAudit(order: AskedOrder, end: End): void {
  const sending = sheetWrite(end);
  const answer = (status: 1 | -1) => (remark: string, close: () => void) => {
    if (!remark) return Toast.message('请输入审核意见');
    const text = `您确定${status === 1 ? '同意' : '拒绝'}取消此订单吗？`;
    const send = orderStep('温馨提示', text, ({ Id: orderId }: AskedOrder, done) =>
      SupplierOrderService.saveAuditCancel({ orderId, status, remark }, done),
    );
    sending.send((done) => send(order, done), close);
  };
  openTextSheet({
    title: '输入审核意见',
    placeholder: '输入审核意见',
    label: '审核意见',
    head: <OrderHead {...order} />,
    buttons: [
      { text: '拒绝', press: answer(-1) },
      { text: '通过', main: true, press: answer(1) },
    ],
    closed: sending.closed,
  });
}

function chooseDispatch(dispatches: Dispatch[], chosen: (dispatch: Dispatch) => void): void {
  openSheet({
    title: '请选择发货单',
    modal: true,
    render: (close) =>
      dispatches.map((dispatch) => (
        <ListRow
          key={dispatch.Id}
          titlePlace="top"
          title={[dispatch.LogisticsName, dispatch.LogisticsOdd].filter(Boolean).join('-')}
          detail={`发货时间：${dispatch.DeliveryTime ?? ''}`}
          onPress={() => {
            close();
            chosen(dispatch);
          }}
        />
      )),
  });
}

/** What the buttons of `staffButtons` do. */
export function staffActions({ isOnTop, refresh, renew, deleted, print, changed }: Options) {
  const open = (...link: PageLink) => {
    if (isOnTop()) NavigateHelper.follow(link);
  };

  const deliver = (
    { OddNumber, BuyerName: storeName, UserId = 0, StoreId = 0 }: StaffOrder,
    dispatches: Dispatch[],
  ) => {
    const go = ({ Id: dispatchId = 0 }: Dispatch) => {
      if (!wholesale.canOperate('YD_M_SH')) return;
      open('SupplierSendSure', { oddNumber: OddNumber, storeId: UserId || StoreId, storeName, dispatchId, refresh });
    };
    if (dispatches.length > 1) chooseDispatch(dispatches, go);
    else go(dispatches[0]);
  };

  const flows: Record<StaffAction, Flow<StaffOrder>> = {
    cancel: (order, end) => openCancelSheet(order, end, 2),
    delete: orderDeletion(() => Toast.success('删除成功', deleted ? 2 : 1, deleted)),
    audit: openAuditSheet,
    send: opening(({ OddNumber }) => open('SupplierOrderSendGoods', { oddNumber: OddNumber, refresh })),
    modify: opening(({ OddNumber, FKId = user.fkId, StoreId = 0 }) =>
      open('SupplierOrderModify', { oddNumber: OddNumber, supplierId: FKId, storeId: StoreId, refresh }),
    ),
    collect: ({ Id, BuyerName: customer, PayTypeId: payTypeId }, end, isLast) => {
      const isWanted = () => isLast() && isOnTop();
      collect({ orderIds: String(Id), customer, payTypeId, mergePayType: 3, refresh, isWanted }, (_, why) =>
        end(false, why),
      );
    },
    receive: orderStep('确认收货', RECEIVE_TEXT, (order, done) =>
      SupplierOrderService.confirmReceive(order.OddNumber, (ok, words) => {
        const isDue = ok && isOwed(order);
        done(ok, isDue ? '' : words);
        if (isDue) Toast.message(UNCOLLECTED, 3);
      }),
    ),
    deliver: (order, end, isLast) => {
      const offer = (dispatches: Dispatch[]) => {
        // What the customer has received is not delivered again.
        const underWay = dispatches.filter(({ Status }) => !num(Status));
        const why = underWay.length ? '' : '当前订单暂无发货信息';
        end(false, why);
        if (why) Toast.message(why, 1);
        else if (isLast() && isOnTop()) deliver(order, underWay);
      };
      OrderService.getShippedQuantity(
        order.Id,
        telling((ok, dispatches) => {
          if (!ok) return end(false, dispatches);
          if (dispatches.length < 2) return offer(dispatches);
          // Of several, only the order's parcels tell which he has; where they say nothing, all are offered.
          inTime<Dispatch[]>(
            (told) => OrderService.getDispatchInfo(order.Id, (isRead, parcels) => told(isRead ? parcels : [])),
            [],
            (parcels) => {
              const had = parcels.filter(({ Status }) => num(Status)).map(({ Id }) => Id);
              const open = dispatches.filter(({ Id }) => !had.includes(Id));
              offer(open.length ? open : dispatches);
            },
          );
        }),
      );
    },
    book: orderStep('温馨提示', '您确定订单款项已入账吗', ({ Id }, done) =>
      SupplierOrderService.confirmReceivables(Id, done),
    ),
    auditCancel: openCancelAudit,
    stop: orderStep('温馨提示', STOP_TEXT, ({ Id }, done) => SupplierOrderService.stopReceiving(Id, done)),
    verify: (order, end) => openVerifySheet(order, end),
    print: opening((order) => print?.(order)),
  };

  // A deleted order has its own way on.
  return rowActions({
    flows,
    changed,
    refresh: (action) => !(action === 'delete' && deleted) && refresh(),
    renew,
  });
}
