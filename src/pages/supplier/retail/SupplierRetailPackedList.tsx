import { PackageSale } from '@/components/cart/PackageSale';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { AuthorizeService } from '@/services/account/authorize';
import type { PackageRow } from '@/services/cart/packageSale';
import { ProductService } from '@/services/goods/product';

/** The packages that a customer may buy. */
export default class SupplierRetailPackedList extends BasePage {
  private buyerId = this.getNavigationParams<'SupplierRetailPackedList'>().buyerId ?? 0;
  private isShowImage = !isOff(AuthorizeService.getManagerRetailIsShowImage() as boolean);
  private list = this.pagedList<PackageRow, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) =>
      ProductService.getPackagePage(pageIndex, pageSize, { BuyerId: this.buyerId }, answer),
  });
  override state: FrameState = { pageTitle: '套餐' };

  override _componentDidMount() {
    this.withSettings(() => this.list.refresh());
  }

  override area_update_refresh() {
    this.list.refresh();
  }

  private open = (row: PackageRow) =>
    NavigateHelper.navigate('PackageSaleDetail', {
      packageList: [{ ...row, BuyerId: this.buyerId }],
      // Both pages close.
      joined: () => this.alive && this.goLeftBack(),
    });

  override _render() {
    return (
      <RefreshListView
        list={this.list}
        emptyText="暂无套餐"
        contentContainerStyle={pageStyles.cardList}
        renderItem={({ item }) => (
          <Touch role="link" style={pageStyles.listCard} onPress={() => this.open(item)}>
            <PackageSale {...item} priceDigits={wholesale.coreConfig.PriceDigits} showImage={this.isShowImage} />
          </Touch>
        )}
      />
    );
  }
}
