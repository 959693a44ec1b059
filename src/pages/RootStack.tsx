import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { commonRoutes } from './common/routes';
import { lazyPage } from './lazyPage';
import { routeNames, withoutGesture } from './routeNames';
import { storeRoutes } from './store/routes';
import { supplierRoutes } from './supplier/routes';

const built = { ...storeRoutes, ...supplierRoutes, ...commonRoutes };
const comingSoon = () => import('./ComingSoon');
const screens = routeNames.map((name) => ({ name, ...lazyPage(built[name] ?? comingSoon) }));

/** Where buyers go next from home; fetched while they read. */
const next = new Set(['ProductList', 'ProductDetail', 'OrderConfirm']);
const fetchNext = () => {
  for (const { name, load } of screens) if (next.has(name)) load().catch(() => {});
};

/** What a page is about. The same order or payment brings its open page back; another one gets a page of its own. */
const subjectOf = ({ params }: { params?: { oddNumber?: string; recordToken?: string } }) =>
  params?.oddNumber ?? params?.recordToken;

const Stack = createNativeStackNavigator();

export function RootStack() {
  return (
    <Stack.Navigator
      initialRouteName="StartUp"
      screenOptions={{ headerShown: false, animation: 'slide_from_right' }}
      screenListeners={({ route }) => ({ focus: () => route.name === 'Home' && setTimeout(fetchNext, 2000) })}
    >
      {screens.map(({ name, Page }) => (
        <Stack.Screen
          key={name}
          name={name}
          component={Page}
          getId={subjectOf}
          options={{ gestureEnabled: !withoutGesture.has(name) }}
        />
      ))}
    </Stack.Navigator>
  );
}
