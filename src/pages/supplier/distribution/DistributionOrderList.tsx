import { StyleSheet, View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { SearchedList } from '@/kit/lists/SearchedList';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { parseOrderStatus, statusTone } from '@/models/orders/orderStates';
import { DistributionService, type ReferredOrder } from '@/services/distribution/distribution';
import { earnedText } from './amounts';

/** The orders of the customers that the user has won, with what each brings. */
export default class DistributionOrderList extends BasePage {
  private list = this.pagedList<ReferredOrder, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      DistributionService.getDistributionOrderPage({ keyword, pageIndex, pageSize }, answer),
  });

  override state = { pageTitle: '分销订单' };

  private renderItem = ({ item }: { item: ReferredOrder }) => (
    <Touch
      role="link"
      style={[pageStyles.listCard, styles.card]}
      onPress={() => NavigateHelper.navigate('DistributionOrderDetail', { orderId: item.Id })}
    >
      <View style={pageStyles.line}>
        <Label
          style={pageStyles.flex1}
          text={`${num(item.Relationallevel) === 1 ? '一级客户' : '二级客户'}：${item.BuyerName ?? ''}`}
        />
        <Tag
          text={parseOrderStatus(item.PayTypeId, item.OrderStatus, item.PayStatus)}
          tone={statusTone(item.OrderStatus)}
        />
      </View>
      <Label type="gray" size="sm" number text={`订单编号：${item.OddNumber ?? ''}`} />
      <Label type="gray" size="sm" number text={`下单时间：${item.OrderTime || item.AddTime || ''}`} />
      <View style={pageStyles.line}>
        <Label type="gray" size="sm" style={pageStyles.flex1} text="分销佣金：" />
        <Figure size="lg" text={earnedText(item)} />
      </View>
    </Touch>
  );

  override _render() {
    return (
      <SearchedList
        list={this.list}
        placeholder="订单号/客户名称"
        emptyText="暂无分销订单"
        renderItem={this.renderItem}
      />
    );
  }
}

const styles = StyleSheet.create({ card: { gap: 4, padding: theme.cardPadding } });
