import { Fragment, type ReactNode, useEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { type WriteAction, writeAction } from '@/core/flow/write';
import { Button } from '@/kit/Button';
import { EditorFrame } from '@/kit/EditorFrame';
import { AInput, type AInputProps } from '@/kit/fields/AInput';
import { Toast } from '@/kit/overlays/Toast';
import { MessageService } from '@/services/account/messages';
import type { FormField } from '@/services/orders/forms';

export interface PasswordField extends Pick<FormField, 'validate' | 'error'>, Pick<AInputProps, 'autoComplete'> {
  placeholder: string;
  /** Stands below the input. */
  below?: ReactNode;
}

interface PasswordFormProps<K extends string> {
  /** The passwords to type, in order; the picture code follows them. */
  fields: Record<K, PasswordField>;
  pictureError: string;
  /** Changes the password. */
  save: (form: Record<K | 'PicVerifyCode', FormField>, saving: WriteAction) => void;
  cancel: () => void;
  children?: ReactNode;
}

/** The page on which somebody who is logged in changes a password. */
export function PasswordForm<K extends string>(props: PasswordFormProps<K>) {
  const { fields, pictureError, save, cancel, children } = props;
  const [typed, setTyped] = useState<Partial<Record<string, string>>>({});
  const [, redraw] = useState(false);
  const [write] = useState(() => writeAction(redraw));
  const inputs = useRef<(AInput | null)[]>([]);
  const picture = useRef<AInput>(null);
  const names = Object.keys(fields) as K[];

  useEffect(() => {
    if (!picture.current) return;
    picture.current.bindCallBack = (show) =>
      MessageService.getPicVerifyCode((ok, answer) => (ok ? show(answer) : Toast.message(answer)));
    picture.current.bindPicVerifyCode();
  }, []);

  const submit = () => {
    const form = Object.fromEntries(
      names.map((name) => [name, { ...fields[name], value: typed[name] ?? '' }]),
    ) as unknown as Record<K | 'PicVerifyCode', FormField>;
    form.PicVerifyCode = { value: typed.PicVerifyCode ?? '', validate: 'isnull', error: pictureError };
    save(form, write);
  };
  const bound = (name: string): AInputProps => ({
    value: typed[name] ?? '',
    onBindInputChange: ({ value }) => setTyped((now) => ({ ...now, [name]: value })),
  });

  return (
    <EditorFrame saving={write} save={submit} side={<Button size="lg" title="取消" onPress={cancel} />}>
      <View>
        {names.map((name, at) => (
          <Fragment key={name}>
            <AInput
              {...bound(name)}
              ref={(input) => {
                inputs.current[at] = input;
              }}
              type="psd"
              placeholder={fields[name].placeholder}
              autoComplete={fields[name].autoComplete}
              returnKeyType="next"
              onSubmitPress={() => (inputs.current[at + 1] ?? picture.current)?.onFocus()}
            />
            {fields[name].below}
          </Fragment>
        ))}
        <AInput
          {...bound('PicVerifyCode')}
          ref={picture}
          type="authImg"
          placeholder="请输入右侧验证码"
          returnKeyType="done"
          returnKeyLabel="确定"
          onSubmitPress={submit}
        />
        {children}
      </View>
    </EditorFrame>
  );
}
