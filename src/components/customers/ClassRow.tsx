import { useEffect } from 'react';
import { useAsked } from '@/components/figures/Block';
import type { Done } from '@/core/answer';
import { ChoiceRow } from '@/kit/fields/ChoiceRow';
import type { ListRowProps } from '@/kit/lists/ListRow';
import type { CustomerClass } from '@/services/customers/customerList';

interface ClassRowProps extends Pick<ListRowProps, 'placeholder' | 'bottomSeparator'> {
  title: string;
  /** Takes the choice back: "所有等级". */
  none?: string;
  chosen?: CustomerClass;
  ask: (done: Done<CustomerClass[]>) => void;
  onChange: (chosen?: CustomerClass) => void;
}

/** A level, type or warning class of customers. The chosen one shows by its name before the others are there. */
export function ClassRow({ chosen, ask, onChange, ...row }: ClassRowProps) {
  const asked = useAsked(ask);
  const { content } = asked;
  const classes = content ?? (chosen ? [chosen] : []);
  const index = classes.findIndex(({ id }) => id === chosen?.id);
  // biome-ignore lint/correctness/useExhaustiveDependencies: one that has gone meanwhile narrows nothing
  useEffect(() => {
    if (chosen && index < 0) onChange();
  }, [content]);
  return (
    <ChoiceRow
      {...row}
      asked={asked}
      items={classes.map(({ name }) => name)}
      index={index}
      onSelected={(at) => onChange(classes[at])}
    />
  );
}
