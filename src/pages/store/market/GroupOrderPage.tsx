import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { Price } from '@/components/goods/Price';
import { wholesale } from '@/core/context/wholesale';
import type { Command } from '@/core/events';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { Search } from '@/kit/fields/Search';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { none } from '@/kit/lists/none';
import { RowSteps } from '@/kit/lists/RowSteps';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineBelow, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { specText } from '@/models/goods/specs';
import type { GroupOrderModel } from '@/models/orders/orderRecord';
import { GroupBuyOrderService, type GroupFlag } from '@/services/marketing/groupBuyOrder';
import { awaitsFirst, type GroupAction, groupActions } from './groupActions';

interface Kind {
  flag: GroupFlag;
  /** What it is called, as a part of longer names. */
  word: string;
  /** By the status that each asks for; 0 stands for all. */
  tabs: readonly { key: number; name: string }[];
}

interface State {
  typed: string;
}

const PARTLY_PAID = 3;
const isOver = (status: number) => status === -1;
const owesRest = ({ OrderId, OrderPayStatus, OrderStatus, Status }: GroupOrderModel) =>
  OrderPayStatus === PARTLY_PAID && OrderId > 0 && !isOver(OrderStatus) && !isOver(Status);

/** The store's places in group buys, or in presales. */
export class GroupOrderPage extends BasePage<State> {
  private kind: Kind;
  private lists = this.tabbedLists<GroupOrderModel, string, number>({
    tab: 0,
    alwaysFresh: true,
    query: '',
    load: (orderStatus, keyword, pageIndex, pageSize, answer) => {
      const query = { flag: this.kind.flag, orderStatus, keyword };
      GroupBuyOrderService.getGroupBuyPage(pageIndex, pageSize, query, answer);
    },
  });
  private actions = groupActions({
    ...this.pageHooks,
    renew: (row) => this.lists.renew(row, 'Id'),
    word: () => this.kind.word,
  });

  constructor(props: PageProps, kind: Kind) {
    super(props);
    this.kind = kind;
    this.state = { pageTitle: `我的${kind.word}`, typed: '' };
  }

  override _componentDidMount() {
    this.withSettings();
    this.lists.show(0);
  }

  /** An order has been placed or paid elsewhere, from where the user may come back here. */
  override parseCommander([command, told]: Command) {
    if (command === 'refresh_order_count') this.refresh();
    if (command !== 'show_paid' || told.route !== this.props.route?.name) return;
    this.setState({ typed: '' });
    this.lists.turnTo(0, '');
  }

  private isPresale = () => this.kind.flag === 2;

  private renderGoods(order: GroupOrderModel, open: () => void) {
    const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = wholesale.coreConfig;
    return order.data.map(({ market: _, ...goods }, at) => (
      <Goods
        key={`${at} ${goods.goodsId}`}
        {...goods}
        type="orderItem"
        specValue={specText(goods.specValue)}
        priceDigits={priceDigits}
        quantityDigits={quantityDigits}
        onItemClick={open}
      >
        {!this.isPresale() || goods.groupType === 2 ? (
          <Label type="gray" size="sm" number text={`含定金：${amountText(goods.earnest)}`} />
        ) : null}
      </Goods>
    ));
  }

  private renderButtons(order: GroupOrderModel) {
    const { OrderId, OddNumber } = order;
    const step = (action: GroupAction, text: string, isMain: boolean) => ({
      text,
      isMain,
      press: () => this.actions.run(action, order),
    });
    const open = () => NavigateHelper.navigate('OrderDetail', { oddNumber: OddNumber });
    const steps = [
      ...(OrderId > 0 ? [{ text: '查看订单', press: open }] : []),
      ...(awaitsFirst(order) ? [step('cancel', `取消${this.kind.word}`, false), step('pay', '立即付款', true)] : []),
      ...(owesRest(order) ? [step('retainage', '支付尾款', true)] : []),
    ];
    return <RowSteps steps={steps} isBusy={this.actions.isBusy(order)} />;
  }

  private renderOrder = ({ item: order }: { item: GroupOrderModel }) => {
    const { flag, word } = this.kind;
    const open = () => NavigateHelper.navigate('MOrderDetail', { orderId: order.Id, flag, refresh: this.refresh });
    const isOpen = awaitsFirst(order) || owesRest(order);
    const tone = isOpen ? 'warning' : isOver(order.Status) ? 'gray' : 'success';
    return (
      <View style={pageStyles.listCard}>
        <Touch role="link" onPress={open} style={styles.head}>
          <View style={pageStyles.line}>
            <Icon icon="ft_user" size={16} color={theme.textSecond} />
            <Label bold style={pageStyles.flex1} text={order.SellerName} />
            <Tag tone={tone} text={order.StatusText} />
          </View>
          <Label type="gray" size="sm" number text={`${word}单号：${order.GroupNumber}`} />
        </Touch>
        {this.renderGoods(order, open)}
        <View style={styles.foot}>
          <View style={pageStyles.line}>
            <Label
              type="lightgray"
              size="xs"
              number
              style={pageStyles.flex1}
              text={formatDateTime(order.AddTime, 'yyyy-MM-dd HH:mm:ss')}
            />
            {this.isPresale() ? (
              <>
                <Label size="sm" text="订单总金额：" />
                <Price price={order.OrderId > 0 ? order.Payables : order.OrderAmount} />
              </>
            ) : null}
          </View>
          {this.renderButtons(order)}
        </View>
      </View>
    );
  };

  override _render() {
    const { flag, word, tabs } = this.kind;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.search}>
          <Search
            placeholder={`请输入订单号或${word}编号`}
            value={this.state.typed}
            onChangeText={(text) => this.setState({ typed: text })}
            onPress={(text) => this.lists.search(text.trim())}
            style={pageStyles.flex1}
          />
          <Button
            size="sm"
            type="secondary"
            title={`${word}活动`}
            onPress={() => NavigateHelper.pushTo('MarketList', { groupType: flag, fkWay: 2 })}
          />
        </View>
        <TabbedListView
          lists={this.lists}
          tabs={tabs}
          emptyText={none(`${word}订单`, this.lists.query)}
          renderItem={this.renderOrder}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  search: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 8,
    paddingHorizontal: theme.cardPadding,
    backgroundColor: theme.cardColor,
  },
  head: { ...lineBelow, gap: 6, padding: theme.cardPadding },
  foot: { gap: 10, padding: theme.cardPadding },
});
