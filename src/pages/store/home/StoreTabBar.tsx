import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { useEffect, useState } from 'react';
import { flags } from '@/core/context/flags';
import { on, onCommander } from '@/core/events';
import { afterPress } from '@/core/flow/afterPress';
import { GlobalContext } from '@/core/GlobalContext';
import { onWake } from '@/core/life/wake';
import { askLogin, NavigateRouter } from '@/core/navigation/navigate';
import { getCartCount } from '@/core/site/cartCount';
import { Footer, type FooterTab } from '@/kit/bars/Footer';
import type { MiniProgram } from '@/platform/wechat';
import { DecorateService } from '@/services/site/decorate';

/** Each has a filled form for the open tab. */
type TabIcon = 'ft_home' | 'ft_goods' | 'ft_classify' | 'ft_fast' | 'ft_car' | 'ft_user' | 'ft_discover';

const icons: Record<string, TabIcon> = {
  Home: 'ft_home',
  Category: 'ft_goods',
  ProductList: 'ft_goods',
  Brand: 'ft_classify',
  FastOrder: 'ft_fast',
  Cart: 'ft_car',
  StoreMain: 'ft_user',
  Discover: 'ft_discover',
};

function useCartCount(): number {
  const [count, setCount] = useState(() => (flags.isLogin ? getCartCount() : 0));
  useEffect(() => {
    const refresh = () => {
      if (flags.isLogin) GlobalContext.refreshCartCount();
    };
    const ends = [
      on('globalCartCount', setCount),
      onCommander(([command]) => command === 'account_login_refresh' && refresh()),
      onWake(refresh),
    ];
    refresh();
    return () => {
      for (const end of ends) end();
    };
  }, []);
  return count;
}

/** A second tab of a kind carries its place in its name. */
const kindOf = (name: string) => name.replace(/\d+$/, '');

interface StoreTabBarProps extends BottomTabBarProps {
  onOpened: (tab: string) => void;
}

export function StoreTabBar({ state, descriptors, navigation, onOpened }: StoreTabBarProps) {
  const cartCount = useCartCount();
  /** The tab that was pressed shows as chosen while its page is being built. */
  const [chosen, setChosen] = useState<string>();

  const press = ({ key, name, params }: (typeof state.routes)[number], isFocused: boolean) => {
    const { defaultPrevented } = navigation.emit({ type: 'tabPress', target: key, canPreventDefault: true });
    if (isFocused || key === chosen || defaultPrevented) return;
    const kind = kindOf(name);
    if (['Cart', 'StoreMain'].includes(kind) && !flags.isLogin) {
      return askLogin();
    }
    // What opens elsewhere leaves the tab as it is.
    if (kind === 'MiniProgram') return void DecorateService.launchWXMiniProgram(params as MiniProgram);
    if (kind === 'OtherUrl' && !DecorateService.linkUrl((params as { url: string }).url)) return;
    setChosen(key);
    afterPress(() => {
      setChosen(undefined);
      navigation.navigate(name, params ?? {});
      NavigateRouter.postVisit(name === 'Category' ? 'ProductCategory' : name);
      onOpened(name);
    });
  };

  const tabs = state.routes.map((route, place): FooterTab => {
    const isFocused = state.index === place;
    const icon = icons[route.name] ?? 'ft_goods';
    return {
      name: descriptors[route.key]?.options.title || route.name,
      icon,
      activeIcon: `${icon}_on`,
      active: chosen ? chosen === route.key : isFocused,
      dot: route.name === 'Cart' ? cartCount : 0,
      onPress: () => press(route, isFocused),
    };
  });
  return <Footer footerNav={tabs} />;
}
