import { View } from 'react-native';
import { ListStatus } from '@/core/flow/pagedList';
import { SearchBar } from '@/kit/fields/SearchBar';
import { ListRow } from '@/kit/lists/ListRow';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { BasePage, type PageProps } from '@/pages/BasePage';
import { SupplierService, type Vendor } from '@/services/site/supplier';

/** From whom the supplier buys: the one that is pressed goes back to the opener. */
export default class SupplierManagerList extends BasePage<{ typed: string }> {
  private list = this.pagedList<Vendor, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      SupplierService.getSupplierManagerPages({ keyword, pageIndex, pageSize }, answer),
  });

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '供应商列表', typed: '' };
  }

  override _componentDidMount() {
    this.list.refresh();
  }

  private onItemClick = (vendor: Vendor) => {
    if (!this.isOnTop()) return;
    this.onNavigationCallBack(vendor);
    this.goToBack();
  };

  override _render() {
    const { rows, refreshStatus } = this.list.state;
    return (
      <View style={pageStyles.flex1}>
        <SearchBar
          value={this.state.typed}
          placeholder="请输入供应商名称或账号"
          onChangeText={(typed) => this.setState({ typed })}
          onPress={(text) => this.list.refresh(text.trim())}
        />
        <RefreshListView
          data={rows}
          shape="rows"
          refreshStatus={refreshStatus || ListStatus.loading}
          loadPage={this.list.loadPage}
          keyExtractor={({ Id }, at) => String(Id || at)}
          renderItem={({ item }) => (
            <ListRow titlePlace="top" title={item.Name} detail={item.Tel} onPress={() => this.onItemClick(item)} />
          )}
        />
      </View>
    );
  }
}
