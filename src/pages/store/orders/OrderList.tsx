import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { type BuyerActions, buyerActions } from '@/components/orders/buyerActions';
import { asShown } from '@/components/orders/orderSteps';
import type { Done } from '@/core/answer';
import { user } from '@/core/context/account';
import type { CoreConfig } from '@/core/context/wholesale';
import { type Command, pushCommander } from '@/core/events';
import type { ListDone } from '@/core/flow/pagedList';
import { CHANGED_TEXT } from '@/core/flow/sharedRecord';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { narrows } from '@/kit/bars/FilterFrame';
import { SearchHead } from '@/kit/fields/SearchHead';
import { SearchText } from '@/kit/fields/searchText';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { Overlay } from '@/kit/overlays/Overlay';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { maySubmit, orderRights } from '@/models/orders/buyerButtons';
import { type OrderModel, toOrderModels } from '@/models/orders/orderRecord';
import { OrderGroup } from '@/models/orders/orderStates';
import { OrderService } from '@/services/orders/order';
import { type CardHandlers, OrderCard } from './OrderCard';
import { NO_SEARCH, OrderFilterPanel } from './OrderFilterPanel';
import { type OrderSearch, type OrderTab, orderTabs, toggled, toQuery, totalOf } from './orderTabs';

interface State extends FrameState {
  tabs: OrderTab[];
  priceDigits: number;
  quantityDigits: number;
  /** Ticked to be paid together; all of one pay type. */
  merged: OrderModel[];
  /** Ticked to be submitted together. */
  committed: OrderModel[];
}

interface TogetherProps {
  title: string;
  isSending: boolean;
  onPress: () => void;
  children?: ReactNode;
}

/** What can be done with the ticked orders at once. */
const Together = ({ title, isSending, onPress, children }: TogetherProps) => (
  <View style={[pageStyles.footerCart, styles.footer]}>
    <View style={styles.sum}>{children}</View>
    <Button type="primary" title={isSending ? '提交中...' : title} disabled={isSending} onPress={onPress} />
  </View>
);

/** The store's orders by state. */
export default class OrderList extends BasePage<State> {
  private typed = new SearchText();
  private lists = this.tabbedLists<OrderModel, OrderSearch, number>({
    tab: OrderGroup.all,
    query: NO_SEARCH,
    load: (status, search, pageIndex, pageSize, answer) => {
      const query = { ...toQuery(status, search), FKId: user.fkId, FKFlag: user.fkFlag };
      OrderService.getOrderPage(pageIndex, pageSize, query, (ok, page) =>
        ok ? answer(true, { ...page, rows: toOrderModels('listedLine', page.rows) }) : answer(false, page),
      );
    },
    renewed: () => {
      // Some may have been ticked while the rows came.
      const { rows } = this.lists.state;
      const stay = (ticked: OrderModel[]) => ticked.filter(({ Id }) => rows.some((row) => row.Id === Id));
      this.setState(({ merged, committed }) => ({ merged: stay(merged), committed: stay(committed) }));
    },
  });
  private sending = this.writeAction();
  private actions: BuyerActions = buyerActions({
    ...this.pageHooks,
    refresh: () => this.refreshOrderList(),
    renew: (order) => this.renew([order]),
  });

  override state: State = {
    pageTitle: '订单列表',
    isShowLoadAnim: true,
    isLoad: true,
    tabs: [],
    priceDigits: 2,
    quantityDigits: 0,
    merged: [],
    committed: [],
  };

  override _componentDidMount() {
    this.withSettings((config) => {
      this.takeSettings(config);
      this.setState({ isLoad: false });
      this.lists.show(this.wantedTab(orderTabs(config)));
    });
  }

  // ---- tabs and their rows

  private wantedStatus = () => Number(this.getNavigationParams<'OrderList'>().orderStatus) || OrderGroup.all;

  private wantedTab(tabs: OrderTab[]): number {
    const status = this.wantedStatus();
    return tabs.some((tab) => tab.key === status) ? status : OrderGroup.all;
  }

  private takeSettings(config: CoreConfig) {
    const tabs = orderTabs(config);
    this.setState({ tabs, priceDigits: config.PriceDigits, quantityDigits: config.QuantityDigits });
    if (!tabs.some(({ key }) => key === this.lists.tab)) this.lists.show(OrderGroup.all);
  }

  private loadPage = (isReload: boolean, isHeader: boolean, done: (result?: ListDone) => void) => {
    this.withSettings((config) => {
      this.takeSettings(config);
      this.lists.loadPage(isReload, isHeader, done);
    }, isReload);
  };

  override parseCommander([command, told]: Command) {
    if (command !== 'show_paid' || told.route !== 'OrderList') return;
    this.typed.set('');
    this.lists.turnTo(OrderGroup.all, NO_SEARCH);
  }

  refreshOrderList = () => {
    pushCommander('refresh_order_count');
    this.refreshAll();
  };

  /** After a refusal: one of these may have been paid or cancelled elsewhere. */
  private renew(orders: Pick<OrderModel, 'Id'>[]) {
    pushCommander('refresh_order_count');
    if (this.alive) for (const order of orders) this.lists.renew(order, 'Id');
  }

  // ---- searching

