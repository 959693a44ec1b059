import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { sheetOnUse, theme } from '@/kit/theme';

/** Shows what a voucher of an offline payment consists of; nothing of it can be used here. */
export const OfflineVoucher = () => (
  <View aria-hidden pointerEvents="none" style={styles.box}>
    <View style={styles.row}>
      <Text style={styles.input}>请输入</Text>
      <Icon icon="scan" size={20} color={theme.textHint} />
    </View>
    <View style={styles.row}>
      <Text style={styles.label}>票据凭证：</Text>
      <View style={styles.tile}>
        <Icon icon="picture" size={22} color={theme.textDisabled} />
        <Text style={styles.corner}>×</Text>
      </View>
      <View style={styles.tile}>
        <Text style={styles.plus}>+</Text>
      </View>
    </View>
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    box: { gap: 12, paddingHorizontal: theme.cardPadding, paddingBottom: 14 },
    row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    input: {
      flex: 1,
      paddingHorizontal: 10,
      borderRadius: 6,
      backgroundColor: theme.fieldColor,
      color: theme.textHint,
      fontSize: theme.labelFontSizeSM,
      lineHeight: 36,
    },
    label: { color: theme.textSecond, fontSize: theme.labelFontSizeSM },
    tile: {
      width: 56,
      height: 56,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 6,
      backgroundColor: theme.fieldColor,
    },
    corner: { position: 'absolute', top: 0, right: 4, color: theme.textHint, fontSize: 14 },
    plus: { color: theme.textHint, fontSize: 24 },
  }),
);
