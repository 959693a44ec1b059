import { useState } from 'react';
import { type StyleProp, StyleSheet, type TextProps, type TextStyle, View } from 'react-native';
import { Label } from '@/kit/Label';
import { Overlay } from '@/kit/overlays/Overlay';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { type DateKind, dateColumns, fitParts, readParts, writeParts } from './dateParts';
import { useOwned } from './useOwned';
import { Wheel } from './Wheel';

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
  close: () => void;
  confirm: (value: string) => void;
}

function Sheet({ type, value, close, confirm }: SheetProps) {
  const [parts, setParts] = useState(() => fitParts(type, readParts(type, value)));
  return (
    <>
      <View style={styles.head}>
        <Touch onPress={close} style={styles.action}>
          <Label type="gray" text="取消" />
        </Touch>
        <Label size="lg" role="heading" style={styles.title} text="时间选择" />
        <Touch onPress={() => confirm(writeParts(type, parts))} style={styles.action}>
          <Label style={styles.confirm} text="确定" />
        </Touch>
      </View>
      <View style={styles.wheels}>
        {dateColumns(type, parts).map(({ name, from, items }, column) => (
          <Wheel
            key={name}
            label={name}
            items={items}
            index={parts[column] - from}
            onChange={(index) =>
              setParts((now) =>
                fitParts(
                  type,
                  now.map((part, at) => (at === column ? from + index : part)),
                ),
              )
            }
          />
        ))}
      </View>
    </>
  );
}

/** A date or a time as text; a press opens the wheels to choose another. */
export function DateSelect(props: DateSelectProps) {
  const { type = 'day', currentDate, placeholder = '请选择', show = String, onChanged, style, ...others } = props;
  const [value, setValue] = useOwned(props, currentDate ?? '');

  const open = () => {
    const close = () => Overlay.hide(key);
    const confirm = (chosen: string) => {
      setValue(chosen);
      onChanged?.(chosen);
      close();
    };
    const key = Overlay.show(
      <Overlay.PullView>
        <Sheet type={type} value={value} close={close} confirm={confirm} />
      </Overlay.PullView>,
    );
  };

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

const styles = sheetOnUse(() =>
  StyleSheet.create({
    // A finger's room around one line of text.
    text: { paddingVertical: 12, marginVertical: -12 },
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      height: 50,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
    },
    action: { height: '100%', justifyContent: 'center', paddingHorizontal: 16 },
    title: { flex: 1, fontWeight: '600', textAlign: 'center' },
    confirm: { color: theme.primaryColor, fontWeight: '600' },
    wheels: { flexDirection: 'row', padding: 12 },
  }),
);
