import type { Joined, Versions } from './joinLines';

/** What two people have made of a form's parts. */
export type Joining<F> = { [part in keyof F]?: Joined<F[part]> };

/**
 * What a form takes over of somebody else's changes, and in `open` those of them that meet what has been typed here: of
 * these one of the two is chosen. `textsOf` says what of each part is somebody's work.
 */
export function joinForms<F extends object>(
  forms: Versions<F>,
  textsOf: (form: F) => Map<keyof F, string>,
  join: (forms: Versions<F>) => Joining<F>,
): { taken: Partial<F>; open: Partial<F> } {
  const [was, mine, theirs] = [forms.was, forms.mine, forms.theirs].map(textsOf);
  const changed = [...theirs.keys()].filter((part) => theirs.get(part) !== was.get(part));
  const isTyped = (part: keyof F) => ![was.get(part), theirs.get(part)].includes(mine.get(part));
  const joined: Joining<F> = changed.some(isTyped) ? join(forms) : {};
  const [taken, open]: Partial<F>[] = [{}, {}];
  for (const part of changed) {
    const both = joined[part];
    if (!isTyped(part)) taken[part] = forms.theirs[part];
    else if (both) taken[part] = both.mine;
    if (isTyped(part) && !both?.isClear) open[part] = both?.theirs ?? forms.theirs[part];
  }
  return { taken, open };
}
