import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { LoadedRows } from '@/components/orders/LoadedRows';
import type { Done } from '@/core/answer';
import { Card } from '@/kit/Card';
import { Radio } from '@/kit/fields/Radio';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';

interface FoldProps<T> {
  title: string;
  emptyText: string;
  version: number;
  load: (done: Done<T[]>) => void;
  render: (row: T) => ReactNode;
}

/** A part of the order that is asked for when it is first opened, and follows the order from then on. */
export function FoldedSection<T>({ title, ...rows }: FoldProps<T>) {
  const [isOpen, setOpen] = useState(false);
  const [wasOpen, setWasOpen] = useState(false);
  const toggle = () => {
    setWasOpen(true);
    setOpen(!isOpen);
  };
  return (
    <Card>
      <Touch onPress={toggle} aria-expanded={isOpen} style={styles.head}>
        <Label text={title} />
        <Label type="link" size="sm" text={isOpen ? '收起' : '展开'} />
      </Touch>
      {wasOpen ? (
        <View style={isOpen ? styles.rows : styles.closed}>
          <LoadedRows {...rows} />
        </View>
      ) : null}
    </Card>
  );
}

interface PayWayProps {
  names: readonly string[];
  index: number;
  choose: (index: number) => void;
}

export const PayWayList = ({ names, index, choose }: PayWayProps) => (
  <View style={styles.payWays}>
    <Radio
      dataOption={names.map((value, id) => ({ id, value }))}
      selectedValue={index}
      onValueChange={(id) => choose(Number(id))}
    />
  </View>
);

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
  },
  rows: { paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardPadding, alignItems: 'stretch' },
  closed: { display: 'none' },
  payWays: { padding: theme.cardPadding },
});
