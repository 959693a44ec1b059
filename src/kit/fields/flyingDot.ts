import { StyleSheet } from 'react-native';
import { theme } from '@/kit/theme';

/** The dot that flies to the cart when goods are added, before it starts. */
export const { dot } = StyleSheet.create({
  dot: {
    position: 'absolute',
    left: 0,
    top: 0,
    zIndex: 999,
    width: 10,
    height: 10,
    borderRadius: 5,
    backgroundColor: theme.primaryColor,
  },
});
