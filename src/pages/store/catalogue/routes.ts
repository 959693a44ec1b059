import type { PageEntries } from '@/frame/entries';

/** What a list of products is narrowed by. Links hand over texts, and null for what they don't name. */
interface ListFilter {
  showBack?: boolean;
  worker?: boolean;
  supplierId?: number | string | null;
  categoryId?: number | string | null;
  brandId?: number | string | null;
  typeId?: number | string | null;
  ruleId?: number | string | null;
  tagId?: number | string | null;
  keyword?: string | null;
}

declare module '@/core/navigation/pages' {
  interface Pages {
    /** Without `showTitleBar` true there is no title bar. */
    Brand: { showTitleBar?: boolean };
    ProductList: ListFilter & { showCategory?: boolean };
    ProductCategory: ListFilter;
  }
}

export const routes = {
  Brand: { load: () => import('./Brand'), visit: ['NewCategory', '分类'] },
  ProductList: { load: () => import('./ProductList'), visit: ['ProductList', '商品列表'] },
  ProductCategory: { load: () => import('./Category'), visit: ['Directory', '目录'] },
} satisfies PageEntries;
