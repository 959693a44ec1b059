import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { formatFloat } from '@/core/utils/numbers';
import { CheckBox } from '@/kit/fields/CheckBox';
import { NumberRow } from '@/kit/fields/InputRow';
import { Label, Run } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { openSheet, type SheetButton } from '@/kit/overlays/Sheet';
import { lineBelow, theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import type { ChosenDues } from '@/models/payment/dues';
import type { BillOrder, CreditBill } from '@/services/payment/credit';
import { dueOf } from './bills';

type Submit = (close: () => void) => void;

const buttons = (submit: Submit): SheetButton[] => [{ text: '取消' }, { text: '确定', main: true, press: submit }];

interface BillFormProps {
  bill: CreditBill;
  /** An overdue bill is repaid whole. */
  isWhole: boolean;
  amount?: number | null;
  setAmount: (amount: number | null) => void;
}

function BillForm({ bill, isWhole, amount, setAmount }: BillFormProps) {
  const [typed, type] = useState(amount);
  const { should, interest, total } = dueOf(bill);
  return (
    <View>
      <ListRow title="应还金额（元）：" detail={formatFloat(should)} />
      <ListRow title="逾期利息（元）：" detail={formatFloat(interest)} />
      {isWhole ? (
        <ListRow title="还款金额（元）：" detail={formatFloat(total)} detailType="danger" bottomSeparator="none" />
      ) : (
        <NumberRow
          title="还款金额（元）："
          placeholder="请输入还款金额"
          value={typed}
          isLast
          onChange={(next) => {
            type(next);
            setAmount(next);
          }}
        />
      )}
    </View>
  );
}

/** Asks how much of a bill is repaid. */
export const openBillPay = (form: BillFormProps, submit: Submit): (() => void) =>
  openSheet({ title: '按账单还款', buttons: buttons(submit), render: () => <BillForm {...form} /> });

interface ChecklistProps {
  orders: readonly BillOrder[];
  chosen: ChosenDues<BillOrder>;
}

/** The orders of a bill, to choose those that are repaid. */
function BillOrderChecklist({ orders, chosen }: ChecklistProps) {
  const redraw = useRedraw();
  return (
    <View>
      <View style={styles.row}>
        <CheckBox
          aria-label="全选"
          size="sm"
          checked={chosen.hasAll(orders)}
          onChange={() => {
            chosen.toggleAll(orders);
            redraw();
          }}
        />
        <Label type="gray" size="sm" style={styles.fill} text="订单号" />
        <Label type="gray" size="sm" text="付款金额(元)" />
      </View>
      <ScrollView style={styles.rows}>
        {orders.map((order, at) => (
          <View key={order.OrderId ?? at} style={styles.row}>
            <CheckBox
              aria-label={`选择${order.OddNumber}`}
              size="sm"
              checked={chosen.has(order)}
              onChange={() => {
                chosen.toggle(order);
                redraw();
              }}
            />
            <Label type="gray" size="sm" number style={styles.fill} text={order.OddNumber} />
            <Label type="danger" size="sm" number text={formatFloat(order.PayAmount)} />
          </View>
        ))}
        {orders.length ? null : (
          <Label type="gray" size="sm" align="center" style={styles.none} text="没有可还款的订单" />
        )}
      </ScrollView>
      <Label align="right" style={styles.total}>
        选中金额：
        <Run type="danger" bold number>
          {chosen.total.amount}
        </Run>
        元
      </Label>
    </View>
  );
}

export const openOrderPay = (list: ChecklistProps, submit: Submit): (() => void) =>
  openSheet({ title: '按订单还款', buttons: buttons(submit), render: () => <BillOrderChecklist {...list} /> });

const styles = StyleSheet.create({
  row: {
    ...lineBelow,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: theme.rowHeight,
    marginHorizontal: theme.cardPadding,
  },
  rows: { maxHeight: 200 },
  fill: { flex: 1 },
  none: { padding: 20 },
  total: { padding: theme.cardPadding },
});
