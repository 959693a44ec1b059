import type { Joined, Versions } from './joinLines';

/** What two people have made of a form's parts. */
export type Joining<F> = { [part in keyof F]?: Joined<F[part]> };

/**
 * For a form whose record a colleague has saved while it was open. `taken`: his changes that the form takes over, since
 * the user has typed nothing there, or `join` could combine both. `open`: his changes where the user has typed
 * something else: the user chooses one of the two. `textsOf` gives each part as a text, to find what has changed.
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
