import { type ReactNode, useMemo } from 'react';
import { Dimensions, Platform } from 'react-native';
import {
  initialWindowMetrics,
  SafeAreaInsetsContext,
  SafeAreaProvider,
  useSafeAreaInsets,
} from 'react-native-safe-area-context';

const none = { top: 0, bottom: 0, left: 0, right: 0 };
let latest = initialWindowMetrics?.insets ?? none;

/** How far the system's bars, notch and buttons reach over the screen, for styles that are built once. */
export const screenInsets = () => latest;

/** The same where the component stands: nothing at the foot of a page that has a tab bar beneath it. */
export const useInsets = useSafeAreaInsets;

function Follow({ children }: { children: ReactNode }) {
  latest = useSafeAreaInsets();
  return children;
}

/** Stands around the whole app. A phone that doesn't know its insets yet draws nothing before it does. */
export function InsetsRoot({ children }: { children: ReactNode }) {
  const browser = { frame: { x: 0, y: 0, ...Dimensions.get('window') }, insets: none };
  return (
    <SafeAreaProvider initialMetrics={Platform.OS === 'web' ? browser : initialWindowMetrics}>
      <Follow>{children}</Follow>
    </SafeAreaProvider>
  );
}

interface InsideProps {
  top?: boolean;
  bottom?: boolean;
  children: ReactNode;
}

/** Around what stands between bars that have made room at the screen's top or bottom already. */
export function InsideBars({ top, bottom, children }: InsideProps) {
  const insets = useSafeAreaInsets();
  const inside = useMemo(
    () => ({ ...insets, ...(top && { top: 0 }), ...(bottom && { bottom: 0 }) }),
    [insets, top, bottom],
  );
  return <SafeAreaInsetsContext value={inside}>{children}</SafeAreaInsetsContext>;
}
