import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { createTabs } from '@/frame/createTabs';
import { lazyPage } from '@/frame/lazyPage';
import { Footer } from '@/kit/bars/Footer';

const Tab = createTabs();

const tabs = [
  { name: 'Home', title: '新审批', icon: 'file-new-line', on: 'file-new-fill', load: () => import('./ApprovalHome') },
  { name: 'List', title: '我的审批', icon: 'task-line', on: 'task-fill', load: () => import('./ApprovalList') },
  {
    name: 'Mine',
    title: '已提交',
    icon: 'send-plane-line',
    on: 'send-plane-fill',
    load: () => import('./ApprovalMine'),
  },
  { name: 'Draft', title: '草稿', icon: 'edit-2-line', on: 'edit-2-fill', load: () => import('./ApprovalDraft') },
] as const;

const pages = tabs.map((tab) => ({ name: tab.name, ...lazyPage(tab.load) }));

const bar = ({ state, navigation }: BottomTabBarProps) => (
  <Footer
    footerNav={tabs.map(({ name, title, icon, on }, place) => ({
      name: title,
      icon,
      activeIcon: on,
      active: state.index === place,
      onPress: () => state.index !== place && navigation.navigate(name),
    }))}
  />
);

/** The requests of the office: new ones, those to decide on, one's own and drafts. */
export default function ApprovalMain() {
  return (
    <Tab.Navigator backBehavior="none" tabBar={bar}>
      {pages.map(({ name, Page }) => (
        <Tab.Screen key={name} name={name} component={Page} />
      ))}
    </Tab.Navigator>
  );
}
