import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SnapCarousel } from '@/kit/pictures/SnapCarousel';
import { sheetOnUse, theme } from '@/kit/theme';

interface SlidesProps<T> {
  slides: readonly T[];
  width: number;
  height: number;
  hasDots?: boolean;
  /** The dots stand under the slides, not over their lower edge. */
  dotsBelow?: boolean;
  renderItem: (slide: { item: T; index: number }) => ReactNode;
}

/** Slides that move on by themselves. */
export function Slides<T>({ slides, width, height, hasDots = true, dotsBelow, renderItem }: SlidesProps<T>) {
  const [at, setAt] = useState(0);
  return (
    <View>
      <SnapCarousel
        data={slides}
        renderItem={renderItem}
        sliderWidth={width}
        sliderHeight={height}
        loop
        autoplay
        onSnapToItem={setAt}
      />
      {hasDots && slides.length > 1 ? (
        <View pointerEvents="none" style={dotsBelow ? styles.below : styles.over}>
          {slides.map((_, each) => (
            <View key={each} style={[styles.dot, dotsBelow && styles.grey, each === at && styles.on]} />
          ))}
        </View>
      ) : null}
    </View>
  );
}

const row = { flexDirection: 'row', justifyContent: 'center', gap: 5 } as const;

const styles = sheetOnUse(() =>
  StyleSheet.create({
    over: { ...row, position: 'absolute', left: 0, right: 0, bottom: 8 },
    below: { ...row, paddingVertical: 8 },
    dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: theme.cardColor, opacity: 0.6 },
    grey: { backgroundColor: theme.textDisabled },
    on: { width: 14, backgroundColor: theme.primaryColor, opacity: 1 },
  }),
);
