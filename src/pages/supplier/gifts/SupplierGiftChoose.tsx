import { View } from 'react-native';
import { choice } from '@/core/flow/choice';
import { BasePage } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SearchedList } from '@/kit/lists/SearchedList';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import type { GiftRow } from '@/services/goods/gifts';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { GiftRowCard } from './GiftRowCard';

/** The gifts that are to come with a product. */
export default class SupplierGiftChoose extends BasePage {
  private params = this.getNavigationParams<'SupplierGiftChoose'>();
  private chosen = choice<GiftRow>(this.params.giftIds ?? [], (gift) => gift.id);
  private list = this.pagedList<GiftRow, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      SupplierMallService.getGiftPages({ status: 1, keyword, pageIndex, pageSize }, (...reply) => {
        if (reply[0]) this.chosen.see(reply[1].rows);
        answer(...reply);
      }),
  });

  override state = { pageTitle: '选择赠品' };

  override _componentDidMount() {
    this.withSettings();
    this.list.refresh();
  }

  private toggle = (gift: GiftRow) => {
    this.chosen.toggle(gift);
    this.redraw();
  };

  private save = () => {
    const { maxCount = 0, onCallBack } = this.params;
    const { ids, rows } = this.chosen;
    if (maxCount > 0 && ids.length > maxCount) return Toast.message(`最多可选择${maxCount}个赠品`);
    onCallBack?.(ids, rows);
    this.goToBack();
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchedList
          list={this.list}
          placeholder="按赠品名称查询"
          emptyText="暂无赠品"
          renderItem={({ item }) => (
            <View style={pageStyles.listCard}>
              <GiftRowCard gift={item} chosen={this.chosen.has(item)} onPress={() => this.toggle(item)} />
            </View>
          )}
        />
        <FootBar>
          <Button size="lg" type="primary" title="保存" onPress={this.save} />
        </FootBar>
      </View>
    );
  }
}
