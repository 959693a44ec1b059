import { StyleSheet, View } from 'react-native';
import { user } from '@/core/context/account';
import { Button } from '@/kit/Button';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { PaidBy } from '@/models/orders/orderStates';
import { isClerk } from '@/services/identity';
import type { Checkout } from './checkout';
import { clean } from './costs';

interface Ways {
  oddNumber?: string;
  /** Opens the cashier. */
  collect: () => void;
  /** The page that opened this one goes on. */
  wentBack: () => void;
}

/** Asks staff who have ordered for a store what comes next. */
export function onWorkerSuccess(checkout: Checkout, { oddNumber = '', collect, wentBack }: Ways): void {
  const { draft, page } = checkout;
  const order = { oddNumber };
  const { site, payTypeId, payables, receiveAuthority, buyer } = draft;
  const toAffirm = isClerk() && site.IsStoreAffirmOrder;
  const toAudit =
    (payTypeId === PaidBy.cashOnDelivery && site.CODOrderAudit) ||
    (payTypeId === PaidBy.offline && site.OfflinePayOrderAudit);
  // "×" goes back too.
  let next = () => {
    page.leave();
    wentBack();
  };
  const ways: [text: string, step: () => void][] = [
    ['查看订单', () => (buyer === 2 ? page.leave('SupplierOrderDetail', order) : page.leave('OrderDetail', order))],
    ['管理中心', () => page.leave(user.staffHome())],
    ['返回', next],
  ];
  if (!toAffirm && !toAudit && receiveAuthority && clean(payables)) ways.unshift(['去收款', collect]);
  checkout.openSheet({
    title: '消息',
    modal: true,
    closed: () => checkout.alive && next(),
    render: (close) => (
      <View style={styles.body}>
        <Icon icon="icon_success" size={56} color={theme.successColor} />
        <Label size="lg" text={toAffirm ? '订单已提交，请等待客户确认!' : '订单提交成功!'} />
        <View style={styles.ways}>
          {ways.map(([text, step]) => (
            <Button
              key={text}
              size="lg"
              type={step === collect ? 'primary' : 'defgray'}
              title={text}
              onPress={() => {
                next = step;
                close();
              }}
              style={styles.way}
            />
          ))}
        </View>
      </View>
    ),
  });
}

const styles = StyleSheet.create({
  body: { alignItems: 'center', gap: 12, padding: 24, paddingBottom: 12 },
  ways: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, alignSelf: 'stretch', marginTop: 12 },
  way: { flexGrow: 1, flexBasis: '45%' },
});
