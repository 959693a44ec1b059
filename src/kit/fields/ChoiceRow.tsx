import { useEffect, useRef } from 'react';
import { ListRow, type ListRowProps } from '@/kit/lists/ListRow';
import { Overlay } from '@/kit/overlays/Overlay';
import { type AskedItems, PickerSheet } from './pickers';

interface ChoiceRowProps extends Omit<ListRowProps, 'detail' | 'onPress'> {
  title: string;
  items: readonly string[];
  /** Of the chosen entry; -1: none. */
  index: number;
  /** Stands before the items, and takes the choice back: "所有类型". */
  none?: string;
  /** Where the items come from, if they have to be asked for: the list says that they load, or why they are not there. */
  asked?: AskedItems;
  /** Where there is nothing to choose from yet, the row leads there. */
  add?: () => void;
  pickerTitle?: string;
  onSelected: (index: number) => void;
}

/** A row of a form whose value is one of a list. */
export function ChoiceRow({ title, items, index, none, asked, add, pickerTitle, onSelected, ...row }: ChoiceRowProps) {
  const before = none === undefined ? [] : [none];
  const opened = useRef(0);
  const sheet = (
    <PickerSheet
      title={pickerTitle ?? `选择${title}`}
      items={[...before, ...items]}
      selectedIndex={index + before.length}
      asked={asked}
      chosen={(_, at) => onSelected(at - before.length)}
    />
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: what comes late reaches the list that is open
  useEffect(() => {
    if (opened.current) Overlay.update(opened.current, sheet);
  }, [asked?.content, asked?.fault]);
  const open = () => {
    if (add && asked?.content && !items.length) return add();
    if (asked?.fault) asked.load();
    opened.current = Overlay.show(sheet);
  };
  return (
    <ListRow
      placeholder={none ?? '请选择'}
      {...row}
      title={title}
      detail={items[index]}
      aria-label={`${title} ${items[index] ?? none ?? '请选择'}`}
      onPress={open}
    />
  );
}
