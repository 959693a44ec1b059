import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';

const PATIENCE = 500;

/** Says that what is shown is being renewed, unless that takes no time. */
export function Updating() {
  const [isSlow, setIsSlow] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsSlow(true), PATIENCE);
    return () => clearTimeout(timer);
  }, []);
  if (!isSlow) return null;
  return (
    <View role="status" pointerEvents="none" style={styles.box}>
      <ActivityIndicator size="small" color={theme.textInverse} />
      <Label type="white" size="sm" text="正在更新" />
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    position: 'absolute',
    bottom: 12,
    alignSelf: 'center',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 14,
    height: 32,
    borderRadius: 16,
    backgroundColor: theme.toastColor,
  },
});
