import { View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { DealingItem } from '@/components/payment/DealingItem';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { daysText } from '@/kit/fields/DayRows';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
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
    this.renewRights();
    this.list.refresh();
    this.onReturn();
  }

  private pay = () => {
    const { buyerId: storeId = 0, buyerName: storeName } = this.params;
    NavigateHelper.navigate('SupplierDealingPay', { storeId, storeName, ...this.days, refresh: this.refresh });
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <CustomerLine name={this.params.buyerName} note={daysText(this.days)} />
        <RefreshListView
          list={this.list}
          onHeaderRefresh={() => this.renewRights()}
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
