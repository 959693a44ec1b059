import { type ReactNode, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { Done } from '@/core/answer';
import { writeAction } from '@/core/flow/write';
import { Button } from '@/kit/Button';
import { Card } from '@/kit/Card';
import { Radio } from '@/kit/fields/Radio';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';

interface FactProps {
  name: string;
  value?: string | number;
  /** In place of a text. */
  children?: ReactNode;
}

/** A fact with its name. */
export const Fact = ({ name, value, children }: FactProps) => (
  <View style={styles.fact}>
    <Label type="gray" size="sm" wrap>
      {name}：
    </Label>
    {children ?? <Label size="sm" wrap selectable style={styles.value} text={value} />}
  </View>
);

interface FoldProps<T> {
  title: string;
  emptyText: string;
  load: (done: Done<T[]>) => void;
  render: (row: T) => ReactNode;
}

/** A part of the order that is asked for when it is first opened, and then kept. */
export function Fold<T>({ title, emptyText, load, render }: FoldProps<T>) {
  const [isOpen, setOpen] = useState(false);
  const [rows, setRows] = useState<T[]>();
  const [isLost, setLost] = useState(false);
  const [loading] = useState(() => writeAction());

  const ask = () =>
    loading.run((end) => {
      setLost(false);
      load((ok, answer) => {
        end(false);
        if (ok) setRows(answer);
        else setLost(true);
      });
    });
  const toggle = () => {
    if (!isOpen && !rows) ask();
    setOpen(!isOpen);
  };

  const renderRows = () => {
    if (isLost) return <Button type="link" size="sm" title="获取失败，请点击重试" onPress={ask} />;
    if (!rows) return <ActivityIndicator color={theme.primaryColor} />;
    if (!rows.length)
      return <Label type="lightgray" size="sm" align="center" wrap style={styles.empty} text={emptyText} />;
    return rows.map((row, at) => (
      <View key={at} style={at > 0 && styles.next}>
        {render(row)}
      </View>
    ));
  };

  return (
    <Card>
      <Touch onPress={toggle} aria-expanded={isOpen} style={styles.head}>
        <Label wrap text={title} />
        <Label type="link" size="sm" wrap text={isOpen ? '收起' : '展开'} />
      </Touch>
      {isOpen ? <View style={styles.rows}>{renderRows()}</View> : null}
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

const styles = sheetOnUse(() =>
  StyleSheet.create({
    fact: { flexDirection: 'row', alignItems: 'flex-start', minHeight: 26, paddingVertical: 3 },
    value: { flex: 1 },
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      minHeight: theme.rowHeight,
      paddingHorizontal: theme.cardPadding,
    },
    rows: { paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardPadding, alignItems: 'stretch' },
    next: {
      marginTop: 8,
      paddingTop: 8,
      borderTopWidth: theme.hairline,
      borderTopColor: theme.hairlineColor,
    },
    empty: { paddingVertical: 8 },
    payWays: { padding: theme.cardPadding },
  }),
);
