import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { useEffect, useRef, useState } from 'react';
import { user } from '@/core/context/account';
import { onCommander } from '@/core/events';
import { GlobalContext } from '@/core/GlobalContext';
import { onWake } from '@/core/life/wake';
import { NavigateRouter } from '@/core/navigation/navigate';
import { createTabs } from '@/frame/createTabs';
import { lazyPage } from '@/frame/lazyPage';
import { Footer } from '@/kit/bars/Footer';
import { tabPages } from '../tabs';
import { checkSite } from './siteCheck';

const Tab = createTabs();

const tabs = [
  { name: 'Discover', title: '发现', icon: 'ft_discover' },
  { name: 'WorkMoment', title: '工作圈', icon: 'ft_workmoment' },
  { name: 'Customer', title: '客户', icon: 'ft_customer' },
  { name: 'Main', title: '业务', icon: 'ft_work' },
  { name: 'Office', title: '办公', icon: 'ft_office' },
] as const;

const pages = tabs.map((tab) => ({ ...tab, ...lazyPage(tabPages[tab.name]) }));

/** The home of supplier staff. Each tab keeps its state while another covers it. */
export default function SupplierHome() {
  const [news, setNews] = useState({ WorkMoment: false, Office: false });
  const current = useRef<string>('Main');

  useEffect(() => {
    checkSite((dutyType) => dutyType === 0);
    return onCommander(([command, told]) => {
      if (command === 'mention_has_newmessage') setNews((now) => ({ ...now, WorkMoment: told.mentionNew }));
      else if (command === 'office_has_newmessage') setNews((now) => ({ ...now, Office: told.officeNew }));
      else if (command === 'account_login_refresh' && user.isStaff()) {
        NavigateRouter.routeNotice(current.current);
      }
    });
  }, []);

  useEffect(() => {
    const look = () => {
      GlobalContext.getMentionNewMessage();
      GlobalContext.getApprovalNewMessage();
    };
    look();
    return onWake(look);
  }, []);

  const bar = ({ state, navigation }: BottomTabBarProps) => (
    <Footer
      footerNav={state.routes.map((route, place) => {
        const tab = tabs[place];
        const active = state.index === place;
        return {
          name: tab.title,
          icon: tab.icon,
          activeIcon: `${tab.icon}_on`,
          active,
          dot: tab.name in news && news[tab.name as keyof typeof news],
          onPress: () => {
            const press = navigation.emit({ type: 'tabPress', target: route.key, canPreventDefault: true });
            if (active || press.defaultPrevented) return;
            current.current = tab.name;
            NavigateRouter.routeNotice(tab.name);
            navigation.navigate(tab.name);
          },
        };
      })}
    />
  );

  return (
    <Tab.Navigator initialRouteName="Main" backBehavior="none" screenOptions={{ headerShown: false }} tabBar={bar}>
      {pages.map(({ name, Page }) => (
        <Tab.Screen key={name} name={name} component={Page} />
      ))}
    </Tab.Navigator>
  );
}
