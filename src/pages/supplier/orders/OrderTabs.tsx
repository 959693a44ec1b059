import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { LoadedRows } from '@/components/orders/LoadedRows';
import { OrderFact } from '@/components/orders/OrderParts';
import {
  DispatchFacts,
  GoodsFacts,
  InvoiceFacts,
  LinkedFact,
  pieces,
  RetreatFacts,
} from '@/components/orders/OrderRecords';
import { HtmlTextView } from '@/components/site/HtmlTextView';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { deUnicode } from '@/core/utils/text';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { lineBelow, theme } from '@/kit/theme';
import type { DetailOrder } from '@/models/orders/detailOrder';
import { OrderStatus } from '@/models/orders/orderStates';
import type { InvoiceRow } from '@/services/cart/fee';
import type { Dispatch, RetreatRow } from '@/services/orders/order';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import type { OrderAssignment, OrderLogRow } from '@/services/orders/supplierRecords';
import { type FundSection, fundSections } from './funds';
import { printDispatch } from './printing';

const TITLES = ['订单信息', '收/退款信息', '发货信息', '发票信息', '订单日志', '返修退换'];
const LOG = 4;

interface OrderTabsProps {
  order: DetailOrder;
  /** When this number changes, the tabs load again; what they show stays until then. */
  version: number;
  /** The first tab. */
  info: ReactNode;
  refresh: () => void;
}

const Funds = ({ title, facts }: FundSection) => (
  <>
    {title ? <Label bold style={styles.title} text={title} /> : null}
    {facts.map(([name, value]) => (
      <OrderFact key={name} name={name} value={value} />
    ))}
  </>
);

const LogRow = ({ Operator, ProcTime, ProcInfo, Descs }: OrderLogRow) => (
  <>
    <OrderFact name="人员" value={Operator} />
    <OrderFact name="时间" value={ProcTime} />
    <OrderFact name="类型" value={ProcInfo} />
    <OrderFact name="描述">
      <View style={styles.text}>
        <HtmlTextView value={Descs} />
      </View>
    </OrderFact>
  </>
);

const isOpen = ({ Status, SendType }: OrderAssignment) =>
  [OrderStatus.toShip, OrderStatus.partlyShipped].includes(Number(Status)) && Number(SendType) !== 1;

/** Loaded when its tab is first shown. */
function Bodies({
  order,
  version,
  refresh,
  index,
  visit,
}: Omit<OrderTabsProps, 'info'> & Record<'index' | 'visit', number>) {
  const [seen] = useState(() => new Set<number>());
  seen.add(index);
  const { Id, OddNumber: oddNumber } = order;
  const sends = wholesale.canOperate('XS_DD_FH');

  const parcel = (dispatch: Dispatch) => (
    <DispatchFacts
      dispatch={dispatch}
      order={order}
      print={sends && dispatch.Id ? () => printDispatch(Number(dispatch.Id)) : undefined}
    />
  );
  const assignment = (part: OrderAssignment) => (
    <>
      <OrderFact name="子单单号" value={part.OddNumber} />
      <LinkedFact
        name="发货仓库"
        value={part.DepotName}
        link="确认发货"
        onPress={
          sends && isOpen(part)
            ? () => NavigateHelper.navigate('SupplierOrderSendGoods', { oddNumber, assignId: part.Id, refresh })
            : undefined
        }
      />
      {part.Dispatchs?.map((dispatch, at) => (
        <View key={at} style={styles.parcel}>
          {parcel(dispatch)}
        </View>
      ))}
      <GoodsFacts
        goods={part.Items}
        factsOf={(item) => [
          ['商品编号', item.GoodsCode],
          ['商品名称', deUnicode(item.Name)],
          ['商品规格', deUnicode(item.SpecValue)],
          ['商品条码', item.BarCode],
          ['购买数量', pieces(order, item.Name, item.Quantity)],
          ['发货数量', pieces(order, item.Name, item.SippingQuantity)],
        ]}
      />
    </>
  );

  const bodies = [
    () => (
      <LoadedRows
        version={version}
        emptyText="暂无收退款信息"
        load={(done) =>
          SupplierOrderService.getReceiveFundInfo(Id, (ok, answer) =>
            ok ? done(true, fundSections(answer)) : done(false, answer),
          )
        }
        render={(section: FundSection) => <Funds {...section} />}
      />
    ),
    () =>
      order.AssignType >= 0 ? (
        <LoadedRows
          key="parts"
          version={version}
          emptyText="暂无发货信息"
          load={(done) => SupplierOrderService.getOrderAssignInfo(Id, done)}
          render={assignment}
        />
      ) : (
        <LoadedRows
          version={version}
          emptyText="暂无发货信息"
          load={(done) => SupplierOrderService.getDispatchInfo(Id, done)}
          render={parcel}
        />
      ),
    () => (
      <LoadedRows
        version={version}
        emptyText="无需发票"
        load={(done) => SupplierOrderService.getInvoiceInfo(Id, done)}
        render={(invoice: InvoiceRow) => <InvoiceFacts invoice={invoice} />}
      />
    ),
    () => (
      <LoadedRows
        version={version}
        emptyText="暂无日志信息"
        load={(done) => SupplierOrderService.getOrderLogInfo(Id, done)}
        render={LogRow}
      />
    ),
    () => (
      <LoadedRows
        version={version}
        emptyText="暂无返修退换信息"
        load={(done) => SupplierOrderService.getRetreatInfo(Id, done)}
        render={(retreat: RetreatRow) => <RetreatFacts retreat={retreat} order={order} />}
      />
    ),
  ];
  return bodies.map((body, i) => {
    const at = i + 1;
    return seen.has(at) ? (
      <View key={at === LOG ? `log_${visit}` : at} style={at === index ? styles.body : styles.hidden}>
        {body()}
      </View>
    ) : null;
  });
}

/** What is known of an order, tab by tab. A tab is read when it is first shown, the log each time. */
export function OrderTabs({ version, info, ...of }: OrderTabsProps) {
  const [index, setIndex] = useState(0);
  const [visit, setVisit] = useState(0);
  return (
    <Card>
      <SegmentedBar
        justifyItem="scrollable"
        activeIndex={index}
        onChange={(at) => {
          setIndex(at);
          if (at === LOG) setVisit(visit + 1);
        }}
        style={styles.bar}
      >
        {TITLES.map((title) => (
          <SegmentedBar.Item key={title} title={title} />
        ))}
      </SegmentedBar>
      <View style={styles.bodies}>
        {/* Stays mounted: it may hold a picture that has not been uploaded yet. */}
        <View style={index > 0 && styles.hidden}>{info}</View>
        <Bodies {...of} version={version} index={index} visit={visit} />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  bar: lineBelow,
  // The least height, so that the page does not jump when a short tab opens.
  bodies: { minHeight: 320 },
  body: { padding: theme.cardPadding },
  hidden: { display: 'none' },
  title: { marginBottom: 4 },
  text: { flex: 1 },
  parcel: { marginBottom: 8 },
});
