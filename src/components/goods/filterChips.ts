import type { Done } from '@/core/answer';
import { type Category, loadScreen } from '@/core/site/loaders';
import { type FilterGroup, toFilterGroups } from '@/models/goods/productFilter';
import { ProductService } from '@/services/goods/product';

export interface FilterScope {
  categoryId: number;
  typeId: number;
  supplierId: number;
  userId: number;
  enableZeroStockBuy: boolean;
}

const keyOf = ({ categoryId, typeId }: FilterScope) => `${categoryId}_${typeId}`;

/** The chips to filter a list by, kept for each category and type. */
export function filterChips() {
  const kept = new Map<string, FilterGroup[]>();

  const loadOf = (scope: FilterScope, { TypeId = 0, PriceRange = [] }: Partial<Category>, done?: Done<null>) => {
    const key = keyOf(scope);
    if (kept.has(key)) return done?.(true, null);
    loadScreen({ ...scope, typeId: TypeId }, (ok, screen) => {
      if (!ok) return done?.(false, screen);
      if (!kept.has(key)) kept.set(key, toFilterGroups(screen, PriceRange, scope.enableZeroStockBuy));
      done?.(true, null);
    });
  };

  return {
    find: (scope: FilterScope): FilterGroup[] | undefined => kept.get(keyOf(scope)),
    clear: (): void => kept.clear(),
    loadOf,

    /** Asks for a category of which only the id is known. */
    load(scope: FilterScope, done?: Done<null>): void {
      const listed = { TypeId: scope.typeId };
      if (!scope.categoryId) return loadOf(scope, listed, done);
      ProductService.getCategoryInfo(scope.categoryId, (ok, info) => loadOf(scope, (ok && info) || listed, done));
    },
  };
}
