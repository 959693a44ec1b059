import { registerRootComponent } from 'expo';
import { AppRoot } from '@/pages/AppRoot';

registerRootComponent(AppRoot);
