import { type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import Svg, { Ellipse, Path, Rect } from 'react-native-svg';
import { sheetOnUse, theme } from '@/kit/theme';

export interface NoDataProps {
  text?: string;
  style?: StyleProp<TextStyle>;
  contStyle?: StyleProp<ViewStyle>;
}

/** An open, empty box: what the app shows where there is nothing yet. */
export function EmptyPicture() {
  return (
    <Svg width={120} height={80} viewBox="0 0 120 80">
      <Ellipse cx={60} cy={72} rx={44} ry={5} fill={theme.hairlineColor} />
      <Path d="M32 34 60 24l28 10v26L60 71 32 60Z" fill={theme.cardColor} stroke={theme.textDisabled} strokeWidth={2} />
      <Path d="m32 34 28 10 28-10M60 44v27" fill="none" stroke={theme.textDisabled} strokeWidth={2} />
      <Path
        d="m32 34-10 9 28 11 10-10M88 34l10 9-28 11-10-10"
        fill={theme.fieldColor}
        stroke={theme.textDisabled}
        strokeWidth={2}
      />
      <Rect x={58.5} y={6} width={3} height={10} rx={1.5} fill={theme.textDisabled} />
      <Rect x={76} y={10} width={3} height={8} rx={1.5} fill={theme.textDisabled} transform="rotate(30 77 14)" />
      <Rect x={41} y={10} width={3} height={8} rx={1.5} fill={theme.textDisabled} transform="rotate(-30 42 14)" />
    </Svg>
  );
}

export function NoData({ text = '暂无数据', style, contStyle }: NoDataProps) {
  return (
    <View style={[styles.box, contStyle]}>
      <EmptyPicture />
      <Text style={[styles.text, style]}>{text}</Text>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    box: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 10, paddingVertical: 40 },
    text: { color: theme.textHint, fontSize: theme.labelFontSizeSM, textAlign: 'center' },
  }),
);
