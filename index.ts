import { registerRootComponent } from 'expo';
import { AppRegistry } from 'react-native';
import '@/platform/column';
import { AppRoot } from '@/frame/AppRoot';
import { keepSplash } from '@/platform/splash';

keepSplash();
registerRootComponent(AppRoot);
// Native hosts that hand over start-up properties start the app under this name.
AppRegistry.registerComponent('tulq', () => AppRoot);
