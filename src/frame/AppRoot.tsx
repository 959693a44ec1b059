import { NavigationContainer, StackActions, useNavigationContainerRef } from '@react-navigation/native';
import { useEffect } from 'react';
import type { Data } from '@/core/answer';
import { BuildSettings } from '@/core/config/build';
import { pushCommander } from '@/core/events';
import { leaveAfterPress } from '@/core/flow/afterPress';
import { GlobalContext } from '@/core/GlobalContext';
import { onLoginEnded } from '@/core/http/http';
import { setupErrorGuard } from '@/core/life/errorGuard';
import { onLogoutElsewhere } from '@/core/life/loginOut';
import { askLogin, NavigateHelper, NavigateRouter, type RouteState } from '@/core/navigation/navigate';
import { PressFrame } from '@/kit/fields/PressFrame';
import { OverlayHost } from '@/kit/overlays/OverlayHost';
import { showPurpose } from '@/kit/overlays/purpose';
import { selectTheme } from '@/kit/theme';
import { onAsking } from '@/platform/asking';
import { startProperties } from '@/platform/host';
import { InsetsRoot } from '@/platform/insets';
import { keepRelease } from '@/platform/updates';
import { renewLogin } from '@/services/account/account';
import { wayOn, wayTo } from './destination';
import { RootStack } from './RootStack';

/** After this time the first pages have loaded what they need. */
const SETTLED = 20_000;

/** What the native host starts, with the build's configuration as its properties. */
export function AppRoot(properties: Data) {
  const navigation = useNavigationContainerRef();

  // Runs once, after the start-up page has been created, which waits for "app_config_completed".
  // biome-ignore lint/correctness/useExhaustiveDependencies: the host hands its properties over once
  useEffect(() => {
    setupErrorGuard();
    onAsking(showPurpose);
    const endLogin = () => {
      const { proprietorId, fkFlag, fkId, userName } = GlobalContext.user;
      if (!GlobalContext.flags.isLogin) return askLogin();
      // After the next login the same user goes on where he was, except staff who are filling a customer's cart.
      const open = navigation.getRootState()?.routes.map(({ name }) => name) ?? [];
      const cart = open.findLastIndex((name) => name.startsWith('SupplierRetail'));
      // That is over once the order, or its cashier, stands right above the cart. Above other pages it is another order.
      const isOver = open[cart] === 'SupplierRetailMain' && /OrderDetail$|^Trade/.test(open[cart + 1] ?? '');
      const isServing = cart >= 0 && !isOver;
      const owner = isServing ? undefined : { proprietorId, fkFlag, fkId, userName };
      GlobalContext.loginOut(true, () => NavigateHelper.navigate('Login', { canBack: false, owner }));
    };
    onLoginEnded(endLogin);
    onLogoutElsewhere(endLogin);
    const renewing = setInterval(renewLogin, 60_000);
    setTimeout(() => keepRelease().catch(() => {}), SETTLED);
    GlobalContext.writeConfig({ ...BuildSettings.start, ...startProperties(), ...properties }, selectTheme, () =>
      GlobalContext.pushCommander('app_config_completed'),
    );
    return () => clearInterval(renewing);
  }, []);

  const ready = () => {
    const dispatch = (action: Parameters<typeof navigation.dispatch>[0]) => {
      if (navigation.isReady()) navigation.dispatch(action);
    };
    const soon =
      <A extends unknown[]>(step: (...given: A) => unknown) =>
      (...given: A) =>
        leaveAfterPress(() => step(...given));
    NavigateHelper.setTopLevelNavigator({
      navigate: soon((route, params) => {
        const stack = navigation.getRootState();
        const step = wayTo(stack as RouteState, route, params);
        const open = step.type === 'NAVIGATE' && stack?.routes.findLast(({ name }) => name === step.payload.name);
        if (open) pushCommander('page_asked', { key: open.key });
        dispatch({ ...step, target: stack?.key });
      }),
      push: soon((route, params) => dispatch(wayOn(navigation.getRootState() as RouteState, route, params))),
      goBack: soon(() => navigation.canGoBack() && navigation.goBack()),
      popToTop: soon(() => navigation.canGoBack() && dispatch(StackActions.popToTop())),
      pop: soon((count) => dispatch(StackActions.pop(count))),
    });
    NavigateRouter.parseNavigationStateChange(navigation.getRootState() as RouteState);
  };

  return (
    <InsetsRoot>
      <PressFrame>
        <NavigationContainer
          ref={navigation}
          onReady={ready}
          onStateChange={(state) => state && NavigateRouter.parseNavigationStateChange(state as RouteState)}
          documentTitle={{ formatter: () => 'Tessaly' }}
        >
          <RootStack />
        </NavigationContainer>
        <OverlayHost />
      </PressFrame>
    </InsetsRoot>
  );
}
