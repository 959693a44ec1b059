export { createBottomTabNavigator as createTabs } from '@react-navigation/bottom-tabs';
export { createNativeStackNavigator as createStack } from '@react-navigation/native-stack';
