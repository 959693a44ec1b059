import { PromotionCard, promotionTabs } from '@/components/marketing/PromotionCard';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage } from '@/frame/BasePage';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { AuthorizeService } from '@/services/account/authorize';
import { type PromotionRow, PromotionService } from '@/services/marketing/promotion';

const RUNNING = 1;

/** The promotions by state; as a chooser it hands a running one back. */
export default class PromotionList extends BasePage {
  private params = this.getNavigationParams<'PromotionList'>();
  private isChooser = num(this.params.pageType) === 1;
  private lists = this.tabbedLists<PromotionRow, null, number>({
    tab: RUNNING,
    query: null,
    alwaysFresh: true,
    load: (dataType, _, pageIndex, pageSize, answer) => {
      const { fkId, fkFlag } = AuthorizeService.getEntity();
      PromotionService.allPromotion({ pageIndex, pageSize, dataType, fkId, fkFlag }, answer);
    },
  });

  override state = { pageTitle: '促销活动' };

  private press(item: PromotionRow) {
    if (!this.isChooser) return NavigateHelper.navigate('PromotionDetail', item);
    if (!this.isOnTop()) return;
    this.params.onCallBack?.(item);
    this.goToBack();
  }

  private renderItem = ({ item }: { item: PromotionRow }) => (
    <PromotionCard item={item} isChoice={this.isChooser} onPress={() => this.press(item)} />
  );

  override _render() {
    if (!this.isChooser) {
      return (
        <TabbedListView lists={this.lists} tabs={promotionTabs} emptyText="暂无促销活动" renderItem={this.renderItem} />
      );
    }
    return (
      <RefreshListView
        list={this.lists}
        contentContainerStyle={pageStyles.cardList}
        emptyText="暂无进行中的促销活动"
        renderItem={this.renderItem}
      />
    );
  }
}
