import { getImageUrl } from '@/core/utils/images';
import { type BrandModel, toBrandModels } from '@/models/feed/posts';
import type { CategoryDetail, CategoryLink } from '@/services/goods/product';

/** Type 1 is a brand, 2 a category. */
export interface Tile extends BrandModel {
  typeId?: number;
}

export interface Section {
  title?: string;
  showTitle?: boolean;
  /** Stands under the title while there are no tiles. */
  defaultPic?: BrandModel['defaultPic'];
  categoryId?: number;
  typeId?: number;
  data: Tile[];
}

const toTile = ({ Id, TypeId = 0, CateName, CateImg }: CategoryLink): Tile => ({
  id: Id,
  type: 2,
  typeId: TypeId,
  name: CateName,
  defaultPic: getImageUrl(CateImg),
});

/** What a category recommends, then what is below it, then its brands. */
export function formatModels({ RecommCate, Category, Brand }: CategoryDetail): Section[] {
  const titled = (title: string, data: Tile[]): Section[] => (data.length ? [{ title, showTitle: true, data }] : []);
  const below = (Category ?? []).map((category) => ({
    title: category.CateName,
    showTitle: true,
    defaultPic: getImageUrl(category.CateImg),
    categoryId: category.Id,
    typeId: category.TypeId,
    data: (category.Children ?? []).map(toTile),
  }));
  return [
    ...titled('推荐分类', (RecommCate ?? []).map(toTile)),
    ...below.filter(({ title, data }) => title || data.length),
    ...titled('推荐品牌', toBrandModels(Brand)),
  ];
}
