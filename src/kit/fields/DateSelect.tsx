import { useState } from 'react';
import { type StyleProp, StyleSheet, type TextProps, type TextStyle } from 'react-native';
import { Label } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { type DateKind, dateColumns, fitParts, readParts, writeParts } from './dateParts';
import { useOwned } from './useOwned';
import { WheelSheet } from './WheelSheet';

export interface DateSelectProps extends Omit<TextProps, 'children' | 'onPress'> {
  type?: DateKind;
  /** The value as text: "2024", "2024-3" (quarter), "2024-03", "2024-03-05" or "09:05". */
  currentDate?: string | null;
  placeholder?: string;
  /** How the value is written on the page. */
  show?: (value: string) => string;
  onChanged?: (value: string) => void;
  style?: StyleProp<TextStyle>;
}

interface SheetProps {
  type: DateKind;
  value: string;
  ahead?: number;
  close: () => void;
  confirm: (value: string) => void;
}

function Sheet({ type, value, ahead, close, confirm }: SheetProps) {
  const within = (parts: number[]) => fitParts(type, parts, undefined, ahead);
  const [parts, setParts] = useState(() => within(readParts(type, value)));
  const turn = (column: number, part: number) =>
    setParts((now) => within(now.map((former, at) => (at === column ? part : former))));
  return (
    <WheelSheet
      title="时间选择"
      columns={dateColumns(type, parts, undefined, ahead).map(({ name, from, items }, column) => ({
        key: name,
        label: name,
        items,
        index: parts[column] - from,
        onChange: (index) => turn(column, from + index),
      }))}
      onCancel={close}
      onConfirm={() => confirm(writeParts(type, parts))}
    />
  );
}

/** Opens the wheels at `value`, or at today, and hands over what is confirmed; `ahead`: the years offered after this one. */
export function pickDate(type: DateKind, value: string, done: (chosen: string) => void, ahead?: number): void {
  const close = () => Overlay.hide(key);
  const confirm = (chosen: string) => {
    close();
    done(chosen);
  };
  const key = Overlay.show(
    <Overlay.PullView>
      <Sheet type={type} value={value} ahead={ahead} close={close} confirm={confirm} />
    </Overlay.PullView>,
  );
}

/** A date or a time as text; a press opens the wheels to choose another. */
export function DateSelect(props: DateSelectProps) {
  const { type = 'day', currentDate, placeholder = '请选择', show = String, onChanged, style, ...others } = props;
  const [value, setValue] = useOwned(props, currentDate ?? '');

  const open = () =>
    pickDate(type, value, (chosen) => {
      setValue(chosen);
      onChanged?.(chosen);
    });

  return (
    <Label
      {...others}
      type={value ? 'default' : 'lightgray'}
      text={value ? show(value) : placeholder}
      aria-haspopup="dialog"
      onPress={open}
      style={[styles.text, style]}
    />
  );
}

const styles = StyleSheet.create({
  // A finger's room around one line of text.
  text: { paddingVertical: 12, marginVertical: -12 },
});
