import { StyleSheet, View } from 'react-native';
import { type Sort, SortBar } from '@/components/goods/SortBar';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Progress } from '@/kit/bars/Progress';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { Search } from '@/kit/fields/Search';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { lineAbove, theme } from '@/kit/theme';
import { type MarketModel, soldShare, toMarketModels } from '@/models/marketing/markets';
import { MarketActivityService } from '@/services/marketing/market';
import { ActivityRow, afterCountdown, Stage } from './ActivityRow';

type Field = 'Reorder' | 'BuyQuantity' | 'Price';

interface Query {
  keyword: string;
  sort: Sort<Field>;
}

const SPECIAL_PRICE = 3;
const RUNNING = 1;
const COMING = 2;
const tabs = [
  { key: RUNNING, name: '正在抢购', icon: 'clock' },
  { key: COMING, name: '开售预告', icon: 'horn' },
] as const;

const sorts: { name: string; field: Field }[] = [
  { name: '默认', field: 'Reorder' },
  { name: '销量', field: 'BuyQuantity' },
  { name: '价格', field: 'Price' },
];
const FIRST_SORT: Sort<Field> = { sortField: 'Reorder', sortDirect: 'desc' };

/** Goods at a special price, for a time and while there are some left. */
export default class PanicBuy extends BasePage<{ typed: string }> {
  private lists = this.tabbedLists<MarketModel, Query, number>({
    tab: RUNNING,
    elseTab: COMING,
    // What begins and ends moves from one tab to the other.
    alwaysFresh: true,
    query: { keyword: '', sort: FIRST_SORT },
    load: (dataType, { keyword, sort }, pageIndex, pageSize, answer) => {
      const order = { sortField: sort.sortField, sortDirect: sort.sortDirect.toUpperCase() };
      const query = { keyword, dataType, userId: user.fkId, fkFlag: 2, pageIndex, pageSize, ...order };
      MarketActivityService.getPanicListPage(query, (ok, page) =>
        ok
          ? answer(true, { rows: toMarketModels(SPECIAL_PRICE, page?.data), total: page?.count ?? 0 })
          : answer(false, page),
      );
    },
  });

  override state: FrameState & { typed: string } = {
    pageTitle: '限时特价',
    menuLeftIcon: isOff(this.getNavigationParams<'PanicBuy'>().showBack) ? '' : undefined,
    typed: '',
  };

  override _componentDidMount() {
    this.withSettings();
    this.lists.show(RUNNING);
  }

  private open({ FKId: sellerId, productId, id: discountId, showType }: MarketModel) {
    const discountType = showType === Stage.running ? SPECIAL_PRICE : 0;
    NavigateHelper.navigate('ProductDetail', { sellerId, discountType, discountId, productId });
    this.pageVisit('PanicBuyDetail');
  }

  private renderRow = ({ item: row }: { item: MarketModel }) => (
    <ActivityRow
      row={row}
      priceDigits={wholesale.coreConfig.PriceDigits}
      hasTime
      action="马上抢"
      onOpen={row.showType === Stage.over ? undefined : () => this.open(row)}
      onEnd={() => this.lists.edit((rows) => rows.map((one) => (one.id === row.id ? afterCountdown(one) : one)))}
    >
      <Progress count={soldShare(row.buyQuantity, row.quantity)} style={styles.progress} />
    </ActivityRow>
  );

  override _render() {
    const { lists } = this;
    const { sort } = lists.query;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.head}>
          <Search
            onBrand
            placeholder="请输入搜索关键词"
            value={this.state.typed}
            onChangeText={(text) => this.setState({ typed: text })}
            onPress={(text) => lists.search({ keyword: text.trim(), sort: FIRST_SORT })}
          />
        </View>
        <SortBar
          // Nothing has been sold yet of what is still to come.
          sorts={lists.tab === RUNNING ? sorts : sorts.filter(({ field }) => field !== 'BuyQuantity')}
          sort={sort}
          onSort={(next) => lists.search({ ...lists.query, sort: next })}
        />
        <SegmentedView
          barPosition="bottom"
          indicatorType="none"
          barStyle={styles.bar}
          activeIndex={tabs.findIndex(({ key }) => key === lists.tab)}
          onChange={(at) => lists.show(tabs[at].key)}
        >
          {tabs.map(({ key, name, icon }) => {
            const isOn = key === lists.tab;
            return (
              <SegmentedView.Sheet
                key={key}
                title={
                  <View style={pageStyles.pair}>
                    <Icon icon={icon} size={22} color={isOn ? theme.primaryColor : theme.textSecond} />
                    <Label type={isOn ? 'accent' : 'gray'} bold={isOn} text={name} />
                  </View>
                }
              >
                <RefreshListView
                  list={{ state: lists.stateOf(key), loadPage: lists.loadPage }}
                  shape="goods"
                  emptyText={none('特价商品', lists.query.keyword)}
                  renderItem={this.renderRow}
                />
              </SegmentedView.Sheet>
            );
          })}
        </SegmentedView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: { paddingBottom: 8, paddingHorizontal: theme.cardPadding, backgroundColor: theme.primaryColor },
  bar: lineAbove,
  progress: { width: 100 },
});
