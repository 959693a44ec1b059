import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { Setting } from '@/core/site/settings';
import { SearchBar } from '@/kit/fields/SearchBar';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import type { RetreatModel } from '@/models/orders/orders';
import { RETREAT_TABS, retreatTone } from '@/models/returns/retreat';
import { BasePage, type PageProps } from '@/pages/BasePage';
import { RetreatService } from '@/services/returns/retreat';

/** What the store has sent back or wants to. */
export default class RetreatList extends BasePage<{ typed: string }> {
  private lists = this.tabbedLists<RetreatModel, string, string>({
    tab: '',
    query: '',
    load: (Status, keyword, pageIndex, pageSize, answer) =>
      RetreatService.GetRetreatPage(pageIndex, pageSize, { FKId: user.fkId, FKFlag: 1, Status, keyword }, answer),
  });

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '退换货列表', typed: '' };
  }

  override _componentDidMount() {
    Setting.Wholesale.loadConfig(() => this.alive && this.lists.show(''));
  }

  override refresh = () => {
    if (this.alive) this.lists.refresh();
  };

  private renderRow = ({ item }: { item: RetreatModel }) => {
    const { OddNumber: oddNumber, SellerName, RetreatType, StatusText, Status, AddTime } = item;
    const open = () => NavigateHelper.navigate('RetreatDetail', { oddNumber, refresh: this.refresh });
    return (
      <View style={pageStyles.listCard}>
        <Touch role="link" onPress={open} style={styles.head}>
          <View style={styles.line}>
            <Label type="gray" size="sm" number style={pageStyles.flex1} text={`${RetreatType}单号：${oddNumber}`} />
            <Tag tone={retreatTone(Status)} text={StatusText} />
          </View>
          <View style={styles.line}>
            <Icon icon="ft_user" size={16} color={theme.textSecond} />
            <Label bold style={styles.seller} text={SellerName} />
          </View>
        </Touch>
        {item.data.map(({ market: _, ...goods }, at) => (
          <Goods
            key={`${at} ${goods.goodsId}`}
            {...goods}
            type="orderItem"
            specValue={specText(goods.specValue)}
            auxQty={goods.quantity}
            auxUnit={goods.unit}
            isShowPrice={false}
            quantityDigits={wholesale.coreConfig.QuantityDigits}
            onItemClick={open}
          />
        ))}
        <Label type="gray" size="xs" number style={styles.foot} text={`申请时间：${AddTime}`} />
      </View>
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
          keyExtractor={({ OddNumber }, at) => `store_retreat_list_${OddNumber || at}`}
          renderItem={this.renderRow}
        />
      </View>
    );
  }
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    head: {
      gap: 6,
      padding: theme.cardPadding,
      borderBottomWidth: theme.hairline,
      borderBottomColor: theme.hairlineColor,
    },
    line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
    seller: { flexShrink: 1 },
    foot: { padding: theme.cardPadding },
  }),
);
