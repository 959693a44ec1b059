import { memo, type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { type CoreConfig, wholesale } from '@/core/context/wholesale';
import { whenSeen } from '@/platform/seen';

interface LongRowsProps<T> {
  rows: readonly T[];
  /** Shows nothing that can change but the row, its place and the site's settings. */
  draw: (row: T, at: number) => ReactNode;
  keyOf?: (row: T) => string | number;
  /** They stand side by side. */
  horizontal?: boolean;
}

interface RowProps {
  row: unknown;
  site: CoreConfig;
  draw: () => ReactNode;
}

/** What is typed draws only its own row anew. */
const Row = memo(
  ({ draw }: RowProps) => draw(),
  (before, now) => before.row === now.row && before.site === now.site,
);

const FIRST = 10;
const STEP = 8;

/**
 * The rows of a form, a document or a card, of which there may be hundreds: the first stand there at once, the others
 * once they come near. Until then their room is kept.
 */
export function LongRows<T>({ rows, draw, keyOf, horizontal }: LongRowsProps<T>) {
  const [most, setMost] = useState(FIRST);
  const [size, setSize] = useState(0);
  const ahead = useRef<View>(null);
  const left = Math.max(0, rows.length - most);

  useEffect(() => {
    if (left && ahead.current) return whenSeen(ahead.current, () => setMost(most + STEP));
  }, [left, most]);

  return (
    <>
      {rows.slice(0, most).map((row, at) => (
        <Row key={`${keyOf?.(row) ?? ''}_${at}`} row={row} site={wholesale.coreConfig} draw={() => draw(row, at)} />
      ))}
      {left ? (
        <View
          style={horizontal ? { width: left * size } : { height: left * size }}
          onLayout={({ nativeEvent: { layout } }) => size || setSize((horizontal ? layout.x : layout.y) / most)}
        >
          <View
            ref={ahead}
            collapsable={false}
            pointerEvents="none"
            style={horizontal ? styles.beside : styles.above}
          />
        </View>
      ) : null}
    </>
  );
}

const AHEAD = 1500;

const styles = StyleSheet.create({
  above: { position: 'absolute', top: -AHEAD, bottom: 0, left: 0, right: 0 },
  beside: { position: 'absolute', top: 0, bottom: 0, left: -AHEAD / 2, right: 0 },
});
