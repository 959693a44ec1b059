import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';

/** The enterprise wallet's mark, in place of an icon and a name. */
export const EnterpriseLogo = () => (
  <View style={styles.logo}>
    <Icon icon="pay_wechat" size={26} color={theme.linkColor} />
    <Label text="腾讯微企付" />
  </View>
);

const tags = ['支付有礼', '银行转账更安全', '大额订单一笔付'];

export const EnterpriseNotes = () => (
  <View style={styles.notes}>
    <View style={styles.tags}>
      {tags.map((tag, at) => (
        <View key={tag} style={styles.tag}>
          {at ? null : <Icon icon="gift-line" size={12} color={theme.primaryOnTint} />}
          <Label type="accent" size="xxs" text={tag} />
        </View>
      ))}
    </View>
    <View style={pageStyles.pair}>
      <Label type="lightgray" size="xs" style={styles.hint} text="支持的银行储蓄卡" />
      <Icon icon="pay_remit" size={16} />
      <Label size="xs" text="渤海银行" />
    </View>
  </View>
);

const styles = StyleSheet.create({
  logo: { width: 200, height: 32, flexDirection: 'row', alignItems: 'center', gap: 10 },
  // Beneath the name.
  notes: { gap: 10, paddingLeft: 36, paddingBottom: 14 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    height: 20,
    paddingHorizontal: 6,
    borderRadius: 4,
    backgroundColor: theme.primaryTint,
  },
  hint: { marginRight: 6 },
});
