import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Done } from '@/core/answer';
import { reporting } from '@/core/feedback';
import { type RowActions, rowActions } from '@/core/flow/rowActions';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import { askFirst } from '@/services/refusals';
import { CustomerPicture } from './CustomerHeader';

interface Person {
  Id: number;
  IsDefault?: number;
}

interface People<T> {
  what: string;
  /** One of them as it is now: the whole of it is written back. */
  read: (id: number, done: Done<T>) => void;
  setDefault: (now: T, isDefault: boolean, done: Done<string>) => void;
  remove: (row: T, done: Done<string>) => void;
  load: () => void;
}

/** What the cards' buttons do; the cards are read again after each write. */
export function usePeople<T extends Person>(people: People<T>): RowActions<'mark' | 'remove', T> {
  const redraw = useRedraw();
  const latest = useRef(people);
  latest.current = people;
  const [actions] = useState(() =>
    rowActions<'mark' | 'remove', T>({
      flows: {
        mark(row, end) {
          const { read, setDefault } = latest.current;
          const done = reporting(end);
          read(row.Id, (ok, now) => {
            // A contact that is read alone doesn't say its number.
            if (ok) setDefault({ ...now, Id: row.Id }, Number(row.IsDefault) !== 1, done);
            else done(false, now);
          });
        },
        remove(row, end) {
          const { what, remove } = latest.current;
          const send = () => remove(row, reporting(end));
          askFirst(`删除${what}`, `是否确认删除此${what}？`, send, () => end(false, ''));
        },
      },
      changed: redraw,
      refresh: () => latest.current.load(),
    }),
  );
  return actions;
}

interface PersonCardProps<T> {
  row: T;
  actions: RowActions<'mark' | 'remove', T & object>;
  picture?: string;
  name: string;
  lines: string[];
  onEdit: () => void;
}

/** Somebody at the customer's: a contact, or who takes in the goods. */
export const PersonCard = <T extends Person>({ row, actions, picture, name, lines, onEdit }: PersonCardProps<T>) => (
  <Card inside>
    <View style={styles.row}>
      <CustomerPicture picture={picture} />
      <View style={styles.text}>
        <Label bold number text={name} />
        {lines.map((line) => (
          <Label key={line} type="gray" size="sm" text={line} />
        ))}
      </View>
      <Touch reach={12} aria-label={`编辑 ${name}`} onPress={onEdit}>
        <Icon icon="edit-2-line" size={20} color={theme.textSecond} />
      </Touch>
    </View>
    <View style={[styles.row, styles.foot]}>
      <Label type="gray" size="sm" text="是否默认：" />
      <SwitchBar
        aria-label={`默认 ${name}`}
        value={Number(row.IsDefault) === 1}
        onValueChange={() => actions.run('mark', row)}
      />
      <Touch reach={12} style={styles.delete} aria-label={`删除 ${name}`} onPress={() => actions.run('remove', row)}>
        <Label type="gray" size="sm" text="删除" />
      </Touch>
    </View>
  </Card>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  text: { flex: 1, gap: 2 },
  foot: { ...lineAbove, gap: 4, marginTop: 12, paddingTop: 12 },
  delete: { marginLeft: 'auto' },
});
