import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineBelow, sheetOnUse, theme } from '@/kit/theme';
import type { PromotionInfo } from '@/services/goods/product';

const SHORT = 3;

/** The promotion or coupon whose products stand below. */
export function RuleHeader({ rule }: { rule: PromotionInfo }) {
  const [isOpen, setOpen] = useState(false);
  const isCoupon = rule.couponsRule !== 0;
  const lines = rule.enableSkuMode === 1 ? [rule.name] : rule.items;
  return (
    <View style={styles.box}>
      <Label type="gray" size="xs">
        以下商品{isCoupon ? '可使用如下优惠券' : '正参与如下促销活动'}
      </Label>
      <View style={styles.row}>
        <View style={[styles.badge, isCoupon && styles.coupon]}>
          <Label type="white" size="xs" bold text={rule.title} />
        </View>
        <View style={styles.body}>
          {(isOpen ? lines : lines.slice(0, SHORT)).map((line) => (
            <Label size="sm" key={line} text={line} />
          ))}
          {lines.length > SHORT ? (
            <Touch aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} reach={8} style={styles.toggle}>
              <Label type="lightgray" size="xs" text={isOpen ? '收起' : '展开'} />
              <Icon icon={isOpen ? 'arrow_up' : 'arrow_down'} size={12} color={theme.textHint} />
            </Touch>
          ) : null}
        </View>
      </View>
      <Label type="lightgray" size="xs" number text={rule.timeText} />
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    box: { ...lineBelow, padding: theme.cardPadding, gap: 6, backgroundColor: theme.cardColor },
    row: { flexDirection: 'row', gap: 8 },
    badge: {
      alignItems: 'center',
      justifyContent: 'center',
      alignSelf: 'flex-start',
      minWidth: 36,
      height: 26,
      paddingHorizontal: 6,
      borderRadius: 4,
      backgroundColor: theme.primaryColor,
    },
    coupon: { width: 53, borderStyle: 'dashed', borderWidth: 1, borderColor: theme.textInverse },
    body: { flex: 1, minWidth: 0 },
    toggle: { flexDirection: 'row', alignItems: 'center', alignSelf: 'flex-start', gap: 2 },
  }),
);
