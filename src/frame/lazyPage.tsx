import { type ComponentType, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { TitleBar } from '@/kit/bars/TitleBar';
import { Placeholder } from '@/kit/lists/Placeholder';
import { OLD_TEXT, onDemand, type StandInProps } from '@/kit/onDemand';
import { theme } from '@/kit/theme';
import { onBackKey } from '@/platform/back';
import type { PageProps } from './BasePage';
import { startAnewAt } from './startAnew';

export type PageLoader = () => Promise<{ default: ComponentType<PageProps> }>;

/** Whether there is a page below to go back to, other than the start page. */
function hasWayBack({ route, navigation }: PageProps): boolean {
  const stack = navigation?.getState();
  return stack?.type === 'stack' && stack.routes.findIndex(({ key }) => key === route?.key) > 1;
}

/** Shown while a page's code is loading, or if that fails. It has a back button like every page. */
function MissingPage({ given, again, isOld }: StandInProps<PageProps>) {
  const isOpen = hasWayBack(given);
  const { navigation, route } = given;
  useLayoutEffect(() => {
    if (!isOpen) return;
    return onBackKey(() => {
      if (!navigation?.isFocused()) return false;
      NavigateHelper.goBack();
      return true;
    });
  }, [isOpen, navigation]);
  return (
    <View style={styles.page}>
      <TitleBar leftIcon={isOpen ? 'back' : ''} pressLeft={NavigateHelper.goBack} />
      {isOld && route ? (
        <Placeholder
          state="failed"
          text={isOpen ? `${OLD_TEXT}。\n如有未提交的内容，请先返回提交。` : OLD_TEXT}
          // A tab's page would open without its tabs.
          again={isOpen ? () => startAnewAt(route) : again}
        />
      ) : again ? (
        <Placeholder state="failed" text="页面加载失败" again={again} />
      ) : (
        <Placeholder state="loading" shape="cards" />
      )}
    </View>
  );
}

/** A page whose code is loaded at its first visit. `load` can load it earlier. */
export function lazyPage(fetchPage: PageLoader) {
  const { Part: Page, load } = onDemand(fetchPage, MissingPage);
  return { Page, load };
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: theme.groundColor } });
