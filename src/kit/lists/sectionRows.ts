export interface Section {
  data: readonly unknown[];
  key?: string;
}
export type ItemOf<S extends Section> = S['data'][number];

/** A list in sections as one run of rows. */
export type SectionRow<S extends Section> =
  | { kind: 'header' | 'footer'; key: string; section: S }
  | { kind: 'item'; key: string; section: S; item: ItemOf<S>; index: number };

interface Options<S extends Section> {
  hasHeader: boolean;
  hasFooter: boolean;
  keyExtractor?: (item: ItemOf<S>, index: number) => string;
}

export function sectionRows<S extends Section>(
  sections: readonly S[],
  { hasHeader, hasFooter, keyExtractor }: Options<S>,
): { rows: SectionRow<S>[]; headers: number[] } {
  const rows: SectionRow<S>[] = [];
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
