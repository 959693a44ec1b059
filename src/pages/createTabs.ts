import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { enableScreens } from 'react-native-screens';

/** Tabs of a home page. What they cover is gone from the screen, in browsers too, and keeps its state. */
export function createTabs() {
  enableScreens();
  return createBottomTabNavigator();
}
