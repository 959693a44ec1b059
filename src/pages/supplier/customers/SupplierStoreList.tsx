import { createRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { CustomerList } from '@/components/customers/customerList';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { tidied } from '@/core/utils/text';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SegmentedBar } from '@/kit/bars/SegmentedBar';
import { Card } from '@/kit/Card';
import { FilterButton } from '@/kit/fields/FilterButton';
import { PopoverPicker } from '@/kit/fields/pickers';
import { Search } from '@/kit/fields/Search';
import { SearchText } from '@/kit/fields/searchText';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { SwipeCard } from '@/kit/lists/SwipeCard';
import { Overlay } from '@/kit/overlays/Overlay';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import type { CustomerRow } from '@/models/customers/customer';
import type { Position } from '@/platform/mapPosition';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { positionFinder } from '@/services/places/position';
import { StoreCard, WaitingCard } from './StoreCard';
import { SupplierStoreFilterPanel } from './SupplierStoreFilterPanel';
import { isNarrowed, kinds, NO_FILTER, onlyOf, type StoreSearch, toQuery } from './storeKinds';

/** 1 customers, 0 those who wait for approval. */
type Passed = 1 | 0;
const TABS: [Passed, string][] = [
  [1, '正式客户'],
  [0, '待审核客户'],
];

/** The supplier's customers, for one of six purposes; as a chooser it hands the pressed one back. */
export default class SupplierStoreList extends BasePage {
  private params = this.getNavigationParams<'SupplierStoreList'>();
  private kind = this.params.pageType ?? CustomerList.choose;
  private typed = new SearchText();
  private sortButton = createRef<View>();
  private findPosition = positionFinder(() => this.alive && this.lists.refresh());
  /** The user has pulled the list down: a position that could not be found is looked for again. */
  private isPulled = false;
  /** The search and the position with which each row was loaded. Further pages use those of the first row. */
  private origins = new WeakMap<CustomerRow, { search: StoreSearch; place?: Position }>();

  private lists = this.tabbedLists<CustomerRow, StoreSearch, Passed>({
    tab: 1,
    query: { keyword: '', sort: kinds[this.kind].start, filter: NO_FILTER },
    load: (passed, search, pageIndex, pageSize, answer) => {
      const ask = (place?: Position) => {
        const from = { longitude: 0, latitude: 0, ...place };
        const query = { ...toQuery(this.params, search), ...from, passed, pageIndex, pageSize };
        SupplierStoreService.getStoreList(query, (...reply) => {
          const [ok, page] = reply;
          if (ok) for (const row of page.rows) this.origins.set(row, { search, place });
          answer(...reply);
        });
      };
      if (pageIndex > 1) ask(this.originOf(passed)?.place);
      else this.findPosition(ask, this.isPulled);
      this.isPulled = false;
    },
  });

  override state: FrameState = { pageTitle: kinds[this.kind].title };

  override _componentDidMount() {
    this.loadRights();
    this.lists.reload();
  }

  /** A page opened from here has changed a customer: one goes on from where it stands. */
  private changed = (row: CustomerRow) => this.alive && this.lists.renew(row, 'Id');

  private loadRights(anew = false) {
    if (this.kind === CustomerList.all) this.withRights(undefined, anew);
  }

  private originOf(passed: Passed) {
    const [first] = this.lists.stateOf(passed).rows;
    return first && this.origins.get(first);
  }

  private search(part: Partial<StoreSearch>) {
    const search = { ...this.lists.query, keyword: this.typed.text, ...part };
    search.keyword = tidied(search.keyword);
    this.typed.set(search.keyword);
    this.lists.search(search);
  }

  private showTab(passed: Passed) {
    // Rows that were found by an older search would stand beneath the new one.
    const origin = this.originOf(passed);
    this.lists.show(passed);
    if (origin && origin.search !== this.lists.query) this.lists.reload();
  }

  private openSorts = () => {
    const { sorts } = kinds[this.kind];
    const names = sorts.map((sort) => sort.name);
    const at = sorts.indexOf(this.lists.query.sort);
    this.sortButton.current?.measureInWindow((x, y, width, height) =>
      PopoverPicker.show('排序', { x, y, width, height }, names, at, (_, chosen) =>
        this.search({ sort: sorts[chosen] }),
      ),
    );
  };

