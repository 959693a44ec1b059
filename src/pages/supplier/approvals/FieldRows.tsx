import type { AskedBlock } from '@/components/figures/Block';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { SelectImage } from '@/core/utils/fileUtils';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import { pickDate } from '@/kit/fields/DateSelect';
import { InputRow, NumberRow, PicturesRow, TextRow } from '@/kit/fields/InputRow';
import { ListRow } from '@/kit/lists/ListRow';
import type { Field } from './forms';

/** What stands in the fields of a form, by their keys. */
export interface Values {
  typeIndex?: number;
  feeType?: number;
  reson?: string;
  content?: string;
  city?: string;
  fileName?: string;
  roomName?: string;
  takeTime?: string;
  startTime?: string;
  endTime?: string;
  amount?: number | null;
  days?: number | null;
  number?: number | null;
  images?: readonly SelectImage[];
}

interface FieldRowsProps {
  fields: readonly Field[];
  values: Values;
  /** Types that the server names: the first is the usual one. */
  types?: AskedBlock<string[]>;
  onChange: (part: Values) => void;
}

/** A day, and where it matters the time of that day. */
function choose(field: Field & { kind: 'date' }, value: string, done: (value: string) => void): void {
  const [day = '', time = ''] = value.split(' ');
  pickDate('day', day, (chosen) => {
    if (field.withTime) pickDate('time', time, (at) => done(`${chosen} ${at}`));
    else done(chosen);
  });
}

/** The rows of a card. */
export const FieldRows = ({ fields, values, types, onChange }: FieldRowsProps) =>
  fields.map((field, at) => {
    const row = { title: field.title, required: field.required, isLast: at === fields.length - 1 };
    const { title, required } = row;
    const line = { title, required, bottomSeparator: row.isLast ? ('none' as const) : ('indent' as const) };
    switch (field.kind) {
      case 'select': {
        const { items = types?.content ?? [], key } = field;
        return (
          <ChoiceRow
            key={title}
            {...line}
            asked={field.items ? undefined : types}
            items={items}
            index={values[key] ?? (field.items ? -1 : 0)}
            onSelected={(chosen) => onChange({ [key]: chosen })}
          />
        );
      }
      case 'date': {
        const value = values[field.key] ?? '';
        const press = () => choose(field, value, (date) => onChange({ [field.key]: date }));
        return <ListRow key={title} {...line} detail={value} placeholder={field.placeholder} onPress={press} />;
      }
      case 'number':
        return (
          <NumberRow
            key={title}
            {...row}
            digits={4}
            placeholder={field.placeholder}
            value={values[field.key] ?? null}
            onChange={(value) => onChange({ [field.key]: value })}
          />
        );
      case 'text':
        return (
          <InputRow
            key={title}
            {...row}
            placeholder={field.placeholder}
            value={values[field.key] ?? ''}
            onChangeText={(value) => onChange({ [field.key]: value })}
          />
        );
      case 'long':
        return (
          <TextRow
            key={title}
            {...row}
            maxLength={500}
            placeholder={field.placeholder}
            value={values[field.key] ?? ''}
            onChangeText={(value) => onChange({ [field.key]: value })}
          />
        );
      case 'images':
        return (
          <PicturesRow key={title} {...row} images={values.images ?? []} onChange={(images) => onChange({ images })} />
        );
      case 'fixed':
        return <ListRow key={title} {...line} detail={field.text} detailType="gray" accessory="indicator" />;
      default:
        return <Department key={title} {...line} placeholder="选择部门" />;
    }
  });

interface DepartmentProps {
  title: string;
  placeholder: string;
  bottomSeparator?: 'indent' | 'none';
}

/** Leads to the staff; nothing comes back from there. */
export const Department = (props: DepartmentProps) => (
  <ListRow {...props} onPress={() => NavigateHelper.navigate('ApprovalManagerList')} />
);
