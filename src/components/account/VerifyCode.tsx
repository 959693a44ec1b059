import { useEffect, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { Input } from '@/kit/fields/Input';
import { Label, Run } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { MessageService, type PictureCode } from '@/services/account/messages';

export interface VerifyCodeProps {
  /** Hears the token of each picture that has been loaded. */
  loadCompleted?: (code: PictureCode) => void;
  /** Hears the typed code when it is complete; a shorter one is none. */
  onInputChanged?: (text: string) => void;
}

const LENGTH = 4;

/** The form row of a picture code; a tap on the picture loads another one. */
export function VerifyCode({ loadCompleted, onInputChanged }: VerifyCodeProps) {
  const [text, setText] = useState('');
  const [picture, setPicture] = useState('');

  const load = () =>
    MessageService.getPicVerifyCode((ok, code) => {
      if (!ok) return void Toast.message('验证码加载失败，请点击重试！', 2);
      loadCompleted?.(code);
      setPicture(`data:image/png;base64,${code.codeBase64}`);
    });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the first picture comes by itself, others are asked for
  useEffect(load, []);

  return (
    <View style={pageStyles.formItem}>
      <Label type="gray" style={pageStyles.formName}>
        <Run type="danger">*</Run>验 证 码：
      </Label>
      <Input
        size="sm"
        value={text}
        maxLength={LENGTH}
        placeholder="图片验证码"
        style={styles.input}
        onChangeText={(next) => {
          setText(next);
          onInputChanged?.(next.length === LENGTH ? next : '');
        }}
      />
      <Touch onPress={load} aria-label="换一张图片验证码" style={styles.picture}>
        {picture ? <Image source={{ uri: picture }} resizeMode="stretch" style={StyleSheet.absoluteFill} /> : null}
      </Touch>
    </View>
  );
}

const styles = StyleSheet.create({
  input: { flex: 1, minWidth: 0, borderTopRightRadius: 0, borderBottomRightRadius: 0 },
  picture: { width: 76, height: 32, backgroundColor: theme.fieldColor },
});
