import { StyleSheet, View } from 'react-native';
import { staffActions } from '@/components/orders/staffActions';
import { wholesale } from '@/core/context/wholesale';
import { pushCommander } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { narrows } from '@/kit/bars/FilterFrame';
import { SearchHead } from '@/kit/fields/SearchHead';
import { SearchText } from '@/kit/fields/searchText';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { Overlay } from '@/kit/overlays/Overlay';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import type { OrderModel } from '@/models/orders/orderRecord';
import { OrderGroup } from '@/models/orders/orderStates';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import { SupplierOrderCard } from './SupplierOrderCard';
import { NO_FILTER, type OrderFilter, SupplierOrderFilterPanel } from './SupplierOrderFilterPanel';
import { type StatusTab, sentCode, statusTabs, timeRange } from './statusTabs';

interface State extends FrameState {
  tabs: StatusTab[];
  quantityDigits: number;
}

/** The supplier's orders by state, with what staff may do for each. */
export default class SupplierOrderList extends BasePage<State> {
  private typed = new SearchText();
  private params = this.getNavigationParams<Pages['SupplierOrderList'] & object>();
  private lists = this.tabbedLists<OrderModel, OrderFilter, number>({
    tab: OrderGroup.all,
    query: NO_FILTER,
    load: (code, { level, type, ...filter }, pageIndex, pageSize, answer) => {
      const { storeId = 0, dateTime, isToday } = this.params;
      const range = timeRange(dateTime, isToday === true);
      const query = { ...filter, ...range, status: sentCode(code), storeId: Number(storeId), pageIndex, pageSize };
      SupplierOrderService.getOrderList({ ...query, levelId: level?.id ?? '', typeId: type?.id ?? '' }, answer);
    },
  });
  private changed = () => {
    pushCommander('refresh_order_count');
    this.refreshAll();
  };
  private actions = staffActions({
    ...this.pageHooks,
    refresh: this.changed,
    renew: (order) => {
      pushCommander('refresh_order_count');
      this.refreshNavigation();
      if (this.alive) this.lists.renew(order, 'Id');
    },
  });

  override state: State = {
    pageTitle: '订单列表',
    isShowLoadAnim: true,
    isLoad: true,
    tabs: [],
    quantityDigits: 0,
  };

  override _componentDidMount() {
    this.loadSettings(false, () => {
      const wanted = Number(this.params.orderStatus ?? OrderGroup.all);
      this.setState({ isLoad: false });
      this.lists.show(this.state.tabs.some(({ key }) => key === wanted) ? wanted : OrderGroup.all);
    });
  }

  /**
   * Loads the settings, which say what tabs there are. `then` loads the first list. The rights are loaded separately.
   */
  private loadSettings(force: boolean, then: () => void) {
    this.withRights(undefined, force);
    this.withSettings((site) => {
      const tabs = statusTabs(site);
      if (!tabs.some(({ key }) => key === this.lists.tab)) this.lists.show(OrderGroup.all);
      this.setState({ tabs, quantityDigits: site.QuantityDigits }, then);
    }, force);
  }

  private loadPage = (isReload: boolean, isHeader: boolean, done: () => void) => {
    if (isReload) this.loadSettings(true, () => this.lists.loadPage(isReload, isHeader, done));
    else this.lists.loadPage(isReload, isHeader, done);
  };

  private search(filter: OrderFilter) {
    this.typed.set(filter.keyword);
    this.lists.search(filter);
  }

  private openFilter = () => {
    const key = Overlay.show(
      <Overlay.PullView side="right">
        <SupplierOrderFilterPanel
          filter={{ ...this.lists.query, keyword: this.typed.text.trim() }}
          onFilter={(filter) => {
            Overlay.hide(key);
            this.search(filter);
          }}
        />
      </Overlay.PullView>,
    );
  };

  private open = ({ OddNumber }: OrderModel) =>
    NavigateHelper.navigate('SupplierOrderDetail', { oddNumber: OddNumber, refresh: this.changed });

  private renderRow = ({ item }: { item: OrderModel }) => (
    <SupplierOrderCard
      order={item}
      quantityDigits={this.state.quantityDigits}
      rights={wholesale.authorityConfig}
      isBusy={this.actions.isBusy(item)}
      open={this.open}
      act={this.actions.run}
    />
  );

  override _render() {
    const { tabs } = this.state;
    const { query } = this.lists;
    const { dateTime, isToday } = this.params;
    const span = isToday ? '今日' : dateTime;
    return (
      <View style={pageStyles.flex1}>
        <SearchHead
          typed={this.typed}
          placeholder="请输入订单号/客户/来源"
          onSearch={(keyword) => this.search({ ...this.lists.query, keyword })}
          onFilter={this.openFilter}
          isNarrowed={narrows(query, { ...NO_FILTER, keyword: query.keyword })}
        />
        {span ? <Label type="gray" size="sm" number style={styles.span} text={`只显示${span}的订单`} /> : null}
        <TabbedListView
          emptyText={none('订单', { ...query, span })}
          lists={this.lists}
          tabs={tabs}
          loadPage={this.loadPage}
          keyExtractor={({ OddNumber }, at) => `supplier_order_list_${OddNumber || at}`}
          renderItem={this.renderRow}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  span: { paddingHorizontal: theme.cardPadding, backgroundColor: theme.cardColor },
});
