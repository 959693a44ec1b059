import { Component, type ComponentType, type ReactNode, useEffect, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { TitleBar } from '@/kit/bars/TitleBar';
import { Placeholder } from '@/kit/lists/Placeholder';
import { theme } from '@/kit/theme';
import { onBackKey } from '@/platform/back';
import { reportFailure } from '@/platform/errors';
import type { PageProps } from './BasePage';

export type PageLoader = () => Promise<{ default: ComponentType<PageProps> }>;

/** Whether the page stands on another one than the start. */
function hasWayBack({ route, navigation }: PageProps): boolean {
  const stack = navigation?.getState();
  return stack?.type === 'stack' && stack.routes.findIndex(({ key }) => key === route?.key) > 1;
}

/** One page that can't be drawn must not take the whole app with it. */
class Guard extends Component<{ onBroken: () => void; children: ReactNode }> {
  override state = { isBroken: false };

  static getDerivedStateFromError() {
    return { isBroken: true };
  }

  override componentDidCatch(error: unknown): void {
    reportFailure(error);
    this.props.onBroken();
  }

  override render() {
    return this.state.isBroken ? null : this.props.children;
  }
}

/** A route's page, loaded on its first visit and kept; `load` fetches it ahead. */
export function lazyPage(load: PageLoader): { Page: ComponentType<PageProps>; load: () => Promise<void> } {
  let Loaded: ComponentType<PageProps> | null = null;
  const ready = async () => {
    Loaded ??= (await load()).default;
  };

  // biome-ignore lint/correctness/noComponentHookFactories: made once for each route, when the stack is built
  function Page(props: PageProps) {
    const [state, setState] = useState<'loading' | 'ready' | 'failed' | 'broken'>(Loaded ? 'ready' : 'loading');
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

    // A page that is late, or never comes, can be left like any other, from the moment it stands there.
    const isMissing = !Loaded || state === 'broken';
    const isOpen = isMissing && hasWayBack(props);
    const { navigation } = props;
    useLayoutEffect(() => {
      if (!isOpen) return;
      return onBackKey(() => {
        if (!navigation?.isFocused()) return false;
        NavigateHelper.goBack();
        return true;
      });
    }, [isOpen, navigation]);

    if (Loaded && !isMissing) {
      return (
        <Guard onBroken={() => setState('broken')}>
          <Loaded {...props} />
        </Guard>
      );
    }
    return (
      <View style={styles.page}>
        <TitleBar leftIcon={isOpen ? 'back' : ''} pressLeft={NavigateHelper.goBack} />
        {state === 'failed' || state === 'broken' ? (
          <Placeholder state="failed" text="页面加载失败" again={() => setState('loading')} />
        ) : (
          <Placeholder state="loading" shape="cards" />
        )}
      </View>
    );
  }
  return { Page, load: ready };
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.groundColor },
});
