import type { ComponentProps } from 'react';
import { InsideBars } from '@/platform/insets';
import { createTabs as create } from '@/platform/navigators';

/** Tabs of a home page. What they cover is gone from the screen, in browsers too, and keeps its state. */
export function createTabs() {
  const { Navigator, Screen } = create();
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each home
  const Tabs = (props: ComponentProps<typeof Navigator>) => (
    <Navigator
      {...props}
      screenOptions={{ headerShown: false }}
      screenLayout={({ children }) => <InsideBars bottom>{children}</InsideBars>}
    />
  );
  return { Navigator: Tabs, Screen };
}
