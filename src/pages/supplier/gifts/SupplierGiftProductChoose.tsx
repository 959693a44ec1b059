import { CatalogueChooser } from '@/components/goods/CatalogueChooser';
import { BasePage, type FrameState } from '@/frame/BasePage';
import type { ItemModel } from '@/models/goods/itemModel';
import { SupplierMallService } from '@/services/goods/supplierMall';

/** Goods that are to become gifts. */
export default class SupplierGiftProductChoose extends BasePage {
  private params = this.getNavigationParams<'SupplierGiftProductChoose'>();
  override state: FrameState = { pageTitle: '选择商品' };

  override _render() {
    const { goodsIds, maxCount, onCallBack } = this.params;
    return (
      <CatalogueChooser<ItemModel>
        hasScan
        ids={goodsIds}
        maxCount={maxCount}
        idOf={(row) => row.goodsId}
        load={(search, pageIndex, pageSize, answer) =>
          SupplierMallService.getGiftGoodsPage({ ...search, pageIndex, pageSize }, answer)
        }
        onSave={(ids, rows) => {
          onCallBack?.(ids, rows);
          this.goToBack();
        }}
      />
    );
  }
}
