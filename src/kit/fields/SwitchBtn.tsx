import { StyleSheet, View, type ViewProps } from 'react-native';
import { FitLabel } from '@/kit/FitLabel';

import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { useOwned } from './useOwned';

export interface SwitchBtnProps extends ViewProps {
  array?: readonly string[];
  activeIndex?: number;
  /** Fills its line; without it the switch is small, for the end of a heading. */
  wide?: boolean;
  onSwitch?: (index: number) => void;
}

/** A few texts in one track, the chosen one raised: periods, ways of delivery. */
export function SwitchBtn(props: SwitchBtnProps) {
  const { array = [], activeIndex = 0, wide, onSwitch, style, ...others } = props;
  const [chosen, setChosen] = useOwned(props, activeIndex);
  return (
    <View role="radiogroup" {...others} style={[styles.track, wide && styles.wide, style]}>
      {array.map((text, index) => {
        const on = index === chosen;
        return (
          <Touch
            key={text}
            role="radio"
            aria-checked={on}
            reach={{ top: 8, bottom: 8 }}
            onPress={() => {
              setChosen(index);
              onSwitch?.(index);
            }}
            style={[styles.choice, wide && styles.share, on && styles.on]}
          >
            <FitLabel type={on ? 'accent' : 'gray'} size={wide ? 'md' : 'sm'} bold={on} text={text} />
          </Touch>
        );
      })}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    track: { flexDirection: 'row', padding: 2, borderRadius: 8, backgroundColor: theme.groundColor },
    wide: { flex: 1, padding: 3 },
    choice: { justifyContent: 'center', alignItems: 'center', minHeight: 26, paddingHorizontal: 10, borderRadius: 6 },
    share: { flex: 1, minHeight: 32 },
    on: { backgroundColor: theme.cardColor, boxShadow: '0 1px 3px rgba(31, 35, 41, 0.14)' },
  }),
);
