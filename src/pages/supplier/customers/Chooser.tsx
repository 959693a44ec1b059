import { useRef } from 'react';
import { StyleSheet, type View } from 'react-native';
import { PopoverPicker } from '@/kit/fields/pickers';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

interface ChooserProps {
  items: readonly string[];
  chosen: number;
  choose: (at: number) => void;
}

/** One of a few, at the end of a heading; a press unfolds them. */
export function Chooser({ items, chosen, choose }: ChooserProps) {
  const button = useRef<View>(null);
  const open = () =>
    button.current?.measureInWindow((x, y, width, height) =>
      PopoverPicker.show('选择', { x, y, width, height }, items, chosen, (_, at) => choose(at)),
    );
  return (
    <Touch ref={button} reach={12} aria-haspopup="listbox" style={styles.button} onPress={open}>
      <Label type="gray" size="sm" text={items[chosen]} />
      <Icon icon="arrow_down" size={16} color={theme.textHint} />
    </Touch>
  );
}

const styles = StyleSheet.create({ button: { flexDirection: 'row', alignItems: 'center', gap: 2 } });
