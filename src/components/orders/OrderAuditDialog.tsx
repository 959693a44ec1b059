import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { askedBlock } from '@/components/figures/Block';
import { Price } from '@/components/goods/Price';
import { DepotRow as DepotField, depotOf } from '@/components/stock/DepotRow';
import { isLost } from '@/core/answer';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { latest } from '@/core/flow/latest';
import { type End, sheetWrite } from '@/core/flow/rowActions';
import { num } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { NumberRow, TextRow } from '@/kit/fields/InputRow';
import { PullPicker } from '@/kit/fields/pickers';
import { TextArea } from '@/kit/fields/TextArea';
import { ListRow } from '@/kit/lists/ListRow';
import { Overlay } from '@/kit/overlays/Overlay';
import { Sheet } from '@/kit/overlays/Sheet';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import { AnnexService, type DepotRow } from '@/services/orders/annex';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import type { OrderAudit } from '@/services/orders/supplierSteps';
import { type AgingProduct, SupplierService } from '@/services/site/supplier';
import { AgingRow, isOffered, TIMED_DEPOT } from './AgingRow';
import { orderStep, type ShownOrder } from './orderSteps';

const MODES = ['配送', '自提'];

/** Of what order an answer is asked: its row lies under the sheet. */
export interface AskedOrder extends ShownOrder {
  Id: number;
  /** "ZT": the customer fetches the goods. An order of his own never says so; it names the point where he does. */
  MoveMode?: string;
  PointId?: number;
  CollectionMoney?: number;
  /** The delivery time that the customer has been promised. */
  PrescriptionCode?: string;
}

export const OrderHead = ({ BuyerName, Payables }: Pick<AskedOrder, 'BuyerName' | 'Payables'>) => (
  <ListRow title={BuyerName} detail={<Price enableZero price={Payables} priceDigits={2} />} />
);

interface OrderAuditDialogProps {
  order: AskedOrder;
  end: End;
}

/** How the goods leave the depot; its answers go along with the examination, and take the place of what the order says. */
function useShipping({ Id: orderId, MoveMode, PointId = 0, CollectionMoney = 0, PrescriptionCode }: AskedOrder) {
  const [mode, setMode] = useState(MODES[MoveMode === 'ZT' || PointId > 0 ? 1 : 0]);
  const redraw = useRedraw();
  const [depots] = useState(() => askedBlock<DepotRow[]>((done) => AnnexService.getDepotList(user, done), redraw));
  const [depotId, setDepotId] = useState(0);
  const [times, setTimes] = useState<AgingProduct[]>([]);
  const [time, setTime] = useState<AgingProduct>();
  const [freight, setFreight] = useState(0);
  const [money, setMoney] = useState<number | null>(CollectionMoney);
  const [asking] = useState(latest);
  /** What goes along with the examination is still being asked for. */
  const [isOpen, setOpen] = useState(Boolean(flags.hasStorage));
  /** What got no reply, and the way to ask again. A refusal says that there is none. */
  const [unread, setUnread] = useState<{ name: string; ask: () => void }>();

  const choose = (next?: AgingProduct) => {
    const answered = asking((predicted: number, isUnread = false) => {
      setFreight(predicted);
      setOpen(false);
      setUnread(isUnread ? { name: '预估运费', ask: () => choose(next) } : undefined);
    });
    setTime(next);
    setOpen(true);
    if (!next?.agingProduct) return answered(0);
    SupplierService.getPredictFreightByOrderId(orderId, next.agingProduct, (ok, answer) =>
      answered((ok && Number(answer?.tatolmoney)) || 0, !ok && isLost(answer)),
    );
  };

  const loadTimes = () => {
    setOpen(true);
    SupplierService.getPrescriptionByOrderId(
      orderId,
      asking((ok, rows) => {
        const found = ok ? rows : [];
        setTimes(found);
        const open = found.filter(isOffered);
        const named = open.filter((row) => row.agingProduct);
        choose(named.find((row) => String(row.agingProduct) === PrescriptionCode) ?? named[0] ?? open.at(-1));
        if (!ok && isLost(rows)) setUnread({ name: '时效产品', ask: loadTimes });
      }),
    );
  };

  // biome-ignore lint/correctness/useExhaustiveDependencies: the sheet is opened for one order
  useEffect(() => {
    if (!flags.hasStorage) return;
    depots.load();
    loadTimes();
    return asking.cancel;
  }, []);

  // Where no time is offered any more, an order from there could neither pass nor be refused.
  const isKept = PrescriptionCode && (!times.length || times.some((row) => row.agingProduct && isOffered(row)));
  const promised = isKept ? depots.content?.find(({ Name }) => Name === TIMED_DEPOT) : undefined;
  const depot = depotOf(depots.content, depotId || promised?.Id);
  const isSent = mode === MODES[0];
  return {
    mode,
    setMode,
    depots,
    depot,
    setDepotId,
    times,
    time,
    choose,
    freight,
    money,
    setMoney,
    isSent,
    isOpen,
    // Who fetches his goods needs neither.
    unread: isSent ? unread : undefined,
    needsTime: times.length > 0 && depot?.Name === TIMED_DEPOT && isSent,
    fields: (): Partial<OrderAudit> => ({
      MoveMode: isSent ? 'DELIVERY' : 'ZT',
      DepotId: depot?.Id,
      PreCode: time?.agingProduct ?? '',
      PreName: time?.agingProductName ?? '',
      Predict: freight,
      CollectionMoney: money ?? 0,
    }),
  };
}

