import { type ReactNode, useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { Done } from '@/core/answer';
import { latest } from '@/core/flow/latest';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
import { Toast } from '@/kit/overlays/Toast';
import { lineAbove, theme } from '@/kit/theme';

interface LoadedRowsProps<T> {
  emptyText: string;
  /** Another one: what has been loaded may be old. */
  version?: number;
  load: (done: Done<T[]>) => void;
  render: (row: T, at: number) => ReactNode;
}

/** A part of an order that is asked for when it is first shown. */
export function LoadedRows<T>({ emptyText, version, load, render }: LoadedRowsProps<T>) {
  const [rows, setRows] = useState<T[]>();
  const [isLost, setLost] = useState(false);
  const [only] = useState(latest);

  const ask = () => {
    setLost(false);
    load(
      only((ok, answer) => {
        if (ok) setRows(answer);
        else if (rows) Toast.outdated(answer);
        else setLost(true);
      }),
    );
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked for once a version
  useEffect(() => {
    ask();
    return only.cancel;
  }, [version]);

  if (isLost) return <Button type="link" size="sm" title="获取失败，请点击重试" onPress={ask} />;
  if (!rows) return <ActivityIndicator color={theme.primaryColor} />;
  if (!rows.length) return <Label type="lightgray" size="sm" align="center" style={styles.empty} text={emptyText} />;
  return rows.map((row, at) => (
    <View key={at} style={at > 0 && styles.next}>
      {render(row, at)}
    </View>
  ));
}

const styles = StyleSheet.create({
  next: { ...lineAbove, marginTop: 8, paddingTop: 8 },
  empty: { paddingVertical: 8 },
});
