import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { wholesale } from '@/core/context/wholesale';
import { getImageUrl } from '@/core/utils/images';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import { DistributionService, type EarnedCommission } from '@/services/distribution/distribution';
import { earnedText } from './amounts';

const SETTLED = 2;
const TABS = [
  { key: 1, name: '待结算' },
  { key: SETTLED, name: '已结算' },
] as const;

/** Commissions line by line: the user's own, or what one customer has brought. */
export default class DistributionCommission extends BasePage {
  private distributorId = num(this.getNavigationParams<{ distributorId: number }>().distributorId);
  private lists = this.tabbedLists<EarnedCommission, null, 1 | 2>({
    tab: 1,
    query: null,
    alwaysFresh: true,
    load: (status, _, pageIndex, pageSize, answer) => {
      const { distributorId } = this;
      DistributionService.getDistributionCommissionPage({ status, pageIndex, pageSize, distributorId }, answer);
    },
  });

  override state = { pageTitle: '分销佣金' };

  private renderItem = ({ item }: { item: EarnedCommission }) => (
    <Card style={pageStyles.listCard}>
      <View style={styles.head}>
        <View style={styles.about}>
          <Label text={`${item.CustomerLevel ?? ''}：${item.BuyerName ?? ''}`} />
          <Label type="gray" size="sm" number text={`订单编号：${item.OddNumber ?? ''}`} />
        </View>
        <Figure text={earnedText(item)} />
      </View>
      <Goods
        type="order"
        pic={getImageUrl(item.DefaultPic, 200, 200)}
        name={item.GoodsName}
        spec={specText(item.SpecValue)}
        auxPrice={num(item.Price)}
        auxQty={num(item.Quantity)}
        quantityDigits={wholesale.coreConfig.QuantityDigits}
      />
      <View style={styles.facts}>
        <Facts>
          <Fact name="分销佣金" value={item.DistributionCommissionStr} />
          <Fact name="生成时间" value={item.AddTime} />
          {this.lists.tab === SETTLED ? <Fact name="结算时间" value={item.SettlementTime} /> : null}
        </Facts>
      </View>
    </Card>
  );

  override _render() {
    return (
      <TabbedListView
        lists={this.lists}
        tabs={TABS}
        emptyText="暂无佣金"
        keyExtractor={({ OddNumber }, at) => `${OddNumber}_${at}`}
        renderItem={this.renderItem}
      />
    );
  }
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: theme.cardPadding, paddingBottom: 0 },
  about: { flex: 1, gap: 2 },
  facts: { paddingTop: 10 },
});
