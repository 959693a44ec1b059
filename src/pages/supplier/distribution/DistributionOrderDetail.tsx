import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { wholesale } from '@/core/context/wholesale';
import { getImageUrl } from '@/core/utils/images';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { lineBelow, theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import { DistributionService, type ReferredGoods } from '@/services/distribution/distribution';

/** What was bought with one of these orders, and what each line brings. */
export default class DistributionOrderDetail extends BasePage {
  private orderId = num(this.getNavigationParams<{ orderId: number }>().orderId);
  private list = this.pagedList<ReferredGoods, null>({
    query: null,
    load: (_, pageIndex, pageSize, answer) => {
      const { orderId } = this;
      DistributionService.getDistributionOrderProductPage({ orderId, pageIndex, pageSize }, answer);
    },
  });

  override state = { pageTitle: '商品清单' };

  override _render() {
    return (
      <RefreshListView
        emptyText="暂无商品"
        list={this.list}
        shape="goods"
        renderItem={({ item }) => (
          <View style={styles.row}>
            <Goods
              type="order"
              pic={getImageUrl(item.GoodsPic, 200, 200)}
              name={item.ProductName}
              spec={specText(item.SpecValue)}
              auxPrice={num(item.UnitPrice)}
              auxQty={num(item.Quantity)}
              quantityDigits={wholesale.coreConfig.QuantityDigits}
              style={styles.goods}
            />
            <Label
              type="gray"
              size="sm"
              number
              style={styles.earned}
              text={`分销佣金：${item.DistributionCommissionStr ?? ''}`}
            />
          </View>
        )}
      />
    );
  }
}

const styles = StyleSheet.create({
  row: { ...lineBelow, backgroundColor: theme.cardColor },
  goods: { borderBottomWidth: 0 },
  earned: { paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardPadding },
});
