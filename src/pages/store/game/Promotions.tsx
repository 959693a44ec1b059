import { PromotionCard, promotionTabs } from '@/components/marketing/PromotionCard';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { type PromotionRow, PromotionService } from '@/services/marketing/promotion';

/** The site's promotions for the store, by state. */
export default class Promotions extends BasePage {
  private lists = this.tabbedLists<PromotionRow, null, number>({
    tab: 1,
    query: null,
    alwaysFresh: true,
    load: (dataType, _, pageIndex, pageSize, answer) =>
      PromotionService.allPromotion({ pageIndex, pageSize, dataType, storeId: user.fkId }, answer),
  });

  override state: FrameState = {
    pageTitle: '促销大全',
    menuLeftIcon: isOff(this.getNavigationParams<'Promotions'>().showBack) ? '' : undefined,
  };

  override _render() {
    return (
      <TabbedListView
        lists={this.lists}
        tabs={promotionTabs}
        emptyText="暂无促销活动"
        renderItem={({ item }) => (
          <PromotionCard item={item} onPress={() => NavigateHelper.navigate('PromotionDetail', item)} />
        )}
      />
    );
  }
}
