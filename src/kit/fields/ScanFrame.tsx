import { type ReactNode, useEffect, useRef, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';
import Svg, { Path } from '@/platform/svg';

const SIDE = 240;
const CORNERS = 'M2 26V2H26M214 2H238V26M238 214V238H214M26 238H2V214';

interface ScanFrameProps {
  moving: boolean;
  hint: string;
  /** The buttons under the hint. */
  children: ReactNode;
}

/** The frame over the camera's picture, with a line that runs down it while codes are read. */
export function ScanFrame({ moving, hint, children }: ScanFrameProps) {
  const [place] = useState(() => new Animated.Value(0));
  const goesOn = useRef(moving);
  goesOn.current = moving;
  useEffect(() => {
    if (!moving) return;
    const sweep = () => {
      place.setValue(0);
      const run = Animated.timing(place, { toValue: 1, duration: 1500, easing: Easing.linear, useNativeDriver: false });
      run.start(({ finished }) => finished && goesOn.current && sweep());
    };
    sweep();
  }, [moving, place]);
  useEffect(
    () => () => {
      goesOn.current = false;
      place.stopAnimation();
    },
    [place],
  );
  const translateY = place.interpolate({ inputRange: [0, 1], outputRange: [0, SIDE - 2] });
  return (
    <View style={StyleSheet.absoluteFill}>
      <View style={[styles.dark, styles.band]} />
      <View style={styles.middle}>
        <View style={[styles.dark, styles.band]} />
        <View style={styles.frame}>
          <Svg width={SIDE} height={SIDE} aria-hidden>
            <Path d={CORNERS} fill="none" stroke={theme.primaryColor} strokeWidth={4} />
          </Svg>
          <Animated.View style={[styles.line, { transform: [{ translateY }] }]} />
        </View>
        <View style={[styles.dark, styles.band]} />
      </View>
      <View style={[styles.dark, styles.hint]}>
        <Label type="white" text={hint} />
      </View>
      <View style={[styles.dark, styles.band, styles.buttons]}>{children}</View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    dark: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
    band: { flex: 1 },
    middle: { flexDirection: 'row', height: SIDE },
    frame: { width: SIDE, height: SIDE },
    line: { position: 'absolute', top: 0, left: 0, width: SIDE, height: 2, backgroundColor: theme.primaryColor },
    hint: { height: 60, alignItems: 'center', justifyContent: 'center' },
    buttons: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-evenly', paddingTop: 20 },
  }),
);
