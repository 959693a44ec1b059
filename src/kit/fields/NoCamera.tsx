import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { sheetOnUse, theme } from '@/kit/theme';
import { type CodeType, withoutCamera } from '@/platform/scanner';
import { Input } from './Input';

interface NoCameraProps {
  types: readonly CodeType[];
  onCode: (code: string) => void;
}

/** Other ways to a code, where the camera is missing or may not be used. */
export function NoCamera({ types, onCode }: NoCameraProps) {
  const [code, setCode] = useState('');
  const typed = code.trim();
  const submit = () => typed && onCode(typed);
  const help = () =>
    withoutCamera.run(types).then(
      (found) => found !== undefined && onCode(found),
      () => Toast.message('操作失败，请稍后重试！'),
    );
  return (
    <View style={styles.card}>
      <Label size="lg" bold align="center" text="无法使用摄像头，请输入条码" />
      <Input size="lg" placeholder="请输入条码" value={code} onChangeText={setCode} onSubmitEditing={submit} />
      <View style={styles.buttons}>
        <Button size="lg" title={withoutCamera.title} onPress={help} style={styles.button} />
        <Button size="lg" type="primary" title="确定" disabled={!typed} onPress={submit} style={styles.button} />
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: {
      gap: 16,
      margin: 20,
      marginTop: 80,
      padding: 20,
      borderRadius: theme.cardRadius,
      backgroundColor: theme.cardColor,
    },
    buttons: { flexDirection: 'row', gap: 12 },
    button: { flex: 1 },
  }),
);
