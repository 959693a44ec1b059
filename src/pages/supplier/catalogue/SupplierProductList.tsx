import { View } from 'react-native';
import { CatalogueList, type CatalogueSearch } from '@/components/goods/CatalogueList';
import { Goods } from '@/components/goods/Goods';
import { user } from '@/core/context/account';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import type { PagedList } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { SearchBar } from '@/kit/fields/SearchBar';
import { pageStyles } from '@/kit/pageStyles';
import type { ManagedRow } from '@/models/goods/managedProduct';
import { SupplierMallService } from '@/services/goods/supplierMall';

interface ProductSearch extends CatalogueSearch {
  listType: 'shelved' | 'noshelved';
}

interface State extends FrameState {
  onSaleCount: number | string;
  unShelveCount: number | string;
}

/** The supplier's products, on the shelf and off it. */
export default class SupplierProductList extends BasePage<State> {
  private list = this.pagedList<ManagedRow, ProductSearch>({
    query: { keyword: '', categoryId: 0, listType: 'shelved' },
    load: (search, pageIndex, pageSize, answer) =>
      SupplierMallService.getMallList({ ...search, pageIndex, pageSize }, answer),
  });

  override state: State = { pageTitle: '商品列表', onSaleCount: '-', unShelveCount: '-' };

  override _componentDidMount() {
    this.loadSettings(false);
    this.search(this.list.query);
  }

  /** A page opened from here has changed a product: it may stand on the other side now. */
  override refresh() {
    this.loadCounts();
    this.list.refresh();
  }

  private loadSettings(anew: boolean) {
    this.withSettings(undefined, anew);
    this.withRights(undefined, anew);
  }

  private loadCounts() {
    SupplierMallService.getManageCount(
      this.list.query,
      this.latest('counts', (ok, counts) => ok && this.setState(counts)),
    );
  }

  private search = (query: ProductSearch) => {
    this.list.refresh(query);
    this.loadCounts();
  };

  private loadPage: PagedList<ManagedRow, ProductSearch>['loadPage'] = (isReload, isHeader, done) => {
    if (isReload) {
      this.loadSettings(true);
      this.loadCounts();
    }
    this.list.loadPage(isReload, isHeader, done);
  };

  override _render() {
    const { onSaleCount, unShelveCount } = this.state;
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    const { query } = this.list;
    const { refresh } = this;
    return (
      <View style={pageStyles.flex1}>
        <SearchBar
          placeholder="商品名称/条码/编号/品牌"
          onPress={(text) => this.search({ ...query, keyword: text.trim(), categoryId: 0 })}
        />
        <SegmentedBar
          activeIndex={query.listType === 'shelved' ? 0 : 1}
          onChange={(at) => this.search({ ...query, listType: at ? 'noshelved' : 'shelved' })}
        >
          <SegmentedBar.Item title={`上架 ${onSaleCount}`} />
          <SegmentedBar.Item title={`下架 ${unShelveCount}`} />
        </SegmentedBar>
        <CatalogueList
          list={this.list}
          loadPage={this.loadPage}
          onSearch={this.search}
          keyExtractor={(row) => String(row.productId)}
          renderItem={({ item }) => (
            <Goods
              {...item}
              type="choose"
              priceDigits={PriceDigits}
              quantityDigits={QuantityDigits}
              onClickEvent={() =>
                NavigateHelper.navigate('SupplierProductDetail', { productId: item.productId, refresh })
              }
            />
          )}
        />
        {wholesale.canOperate('SP_S_M') && user.isSupplier() && !flags.hasStorage ? (
          <FootBar>
            <Button
              size="lg"
              type="primary"
              title="＋新增商品"
              onPress={() => NavigateHelper.navigate('SupplierProductAdd', { productId: 0, refresh })}
            />
          </FootBar>
        ) : null}
      </View>
    );
  }
}
