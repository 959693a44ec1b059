import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { rowActions } from '@/core/flow/rowActions';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage } from '@/frame/BasePage';
import { SearchBar } from '@/kit/fields/SearchBar';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { theme } from '@/kit/theme';
import { specText } from '@/models/goods/specs';
import { type ScantyRow, ScantyService } from '@/services/goods/scanty';

const isBack = ({ stock, buyLowerLimit }: ScantyRow) => stock > 0 && stock > buyLowerLimit;

/** The goods that the store asked for while they were out of stock. */
export default class ScantyGoods extends BasePage {
  private list = this.pagedList<ScantyRow, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      ScantyService.getPage(pageIndex, pageSize, keyword, (...reply) => {
        if (!reply[0]) Toast.outdated(reply[1]);
        answer(...reply);
      }),
  });
  private actions = rowActions<'remove', ScantyRow>({
    ...this.pageHooks,
    renew: (row) => this.list.renew(row, 'id', () => this.list.refresh()),
    flows: {
      remove: ({ id }, end) =>
        ask({
          title: '确定要删除此登记货品？',
          buttons: [
            { text: '取消', stays: true, press: () => end(false, '') },
            {
              text: '确认',
              main: true,
              press: () =>
                ScantyService.remove(id, (...answer) => {
                  Toast.message(answer[1] || (answer[0] ? '删除成功' : ''));
                  end(...answer);
                }),
            },
          ],
        }),
    },
  });

  override state = { pageTitle: '缺货登记' };

  private open({ productId, sellerId }: ScantyRow) {
    if (productId < 1) return Toast.error('商品Id参数传递错误！请联系平台处理。', 2);
    NavigateHelper.navigate('ProductDetail', { sellerId, productId });
  }

  private renderRow = ({ item }: { item: ScantyRow }) => (
    <View style={styles.row}>
      <Goods
        {...item}
        type="scanty"
        specValue={specText(item.specValue)}
        show
        hasTrash
        onClickEvent={() => this.open(item)}
        onRemove={() => this.actions.run('remove', item)}
      >
        <View style={styles.line}>
          <Tag tone={isBack(item) ? 'success' : 'gray'} text={isBack(item) ? '有货' : '无货'} />
          <Label type="lightgray" size="xs" number text={item.createTime} />
        </View>
      </Goods>
    </View>
  );

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchBar placeholder="请输入搜索关键词" onPress={(text) => this.list.refresh(text.trim())} />
        <RefreshListView
          list={this.list}
          shape="goods"
          emptyText={this.list.query ? '没有符合条件的商品' : '还没有缺货登记'}
          renderItem={this.renderRow}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: { backgroundColor: theme.cardColor },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: 6 },
});
