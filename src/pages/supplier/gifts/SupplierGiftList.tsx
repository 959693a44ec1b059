import { View } from 'react-native';
import { mayBeDone } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { SearchedTabs } from '@/kit/lists/SearchedTabs';
import { SwipeCard } from '@/kit/lists/SwipeCard';
import { pageStyles } from '@/kit/pageStyles';
import type { GiftRow } from '@/services/goods/gifts';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { GiftRowCard } from './GiftRowCard';
import { askToDelete, DELETED } from './giftSteps';

const TABS = [
  { key: -1, name: '全部' },
  { key: 1, name: '启用' },
  { key: 0, name: '禁用' },
] as const;

/** What can be given along with an order. */
export default class SupplierGiftList extends BasePage {
  private removing = this.writeAction();
  private lists = this.tabbedLists<GiftRow, string, (typeof TABS)[number]['key']>({
    tab: -1,
    query: '',
    load: (status, keyword, pageIndex, pageSize, answer) =>
      SupplierMallService.getGiftPages({ status, keyword, pageIndex, pageSize }, answer),
  });

  override state = { pageTitle: '赠品列表' };

  override _componentDidMount() {
    this.withSettings();
    this.lists.reload();
  }

  private edit = ({ id: giftId }: GiftRow) =>
    NavigateHelper.navigate('SupplierGiftModify', { giftId, refresh: this.refresh });

  private remove = ({ id }: GiftRow) =>
    askToDelete('赠品', () =>
      this.commit(this.removing, (done) => SupplierMallService.deleteGift([id], mayBeDone(done)), DELETED),
    );

  private renderGift = ({ item }: { item: GiftRow }) => (
    <SwipeCard
      actions={[
        { title: '修改', onPress: () => this.edit(item) },
        { title: '删除', danger: true, onPress: () => this.remove(item) },
      ]}
    >
      <GiftRowCard gift={item} onPress={() => this.edit(item)} />
    </SwipeCard>
  );

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <SearchedTabs
          lists={this.lists}
          tabs={TABS}
          placeholder="按赠品名称查询"
          emptyText="暂无赠品"
          renderItem={this.renderGift}
        />
        <FootBar>
          <Button
            size="lg"
            type="primary"
            title="新增赠品"
            onPress={() => NavigateHelper.navigate('SupplierGiftAdd', { refresh: this.refresh })}
          />
        </FootBar>
      </View>
    );
  }
}
