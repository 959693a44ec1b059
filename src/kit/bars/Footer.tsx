import { StyleSheet, View } from 'react-native';
import { Badge } from '@/kit/Badge';
import { FitLabel } from '@/kit/FitLabel';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';

import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineAbove, sheetOnUse, theme } from '@/kit/theme';

const ICON = 24;

export interface FooterTab {
  name: string;
  icon: IconName;
  activeIcon: IconName;
  active?: boolean;
  /** A count beside the icon; true: there is something new. */
  dot?: number | boolean;
  onPress?: () => void;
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

/** A bottom bar. Without handlers its tabs do nothing. */
export function Footer({ footerNav = usual }: FooterProps) {
  return (
    <View role="tablist" style={styles.bar}>
      {footerNav.map(({ name, icon, activeIcon, active, dot, onPress }, place) => {
        return (
          <Touch
            key={place}
            role="tab"
            aria-label={dot === true ? `${name}，有新的` : undefined}
            aria-selected={!!active}
            style={[pageStyles.homeTab, styles.tab]}
            onPress={onPress}
          >
            <Icon
              icon={active ? activeIcon : icon}
              size={ICON}
              color={active ? theme.primaryColor : theme.textSecond}
            />
            <FitLabel type={active ? 'accent' : 'gray'} size="xxs" text={name} />
            {dot === true ? <Badge type="dot" style={[styles.badge, styles.news]} /> : null}
            {typeof dot === 'number' && dot > 0 ? <Badge count={dot} style={styles.badge} /> : null}
          </Touch>
        );
      })}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    bar: { ...lineAbove, flexDirection: 'row', backgroundColor: theme.cardColor },
    tab: { alignItems: 'center', justifyContent: 'center', gap: 2 },
    badge: { position: 'absolute', top: 2, left: '50%', marginLeft: 7 },
    news: { top: 10, marginLeft: 11 },
  }),
);