function ShippingRows({ form }: { form: ReturnType<typeof useShipping> }) {
  const { unread } = form;
  const { mode, setMode, depots, depot, setDepotId, needsTime, times, time, choose, isSent, freight, money, setMoney } =
    form;
  return (
    <>
      <ListRow
        title="运送方式"
        detail={mode}
        onPress={() => PullPicker.show('选择运送方式', MODES, MODES.indexOf(mode), setMode)}
      />
      <DepotField
        required
        title="出库仓库"
        depots={depots.content}
        depot={depot}
        asked={depots}
        onChange={({ Id }) => setDepotId(Id)}
      />
      {needsTime ? <AgingRow times={times} time={time} choose={choose} /> : null}
      {unread ? (
        <ListRow
          title={unread.name}
          detail={<Button type="link" size="sm" title="获取失败，请点击重试" onPress={unread.ask} />}
        />
      ) : isSent && Number(user.role.IsOpenPredict) === 1 ? (
        <ListRow title="预估运费" detail={<Price price={freight} priceDigits={2} />} />
      ) : null}
      <NumberRow
        title="代收货款"
        placeholder="请输入代收金额"
        refusal="请输入正确的数据"
        digits={4}
        value={money}
        onChange={setMoney}
      />
    </>
  );
}

/** Staff let an order pass, or refuse it. In the storage edition they also say how its goods leave the depot. */
function OrderAuditDialog({ order, end }: OrderAuditDialogProps) {
  const [sending] = useState(() => sheetWrite(end));
  const form = useShipping(order);
  const [opinion, setOpinion] = useState('');

  const submit = (ConfirmStatus: 0 | 1) => (close: () => void) => {
    if (flags.hasStorage && !form.depot) return Toast.message('请选择出库仓库');
    if (flags.hasStorage && form.needsTime && !form.time?.agingProduct) return Toast.message('请选择时效产品');
    if (!opinion.trim()) return Toast.message('请输入审核意见');
    const audit = { OrderId: order.Id, ConfirmStatus, ConfirmRemark: opinion, ...(flags.hasStorage && form.fields()) };
    // An order that is refused pays back only what was booked.
    const isRemitted = !ConfirmStatus && num(order.DataSource.PayStatus) === 2;
    const note = isRemitted ? '客户的汇款还未入账，如已到账，拒绝后需另行退还。' : '';
    const lost = ConfirmStatus && form.unread ? `${form.unread.name}获取失败。` : '';
    const text = `${note}${lost}您确定审核${ConfirmStatus ? '通过' : '拒绝'}此订单吗？`;
    const send = orderStep('温馨提示', text, (_, done) => SupplierOrderService.auditOrder(audit, done));
    sending.send((done) => send(order, done), close);
  };

  return (
    <Sheet
      title={flags.hasStorage ? '审核订单' : '输入审核意见'}
      isUnsent={() => opinion.trim() !== '' || form.money !== (order.CollectionMoney ?? 0)}
      closed={sending.closed}
      buttons={[
        { text: '拒绝', press: submit(0) },
        { text: '通过', main: true, disabled: form.isOpen, press: submit(1) },
      ]}
      render={() => (
        <>
          <OrderHead {...order} />
          {flags.hasStorage ? (
            <>
              <ShippingRows form={form} />
              <TextRow
                isLast
                title="审核意见"
                maxLength={100}
                value={opinion}
                placeholder="输入审核意见"
                onChangeText={setOpinion}
              />
            </>
          ) : (
            <View style={styles.opinion}>
              <TextArea value={opinion} placeholder="输入审核意见" aria-label="审核意见" onChangeText={setOpinion} />
            </View>
          )}
        </>
      )}
    />
  );
}

/** Opens the sheet; `end` runs once it has gone. */
export const openAuditSheet = (order: AskedOrder, end: End): void =>
  void Overlay.show(<OrderAuditDialog order={order} end={end} />);

const styles = StyleSheet.create({ opinion: { padding: theme.cardPadding } });