  private searchFor(search: OrderSearch) {
    this.typed.set(search.keyword);
    this.lists.search(search);
  }

  private openFilter = () => {
    const key = Overlay.show(
      <Overlay.PullView side="right">
        <OrderFilterPanel
          search={{ ...this.lists.query, keyword: this.typed.text.trim() }}
          onFilter={(search) => {
            Overlay.hide(key);
            this.searchFor(search);
          }}
        />
      </Overlay.PullView>,
    );
  };

  // ---- orders

  private on: CardHandlers = {
    open: ({ OddNumber }) =>
      NavigateHelper.navigate('OrderDetail', { oddNumber: OddNumber, refresh: this.refreshOrderList }),
    act: (action, order) => this.actions.run(action, order),
    merge: (order) => this.onMergePayChecked(order),
    commit: (order) => this.setState(({ committed }) => ({ committed: toggled(committed, order) })),
  };

  /** As they are now: one that was read again may no longer be paid or submitted, or has left the list. */
  private ticked() {
    const { rows } = this.lists.state;
    const now = ({ Id }: OrderModel) => rows.filter((row) => row.Id === Id);
    const { merged, committed } = this.state;
    return {
      merged: merged.flatMap(now).filter(({ CanMergePay }) => CanMergePay),
      committed: committed.flatMap(now).filter((order) => maySubmit(order)),
    };
  }

  onMergePayChecked(order: OrderModel) {
    const { merged } = this.ticked();
    if (merged.some(({ PayTypeId }) => PayTypeId !== order.PayTypeId)) {
      return void Toast.message('请选择同一种支付类型的订单进行支付');
    }
    this.setState({ merged: toggled(merged, order) });
  }

  onMergePayEvent = () => {
    const { merged } = this.ticked();
    const ids = merged.map(({ Id }) => Id);
    this.commit<string>(this.sending, (done) => OrderService.mergePay(ids, merged[0].PayTypeId, done), {
      failure: '',
      onward: (recordToken) => NavigateHelper.navigate('TradePay', { recordToken, refresh: this.refreshOrderList }),
    });
  };

  onBatchCommitEvent = () => {
    const { committed } = this.ticked();
    const same = new Set<OrderModel>();
    const submit = (done: Done<unknown>) => {
      if (!same.size) return done(false, CHANGED_TEXT);
      OrderService.batchCommitOrder(
        [...same].map(({ Id }) => Id),
        (...answer) => {
          done(...answer);
          if (answer[0]) this.refreshOrderList();
          if (answer[0] && same.size < committed.length) Toast.message(`部分订单${CHANGED_TEXT}`);
        },
      );
    };
    // One that has changed stays behind, and keeps no other.
    const send = committed.reduce(
      (next, order) => (done) =>
        asShown(
          order,
          (sent: Done<unknown>) => {
            same.add(order);
            next(sent);
          },
          (...answer) => (answer[1] === CHANGED_TEXT && !same.has(order) ? next(done) : done(...answer)),
        ),
      submit,
    );
    this.commit(this.sending, send, { failure: '', onward: () => {} });
  };

  override readAgain() {
    const { merged, committed } = this.ticked();
    this.renew([...merged, ...committed]);
  }

  private renderRow = ({ item }: { item: OrderModel }) => {
    const { priceDigits, quantityDigits } = this.state;
    const { merged, committed } = this.ticked();
    const has = (ticked: OrderModel[]) => ticked.some(({ Id }) => Id === item.Id);
    const mayMerge = item.CanMergePay && merged.every(({ PayTypeId }) => PayTypeId === item.PayTypeId);
    return (
      <OrderCard
        order={item}
        priceDigits={priceDigits}
        quantityDigits={quantityDigits}
        merged={mayMerge ? has(merged) : undefined}
        committed={maySubmit(item) ? has(committed) : undefined}
        isBusy={this.actions.isBusy(item)}
        on={this.on}
      />
    );
  };

  override _render() {
    const { tabs } = this.state;
    const isSending = this.sending.running;
    const { query } = this.lists;
    const { merged, committed } = this.ticked();
    return (
      <View style={pageStyles.flex1}>
        <SearchHead
          typed={this.typed}
          placeholder="订单号查询"
          onSearch={(keyword) => this.searchFor({ ...this.lists.query, keyword })}
          onFilter={this.openFilter}
          isNarrowed={narrows(query, { ...NO_SEARCH, keyword: query.keyword })}
        />
        <TabbedListView
          emptyText={none('订单', this.lists.query)}
          lists={this.lists}
          tabs={tabs}
          loadPage={this.loadPage}
          keyExtractor={({ OddNumber }, at) => `store_order_list_${OddNumber || at}`}
          renderItem={this.renderRow}
        />
        {merged.length ? (
          <Together title="合并支付" isSending={isSending} onPress={this.onMergePayEvent}>
            <Label text="合计：" />
            <Price {...totalOf(merged)} style={pageStyles.flex1} />
          </Together>
        ) : null}
        {committed.length && orderRights().submits ? (
          <Together title="批量提交" isSending={isSending} onPress={this.onBatchCommitEvent} />
        ) : null}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  footer: { paddingHorizontal: theme.cardPadding },
  sum: { flex: 1, flexDirection: 'row', alignItems: 'center' },
});
