import { StyleSheet, Text, View } from 'react-native';
import { Overlay } from './kit/Overlay';
import { Touch } from './kit/Touch';
import { theme } from './theme';

/** Offers a few choices in a sheet from the bottom; "取消" and a press beside it do nothing. */
export function choose(items: readonly string[], chosen: (index: number) => void): void {
  const press = (index: number) => {
    Overlay.hide(key);
    if (index < items.length) chosen(index);
  };
  const key = Overlay.show(
    <Overlay.PullView side="bottom">
      {[...items, '取消'].map((item, i) => (
        <View key={item}>
          {i === items.length && <View style={styles.gap} />}
          <Touch style={[styles.row, i > 0 && i < items.length && styles.line]} onPress={() => press(i)}>
            <Text style={[styles.text, i === items.length && styles.cancel]}>{item}</Text>
          </Touch>
        </View>
      ))}
    </Overlay.PullView>,
  );
}

const styles = StyleSheet.create({
  row: { height: 54, alignItems: 'center', justifyContent: 'center' },
  line: { borderTopWidth: theme.hairline, borderTopColor: theme.hairlineColor },
  gap: { height: 8, backgroundColor: theme.groundColor },
  text: { fontSize: theme.labelFontSizeLG, color: theme.textColor },
  cancel: { color: theme.textSecond },
});
