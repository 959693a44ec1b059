import { ListRow, type ListRowProps } from '@/kit/lists/ListRow';
import { PullPicker } from './pickers';

interface ChoiceRowProps extends Omit<ListRowProps, 'detail' | 'onPress'> {
  title: string;
  items: readonly string[];
  /** Of the chosen entry; -1: none. */
  index: number;
  pickerTitle?: string;
  onSelected: (index: number) => void;
}

/** A row of a form whose value is one of a list. */
export const ChoiceRow = ({ title, items, index, pickerTitle, onSelected, ...row }: ChoiceRowProps) => (
  <ListRow
    placeholder="请选择"
    {...row}
    title={title}
    detail={items[index]}
    aria-label={`${title} ${items[index] ?? '请选择'}`}
    onPress={() => PullPicker.show(pickerTitle ?? `选择${title}`, items, index, (_, at) => onSelected(at))}
  />
);
