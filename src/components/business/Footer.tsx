import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { toInt } from '@/core/utils/common';
import { Icon } from '../Icon';
import { Badge } from '../kit/Badge';
import { Touch } from '../kit/Touch';
import { sheetOnUse, theme } from '../theme';

export interface FooterTab {
  name: string;
  icon: string;
  activeIcon: string;
  active?: boolean;
  /** A count on the icon. */
  dot?: number;
}

export interface FooterProps {
  footerNav?: readonly FooterTab[];
}

const usual: readonly FooterTab[] = [
  { name: '首页', icon: 'ft_home', activeIcon: 'ft_home_on', active: true },
  { name: '商品', icon: 'ft_goods', activeIcon: 'ft_goods_on' },
  { name: '分类', icon: 'ft_classify', activeIcon: 'ft_classify_on' },
  { name: '快速下单', icon: 'ft_fast', activeIcon: 'ft_fast_on' },
  { name: '购物车', icon: 'ft_car', activeIcon: 'ft_car_on', dot: 10 },
  { name: '我的', icon: 'ft_user', activeIcon: 'ft_user_on' },
];

/** The look of a bottom bar; its tabs do nothing. */
export function Footer({ footerNav = usual }: FooterProps) {
  const { width } = useWindowDimensions();
  return (
    <View role="tablist" style={styles.bar}>
      {footerNav.map(({ name, icon, activeIcon, active, dot }) => (
        <Touch key={name} role="tab" aria-selected={!!active} style={[styles.tab, { width: width / footerNav.length }]}>
          <View>
            <Icon icon={active ? activeIcon : icon} size={24} color={active ? theme.primaryColor : theme.textSecond} />
            {toInt(dot) > 0 ? <Badge count={dot} style={styles.badge} /> : null}
          </View>
          <Text style={[styles.name, active && styles.active]}>{name}</Text>
        </Touch>
      ))}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    bar: {
      flexDirection: 'row',
      height: theme.tabBarHeight,
      borderTopWidth: 1,
      borderTopColor: theme.hairlineColor,
      backgroundColor: theme.fieldColor,
    },
    tab: { alignItems: 'center', justifyContent: 'center', gap: 2 },
    badge: { position: 'absolute', top: -4, left: 14 },
    name: { color: theme.textSecond, fontSize: 11 },
    active: { color: theme.primaryColor },
  }),
);
