import type { RefObject } from 'react';
import { type Done, reasonOf } from '@/core/answer';
import type { AInput } from '@/kit/fields/AInput';
import { Toast } from '@/kit/overlays/Toast';
import { type FormField, forms } from '@/services/orders/forms';
import { allowCode } from './fields';

interface Options {
  /** The field whose button sends the SMS code. */
  code: RefObject<AInput | null>;
  /** What stands in the form now. A number may be free on one site and taken on that of another invitation code. */
  form: () => { Mobile: FormField; VirtualDir?: FormField };
  /** Whether the server can be asked; the user reads why not. */
  isValid?: () => boolean;
  /** Asks the server. Its answer is a token, by which later requests name the number; only the latest may come. */
  ask: (done: Done<string>) => void;
  /** Told to whoever presses on without a number. */
  missing?: string;
}

/**
 * Checks a mobile number before an SMS code is sent to it. The same one is not checked anew: a press may wait for the
 * answer, and the code counts for the token in it.
 */
export function mobileCheck(options: Options) {
  const { code, form, isValid = () => forms.validate(form().Mobile), ask, missing = '手机号未验证成功' } = options;
  /** What was asked about last, and its token once the server has answered. */
  let last: { written?: string; token?: string } = {};

  const written = () => `${form().VirtualDir?.value} ${form().Mobile.value}`;
  const check = (then?: () => void) => {
    allowCode(code.current, true);
    last = {};
    if (!isValid()) return;
    last = { written: written() };
    ask((ok, answer) => {
      allowCode(code.current, ok);
      if (ok) {
        last.token = answer;
        then?.();
      } else {
        last = {};
        Toast.message(reasonOf(answer) || '校验手机号码失败');
      }
    });
  };

  return {
    get token() {
      return last.token ?? '';
    },
    /** A field has been left. */
    onBlur: (): void => {
      if (written() !== last.written) check();
    },
    /**
     * Whether a press may go on. On phones it leaves no field: the number may have been corrected since. Then it is checked
     * first, and `again` follows.
     */
    isDone(again: () => void): boolean {
      const { value } = form().Mobile;
      if (value && (written() !== last.written || last.token === undefined)) check(again);
      else if (value && last.token) return true;
      else Toast.message(missing);
      return false;
    },
  };
}
