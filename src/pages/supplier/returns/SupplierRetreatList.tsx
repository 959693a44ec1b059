import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { Setting } from '@/core/site/settings';
import { formatDateTime } from '@/core/utils/common';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SearchBar } from '@/kit/fields/SearchBar';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import type { RetreatModel } from '@/models/orders/orders';
import { RETREAT_TABS, refundWay, retreatTone } from '@/models/returns/retreat';
import { BasePage, type PageProps } from '@/pages/BasePage';
import { RetreatService } from '@/services/returns/retreat';

/** What stores send back or want to, all of them or one. */
export default class SupplierRetreatList extends BasePage<{ typed: string }> {
  private storeId = Number(this.getNavigationParams<Pages['SupplierRetreatList']>().storeId) || 0;
  private lists = this.tabbedLists<RetreatModel, string, string>({
    tab: '',
    query: '',
    load: (status, keyword, pageIndex, pageSize, answer) =>
      RetreatService.getRetreatList({ status, keyword, pageIndex, pageSize, storeId: this.storeId }, answer),
  });

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '退换货列表', typed: '' };
  }

  override _componentDidMount() {
    Setting.Wholesale.loadConfig(() => this.alive && this.lists.show(''));
  }

  override refresh = () => {
    this.refreshNavigation();
    if (this.alive) this.lists.refresh();
  };

  private renderRow = ({ item }: { item: RetreatModel }) => {
    const { OddNumber: oddNumber, Type, Status, StatusText, BuyerName, AddTime, RetreatType } = item;
    return (
      <Touch
        role="link"
        style={[pageStyles.listCard, styles.card]}
        onPress={() => NavigateHelper.navigate('SupplierRetreatDetail', { oddNumber, refresh: this.refresh })}
      >
        <View style={styles.line}>
          <Label
            type="gray"
            size="sm"
            number
            style={pageStyles.flex1}
            text={`${Type || RetreatType}单号：${oddNumber}`}
          />
          <Tag tone={retreatTone(Status)} text={StatusText} />
        </View>
        <View style={styles.line}>
          <Icon icon="ft_user" size={18} color={theme.textSecond} />
          <Label size="lg" bold style={styles.buyer} text={BuyerName} />
        </View>
        <View style={styles.line}>
          <Label type="gray" size="sm" number text={formatDateTime(AddTime, 'yyyy-MM-dd HH:mm')} />
          <Label
            type="gray"
            size="sm"
            style={pageStyles.flex1}
            text={Type === '退货' ? refundWay(item.RefundType) : ''}
          />
          {Type === '退货' ? (
            <Price
              price={item.RefundAmount}
              grade={item.RefundIntegral}
              priceDigits={wholesale.coreConfig.PriceDigits}
              size="xl"
            />
          ) : null}
        </View>
      </Touch>
    );
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchBar
          value={this.state.typed}
          placeholder="退换货单号查询"
          onChangeText={(typed) => this.setState({ typed })}
          onPress={(keyword) => this.lists.search(keyword.trim())}
        />
        <TabbedListView
          lists={this.lists}
          tabs={RETREAT_TABS}
          keyExtractor={({ OddNumber }, at) => `supplier_retreat_list_${OddNumber || at}`}
          renderItem={this.renderRow}
        />
        <FootBar>
          <Button
            size="lg"
            type="primary"
            title="退货开单"
            onPress={() => NavigateHelper.navigate('SupplierRetreatApply', { refresh: this.refresh })}
          />
        </FootBar>
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    card: { gap: 6, padding: theme.cardPadding },
    line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    buyer: { flexShrink: 1 },
  }),
);
