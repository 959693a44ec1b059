import { StyleSheet, View } from 'react-native';
import { AreaButton } from '@/components/goods/AreaButton';
import { Classify } from '@/components/goods/Classify';
import { Goods } from '@/components/goods/Goods';
import { isLowestPrice } from '@/components/goods/rules';
import { scanOnce } from '@/components/goods/scanOnce';
import { reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import type { ListDone } from '@/core/flow/pagedList';
import { isOn } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Search } from '@/kit/fields/Search';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { toItemModels } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { ProductService } from '@/services/goods/product';
import { AreaService } from '@/services/places/area';

interface Query {
  keywords: string;
  cid: number;
  areaId: number;
}

interface State extends FrameState {
  keyword: string;
  categoryId: number;
}

/** Products of the mall, picked for the page that opened this one. */
export default class ProductChoose extends BasePage<State> {
  private params = this.getNavigationParams<'ProductChoose'>();
  /** What is ticked, wherever it was found; a product ticked in advance has no item until a list brings it. */
  private chosen = new Map<number, ItemModel | undefined>((this.params.productIds ?? []).map((id) => [id, undefined]));
  private list = this.pagedList<ItemModel, Query>({
    query: { keywords: '', cid: 0, areaId: 0 },
    load: (query, pageIndex, pageSize, answer) =>
      ProductService.getProductPage(
        pageIndex === 1,
        { ...query, userId: user.fkId, pageIndex, pageSize },
        (ok, content) => {
          if (!ok) {
            Toast.error(reasonOf(content) || '商品加载失败，请稍后再试！', 1);
            return answer(false, content);
          }
          const options = { priceDigits: wholesale.coreConfig.PriceDigits, isDesc: true };
          const rows = toItemModels('product', content.Data, options);
          for (const item of rows) if (this.chosen.has(item.productId)) this.chosen.set(item.productId, item);
          answer(true, { rows, total: content.TotalCount ?? 0 });
        },
      ),
  });

  override state: State = { pageTitle: '选择商品', keyword: '', categoryId: 0 };

  override _componentDidMount() {
    this.loadSite(false, () => this.search({}));
    // Somebody is choosing from the list: it stays as it is when the phone wakes.
    this.onWake(() => {});
  }

  /** The settings, and the delivery area where stock depends on it. */
  private loadSite(reload: boolean, done: () => void) {
    this.withSettings(() => {
      if (this.hasArea()) AreaService.whenKnown(user.fkId, () => this.alive && done());
      else done();
    }, reload);
  }

  private hasArea = () => isOn(this.params.isShowArea) && wholesale.coreConfig.AddressAssignDepot;

  private search(part: Partial<Query>) {
    this.list.refresh({ ...this.list.query, areaId: this.hasArea() ? user.area.areaId : 0, ...part });
  }

  private loadPage = (isReload: boolean, isHeader: boolean, done: (result: ListDone) => void) => {
    if (isHeader) this.loadSite(true, () => this.list.loadPage(isReload, isHeader, done));
    else this.list.loadPage(isReload, isHeader, done);
  };

  private onSearch = (keyword: string) => {
    // A search asks all categories.
    this.setState({ keyword, categoryId: 0 });
    this.search({ keywords: keyword.trim(), cid: 0 });
  };

  private toggle(item: ItemModel) {
    if (!this.chosen.delete(item.productId)) this.chosen.set(item.productId, item);
    this.redraw();
  }

  private save = () => {
    const { maxCount = 0, onCallBack } = this.params;
    if (maxCount > 0 && this.chosen.size > maxCount) return void Toast.message(`最多可选择${maxCount}个商品`);
    const items = [...this.chosen.values()].filter((item) => item !== undefined);
    onCallBack?.([...this.chosen.keys()], items);
    this.goToBack();
  };

  private renderRow = ({ item }: { item: ItemModel }) => (
    <Goods
      {...item}
      type="choose"
      optional
      isChosen={this.chosen.has(item.productId)}
      isFrom={isLowestPrice(item, item.cartCount)}
      isShowStock={isOn(this.params.isShowStock)}
      priceDigits={wholesale.coreConfig.PriceDigits}
      quantityDigits={wholesale.coreConfig.QuantityDigits}
      onClickEvent={() => this.toggle(item)}
    />
  );

  override _render() {
    const { keyword, categoryId } = this.state;
    const { maxCount = 0, isShowScan } = this.params;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.head}>
          {this.hasArea() ? <AreaButton buyerId={user.fkId} onChanged={() => this.search({})} /> : null}
          <Search
            placeholder="商品名称/条码/编号/品牌"
            value={keyword}
            onChangeText={(text) => this.setState({ keyword: text })}
            onPress={this.onSearch}
            onScan={isOn(isShowScan) ? () => scanOnce(this.onSearch) : undefined}
            style={pageStyles.flex1}
          />
        </View>
        <View style={styles.body}>
          <Classify
            categoryId={categoryId}
            buyerId={user.fkId}
            onChanged={({ Id = 0 }) => {
              this.setState({ categoryId: Id });
              this.search({ cid: Id, keywords: keyword.trim() });
            }}
            style={styles.column}
          />
          <RefreshListView
            emptyText={none('商品', [keyword, categoryId])}
            list={this.list}
            keyExtractor={({ goodsKey }) => goodsKey}
            shape="goods"
            loadPage={this.loadPage}
            renderItem={this.renderRow}
            style={styles.list}
          />
        </View>
        <View style={[pageStyles.footerCart, styles.foot]}>
          <Label type="gray" size="sm" number style={pageStyles.flex1}>
            已选{this.chosen.size}
            {maxCount > 0 ? `/${maxCount}` : ''}个商品
          </Label>
          <Button size="lg" type="primary" title="保存" onPress={this.save} style={styles.save} />
        </View>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingVertical: 6,
    paddingHorizontal: theme.cardPadding,
    backgroundColor: theme.cardColor,
  },
  body: { flex: 1, flexDirection: 'row' },
  column: { width: theme.categoryWidth },
  list: { flex: 1, backgroundColor: theme.cardColor },
  foot: { gap: 10, paddingHorizontal: theme.cardPadding },
  save: { minWidth: 140 },
});
