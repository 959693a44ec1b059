import { StyleSheet, Text, View } from 'react-native';
import { Button } from '@/kit/Button';
import { EmptyPicture } from '@/kit/lists/NoData';
import { sheetOnUse, theme } from '@/kit/theme';

/** Why a payment can't be shown, and the way to ask for it again. */
export const Fault = ({ text, again }: { text: string; again: () => void }) => (
  <View role="alert" style={styles.box}>
    <EmptyPicture />
    <Text style={styles.text}>{text}</Text>
    <Button type="primary" title="重新加载" onPress={again} />
  </View>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    box: { alignItems: 'center', gap: 14, paddingVertical: 40 },
    text: { color: theme.textHint, fontSize: theme.labelFontSizeMD, textAlign: 'center' },
  }),
);
