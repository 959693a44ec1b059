import { ScrollView, StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { GoodsPicture } from '@/components/goods/parts';
import { orderActions } from '@/components/orders/orderActions';
import { user } from '@/core/context/account';
import type { PageAnswer } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatFloat } from '@/core/utils/common';
import { Button } from '@/kit/Button';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { ModelTypes } from '@/models/goods/item';
import { type OrderModel, toOrderModels } from '@/models/orders/orders';
import { ProductService } from '@/services/goods/product';
import { TabList, type TabListProps } from './TabList';

interface RebuyListProps extends TabListProps {
  isOnTop: () => boolean;
}

const MOST_CARDS = 2;

const openOrder = ({ OddNumber }: OrderModel) => NavigateHelper.navigate('OrderDetail', { oddNumber: OddNumber });

/** Finished orders, each of which can be put into the cart again as a whole. */
export class RebuyList extends TabList<OrderModel, RebuyListProps> {
  private actions = orderActions({
    isOnTop: () => this.alive && this.props.isOnTop(),
    refresh: () => this.list.refresh(),
    changed: () => this.redraw(),
  });

  protected override ask(pageIndex: number, pageSize: number, answer: PageAnswer<OrderModel>) {
    ProductService.GetOrderProductPage(pageIndex, pageSize, { BuyerId: user.fkId }, (ok, page) =>
      ok
        ? answer(true, { rows: toOrderModels(ModelTypes.FinishOrder, page?.data), total: page?.count ?? 0 })
        : answer(false, page),
    );
  }

  private renderGoods(order: OrderModel) {
    const { PriceDigits: priceDigits, QuantityDigits: quantityDigits } = this.props.site;
    const open = () => openOrder(order);
    if (order.data.length > MOST_CARDS) {
      return order.data.map((goods, at) => (
        <GoodsPicture key={`${at} ${goods.goodsId}`} source={goods.imageSource} size={72} onPress={open} />
      ));
    }
    return order.data.map(({ market: _, ...goods }, at) => (
      <View key={`${at} ${goods.goodsId}`} style={order.data.length > 1 ? styles.half : styles.whole}>
        <Goods
          {...goods}
          type="orderItem"
          specValue={goods.specValue === '无' ? '' : goods.specValue}
          showBasePrice
          enableZero
          priceDigits={priceDigits}
          quantityDigits={quantityDigits}
          onItemClick={open}
        />
      </View>
    ));
  }

  private renderOrder = ({ item: order }: { item: OrderModel }) => (
    <View style={styles.card}>
      <Touch role="link" onPress={() => openOrder(order)} style={styles.head}>
        <Label type="gray" number style={styles.fill} text={`订单编号：${order.OddNumber}`} />
        <Icon icon="arrow_right" size={16} color={theme.textHint} />
      </Touch>
      {order.data.length === 1 ? (
        this.renderGoods(order)
      ) : (
        <ScrollView horizontal showsHorizontalScrollIndicator={false}>
          <View style={order.data.length > MOST_CARDS ? styles.pictures : styles.pair}>{this.renderGoods(order)}</View>
        </ScrollView>
      )}
      <View style={[styles.foot, order.data.length === 1 && styles.underGoods]}>
        <View style={styles.fill}>
          <Label type="gray" size="sm" number>
            种类:{order.ChildrenCount} 数量:{formatFloat(order.ProductNum, this.props.site.QuantityDigits)}
          </Label>
          <View style={styles.total}>
            <Label size="sm" text="商品合计：" />
            <Label type="danger" size="lg" bold number text={order.TotalText} />
          </View>
        </View>
        <Button
          type="secondary"
          title="再次购买"
          disabled={this.actions.isBusy(order)}
          onPress={() => this.actions.run('rebuy', order)}
        />
      </View>
    </View>
  );

  override render() {
    return (
      <RefreshListView
        {...this.listProps()}
        keyExtractor={(order) => order.OddNumber}
        emptyText="还没有已完成的订单"
        renderItem={this.renderOrder}
        contentContainerStyle={styles.list}
      />
    );
  }
}

const styles = sheetOnUse(() => {
  const line = { borderColor: theme.hairlineColor };
  return StyleSheet.create({
    list: { paddingTop: theme.cardGap },
    card: {
      marginHorizontal: theme.cardGap,
      marginBottom: theme.cardGap,
      borderRadius: theme.cardRadius,
      overflow: 'hidden',
      backgroundColor: theme.cardColor,
    },
    head: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: theme.rowHeight,
      paddingHorizontal: theme.cardPadding,
    },
    fill: { flex: 1 },
    whole: { marginTop: -theme.cardPadding },
    pair: { flexDirection: 'row', marginTop: -theme.cardPadding },
    half: { width: 300 },
    pictures: { flexDirection: 'row', gap: 8, paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardPadding },
    foot: {
      ...line,
      flexDirection: 'row',
      alignItems: 'center',
      marginHorizontal: theme.cardPadding,
      paddingVertical: theme.cardPadding,
      borderTopWidth: theme.hairline,
    },
    // A goods card brings its own line.
    underGoods: { borderTopWidth: 0 },
    total: { flexDirection: 'row', alignItems: 'baseline' },
  });
});
