import { ProductsPage } from './ProductsPage';

/** The products beside their categories. */
export default class Category extends ProductsPage {
  override state = this.frame('商品目录');

  protected override layout() {
    return { showCategory: true, showLayout: false };
  }
}
