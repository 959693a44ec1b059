import type { Category } from '@/core/site/loaders';

/** The chosen category with those above it, top level first, and which of them show their children. */
export interface MarkedCategory {
  chain: Category[];
  open: ReadonlySet<number>;
}

export const NO_CATEGORY: MarkedCategory = { chain: [], open: new Set() };

export function chainOf(tree: readonly Category[], id: number): Category[] {
  if (!id) return [];
  for (const category of tree) {
    if (category.Id === id) return [category];
    const below = chainOf(category.Children ?? [], id);
    if (below.length) return [category, ...below];
  }
  return [];
}

/** Marks a category and opens its branch; a row of the branch that is picked again folds. */
export function markCategory(tree: readonly Category[], id: number, former: MarkedCategory): MarkedCategory {
  const chain = chainOf(tree, id);
  const open = new Set(chain.map((category) => category.Id));
  if (chain.length < 3 && former.open.has(id)) open.delete(id);
  return { chain, open };
}
