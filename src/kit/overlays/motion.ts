import { Animated, Easing, Platform } from 'react-native';

export const nativeDriver = Platform.OS !== 'web';

/** One quick, even movement for everything that comes and goes. */
export function move(value: Animated.Value, toValue: number, done?: () => void, duration = 220): void {
  const easing = toValue ? Easing.out(Easing.cubic) : Easing.in(Easing.quad);
  Animated.timing(value, { toValue, duration, easing, useNativeDriver: nativeDriver }).start(done);
}
