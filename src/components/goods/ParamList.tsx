import { StyleSheet, View } from 'react-native';
import { Label } from '@/kit/Label';
import { lineBelow, sheetOnUse } from '@/kit/theme';
import type { DetailParamRow } from '@/models/goods/productDetail';

/** What can be said of a product, in groups. */
export const ParamList = ({ params }: { params: readonly DetailParamRow[] }) =>
  params.map(({ name, value, isTitle }, at) =>
    isTitle ? (
      <Label bold key={at} role="heading" style={styles.title} text={name} />
    ) : (
      <View key={at} style={styles.row}>
        <Label type="lightgray" size="sm" style={styles.name} text={name} />
        <Label size="sm" style={styles.value} text={value} />
      </View>
    ),
  );

const styles = sheetOnUse(() =>
  StyleSheet.create({
    title: { paddingTop: 12, paddingBottom: 6 },
    row: { ...lineBelow, flexDirection: 'row', gap: 12, paddingVertical: 8 },
    name: { width: 96 },
    value: { flex: 1 },
  }),
);
