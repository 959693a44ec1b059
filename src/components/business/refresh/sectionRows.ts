export interface Section<T> {
  data: readonly T[];
  key?: string;
}

/** A list in sections as one run of rows. */
export type SectionRow<T, S> =
  | { kind: 'header' | 'footer'; key: string; section: S }
  | { kind: 'item'; key: string; section: S; item: T; index: number };

interface Options<T> {
  hasHeader: boolean;
  hasFooter: boolean;
  keyExtractor?: (item: T, index: number) => string;
}

export function sectionRows<T, S extends Section<T>>(
  sections: readonly S[],
  { hasHeader, hasFooter, keyExtractor }: Options<T>,
): { rows: SectionRow<T, S>[]; headers: number[] } {
  const rows: SectionRow<T, S>[] = [];
  const headers: number[] = [];
  sections.forEach((section, at) => {
    const name = section.key ?? String(at);
    if (hasHeader) {
      headers.push(rows.length);
      rows.push({ kind: 'header', key: `${name}:header`, section });
    }
    section.data.forEach((item, index) => {
      rows.push({ kind: 'item', key: `${name}:${keyExtractor?.(item, index) ?? index}`, section, item, index });
    });
    if (hasFooter) rows.push({ kind: 'footer', key: `${name}:footer`, section });
  });
  return { rows, headers };
}
