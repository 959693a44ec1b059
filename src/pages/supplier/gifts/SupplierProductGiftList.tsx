import { type Done, reading } from '@/core/answer';
import { mayBeDone } from '@/core/flow/lookFirst';
import type { ListPage } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { SearchedList } from '@/kit/lists/SearchedList';
import { SwipeCard } from '@/kit/lists/SwipeCard';
import { Toast } from '@/kit/overlays/Toast';
import type { GiftRow } from '@/services/goods/gifts';
import { SupplierMallService } from '@/services/goods/supplierMall';
import { everyRow } from '@/services/paged';
import { GiftRowCard } from './GiftRowCard';
import { askToDelete, DELETED } from './giftSteps';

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
    const bonds = (status: 0 | 1, then: (goods: number[]) => void) =>
      everyRow<GiftRow>(
        (paging, told) =>
          SupplierMallService.getProductGiftPages({ productId: this.productId, status, ...paging }, told),
        (ok, page) => (ok ? then(page.rows.map(({ goodsId }) => goodsId)) : done(false, page)),
      );
    // One that is disabled just now stays bound.
    bonds(1, (enabled) =>
      bonds(0, (disabled) => {
        const goods = new Set([...enabled, ...disabled]);
        const idsIn = ({ rows }: ListPage<GiftRow>) => rows.filter((one) => goods.has(one.goodsId)).map(({ id }) => id);
        everyRow<GiftRow>(
          (paging, told) => SupplierMallService.getGiftPages({ status: -1, ...paging }, told),
          reading(idsIn, done),
        );
      }),
    );
  }

  override onRightPress() {
    const { productId } = this;
    this.boundGifts(
      this.latest('bound', (ok, giftIds) => {
        if (!ok) return Toast.message(giftIds);
        const onCallBack = (chosen: number[]) => this.bind(giftIds, chosen);
        if (this.isOnTop()) NavigateHelper.navigate('SupplierGiftChoose', { productId, giftIds, onCallBack });
      }),
    );
  }

  /** All are written at once: those that a colleague has bound or taken off meanwhile stay so. */
  private bind(before: number[], chosen: number[]) {
    if (!chosen.length) return;
    const isKept = (id: number) => chosen.includes(id) || !before.includes(id);
    const added = chosen.filter((id) => !before.includes(id));
    const send = (done: Done<unknown>) =>
      this.boundGifts((ok, now) => {
        if (!ok) return done(false, now);
        const giftIds = [...new Set([...now.filter(isKept), ...added])];
        SupplierMallService.setProductGift(this.productId, giftIds, mayBeDone(done));
      });
    this.commit(this.writing, send, { success: '设置成功！', failure: '设置失败！', stays: true });
  }

  private remove = ({ id }: GiftRow) =>
    askToDelete('赠品', () =>
      this.commit(this.writing, (done) => SupplierMallService.deleteProductGift(id, mayBeDone(done)), DELETED),
    );

  override _render() {
    return (
      <SearchedList
        list={this.list}
        placeholder="按赠品名称查询"
        emptyText="暂无赠品，点击右上角添加"
        renderItem={({ item }) => (
          <SwipeCard actions={[{ title: '删除', danger: true, onPress: () => this.remove(item) }]}>
            <GiftRowCard gift={item} />
          </SwipeCard>
        )}
      />
    );
  }
}
