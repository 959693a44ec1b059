import { View } from 'react-native';
import { AreaButton } from '@/components/goods/AreaButton';
import { CatalogueList, type CatalogueSearch } from '@/components/goods/CatalogueList';
import { Goods } from '@/components/goods/Goods';
import { scanOnce } from '@/components/goods/scanOnce';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { type Choice, choice } from '@/core/flow/choice';
import type { PagedList } from '@/core/flow/pagedList';
import { isOn } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { SearchBar } from '@/kit/fields/SearchBar';
import { SearchText } from '@/kit/fields/searchText';
import { none } from '@/kit/lists/none';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import type { ItemModel } from '@/models/goods/itemModel';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { AreaService } from '@/services/places/area';

interface State extends FrameState {
  /** 0 goods, 1 gifts. */
  tab: number;
}

const goodsId = (row: ItemModel) => row.goodsId;

/** Goods and gifts for a document: what is ticked goes back to the page that asks. */
export default class SupplierGoodsChoose extends BasePage<State> {
  private typed = new SearchText();
  private params = this.getNavigationParams<'SupplierGoodsChoose'>();
  private storeId = this.params.storeId ?? 0;
  private goods = choice(this.params.goodsIds ?? [], goodsId);
  private gifts = choice(this.params.giftIds ?? [], goodsId);

  private goodsList = this.pagedList<ItemModel, CatalogueSearch>({
    query: { keyword: '', categoryId: 0 },
    load: (search, pageIndex, pageSize, answer) => {
      const areaId = this.asksArea() ? user.area.areaId : 0;
      const query = { ...search, pageIndex, pageSize, storeId: this.storeId, areaId };
      SupplierMallService.getGoodsPage(query, (...reply) => {
        if (reply[0]) this.goods.see(reply[1].rows);
        answer(...reply);
      });
    },
  });

  private giftList = this.pagedList<ItemModel, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      SupplierMallService.getGiftPage({ keyword, pageIndex, pageSize }, (...reply) => {
        if (reply[0]) this.gifts.see(reply[1].rows);
        answer(...reply);
      }),
  });

  override state: State = { pageTitle: '选择商品', tab: 0 };

  override _componentDidMount() {
    this.refresh();
    // Somebody is choosing from the list: it stays as it is when the phone wakes.
    this.onWake(() => {});
  }

  protected override isUnsent() {
    return this.goods.isChanged || this.gifts.isChanged;
  }

  /** Also once the user has logged in again: until then he serves nobody. */
  override refresh() {
    user.serve(this.storeId);
    this.start(false, () => (this.state.tab ? this.giftList : this.goodsList).refresh());
  }

  /** Stock depends on where the goods go, where the site has a depot for each area. */
  private asksArea = () => isOn(this.params.isShowArea) && wholesale.coreConfig.AddressAssignDepot;

  private start(anew: boolean, ready: () => void) {
    const go = () => this.alive && ready();
    this.withSettings(() => {
      if (this.asksArea()) AreaService.whenKnown(this.storeId, go);
      else go();
    }, anew);
  }

  private search = (text: string) => {
    const keyword = text.trim();
    this.typed.set(keyword);
    if (this.state.tab) this.giftList.refresh(keyword);
    else this.goodsList.refresh({ keyword, categoryId: 0 });
  };

  private showTab = (tab: number) => {
    this.setState({ tab });
    if (tab && !this.giftList.state.rows.length) this.giftList.refresh(this.typed.text.trim());
  };

  private save = () => {
    const { maxCount = 0, onCallBack } = this.params;
    const ids = [...this.goods.ids, ...this.gifts.ids];
    if (maxCount > 0 && ids.length > maxCount) return Toast.message(`最多可选择${maxCount}个商品`);
    onCallBack?.(ids, [...this.goods.rows, ...this.gifts.rows]);
    this.goToBack();
  };

  private renderRow(chosen: Choice<ItemModel>, item: ItemModel, isShowPrice: boolean) {
    return (
      <Goods
        {...item}
        type="choose"
        optional
        isChosen={chosen.has(item)}
        isShowPrice={isShowPrice}
        isShowStock={isOn(this.params.isShowStock)}
        // The price and unit that a new line starts with.
        salesPrice={item.auxPrice}
        priceUnit={item.auxUnit}
        priceDigits={wholesale.coreConfig.PriceDigits}
        quantityDigits={wholesale.coreConfig.QuantityDigits}
        onClickEvent={() => {
          chosen.toggle(item);
          this.redraw();
        }}
      />
    );
  }

  private loadGoods: PagedList<ItemModel, CatalogueSearch>['loadPage'] = (isReload, isHeader, done) => {
    if (isReload) this.start(true, () => this.goodsList.loadPage(true, isHeader, done));
    else this.goodsList.loadPage(false, isHeader, done);
  };

  override _render() {
    const { tab } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <SearchBar
          typed={this.typed}
          placeholder="商品名称/条码/编号/品牌"
          onPress={this.search}
          onScan={isOn(this.params.isShowScan) ? () => scanOnce(this.search) : undefined}
        >
          {this.asksArea() && !tab ? (
            <AreaButton buyerId={this.storeId} onChanged={() => this.alive && this.goodsList.refresh()} />
          ) : null}
        </SearchBar>
        {isOn(this.params.isShowGift) ? (
          <SegmentedBar activeIndex={tab} onChange={this.showTab}>
            <SegmentedBar.Item title="商品" />
            <SegmentedBar.Item title="赠品" />
          </SegmentedBar>
        ) : null}
        {tab ? (
          <RefreshListView
            emptyText={none('商品', this.giftList.query)}
            list={this.giftList}
            keyExtractor={(row) => String(row.goodsId)}
            renderItem={({ item }) => this.renderRow(this.gifts, item, false)}
            style={pageStyles.bgWhite}
          />
        ) : (
          <CatalogueList
            list={this.goodsList}
            buyerId={this.storeId}
            loadPage={this.loadGoods}
            keyExtractor={(row) => String(row.goodsId)}
            renderItem={({ item }) => this.renderRow(this.goods, item, true)}
          />
        )}
        <FootBar>
          <Button size="lg" type="primary" title="保存" onPress={this.save} />
        </FootBar>
      </View>
    );
  }
}
