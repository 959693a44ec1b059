import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import type { ComponentProps } from 'react';
import { enableScreens } from 'react-native-screens';
import { InsideBars } from '@/platform/insets';

/** Tabs of a home page. What they cover is gone from the screen, in browsers too, and keeps its state. */
export function createTabs() {
  enableScreens();
  const { Navigator, Screen } = createBottomTabNavigator();
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each home
  const Tabs = (props: ComponentProps<typeof Navigator>) => (
    <Navigator {...props} screenLayout={({ children }) => <InsideBars bottom>{children}</InsideBars>} />
  );
  return { Navigator: Tabs, Screen };
}
