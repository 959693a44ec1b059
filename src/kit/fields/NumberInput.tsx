import { useLayoutEffect, useRef, useState } from 'react';
import type { TextInput, View } from 'react-native';
import { feedback } from '@/core/feedback';
import { useRedraw } from '@/kit/useRedraw';
import { selectsNumbers } from './focus';
import { Input, type InputProps } from './Input';
import { leaveField, tellCorrected, watchField } from './leave';
import { NO_NUMBER, numberText, readNumberText } from './numberText';

type Taken = 'value' | 'defaultValue' | 'onChange' | 'onChangeText' | 'onBlur' | 'onSubmitEditing' | 'ref';

export interface NumberInputProps extends Omit<InputProps, Taken> {
  /** The owner's number; null or "": none. */
  value?: number | string | null;
  /** How many decimals may be typed. */
  digits?: number;
  /** What is typed beyond it stands until the field is left, so that no part of it is taken, and counts as no number. */
  most?: number;
  /** Hears of the number while it is typed; null: there is none. */
  onChange?: (value: number | null) => void;
  /** Hears of the number once, when the field is left by whatever press, and of the one that stood there before. */
  onDone?: (value: number | null, former: number | null) => void;
  /** Said when a key is refused because it leads to no such number, and of a text that is none. */
  refusal?: string;
}

const numberOf = (value: NumberInputProps['value']): number | null => {
  const number = value === '' ? Number.NaN : Number(value ?? Number.NaN);
  return Number.isNaN(number) ? null : number;
};

/**
 * A typed price, amount, rate or weight. Only texts of a number can be typed, "12." is 12, and the field shows its
 * owner's number: one that the owner cuts or keeps stands there at once. Whoever leaves "12,50" there reads that it is
 * no number, and the former one stands again.
 */
export function NumberInput(props: NumberInputProps) {
  const { value, digits = 2, most = Number.POSITIVE_INFINITY, maxLength, onChange, onDone, refusal, ...others } = props;
  const redraw = useRedraw();
  const input = useRef<TextInput>(null);
  const typed = useRef<string | null>(null);
  const isChanged = useRef(false);
  const former = useRef<number | null>(null);
  const own = numberOf(value);
  const read = (text: string) => {
    const number = readNumberText(text);
    return number !== null && number > most ? null : number;
  };
  // "12." and "12.0" stand for the owner's 12 while they are typed.
  const isOwn = typed.current !== null && (read(typed.current) ?? 0) === (own ?? 0);
  if (onChange && !isOwn) typed.current = null;
  const shown = typed.current ?? (own === null ? '' : String(own));
  const owner = useRef({ own, read, onChange, onDone, refusal });
  owner.current = { own, read, onChange, onDone, refusal };

  const [field] = useState(() => ({
    box: () => input.current as View | null,
    take() {
      if (!isChanged.current) return;
      const now = owner.current;
      const text = typed.current;
      const number = text === null ? now.own : now.read(text);
      isChanged.current = false;
      typed.current = null;
      redraw();
      if (number !== null || !text) return now.onDone?.(number, former.current);
      now.onChange?.(former.current);
      tellCorrected(now.refusal ?? NO_NUMBER);
    },
  }));
  useLayoutEffect(() => {
    const end = watchField(field);
    return () => {
      end();
      field.take();
    };
  }, [field]);

  const type = (next: string) => {
    const text = numberText(next, shown, digits);
    if (text === shown) {
      if (refusal) feedback.message(refusal);
    } else {
      if (!isChanged.current) former.current = own;
      typed.current = text;
      isChanged.current = true;
      onChange?.(read(text));
    }
    redraw();
  };

  return (
    <Input
      selectTextOnFocus={selectsNumbers}
      {...others}
      ref={input}
      value={shown}
      // It limits what is typed; Android would cut the owner's number, too.
      maxLength={maxLength && Math.max(maxLength, shown.length)}
      inputMode={digits > 0 ? 'decimal' : 'numeric'}
      onChangeText={type}
      onBlur={() => leaveField(field)}
      onSubmitEditing={field.take}
    />
  );
}
