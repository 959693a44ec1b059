import { ProductsPage } from './ProductsPage';

/** Products found by a search, of a brand, a promotion or a category. */
export default class ProductList extends ProductsPage {
  override state = this.frame('商品列表');

  protected override layout(showCategory: boolean) {
    return { showCategory, showLayout: true };
  }
}
