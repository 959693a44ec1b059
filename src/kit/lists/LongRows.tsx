import { memo, type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { wholesale } from '@/core/context/wholesale';
import { resting, useWhenSeen } from '@/platform/scroll';
import { rowKeys } from './rowKeys';

interface LongRowsProps<T> {
  rows: readonly T[];
  /** Shows nothing that can change but the row, its place, what `mark` tells of it and the site's settings. */
  draw: (row: T, at: number) => ReactNode;
  mark?: (row: T) => unknown;
  /** Where a record's `Id` is not its key. */
  keyOf?: (row: T) => string | number;
  /** They stand side by side. */
  horizontal?: boolean;
  /** They stand side by side in several lines. None rests by itself: each would be laid out alone when it is measured. */
  wraps?: boolean;
}

interface RowProps {
  row: unknown;
  at: number;
  mark: unknown;
  site: unknown;
  draw: () => ReactNode;
}

/** What is seen of a row: its handlers, and what it calls, are new each time. */
const looks = (drawn: ReactNode) =>
  JSON.stringify(drawn, (key, value) => {
    const isPlain = Array.isArray(value) || Object.getPrototypeOf(Object(value)) === Object.prototype;
    return key.startsWith('_') || (typeof value === 'object' && value && !isPlain) ? undefined : value;
  });

function CheckedRow({ row, at, mark, site, draw }: RowProps) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: what a row shows depends on nothing else
  const drawn = useMemo(draw, [row, at, mark, site]);
  if (looks(drawn) !== looks(draw())) throw new Error(`A row of LongRows shows more than its record: ${looks(draw())}`);
  return drawn;
}

/** What is typed draws only its own row anew. */
const Row = __DEV__
  ? CheckedRow
  : memo(
      ({ draw }: RowProps) => draw(),
      (was, is) => was.row === is.row && was.at === is.at && was.mark === is.mark && was.site === is.site,
    );

const FIRST = 10;
const STEP = 8;

/**
 * The rows of a form, a document or a card, of which there may be hundreds: the first stand there at once, the others
 * once they come near, if the scroll view around them is that of `platform/scroll`. Until then their room is kept.
 */
export function LongRows<T>({ rows, draw, mark, keyOf, horizontal, wraps }: LongRowsProps<T>) {
  const [most, setMost] = useState(FIRST);
  const [size, setSize] = useState(0);
  const ahead = useRef<View>(null);
  const whenSeen = useWhenSeen(horizontal);
  // What comes back, as the chips of a group that is unfolded once more, is drawn step by step again.
  if (most > rows.length + FIRST) setMost(rows.length + FIRST);
  const left = Math.max(0, rows.length - most);
  // Those of a line are small: the farther one has come, the more follow at once, else a quick finger is there first.
  const step = wraps ? Math.max(STEP, Math.floor(most / 3)) : STEP;

  // biome-ignore lint/correctness/useExhaustiveDependencies: `whenSeen` stays what it is
  useEffect(() => {
    if (left && ahead.current) return whenSeen(ahead.current, () => setMost(most + step));
  }, [left, most]);

  const shown = rows.slice(0, most);
  const rests = resting && !horizontal && !wraps;
  const place = (drawn: ReactNode) => (drawn && rests ? <View style={resting}>{drawn}</View> : drawn);
  const keys = rowKeys(shown, keyOf);
  return (
    <>
      {shown.map((row, at) => (
        <Row
          key={keys[at]}
          row={row}
          at={at}
          mark={mark?.(row)}
          site={wholesale.coreConfig}
          draw={() => place(draw(row, at))}
        />
      ))}
      {left ? (
        <View
          style={horizontal ? { width: left * size } : { width: '100%', height: left * size }}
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

/** More than a screen. All that stands there counts for each press. */
const AHEAD = 1000;

const styles = StyleSheet.create({
  above: { position: 'absolute', top: -AHEAD, bottom: 0, left: 0, right: 0 },
  beside: { position: 'absolute', top: 0, bottom: 0, left: -AHEAD / 2, right: 0 },
});
