import { StyleSheet, View } from 'react-native';
import { theme } from '@/kit/theme';
import type { WidgetProps } from './widget';

/** A line across the page. */
export function LineTemp({ widget: { CssName = '', WidgetHeight, Color }, width }: WidgetProps) {
  const height = Math.max(1, Math.floor(WidgetHeight ?? 0));
  const backgroundColor = Color?.replace('border-color:', '').replace(';', '').trim() || theme.hairlineColor;
  if (CssName === 'ui-isline-solid') return <View style={{ height, backgroundColor }} />;
  if (CssName === 'ui-isline-double') {
    return (
      <View style={{ height }}>
        <View style={{ flex: 1, backgroundColor }} />
        <View style={styles.blank} />
        <View style={{ flex: 1, backgroundColor }} />
      </View>
    );
  }
  const isDotted = CssName === 'ui-isline-dotted';
  const mark = isDotted
    ? { width: height, height, borderRadius: height / 2, backgroundColor }
    : { width: 2 * height, height, backgroundColor };
  const count = Math.floor(width / ((isDotted ? 2 : 2.8) * (height + 1)));
  return (
    <View style={styles.marks}>
      {Array.from({ length: count }, (_, at) => (
        <View key={at} style={mark} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  blank: { flex: 1 },
  marks: { flexDirection: 'row', justifyContent: 'space-between' },
});
