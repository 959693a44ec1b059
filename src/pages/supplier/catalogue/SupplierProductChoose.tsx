import { CatalogueChooser } from '@/components/goods/CatalogueChooser';
import { BasePage, type FrameState } from '@/frame/BasePage';
import type { ManagedRow } from '@/models/goods/managedProduct';
import { SupplierMallService } from '@/services/goods/supplierMall';

/** Products on the shelf, to show them somewhere. */
export default class SupplierProductChoose extends BasePage {
  private params = this.getNavigationParams<'SupplierProductChoose'>();
  override state: FrameState = { pageTitle: '选择商品' };

  override _render() {
    const { productIds, maxCount, onCallBack } = this.params;
    return (
      <CatalogueChooser<ManagedRow>
        ids={productIds}
        maxCount={maxCount}
        idOf={(row) => row.productId}
        load={(search, pageIndex, pageSize, answer) =>
          SupplierMallService.getMallList({ ...search, listType: 'shelved', pageIndex, pageSize }, answer)
        }
        onSave={(ids, rows) => {
          onCallBack?.(ids, rows);
          this.goToBack();
        }}
      />
    );
  }
}
