import { type ReactNode, type Ref, useId } from 'react';
import { ScrollView, type StyleProp, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import Svg, { Defs, LinearGradient, Rect, Stop } from '@/platform/svg';

interface Props {
  children?: ReactNode;
  /** Of the area, which is at least as high as the screen. */
  bgstyle?: StyleProp<ViewStyle>;
  ref?: Ref<ScrollView>;
}

/** The ground of the login, registration and password pages: they scroll when the keyboard leaves little room. */
export function LoginBackground({ children, bgstyle, ref }: Props) {
  // Covered pages stay in the browser's document, each with its own gradient.
  // The form begins a fifth down the screen; on a low one higher, so that the longest still stands there whole.
  const { height } = useWindowDimensions();
  const top = Math.max(32, Math.min(height / 5, height - 610));
  const glow = `glow${useId().replace(/\W/g, '')}`;
  return (
    <View style={pageStyles.container}>
      <Svg width="100%" height={300} style={styles.glow} aria-hidden>
        <Defs>
          <LinearGradient id={glow} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0" stopColor={theme.primaryTint} />
            <Stop offset="1" stopColor={theme.cardColor} />
          </LinearGradient>
        </Defs>
        <Rect width="100%" height="100%" fill={`url(#${glow})`} />
      </Svg>
      <ScrollView
        ref={ref}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        contentContainerStyle={[styles.area, { paddingTop: top }, bgstyle]}
      >
        {children}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  glow: { position: 'absolute', top: 0 },
  area: { flexGrow: 1, justifyContent: 'center', paddingHorizontal: 32, paddingBottom: 12 },
});
