import type { AInput, AInputChange } from '@/components/AInput';
import type { Form } from '@/services/forms';

/** The form with what has been typed into one of its fields. */
export const typed = <F extends Form>(form: F, { name = '', value }: AInputChange): F => ({
  ...form,
  [name]: { ...form[name], value },
});

/** Lets an SMS code be asked for or not; while the button counts down it stays shut. */
export const allowCode = (input: AInput | null, allowed: boolean): void =>
  input?.setState(({ notifyTime }) => ({ disabled: !allowed || Boolean(notifyTime) }));

export const text = (value: unknown): string => String(value ?? '');
