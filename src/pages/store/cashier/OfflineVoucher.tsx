import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';

/** Shows what a voucher of an offline payment consists of; nothing of it can be used here. */
export const OfflineVoucher = () => (
  <View aria-hidden pointerEvents="none" style={styles.box}>
    <View style={styles.row}>
      <Label type="lightgray" size="sm" style={styles.input} text="请输入" />
      <Icon icon="scan" size={20} color={theme.textHint} />
    </View>
    <View style={styles.row}>
      <Label type="gray" size="sm" text="票据凭证：" />
      <View style={styles.tile}>
        <Icon icon="picture" size={22} color={theme.textDisabled} />
        <Label type="lightgray" size="sm" style={styles.corner} text="×" />
      </View>
      <View style={styles.tile}>
        <Label type="lightgray" size="xxl" text="+" />
      </View>
    </View>
  </View>
);

const styles = StyleSheet.create({
  box: { gap: 12, paddingHorizontal: theme.cardPadding, paddingBottom: 14 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  input: { flex: 1, paddingHorizontal: 10, borderRadius: 6, backgroundColor: theme.fieldColor, lineHeight: 36 },
  tile: {
    width: 56,
    height: 56,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 6,
    backgroundColor: theme.fieldColor,
  },
  corner: { position: 'absolute', top: 0, right: 4 },
});
