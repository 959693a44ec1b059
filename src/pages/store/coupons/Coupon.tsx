import { StyleSheet, View } from 'react-native';
import { type CouponNote, Coupons } from '@/components/marketing/Coupons';
import { NavigateHelper } from '@/core/navigation/navigate';
import { formatDateTime } from '@/core/utils/dates';
import { num, text } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { TabbedListView } from '@/kit/lists/TabbedListView';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { thresholdText } from '@/models/marketing/coupons';
import { isMoneyOff, shownDiscount } from '@/models/marketing/promotionTexts';
import { type CouponCounts, CouponService, type MyCouponRow } from '@/services/marketing/coupon';

interface State extends FrameState {
  counts?: CouponCounts;
}

const UNUSED = 0;
const TABS = [
  { key: UNUSED, name: '未使用', count: 'UnUsed', status: 3 },
  { key: 1, name: '已使用', count: 'Used', status: 6 },
  { key: 2, name: '已过期', count: 'OverUsed', status: 7 },
] as const;

/** How a row stands on its card. */
function toItemModel(row: MyCouponRow) {
  const mode = num(row.DiscountMode);
  return {
    name: text(row.Name),
    showType: isMoneyOff(mode) ? 0 : 1,
    discountValue: shownDiscount(mode, row.DiscountValue),
    discountText: isMoneyOff(mode) ? '满减' : '满折',
    discountName: thresholdText(mode, num(row.MinimumValue)),
    discountTime: `${formatDateTime(row.StartTime)} - ${formatDateTime(row.EndTime)}`,
  };
}

/** The coupons that the store has: to use, used and expired. */
export default class Coupon extends BasePage<State> {
  private lists = this.tabbedLists<MyCouponRow, null, number>({
    tab: UNUSED,
    query: null,
    load: (used, _, pageIndex, pageSize, answer) =>
      CouponService.getMyCouponPage({ used, pageIndex, pageSize }, answer),
  });

  override state: State = { pageTitle: '我的优惠券' };

  override _componentDidMount() {
    this.refresh();
    this.keepFresh();
  }

  override refresh() {
    this.loadCounts();
    this.lists.refresh();
  }

  private loadCounts() {
    CouponService.getMyCouponCount(
      this.latest('counts', (ok, counts) => ok && this.setState({ counts: counts ?? {} })),
    );
  }

  private loadPage = (isReload: boolean, isHeader: boolean, done: () => void) => {
    if (isReload) this.loadCounts();
    this.lists.loadPage(isReload, isHeader, done);
  };

  private use = (coupon: MyCouponRow) => () => NavigateHelper.pushTo('ProductList', { ruleId: num(coupon.Id) || -1 });

  private explain = (coupon: MyCouponRow, deliver: (notes?: readonly CouponNote[]) => void) =>
    CouponService.getCouponInstructions({ ruleId: num(coupon.Id), isApply: num(coupon.IsApply) }, (ok, answer) =>
      deliver(ok ? answer.describes : undefined),
    );

  private renderItem = ({ item }: { item: MyCouponRow }) => {
    const { tab } = this.lists;
    const use = tab === UNUSED ? this.use(item) : undefined;
    return (
      <Coupons
        {...toItemModel(item)}
        receiveStatus={TABS[tab]?.status}
        showDescribe
        style={styles.card}
        onClickNavigate={use}
        onClickEvent={use}
        onExtendDescribe={(_, deliver) => this.explain(item, deliver)}
      />
    );
  };

  override _render() {
    const { counts } = this.state;
    return (
      <View style={pageStyles.flex1}>
        <TabbedListView
          lists={this.lists}
          tabs={TABS.map((tab) => ({ ...tab, count: counts ? num(counts[tab.count]) : '-' }))}
          loadPage={this.loadPage}
          emptyText="暂无优惠券"
          keyExtractor={(row, at) => `${this.lists.tab}_${row.IssueId ?? at}`}
          renderItem={this.renderItem}
        />
        <FootBar>
          <Button type="primary" size="lg" title="去领券中心" onPress={() => NavigateHelper.pushTo('CouponList')} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({ card: { marginHorizontal: theme.cardGap, marginBottom: theme.cardGap } });
