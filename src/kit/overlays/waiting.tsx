import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import { Overlay } from './Overlay';

/** Covers the screen while something runs that the user has to wait for. The result uncovers it. */
export function showWaiting(text = '努力加载中……'): () => void {
  const key = Overlay.show(
    <Overlay.View modal overlayOpacity={0.6}>
      <View style={styles.box} role="progressbar" aria-label={text}>
        <ActivityIndicator size="large" color={theme.primaryColor} />
        <Label type="gray" size="xs" text={text} />
      </View>
    </Overlay.View>,
  );
  return () => Overlay.hide(key);
}

const styles = StyleSheet.create({
  box: {
    alignItems: 'center',
    gap: 20,
    paddingVertical: 20,
    paddingHorizontal: 40,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
});
