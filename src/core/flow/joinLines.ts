/** A list that two people have changed, as `joinLines` puts it together. */
export interface Joined<T> {
  /** If both have changed the same line, with the user's own. */
  mine: T;
  /** If both have changed the same line, with the colleague's. */
  theirs: T;
  /** They have not changed the same line. */
  isClear: boolean;
}

/** `was`: when the form was opened; `mine`: in the form now; `theirs`: as a colleague has saved it. */
export type Versions<T> = Record<'was' | 'mine' | 'theirs', T>;

/** What is written of a line; first stands what names it. */
export type LineText<L> = (line: L) => [name: unknown, ...written: unknown[]];

/** Tells each line from the others, also where the same goods stands there twice. */
function named<L>(lines: readonly L[], textOf: LineText<L>): Map<string, L> {
  const times = new Map<unknown, number>();
  return new Map(
    lines.map((line) => {
      const [name] = textOf(line);
      times.set(name, (times.get(name) ?? 0) + 1);
      return [`${name} ${times.get(name)}`, line];
    }),
  );
}

/** Combines the changes of two people to the list `was`, line by line. */
export function joinLines<L>(lists: Versions<readonly L[]>, textOf: LineText<L>): Joined<L[]> {
  const [was, mine, theirs] = [lists.was, lists.mine, lists.theirs].map((lines) => named(lines, textOf));
  const written = (line?: L) => line && JSON.stringify(textOf(line));
  const joined = [...new Set([...mine.keys(), ...theirs.keys()])].map((key) => {
    const [before, own, other] = [was, mine, theirs].map((lines) => lines.get(key));
    const isOwn = written(own) !== written(before) && written(own) !== written(other);
    const isOther = written(other) !== written(before);
    return { own: isOwn ? own : other, other: isOther ? other : own, isClear: !isOwn || !isOther };
  });
  const there = (line?: L) => line !== undefined;
  return {
    mine: joined.map(({ own }) => own).filter(there) as L[],
    theirs: joined.map(({ other }) => other).filter(there) as L[],
    isClear: joined.every(({ isClear }) => isClear),
  };
}

/** The same for a document's form. */
export const joinDocument =
  <L>(textOf: LineText<L>) =>
  ({ was, mine, theirs }: Versions<{ lines: L[] }>): { lines: Joined<L[]> } => ({
    lines: joinLines({ was: was.lines, mine: mine.lines, theirs: theirs.lines }, textOf),
  });
