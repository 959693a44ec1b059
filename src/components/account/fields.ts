import { text } from '@/core/utils/read';
import type { AInput, AInputChange, AInputProps } from '@/kit/fields/AInput';
import type { Form } from '@/services/orders/forms';

/** How the three fields of every account are typed. */
export const mobileField = {
  type: 'phone',
  keyboardType: 'phone-pad',
  autoComplete: 'tel',
  returnKeyType: 'next',
} satisfies AInputProps;
export const codeField = {
  type: 'authGet',
  placeholder: '手机验证码',
  keyboardType: 'number-pad',
  autoComplete: 'one-time-code',
  returnKeyType: 'next',
} satisfies AInputProps;
export const newPasswordField = {
  type: 'psd',
  placeholder: '请设置登录密码',
  autoComplete: 'new-password',
  returnKeyType: 'done',
} satisfies AInputProps;

/**
 * Of a payment password. Browsers take any other for the login's: they offer to keep it in the place of that one, and then
 * type it for whoever holds the phone.
 */
export const unkept = 'one-time-code';

/** The form with what has been typed into one of its fields. */
export const typed = <F extends Form>(form: F, { name = '', value }: AInputChange): F => ({
  ...form,
  [name]: { ...form[name], value },
});

/** Ties an input to its field of the form. */
export const bound = <F extends Form>(form: F, name: keyof F & string, onChange: (change: AInputChange) => void) => ({
  name,
  value: text(form[name].value),
  onBindInputChange: onChange,
});

/** Lets an SMS code be asked for or not; while the button counts down it stays shut. */
export const allowCode = (input: AInput | null, allowed: boolean): void =>
  input?.setState(({ notifyTime }) => ({ disabled: !allowed || Boolean(notifyTime) }));
