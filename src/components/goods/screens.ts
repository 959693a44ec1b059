import type { Done } from '@/core/answer';
import { type Category, loadScreen } from '@/core/site/loaders';
import { type ScreenGroup, toScreenModel } from '@/models/goods/productFilter';
import { ProductService } from '@/services/goods/product';

export interface ScreenScope {
  categoryId: number;
  typeId: number;
  supplierId: number;
  userId: number;
  enableZeroStockBuy: boolean;
}

const keyOf = ({ categoryId, typeId }: ScreenScope) => `${categoryId}_${typeId}`;

/** The chips to filter a list by, kept for each category and type. */
export function productScreens() {
  const kept = new Map<string, ScreenGroup[]>();

  const getScreen = (scope: ScreenScope, { TypeId = 0, PriceRange = [] }: Partial<Category>, done?: Done<null>) => {
    const key = keyOf(scope);
    if (kept.has(key)) return done?.(true, null);
    loadScreen({ ...scope, typeId: TypeId }, (ok, screen) => {
      if (!ok) return done?.(false, screen);
      if (!kept.has(key)) kept.set(key, toScreenModel(screen, PriceRange, scope.enableZeroStockBuy));
      done?.(true, null);
    });
  };

  return {
    find: (scope: ScreenScope): ScreenGroup[] | undefined => kept.get(keyOf(scope)),
    clear: (): void => kept.clear(),
    getScreen,

    /** Asks for a category of which only the id is known. */
    load(scope: ScreenScope, done?: Done<null>): void {
      const listed = { TypeId: scope.typeId };
      if (!scope.categoryId) return getScreen(scope, listed, done);
      ProductService.getCategoryInfo(scope.categoryId, (ok, info) => getScreen(scope, (ok && info) || listed, done));
    },
  };
}
