import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import type { ComponentProps } from 'react';
import { covered } from '@/platform/covered';
import { InsideBars } from '@/platform/insets';
import { isCovered } from './isCovered';

/** Tabs of a home page. What they cover is gone from the screen, in browsers too, and keeps its state. */
export function createTabs() {
  const { Navigator, Screen } = createBottomTabNavigator();
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each home
  const Tabs = (props: ComponentProps<typeof Navigator>) => (
    <Navigator
      {...props}
      screenOptions={({ route, navigation }) => ({
        headerShown: false,
        sceneStyle: isCovered(route, navigation) ? covered : undefined,
      })}
      screenLayout={({ children }) => <InsideBars bottom>{children}</InsideBars>}
    />
  );
  return { Navigator: Tabs, Screen };
}
