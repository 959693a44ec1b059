import { StyleSheet, View } from 'react-native';
import { DealingItem } from '@/components/payment/DealingItem';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { daysText } from '@/kit/fields/DayRows';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { SupplierOrderService } from '@/services/orders/supplierOrder';
import type { DealingOrderRow } from '@/services/orders/supplierRecords';

/** One customer's orders, prepaid money and refunds. */
export default class SupplierDealingInfo extends BasePage {
  override state: FrameState = { pageTitle: '对账明细' };
  private params = this.getNavigationParams<'SupplierDealingInfo'>();
  private days = { beginTime: this.params.beginTime ?? '', endTime: this.params.endTime ?? '' };
  private list = this.pagedList<DealingOrderRow, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) =>
      SupplierOrderService.getDealingOrders(
        { pageIndex, pageSize, storeId: this.params.buyerId, supplierId: user.fkId, ...this.days },
        answer,
      ),
  });

  override _componentDidMount() {
    this.withRights(undefined, true);
    this.list.refresh();
    this.onReturn();
  }

  private loadPage = (isReload: boolean, isHeader: boolean, done: () => void) => {
    if (isReload) this.withRights(undefined, true);
    this.list.loadPage(isReload, isHeader, done);
  };

  private pay = () =>
    NavigateHelper.navigate('SupplierDealingPay', { storeId: this.params.buyerId ?? 0, refresh: this.refresh });

  override _render() {
    const days = daysText(this.days);
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.name}>
          <Icon icon="user" size={20} color={theme.textSecond} />
          <View style={pageStyles.flex1}>
            <Label bold text={this.params.buyerName} />
            {days ? <Label type="gray" size="sm" number text={days} /> : null}
          </View>
        </View>
        <RefreshListView
          list={this.list}
          loadPage={this.loadPage}
          emptyText="暂无往来单据"
          contentContainerStyle={pageStyles.cardList}
          renderItem={({ item }) => <DealingItem {...item} />}
        />
        {wholesale.canOperate('XS_DD_SK') ? (
          <FootBar>
            <Button type="primary" size="lg" title="去收款" onPress={this.pay} />
          </FootBar>
        ) : null}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  name: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    minHeight: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
    paddingVertical: 8,
    backgroundColor: theme.cardColor,
  },
});
