import { View } from 'react-native';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage } from '@/frame/BasePage';
import { SearchBar } from '@/kit/fields/SearchBar';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { userToken } from '@/services/identity';
import { type ClerkRow, SupplierService } from '@/services/site/supplier';

/** The sales clerks; a press shows what one has sold. */
export default class SupplierClerkList extends BasePage {
  private list = this.pagedList<ClerkRow, string>({
    query: this.getNavigationParams<'SupplierClerkList'>().keyword ?? '',
    load: (keyword, pageIndex, pageSize, answer) =>
      SupplierService.getSupplierClerkPages({ keyword, pageIndex, pageSize, token: userToken() }, answer),
  });

  override state = { pageTitle: '选择业务员' };

  private renderItem = ({ item: { ClerkId: clerkId, Name, Mobile } }: { item: ClerkRow }) => (
    <ListRow
      title={<Label size="lg" numberOfLines={2} text={Name} />}
      titlePlace="top"
      detail={Mobile}
      onPress={() => NavigateHelper.navigate('AchievementSale', { clerkId, clerkName: Name })}
    />
  );

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchBar
          defaultValue={this.list.query}
          placeholder="请录入业务员名称进行搜索"
          onPress={(text) => this.list.refresh(text.trim())}
        />
        <RefreshListView list={this.list} shape="rows" emptyText="没有符合条件的业务员" renderItem={this.renderItem} />
      </View>
    );
  }
}
