import { registerRootComponent } from 'expo';
import { AppRoot } from '@/pages/AppRoot';
import { keepSplash } from '@/platform/splash';

keepSplash();
registerRootComponent(AppRoot);
