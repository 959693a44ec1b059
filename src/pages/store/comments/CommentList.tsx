import { StyleSheet, View } from 'react-native';
import { FinishedOrder } from '@/components/orders/FinishedOrder';
import { reasonOf } from '@/core/answer';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Imager } from '@/kit/pictures/Imager';
import { Tag } from '@/kit/Tag';
import { lineBelow, theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import type { OrderModel } from '@/models/orders/orderRecord';
import { statusTone } from '@/models/orders/orderStates';
import { type CommentModel, CommentService, type Page } from '@/services/feed/comment';

interface State extends FrameState {
  tabIndex: number;
}

/** The orders that wait for a comment, and what the buyer has said about others. */
export default class CommentList extends BasePage<State> {
  private orders = this.listOf<OrderModel>(CommentService.getCommentOrderPage);
  private written = this.listOf<CommentModel>(CommentService.getMyCommentPage);

  private listOf<T>(
    ask: (
      pageIndex: number,
      pageSize: number,
      buyer: { buyerId: number },
      done: (...answer: [ok: true, page: Page<T>] | [ok: false, message: string]) => void,
    ) => void,
  ) {
    return this.pagedList<T, null>({
      query: null,
      load: (_, pageIndex, pageSize, answer) =>
        ask(pageIndex, pageSize, { buyerId: user.fkId }, (ok, page) => {
          if (ok) return answer(true, { rows: page.data, total: page.count });
          Toast.outdated(reasonOf(page));
          answer(false, page);
        }),
    });
  }

  override state: State = { pageTitle: '我的评价', tabIndex: 0 };

  override _componentDidMount() {
    this.withSettings();
    this.orders.refresh();
  }

  /** For the pages that open from here: an order may have been commented on. */
  override refresh() {
    this.orders.refresh();
  }

  private changeTab = (tabIndex: number) => {
    this.setState({ tabIndex });
    if (tabIndex === 1) this.written.refresh();
    else this.orders.refresh();
  };

  private renderOrder = ({ item }: { item: OrderModel }) => {
    const { OddNumber, PayName } = item;
    return (
      <FinishedOrder
        order={item}
        onOpen={() => NavigateHelper.navigate('OrderDetail', { oddNumber: OddNumber, refresh: this.refresh })}
        head={
          <View style={pageStyles.line}>
            <Icon icon="ft_user" size={16} color={theme.textSecond} />
            <Label bold style={pageStyles.flex1} text={item.SellerName} />
            {PayName ? <Label type="lightgray" size="sm" text={PayName} /> : null}
          </View>
        }
        side={<Tag tone={statusTone(item.Status)} text={item.StatusText} />}
        note={formatDateTime(item.AddTime)}
      >
        <Button
          type="secondary"
          title="立即评价"
          onPress={() => NavigateHelper.navigate('CommentPost', { orderNumber: OddNumber, refresh: this.refresh })}
        />
      </FinishedOrder>
    );
  };

  private renderComment = ({ item }: { item: CommentModel }) => (
    <View style={styles.comment}>
      <Imager source={item.imageUrl} style={styles.picture} />
      <View style={styles.details}>
        <Label text={item.productName} />
        {specText(item.specValue) ? <Label type="gray" size="sm" text={item.specValue} /> : null}
        <Label type="gray" size="sm" number>
          评分： {item.score}分
        </Label>
      </View>
      <Button
        size="sm"
        title="查看评价"
        onPress={() => NavigateHelper.navigate('CommentDetail', { commentId: item.id })}
      />
    </View>
  );

  override _render() {
    return (
      <SegmentedView type="carousel" activeIndex={this.state.tabIndex} onChange={this.changeTab}>
        <SegmentedView.Sheet title="待评价">
          <RefreshListView
            list={this.orders}
            keyExtractor={({ OddNumber }) => OddNumber}
            emptyText="暂无待评价的订单"
            renderItem={this.renderOrder}
            contentContainerStyle={pageStyles.cardList}
          />
        </SegmentedView.Sheet>
        <SegmentedView.Sheet title="已评价">
          <RefreshListView
            list={this.written}
            keyExtractor={({ id }) => `already_${id}`}
            emptyText="还没有评价过商品"
            renderItem={this.renderComment}
            contentContainerStyle={pageStyles.cardList}
          />
        </SegmentedView.Sheet>
      </SegmentedView>
    );
  }
}

const styles = StyleSheet.create({
  comment: {
    ...lineBelow,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: theme.cardPadding,
    backgroundColor: theme.cardColor,
  },
  picture: { width: 80, height: 80, borderRadius: 8, backgroundColor: theme.fieldColor },
  details: { flex: 1, minWidth: 0, gap: 4 },
});