  private openFilter = () => {
    const key = Overlay.show(
      <Overlay.PullView side="right" style={styles.filter}>
        <SupplierStoreFilterPanel
          keyword={this.typed.text}
          filter={this.lists.query.filter}
          onFilter={(keyword, filter) => {
            Overlay.hide(key);
            this.search({ keyword, filter });
          }}
        />
      </Overlay.PullView>,
    );
  };

  private open(row: CustomerRow) {
    const { Id: storeId, ShopName: storeName } = row;
    const refresh = () => this.changed(row);
    if (!this.isOnTop()) return;
    switch (this.kind) {
      case CustomerList.all:
        if (this.lists.tab === 1) return NavigateHelper.navigate('SupplierStoreSummary', { storeId, refresh });
        return NavigateHelper.navigate('SupplierStoreAdd', { storeId, passed: 0, refresh });
      case CustomerList.toCollect:
        return NavigateHelper.navigate('SupplierReceivableList', { storeId, storeName, refresh });
      case CustomerList.toDeliver:
        return NavigateHelper.navigate('SupplierSendList', { storeId, storeName, refresh });
      case CustomerList.toOrder:
        if (flags.hasStorage) return NavigateHelper.navigate('SupplierSalesOrder', { storeId, storeName, refresh });
        return NavigateHelper.navigate('SupplierRetailMain', { buyerId: storeId, buyerName: storeName, refresh });
      default:
        this.onNavigationCallBack(row);
        this.goToBack();
    }
  }

  private renderRow = ({ item }: { item: CustomerRow }) => {
    const open = () => this.open(item);
    const isWaiting = this.lists.tab === 0;
    const card = isWaiting ? (
      <WaitingCard row={item} onPress={open} />
    ) : (
      <StoreCard kind={this.kind} row={item} isMeasured={!!this.originOf(1)?.place} onPress={open} />
    );
    if (this.kind !== CustomerList.all || isWaiting) return <Card style={pageStyles.listCard}>{card}</Card>;
    const refresh = () => this.changed(item);
    const edit = () => NavigateHelper.navigate('SupplierStoreAdd', { storeId: item.Id, passed: 1, refresh });
    return <SwipeCard actions={[{ title: '编辑', onPress: edit }]}>{card}</SwipeCard>;
  };

  private pull = () => {
    this.isPulled = true;
    this.loadRights(true);
  };

  override _render() {
    const { hasFilter } = kinds[this.kind];
    const { keyword, filter } = this.lists.query;
    const filtered = isNarrowed(filter);
    const only = onlyOf(this.params);
    const mayAudit = this.kind === CustomerList.all && wholesale.canOperate('KH_SH_M');
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.head}>
          <View ref={this.sortButton} collapsable={false}>
            <Touch aria-label="排序" reach={10} onPress={this.openSorts}>
              <Icon icon="sort" size={24} color={theme.textSecond} />
            </Touch>
          </View>
          <Search
            isOfList
            typed={this.typed}
            placeholder="请输入客户名称或电话"
            style={pageStyles.flex1}
            onPress={(text) => this.search({ keyword: text })}
          />
          {hasFilter ? <FilterButton isNarrowed={filtered} onPress={this.openFilter} /> : null}
        </View>
        {mayAudit ? (
          <SegmentedBar activeIndex={this.lists.tab === 1 ? 0 : 1} onChange={(at) => this.showTab(TABS[at][0])}>
            {TABS.map(([passed, title]) => (
              <SegmentedBar.Item key={passed} title={title} />
            ))}
          </SegmentedBar>
        ) : null}
        {only ? <Label type="gray" size="sm" style={styles.only} text={`只显示${only}的客户`} /> : null}
        <RefreshListView
          key={this.lists.tab}
          list={this.lists}
          onHeaderRefresh={this.pull}
          emptyText={none('客户', [filtered, keyword, only])}
          renderItem={this.renderRow}
          contentContainerStyle={pageStyles.cardList}
        />
        {this.kind === CustomerList.all && wholesale.canOperate('KH_LB_TJ') ? (
          <FootBar>
            <Button
              size="lg"
              type="primary"
              title="＋添加客户"
              onPress={() => NavigateHelper.navigate('SupplierStoreAdd', { refresh: this.refresh })}
            />
          </FootBar>
        ) : null}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: theme.cardPadding,
    paddingVertical: 8,
    backgroundColor: theme.cardColor,
  },
  filter: { width: '85%' },
  only: { padding: theme.cardPadding, paddingBottom: 0 },
});
