import { createRef } from 'react';
import { CategoryView, type CategoryViewProps } from '@/components/goods/CategoryView';
import { isOff, isOn } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';

interface Params extends Omit<CategoryViewProps, 'keywords'> {
  /** 0 or false: there is nothing to go back to. */
  showBack?: unknown;
  keyword?: string;
}

/** A page around the list of products; links hand its parameters over as texts. */
export abstract class ProductsPage extends BasePage {
  private view = createRef<CategoryView>();

  /** What the list shows beside the products. */
  protected abstract layout(showCategory: boolean): Pick<CategoryViewProps, 'showCategory' | 'showLayout'>;

  protected frame(pageTitle: string): FrameState {
    return { pageTitle, menuLeftIcon: isOff(this.getNavigationParams<Params>().showBack) ? '' : undefined };
  }

  override _componentDidMount() {
    this.onReturn(() => this.view.current?.comeToFront());
  }

  override _render() {
    const { worker, showCategory, keyword, ...scope } = this.getNavigationParams<Params>();
    const { supplierId, categoryId, brandId, ruleId, typeId, tagId } = scope;
    return (
      <CategoryView
        ref={this.view}
        enableReceive
        worker={isOn(worker)}
        {...this.layout(isOn(showCategory))}
        supplierId={supplierId}
        categoryId={categoryId}
        brandId={brandId}
        ruleId={ruleId}
        typeId={typeId}
        tagId={tagId}
        keywords={keyword}
      />
    );
  }
}
