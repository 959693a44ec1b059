import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { RetreatCard } from '@/components/returns/RetreatCard';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { SearchedTabs } from '@/kit/lists/SearchedTabs';
import { theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import type { RetreatModel } from '@/models/orders/orderRecord';
import { RETREAT_TABS } from '@/models/returns/retreat';
import { RetreatService } from '@/services/returns/retreat';

/** What the store has sent back or wants to. */
export default class RetreatList extends BasePage {
  private lists = this.tabbedLists<RetreatModel, string, string>({
    tab: '',
    query: '',
    load: (Status, keyword, pageIndex, pageSize, answer) =>
      RetreatService.getRetreatPage(pageIndex, pageSize, { FKId: user.fkId, FKFlag: 1, Status, keyword }, answer),
  });

  override state = { pageTitle: '退换货列表' };

  override _componentDidMount() {
    this.withSettings(() => this.lists.show(''));
  }

  private renderRow = ({ item }: { item: RetreatModel }) => (
    <RetreatCard
      item={item}
      party={item.SellerName}
      open={() => NavigateHelper.navigate('RetreatDetail', { oddNumber: item.OddNumber, refresh: this.refresh })}
    >
      <View style={styles.goods}>
        <LongRows
          rows={item.data}
          draw={({ market: _, ...goods }) => (
            <Goods
              {...goods}
              type="orderItem"
              specValue={specText(goods.specValue)}
              auxQty={goods.quantity}
              auxUnit={goods.unit}
              isShowPrice={false}
              quantityDigits={wholesale.coreConfig.QuantityDigits}
            />
          )}
        />
      </View>
      <Label type="gray" size="xs" number text={`申请时间：${item.AddTime}`} />
    </RetreatCard>
  );

  override _render() {
    return (
      <SearchedTabs
        emptyText="暂无退换货单"
        lists={this.lists}
        tabs={RETREAT_TABS}
        placeholder="退换货单号查询"
        keyExtractor={({ OddNumber }, at) => `store_retreat_list_${OddNumber || at}`}
        renderItem={this.renderRow}
      />
    );
  }
}

const styles = StyleSheet.create({ goods: { marginHorizontal: -theme.cardPadding } });
