import { knowPages } from '@/core/navigation/pages';
import { createStack } from '@/platform/navigators';
import { allPages } from './allPages';
import { lazyPage } from './lazyPage';

knowPages(allPages);
const screens = Object.entries(allPages).map(([name, { load, keepsSwipe }]) => ({
  name,
  keepsSwipe,
  ...lazyPage(load),
}));

/** Pages that buyers open next: their code is loaded while they look at the home page. */
const next = new Set(['ProductList', 'ProductDetail', 'OrderConfirm']);
const fetchNext = () => {
  for (const { name, load } of screens) if (next.has(name)) load().catch(() => {});
};

const Stack = createStack();

export function RootStack() {
  return (
    <Stack.Navigator
      initialRouteName="StartUp"
      screenOptions={{
        headerShown: false,
        animation: 'slide_from_right',
        // From iOS 26 on a swipe back may begin anywhere, also on a map, a signature or a row that slides.
        fullScreenGestureEnabled: false,
      }}
      screenListeners={({ route }) => ({ focus: () => route.name === 'Home' && setTimeout(fetchNext, 2000) })}
    >
      {screens.map(({ name, keepsSwipe, Page }) => (
        <Stack.Screen key={name} name={name} component={Page} options={{ gestureEnabled: keepsSwipe ?? true }} />
      ))}
    </Stack.Navigator>
  );
}
