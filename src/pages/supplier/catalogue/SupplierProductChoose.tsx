import { View } from 'react-native';
import { CatalogueList, type CatalogueSearch } from '@/components/goods/CatalogueList';
import { Goods } from '@/components/goods/Goods';
import { wholesale } from '@/core/context/wholesale';
import { choice } from '@/core/flow/choice';
import type { Pages } from '@/core/navigation/pages';
import { Setting } from '@/core/site/settings';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SearchBar } from '@/kit/fields/SearchBar';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import type { ManagedRow } from '@/models/goods/managedProduct';
import { BasePage, type FrameState, type PageProps } from '@/pages/BasePage';
import { SupplierMallService } from '@/services/goods/supplierMall';

interface State extends FrameState {
  typed: string;
}

/** Products on the shelf, to show them somewhere. */
export default class SupplierProductChoose extends BasePage<State> {
  private params = this.getNavigationParams<Pages['SupplierProductChoose']>();
  private chosen = choice<ManagedRow>(this.params.productIds ?? [], (row) => row.productId);

  private list = this.pagedList<ManagedRow, CatalogueSearch>({
    query: { keyword: '', categoryId: 0 },
    load: (search, pageIndex, pageSize, answer) =>
      SupplierMallService.getMallList({ ...search, listType: 'shelved', pageIndex, pageSize }, (...reply) => {
        if (reply[0]) this.chosen.see(reply[1].rows);
        answer(...reply);
      }),
  });

  constructor(props: PageProps) {
    super(props);
    this.state = { pageTitle: '选择商品', typed: '' };
  }

  override _componentDidMount() {
    Setting.Wholesale.loadConfig(() => this.alive && this.setState({}));
    this.list.refresh();
  }

  private save = () => {
    const { maxCount = 0, onCallBack } = this.params;
    const { ids, rows } = this.chosen;
    if (maxCount > 0 && ids.length > maxCount) return Toast.message(`最多可选择${maxCount}个商品`);
    onCallBack?.(ids, rows);
    this.goToBack();
  };

  override _render() {
    const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
    return (
      <View style={pageStyles.flex1}>
        <SearchBar
          value={this.state.typed}
          placeholder="商品名称/条码/编号/品牌"
          onChangeText={(typed) => this.setState({ typed })}
          onPress={(keyword) => this.list.refresh({ keyword: keyword.trim(), categoryId: 0 })}
        />
        <CatalogueList
          list={this.list}
          keyExtractor={(row) => String(row.productId)}
          renderItem={({ item }) => (
            <Goods
              {...item}
              type="choose"
              optional
              chosed={this.chosen.has(item)}
              priceDigits={PriceDigits}
              quantityDigits={QuantityDigits}
              onClickEvent={() => {
                this.chosen.toggle(item);
                this.setState({});
              }}
            />
          )}
        />
        <FootBar>
          <Button size="lg" type="primary" title="保存" onPress={this.save} />
        </FootBar>
      </View>
    );
  }
}
