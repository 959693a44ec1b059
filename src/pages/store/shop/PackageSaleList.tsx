import { PackageSale } from '@/components/cart/PackageSale';
import { user } from '@/core/context/account';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { isOff } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { type PackageRow, PackedSaleService } from '@/services/cart/packageSale';

const RUNNING = 1000;
const COMING = 1001;
const tabs = [
  { key: RUNNING, name: '正在进行' },
  { key: COMING, name: '即将开始' },
];

/** The packages that run, or begin soon. */
export default class PackageSaleList extends BasePage {
  private lists = this.tabbedLists<PackageRow, null, number>({
    tab: RUNNING,
    elseTab: COMING,
    // What begins and ends moves from one tab to the other.
    alwaysFresh: true,
    query: null,
    load: (status, _, pageIndex, pageSize, answer) =>
      PackedSaleService.getPackageSaleList({ status, storeId: user.fkId, pageIndex, pageSize }, answer),
  });

  override state: FrameState = {
    pageTitle: '套餐列表',
    menuLeftIcon: isOff(this.getNavigationParams<'PackageSaleList'>().showBack) ? '' : undefined,
  };

  override _componentDidMount() {
    this.withSettings();
    this.lists.show(RUNNING);
  }

  override _render() {
    return (
      <TabbedListView
        emptyText="暂无套餐"
        lists={this.lists}
        tabs={tabs}
        renderItem={({ item }) => (
          <Touch
            role="link"
            onPress={() => NavigateHelper.navigate('PackageSaleDetail', { packageList: [item] })}
            style={pageStyles.listCard}
          >
            <PackageSale {...item} priceDigits={wholesale.coreConfig.PriceDigits} />
          </Touch>
        )}
      />
    );
  }
}
