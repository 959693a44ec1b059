import gift from '@iconify-icons/mingcute/gift-line';
import { StyleSheet, Text, View } from 'react-native';
import { Glyph } from '@/kit/Glyph';
import { Icon } from '@/kit/Icon';
import { sheetOnUse, theme } from '@/kit/theme';

/** The enterprise wallet's mark, in place of an icon and a name. */
export const EnterpriseLogo = () => (
  <View style={styles.logo}>
    <Icon icon="pay_wechat" size={26} color={theme.linkColor} />
    <Text style={styles.name}>腾讯微企付</Text>
  </View>
);

const tags = ['支付有礼', '银行转账更安全', '大额订单一笔付'];

export const EnterpriseNotes = () => (
  <View style={styles.notes}>
    <View style={styles.tags}>
      {tags.map((tag, at) => (
        <View key={tag} style={styles.tag}>
          {at ? null : <Glyph data={gift} size={12} color={theme.primaryOnTint} />}
          <Text style={styles.tagText}>{tag}</Text>
        </View>
      ))}
    </View>
    <View style={styles.banks}>
      <Text style={styles.hint}>支持的银行储蓄卡</Text>
      <Icon icon="pay_remit" size={16} />
      <Text style={styles.bank}>渤海银行</Text>
    </View>
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    logo: { width: 200, height: 32, flexDirection: 'row', alignItems: 'center', gap: 8 },
    name: { color: theme.textColor, fontSize: 17, fontWeight: '700' },
    notes: { gap: 10, paddingHorizontal: theme.cardPadding, paddingBottom: 14 },
    tags: { flexDirection: 'row', gap: 6 },
    tag: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 3,
      height: 20,
      paddingHorizontal: 6,
      borderRadius: 4,
      backgroundColor: theme.primaryTint,
    },
    tagText: { color: theme.primaryOnTint, fontSize: 11 },
    banks: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    hint: { marginRight: 6, color: theme.textHint, fontSize: 12 },
    bank: { color: theme.textColor, fontSize: 12 },
  }),
);
