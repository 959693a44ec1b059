import type { Done } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { SearchedList } from '@/kit/lists/SearchedList';
import { SwipeCard } from '@/kit/lists/SwipeCard';
import { Toast } from '@/kit/overlays/Toast';
import type { GiftRow } from '@/services/goods/gifts';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { GiftRowCard } from './GiftRowCard';
import { deleteAfterAsking } from './giftSteps';

/** So many fit into one answer; a shop has fewer gifts. */
const ALL = { pageIndex: 1, pageSize: 1000 };

/** What comes along with a product. */
export default class SupplierProductGiftList extends BasePage {
  private productId = this.getNavigationParams<'SupplierProductGiftList'>().productId ?? 0;
  private writing = this.writeAction();
  private list = this.pagedList<GiftRow, string>({
    query: '',
    load: (keyword, pageIndex, pageSize, answer) =>
      SupplierMallService.getProductGiftPages({ productId: this.productId, keyword, pageIndex, pageSize }, answer),
  });

  override state: FrameState = { pageTitle: '设置赠品', menuRightIcon: 'add' };

  override _componentDidMount() {
    this.withSettings();
    this.list.refresh();
  }

  /** The gifts of the product by their own ids: its list knows the bonds, and may be searched or unfinished. */
  private boundGifts(done: Done<number[]>) {
    SupplierMallService.getProductGiftPages({ productId: this.productId, ...ALL }, (ok, bonds) => {
      if (!ok) return done(false, bonds);
      const goods = new Set(bonds.rows.map((bond) => bond.goodsId));
      SupplierMallService.getGiftPages({ status: 1, ...ALL }, (...gifts) => {
        if (!gifts[0]) return done(...gifts);
        done(
          true,
          gifts[1].rows.filter((gift) => goods.has(gift.goodsId)).map((gift) => gift.id),
        );
      });
    });
  }

  override onRightPress() {
    const { productId } = this;
    this.boundGifts(
      this.latest('bound', (ok, giftIds) => {
        if (!ok) return Toast.message(giftIds);
        if (this.isOnTop())
          NavigateHelper.navigate('SupplierGiftChoose', { productId, giftIds, onCallBack: this.bind });
      }),
    );
  }

  private bind = (giftIds: number[]) => {
    if (!giftIds.length) return;
    this.writing.run((end) =>
      SupplierMallService.setProductGift(this.productId, giftIds, (ok, message) => {
        end(false);
        this.refresh();
        if (ok) Toast.success('设置成功！');
        else Toast.error(String(message || '设置失败！'));
      }),
    );
  };

  private remove = ({ id }: GiftRow) =>
    deleteAfterAsking('赠品', this.writing, (done) => SupplierMallService.deleteProductGift(id, done), this.refresh);

  override _render() {
    return (
      <SearchedList
        list={this.list}
        placeholder="按赠品名称查询"
        emptyText="暂无赠品，点击右上角添加"
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => (
          <SwipeCard actions={[{ title: '删除', danger: true, onPress: () => this.remove(item) }]}>
            <GiftRowCard gift={item} />
          </SwipeCard>
        )}
      />
    );
  }
}
