import { StyleSheet, View } from 'react-native';
import { GoodsName, GoodsRow, Note } from '@/components/goods/parts';
import { reasonOf } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat } from '@/core/utils/numbers';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { SearchBar } from '@/kit/fields/SearchBar';
import { SearchText } from '@/kit/fields/searchText';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { specText } from '@/models/goods/specs';
import { AuthorizeService } from '@/services/account/authorize';
import type { StockRow } from '@/services/goods/management';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { PLACEHOLDER, scanGoods } from './scanGoods';

interface Query {
  keyword: string;
  isZeroDepot: boolean;
}

interface State extends FrameState {
  depots: { Id: number; Name: string }[];
}

const DEFAULT_DEPOT = { Id: 0, Name: '默认仓库' };

/** How much there is of goods, depot by depot. */
export default class SupplierStockList extends BasePage<State> {
  private typed = new SearchText(this.getNavigationParams<'SupplierStockList'>().barCode);
  private list = this.pagedList<StockRow, Query>({
    query: { keyword: this.typed.text, isZeroDepot: AuthorizeService.getManagerStockIsZeroDepot() === true },
    load: ({ keyword, isZeroDepot }, pageIndex, pageSize, answer) =>
      SupplierMallService.getStockPage({ keyword, pageIndex, pageSize, showNoStock: isZeroDepot ? 1 : 0 }, answer),
  });

  override state: State = { pageTitle: '库存', menuRightIcon: 'icon_set', depots: [] };

  override _componentDidMount() {
    this.withSettings();
    this.loadDepots();
    this.list.refresh();
  }

  private loadDepots() {
    SupplierMallService.getDepotList(
      this.latest('depots', (ok, depots) => {
        if (ok) this.setState({ depots: [DEFAULT_DEPOT, ...depots] });
        else Toast.message(reasonOf(depots) || '仓库信息加载失败');
      }),
    );
  }

  override onRightPress() {
    NavigateHelper.navigate('SupplierStockSetting', {
      callback: (isZeroDepot) => this.alive && this.list.refresh({ ...this.list.query, isZeroDepot }),
    });
  }

  private search = (text: string) => {
    if (!this.alive) return;
    this.typed.set(text);
    this.list.refresh({ ...this.list.query, keyword: text.trim() });
  };

  private loadPage: typeof this.list.loadPage = (isReload, isHeader, done) => {
    if (!this.state.depots.length) this.loadDepots();
    this.list.loadPage(isReload, isHeader, done);
  };

  private renderRow = ({ item }: { item: StockRow }) => {
    const lines = this.state.depots
      .map(({ Id, Name }) => ({
        Id,
        Name,
        stock: Number(item.StockDetail?.find(({ DepotId }) => DepotId === Id)?.Stock) || 0,
      }))
      .filter(({ stock }) => stock > 0 || this.list.query.isZeroDepot);
    return (
      <Card style={pageStyles.listCard}>
        <GoodsRow
          source={getImageUrl(item.DefaultPic)}
          size={80}
          style={styles.row}
          body={
            <View>
              <GoodsName name={item.ProductName} />
              <Note text={specText(item.SpecValue)} />
            </View>
          }
        >
          {lines.map(({ Id, Name, stock }) => (
            <View key={Id} style={styles.depot}>
              <Label type="gray" size="sm" style={styles.name} text={Name} />
              <Label size="sm" bold number text={formatFloat(stock, wholesale.coreConfig.QuantityDigits)} />
            </View>
          ))}
        </GoodsRow>
      </Card>
    );
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchBar
          typed={this.typed}
          placeholder={PLACEHOLDER}
          onPress={this.search}
          onScan={() => scanGoods(this.search)}
        />
        <RefreshListView
          list={this.list}
          // Depots and the setting arrive apart from the rows.
          extraData={this.state}
          keyExtractor={({ GoodsId }) => String(GoodsId)}
          loadPage={this.loadPage}
          emptyText={this.list.query.keyword ? '没有符合条件的商品' : '暂无库存'}
          renderItem={this.renderRow}
          contentContainerStyle={pageStyles.cardList}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: { borderBottomWidth: 0 },
  depot: { flexDirection: 'row', justifyContent: 'space-between', gap: 12, minHeight: 26, alignItems: 'center' },
  // Phones shrink no text by themselves.
  name: { flexShrink: 1, marginVertical: 3 },
});
