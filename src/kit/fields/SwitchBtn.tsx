import { StyleSheet, View, type ViewProps } from 'react-native';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { useOwned } from './useOwned';

export interface SwitchBtnProps extends ViewProps {
  /** "normal": joined buttons, the chosen one filled; "simple": plain texts. */
  type?: 'normal' | 'simple';
  array?: readonly string[];
  activeIndex?: number;
  activeColor?: string;
  activeTextColor?: string;
  onSwitch?: (index: number) => void;
}

/** A row of texts of which one is chosen. */
export function SwitchBtn(props: SwitchBtnProps) {
  const { type = 'normal', array = [], activeIndex = 0, activeColor = theme.primaryColor, style, ...rest } = props;
  const { activeTextColor = theme.textInverse, onSwitch, ...others } = rest;
  const [chosen, setChosen] = useOwned(props, activeIndex);
  const simple = type === 'simple';
  return (
    <View role="tablist" {...others} style={[styles.row, style]}>
      {array.map((text, index) => {
        const on = index === chosen;
        return (
          <Touch
            key={text}
            role="tab"
            aria-selected={on}
            reach={{ top: 5, bottom: 5 }}
            onPress={() => {
              setChosen(index);
              onSwitch?.(index);
            }}
            style={[
              simple ? styles.plain : styles.button,
              !simple && index === 0 && styles.first,
              !simple && index === array.length - 1 && styles.last,
              !simple && on && { borderColor: activeColor, backgroundColor: activeColor },
            ]}
          >
            <Label type="gray" size="sm" wrap style={on && { color: activeTextColor }} text={text} />
          </Touch>
        );
      })}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center' },
    button: {
      paddingVertical: 8,
      paddingHorizontal: 20,
      borderWidth: 1,
      borderLeftWidth: 0,
      borderColor: theme.hairlineColor,
      backgroundColor: theme.cardColor,
    },
    first: { borderLeftWidth: 1, borderTopLeftRadius: 17, borderBottomLeftRadius: 17 },
    last: { borderTopRightRadius: 17, borderBottomRightRadius: 17 },
    plain: { paddingVertical: 5, paddingHorizontal: 10 },
  }),
);
