import { BasePage } from '@/frame/BasePage';
import { ListRow } from '@/kit/lists/ListRow';
import { SearchedList } from '@/kit/lists/SearchedList';
import { SupplierService, type Vendor } from '@/services/site/supplier';

/** From whom the supplier buys: the one that is pressed goes back to the opener. */
export default class SupplierManagerList extends BasePage {
  private list = this.pagedList<Vendor, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      SupplierService.getSupplierManagerPages({ keyword, pageIndex, pageSize }, answer),
  });

  override state = { pageTitle: '供应商列表' };

  private onItemClick = (vendor: Vendor) => {
    if (!this.isOnTop()) return;
    this.onNavigationCallBack(vendor);
    this.goToBack();
  };

  override _render() {
    return (
      <SearchedList
        list={this.list}
        placeholder="请输入供应商名称或账号"
        emptyText="还没有供应商"
        keyExtractor={({ SupplierId, Id }) => String(SupplierId || Id)}
        renderItem={({ item }) => (
          <ListRow titlePlace="top" title={item.Name} detail={item.Tel} onPress={() => this.onItemClick(item)} />
        )}
      />
    );
  }
}
