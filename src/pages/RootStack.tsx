import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { commonRoutes } from './common/routes';
import { lazyPage } from './lazyPage';
import { routeNames, withoutGesture } from './routeNames';
import { storeRoutes } from './store/routes';
import { supplierRoutes } from './supplier/routes';

const built = { ...storeRoutes, ...supplierRoutes, ...commonRoutes };
const comingSoon = () => import('./ComingSoon');
const screens = routeNames.map((name) => ({ name, ...lazyPage(built[name] ?? comingSoon) }));

/** Fetches pages that are likely to be opened next, while the user reads. */
export function preload(...names: string[]): void {
  for (const screen of screens) if (names.includes(screen.name)) screen.load().catch(() => {});
}

const Stack = createNativeStackNavigator();

export function RootStack() {
  return (
    <Stack.Navigator initialRouteName="StartUp" screenOptions={{ headerShown: false, animation: 'slide_from_right' }}>
      {screens.map(({ name, Page }) => (
        <Stack.Screen key={name} name={name} component={Page} options={{ gestureEnabled: !withoutGesture.has(name) }} />
      ))}
    </Stack.Navigator>
  );
}
