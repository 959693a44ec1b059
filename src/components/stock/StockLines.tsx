import { memo, type ReactNode } from 'react';
import { type CoreConfig, wholesale } from '@/core/context/wholesale';

interface StockLinesProps<L> {
  lines: readonly L[];
  /** Shows nothing that can change but the line, its place and the site's settings. */
  draw: (line: L, at: number) => ReactNode;
}

interface RowProps {
  line: unknown;
  site: CoreConfig;
  draw: () => ReactNode;
}

/** A document may name a hundred goods: what is typed draws only its own line anew. */
const Row = memo(
  ({ draw }: RowProps) => draw(),
  (before, now) => before.line === now.line && before.site === now.site,
);

/** The goods of a document in its form. */
export const StockLines = <L extends { id: number }>({ lines, draw }: StockLinesProps<L>) =>
  lines.map((line, at) => (
    <Row key={`${line.id}_${at}`} line={line} site={wholesale.coreConfig} draw={() => draw(line, at)} />
  ));
