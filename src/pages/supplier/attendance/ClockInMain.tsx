import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { NavigateRouter } from '@/core/navigation/navigate';
import type { PageProps } from '@/frame/BasePage';
import { createTabs } from '@/frame/createTabs';
import { lazyPage } from '@/frame/lazyPage';
import { Footer } from '@/kit/bars/Footer';

const Tab = createTabs();

const tabs = [
  {
    name: 'ClockIn',
    title: '打卡',
    icon: 'fingerprint-line',
    activeIcon: 'fingerprint-fill',
    load: () => import('./ClockInHome'),
  },
  {
    name: 'Algorithm',
    title: '个人统计',
    icon: 'user-3-line',
    activeIcon: 'user-3-fill',
    load: () => import('./ClockInAlgorithm'),
  },
  {
    name: 'Statistic',
    title: '团队统计',
    icon: 'group-line',
    activeIcon: 'group-fill',
    load: () => import('./ClockInStatistic'),
  },
  {
    name: 'Rule',
    title: '规则',
    icon: 'settings-3-line',
    activeIcon: 'settings-3-fill',
    load: () => import('./ClockInRule'),
  },
] as const;

const pages = tabs.map(({ name, load }) => ({ name, ...lazyPage(load) }));

const bar = ({ state, navigation }: BottomTabBarProps) => (
  <Footer
    footerNav={state.routes.map((route, place) => {
      const { name, title, icon, activeIcon } = tabs[place];
      const active = state.index === place;
      return {
        name: title,
        icon,
        activeIcon,
        active,
        onPress: () => {
          const press = navigation.emit({ type: 'tabPress', target: route.key, canPreventDefault: true });
          if (active || press.defaultPrevented) return;
          NavigateRouter.routeNotice(name);
          navigation.navigate(name);
        },
      };
    })}
  />
);

/** Attendance: punching, what came of it, and the rules. Its tabs read the parameters with which it was opened. */
export default function ClockInMain({ route }: PageProps) {
  const params = (route?.params ?? {}) as { routeName?: string };
  return (
    <Tab.Navigator
      initialRouteName={params.routeName ?? 'ClockIn'}
      backBehavior="none"
      screenOptions={{ headerShown: false }}
      tabBar={bar}
    >
      {pages.map(({ name, Page }) => (
        <Tab.Screen key={name} name={name} component={Page} initialParams={params} />
      ))}
    </Tab.Navigator>
  );
}
