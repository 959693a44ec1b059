import { StyleSheet, View } from 'react-native';
import { ClerkCustomer } from '@/components/customers/ClerkCustomer';
import { CustomerList } from '@/components/customers/customerList';
import { callCustomer, showCustomerPlace } from '@/components/customers/reach';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';
import { type CustomerRow, placeOf } from '@/models/customers/customer';
import { amountText } from '@/models/goods/prices';
import { kinds, type ListKind } from './storeKinds';

/** What the list is about, under the customer: money to collect, orders, deliveries. */
function Line({ kind, row }: { kind: ListKind; row: CustomerRow }) {
  const [title, count, amount] =
    kind === CustomerList.toCollect
      ? ['待收款订单：', row.NoPayCount, row.NoPayAmount ?? 0]
      : kind === CustomerList.toDeliver
        ? ['待送货订单：', row.DeliveryCount]
        : ['进货订单：', row.OrderCount, row.OrderTotalAmout ?? 0];
  return (
    <View style={styles.line}>
      <Label type="gray" size="sm" number text={`${title}${count ?? 0}笔`} />
      {amount === undefined ? null : <Label size="sm" number text={`金额：${amountText(amount)}`} />}
    </View>
  );
}

const Figures = ({ row }: { row: CustomerRow }) => (
  <View style={styles.figures}>
    {[
      ['应收款', amountText(row.NoPayAmount), ''],
      ['未下单', row.NoOrderDay ?? 0, '天'],
      ['未拜访', row.NoFollowDay ?? 0, '天'],
    ].map(([title, text, unit]) => (
      <View key={title} style={styles.figure}>
        <Figure size="lg" text={text} unit={String(unit)} />
        <Label type="gray" size="xs" text={title} />
      </View>
    ))}
  </View>
);

interface StoreCardProps {
  kind: ListKind;
  row: CustomerRow;
  /** Whether the distance was measured from where the user is. */
  isMeasured: boolean;
  onPress: () => void;
}

export const StoreCard = ({ kind, row, isMeasured, onPress }: StoreCardProps) => (
  <Touch onPress={onPress} style={styles.card}>
    <ClerkCustomer
      type={kinds[kind].card}
      company={row.ShopName}
      name={row.Responsible || row.Name}
      phone={row.Tel}
      tags={row.Tags?.split(',').filter(Boolean)}
      distance={isMeasured ? (row.Distance ?? 0) : undefined}
      addr={placeOf(row)}
      phonePress={() => callCustomer(row.Tel)}
      locPress={() => showCustomerPlace(row.ShopName, row.Longitude, row.Latitude, placeOf(row))}
    />
    {kind === CustomerList.all ? <Figures row={row} /> : kind ? <Line kind={kind} row={row} /> : null}
  </Touch>
);

/** A customer who waits for approval. */
export function WaitingCard({ row, onPress }: Pick<StoreCardProps, 'row' | 'onPress'>) {
  const who = (row.Responsible || row.Name) + (row.Tel ? `（${row.Tel}）` : '');
  const place = placeOf(row);
  return (
    <Touch onPress={onPress} style={[styles.card, styles.waiting]}>
      <Label bold text={row.ShopName} />
      {who ? <Label type="gray" size="sm" text={`联系人：${who}`} /> : null}
      {place ? <Label type="gray" size="sm" text={`地址：${place}`} /> : null}
    </Touch>
  );
}

const styles = StyleSheet.create({
  card: { backgroundColor: theme.cardColor },
  waiting: { gap: 6, padding: theme.cardPadding },
  line: {
    ...lineAbove,
    flexDirection: 'row',
    justifyContent: 'space-between',
    gap: 12,
    marginHorizontal: theme.cardPadding,
    paddingVertical: 10,
  },
  figures: { ...lineAbove, flexDirection: 'row', marginHorizontal: theme.cardPadding, paddingVertical: 10 },
  figure: { flex: 1, alignItems: 'center', gap: 2 },
});
