import { StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { narrows } from '@/kit/bars/FilterFrame';
import { Figure } from '@/kit/Figure';
import { daysText } from '@/kit/fields/DayRows';
import { Icon } from '@/kit/Icon';
import type { TableIcon } from '@/kit/iconTable';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { lineBelow, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { ClerkService } from '@/services/customers/clerk';
import type { Receipt } from '@/services/figures/clerkReports';
import { clerkIn } from './clerk';
import { NO_RECEIPT_FILTER, RANGES } from './receiptFilter';
import type { AchievementReturnFilterValue } from './routes';

const ICONS: Record<string, TableIcon | undefined> = {
  支付宝: 'pay_alipay',
  微信支付: 'pay_wechat',
  预存款支付: 'pay_prestore',
  授信支付: 'pay_credit',
  转账汇款: 'pay_remit',
  刷卡: 'pay_card',
};

/** Which days the list covers. */
const spanText = (filter: AchievementReturnFilterValue) =>
  daysText(filter) || RANGES.find((one) => one.dateType === filter.dateType)?.name;

/** The payments that came in on a clerk's orders. */
export default class AchievementReturnDetail extends BasePage {
  private params = this.getNavigationParams<'AchievementReturnDetail'>();
  private clerkId = clerkIn(this.params);
  private list = this.pagedList<Receipt, AchievementReturnFilterValue>({
    query: { ...NO_RECEIPT_FILTER, beginTime: this.params.beginTime ?? '', endTime: this.params.endTime ?? '' },
    load: (filter, pageIndex, pageSize, answer) =>
      ClerkService.getAchievementDetail({ ...filter, clerkId: this.clerkId, pageIndex, pageSize }, answer),
  });

  override state: FrameState = { pageTitle: '回款明细', menuRightIcon: 'filter' };

  override _componentDidMount() {
    this.onNewDay();
    this.refresh();
  }

  override onRightPress() {
    const callback = (filter: AchievementReturnFilterValue) => {
      this.list.refresh(filter);
      this.setState({ menuRightIcon: narrows(filter, NO_RECEIPT_FILTER) ? 'filter_on' : 'filter' });
    };
    NavigateHelper.navigate('AchievementReturnFilter', { ...this.list.query, callback });
  }

  private renderItem = ({ item }: { item: Receipt }) => (
    <View style={styles.row}>
      <Icon icon={ICONS[item.PaymentName ?? ''] ?? 'pay_cash'} size={30} />
      <View style={styles.texts}>
        <View style={pageStyles.line}>
          <Label style={pageStyles.flex1} text={item.PaymentName} />
          <Figure type="danger" size="lg" text={amountText(item.TotalAmount)} />
        </View>
        <Label type="gray" size="sm" text={item.UserName} />
        <Label type="gray" size="sm" number text={item.OddNumber} />
        <Label type="lightgray" size="xs" number text={item.AddTime} />
      </View>
    </View>
  );

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <CustomerLine name={this.params.clerkName} />
        <Label type="gray" size="sm" number align="center" style={styles.span} text={spanText(this.list.query)} />
        <RefreshListView list={this.list} shape="rows" emptyText="没有符合条件的回款" renderItem={this.renderItem} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  span: { paddingVertical: 8 },
  row: {
    ...lineBelow,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: theme.cardPadding,
    backgroundColor: theme.cardColor,
  },
  texts: { flex: 1, minWidth: 0, gap: 2 },
});
