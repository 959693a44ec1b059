import { type ComponentType, useEffect, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { theme } from '@/components/theme';
import type { PageProps } from './BasePage';

export type PageLoader = () => Promise<{ default: ComponentType<PageProps> }>;
/** A folder's pages by route name, each loaded on its first visit. */
export type PageRoutes = Record<string, PageLoader>;

/** A route's page, loaded on its first visit and kept; `load` fetches it ahead. */
export function lazyPage(load: PageLoader): { Page: ComponentType<PageProps>; load: () => Promise<void> } {
  let Loaded: ComponentType<PageProps> | null = null;
  const ready = async () => {
    Loaded ??= (await load()).default;
  };

  // biome-ignore lint/correctness/noComponentHookFactories: made once for each route, when the stack is built
  function Page(props: PageProps) {
    const [state, setState] = useState<'loading' | 'ready' | 'failed'>(Loaded ? 'ready' : 'loading');
    useEffect(() => {
      if (state !== 'loading') return;
      let here = true;
      ready().then(
        () => here && setState('ready'),
        () => here && setState('failed'),
      );
      return () => {
        here = false;
      };
    }, [state]);
    if (Loaded) return <Loaded {...props} />;
    return (
      <View style={styles.page}>
        <View style={styles.bar} />
        <View style={styles.body}>
          {state === 'failed' ? (
            <Pressable accessibilityRole="button" style={styles.retry} onPress={() => setState('loading')}>
              <Text style={styles.text}>页面加载失败，点击重新加载</Text>
            </Pressable>
          ) : (
            <ActivityIndicator color={theme.primaryColor} />
          )}
        </View>
      </View>
    );
  }
  return { Page, load: ready };
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.groundColor },
  bar: { height: theme.titleBarHeight, backgroundColor: theme.primaryColor },
  body: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  retry: { minHeight: theme.touchSize, justifyContent: 'center', paddingHorizontal: 20 },
  text: { color: theme.textSecond, fontSize: theme.labelFontSizeMD },
});
