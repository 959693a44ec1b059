import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '@/components/Icon';
import { theme } from '@/components/theme';
import { user } from '@/core/context/account';
import type { Desk } from './desk';

interface Ways {
  oddNumber?: string;
  /** Opens the cashier. */
  collect: () => void;
  /** The page that opened this one goes on. */
  wentBack: () => void;
}

/** Asks staff who have ordered for a store what comes next. */
export function onWorkerSuccess(desk: Desk, { oddNumber, collect, wentBack }: Ways): void {
  const { draft, page } = desk;
  const { site, payTypeId, receiveAuthority, buyer } = draft;
  const toAffirm = user.manager.DutyType === 1 && site.IsStoreAffirmOrder;
  const toAudit = (payTypeId === 1 && site.CODOrderAudit) || (payTypeId === 5 && site.OfflinePayOrderAudit);
  // "×" goes back too.
  let next = () => {
    page.leave();
    wentBack();
  };
  const button = (text: string, step = next, main = false) => ({
    text,
    main,
    press: (close: () => void) => {
      next = step;
      close();
    },
  });
  desk.openSheet({
    title: '消息',
    modal: true,
    closed: () => desk.alive && next(),
    buttons: [
      ...(!toAffirm && !toAudit && receiveAuthority ? [button('去收款', collect, true)] : []),
      button('查看订单', () => page.leave(buyer === 2 ? 'SupplierOrderDetail' : 'OrderDetail', { oddNumber })),
      button('管理中心', () => page.leave(user.softwareVersion === 2 ? 'SupplierHome' : 'SupplierMain')),
      button('返回'),
    ],
    render: () => (
      <View style={styles.success}>
        <Icon icon="icon_success" size={56} color={theme.successColor} />
        <Text style={styles.text}>{toAffirm ? '订单已提交，请等待客户确认!' : '订单提交成功!'}</Text>
      </View>
    ),
  });
}

const styles = StyleSheet.create({
  success: { alignItems: 'center', gap: 12, padding: 24 },
  text: { color: theme.textColor, fontSize: theme.labelFontSizeLG },
});
