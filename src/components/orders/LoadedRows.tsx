import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useAsked } from '@/components/figures/Block';
import type { Done } from '@/core/answer';
import { Button } from '@/kit/Button';
import { Label } from '@/kit/Label';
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
  const { content: rows, fault, load: again } = useAsked(load, undefined, version);
  if (fault) return <Button type="link" size="sm" title="获取失败，请点击重试" onPress={again} />;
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
