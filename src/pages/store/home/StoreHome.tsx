import { StackActions } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { dns } from '@/core/context/site';
import { onCommander } from '@/core/events';
import { getFootbar, loadFootbar } from '@/core/site/loaders';
import { Setting } from '@/core/site/settings';
import type { PageProps } from '@/frame/BasePage';
import { createTabs } from '@/frame/createTabs';
import { lazyPage } from '@/frame/lazyPage';
import { tabPages } from '../tabs';
import { initFootbar } from './footbar';
import { Greetings } from './Greetings';
import { StoreTabBar } from './StoreTabBar';

const Tab = createTabs();

const built = new Map<string, ReturnType<typeof lazyPage>>();
const pageOf = (name: string) => {
  const page = built.get(name) ?? lazyPage(tabPages[name]);
  built.set(name, page);
  return page;
};

const siteNow = () => `${dns.proprietor}_${dns.proprietorId}`;
const readTabs = () => initFootbar(getFootbar() ?? []);

/** The store's side: the tabs that the site has set up. Each keeps its state while another covers it. */
export default function StoreHome({ navigation }: PageProps) {
  const [site] = useState(siteNow);
  const [footbar, setFootbar] = useState(readTabs);
  const greetings = useRef<Greetings>(null);

  useEffect(() => {
    const renew = () => site === siteNow() && setFootbar(readTabs());
    loadFootbar(renew);
    // The usual tabs bear the site's own name of the cart.
    Setting.Wholesale.loadConfig(renew);
    // Whoever has logged in may buy from another wholesaler, whose home is another one.
    return onCommander(([command]) => {
      if (command !== 'account_login_refresh' || site === siteNow()) return;
      navigation?.dispatch((stack) => ({ ...StackActions.replace('Home'), target: stack.key }));
    });
  }, [site, navigation]);

  // The other tabs' pages are fetched while the user reads the first.
  useEffect(() => {
    const timer = setTimeout(async () => {
      for (const { component } of footbar)
        await pageOf(component)
          .load()
          .catch(() => {});
    }, 1500);
    return () => clearTimeout(timer);
  }, [footbar]);

  return (
    <View style={styles.page}>
      <Tab.Navigator
        backBehavior="none"
        tabBar={(bar) => (
          <StoreTabBar {...bar} onOpened={(tab) => tab === 'StoreMain' && greetings.current?.offerGift()} />
        )}
      >
        {footbar.map(({ Keyword, Name, component, params }) => (
          <Tab.Screen
            key={Keyword}
            name={Keyword}
            component={pageOf(component).Page}
            options={{ title: Name }}
            initialParams={params}
          />
        ))}
      </Tab.Navigator>
      <Greetings ref={greetings} />
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1 } });
