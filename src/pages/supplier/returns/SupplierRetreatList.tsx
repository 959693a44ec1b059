import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { RetreatCard } from '@/components/returns/RetreatCard';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { BasePage } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Label } from '@/kit/Label';
import { SearchedTabs } from '@/kit/lists/SearchedTabs';
import { pageStyles } from '@/kit/pageStyles';
import { enlarged, sheetOnUse } from '@/kit/theme';
import type { RetreatModel } from '@/models/orders/orderRecord';
import { RETREAT_TABS, refundWay } from '@/models/returns/retreat';
import { RetreatService } from '@/services/returns/retreat';

/** What stores send back or want to, all of them or one. */
export default class SupplierRetreatList extends BasePage {
  private storeId = Number(this.getNavigationParams<'SupplierRetreatList'>().storeId) || 0;
  private lists = this.tabbedLists<RetreatModel, string, string>({
    tab: '',
    query: '',
    load: (status, keyword, pageIndex, pageSize, answer) =>
      RetreatService.getRetreatList({ status, keyword, pageIndex, pageSize, storeId: this.storeId }, answer),
  });

  override state = { pageTitle: '退换货列表' };

  override _componentDidMount() {
    this.withSettings(() => this.lists.show(''));
  }

  private renderRow = ({ item }: { item: RetreatModel }) => {
    const { OddNumber: oddNumber, AddTime } = item;
    const isReturn = item.Type === '退货';
    return (
      <RetreatCard
        item={item}
        party={item.BuyerName}
        open={() => NavigateHelper.navigate('SupplierRetreatDetail', { oddNumber, refresh: this.refreshAll })}
      >
        <View style={styles.line}>
          <Label type="gray" size="sm" number text={formatDateTime(AddTime, 'yyyy-MM-dd HH:mm')} />
          <Label type="gray" size="sm" style={styles.way} text={isReturn ? refundWay(item.RefundType) : ''} />
          {isReturn ? <Price price={item.RefundAmount} grade={item.RefundIntegral} size="xl" /> : null}
        </View>
      </RetreatCard>
    );
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchedTabs
          emptyText="暂无退换货单"
          lists={this.lists}
          tabs={RETREAT_TABS}
          placeholder="退换货单号查询"
          keyExtractor={({ OddNumber }, at) => `supplier_retreat_list_${OddNumber || at}`}
          renderItem={this.renderRow}
        />
        <FootBar>
          <Button
            size="lg"
            type="primary"
            title="退货开单"
            onPress={() => NavigateHelper.navigate('SupplierRetreatApply', { refresh: this.refreshAll })}
          />
        </FootBar>
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8 },
    way: { flex: 1, minWidth: 92 * enlarged() },
  }),
);
