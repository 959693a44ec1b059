import { StyleSheet, View } from 'react-native';
import { VisitBody } from '@/components/customers/VisitBody';
import { NavigateHelper } from '@/core/navigation/navigate';
import type { Pages } from '@/core/navigation/pages';
import { present } from '@/core/utils/clock';
import { formatDate } from '@/core/utils/dates';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { DateSelect } from '@/kit/fields/DateSelect';
import { Icon } from '@/kit/Icon';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { ClerkService } from '@/services/customers/clerk';
import type { Visit } from '@/services/customers/visits';

/** The visits that a customer was paid in a month. */
export default class SupplierVisitList extends BasePage {
  private params = this.getNavigationParams<Pages['SupplierVisitList'] & object>();
  private list = this.pagedList<Visit, string>({
    query: this.params.dateTime || formatDate(present(), 'yyyy-MM'),
    load: (signDate, pageIndex, pageSize, done) =>
      ClerkService.getSignBookList({ storeId: this.params.storeId, signDate, pageIndex, pageSize }, done),
  });

  override state: FrameState = { pageTitle: '拜访记录', menuRightIcon: 'add' };

  override onRightPress() {
    const { storeId, storeName } = this.params;
    NavigateHelper.navigate('SupplierVisitAdd', { storeId, storeName, refresh: this.refreshAll });
  }

  private renderRow = ({ item }: { item: Visit }) => (
    <Card inside style={pageStyles.listCard}>
      <VisitBody visit={item} />
    </Card>
  );

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.month}>
          <Icon icon="calendar-line" size={18} color={theme.textSecond} />
          <DateSelect
            type="month"
            currentDate={this.list.query}
            placeholder="请选择时间"
            onChanged={(month) => this.list.refresh(month)}
          />
        </View>
        <RefreshListView
          list={this.list}
          emptyText="这个月还没有拜访记录"
          renderItem={this.renderRow}
          style={pageStyles.flex1}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  month: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: theme.rowHeight,
    paddingHorizontal: theme.cardPadding,
    marginBottom: theme.cardGap,
    backgroundColor: theme.cardColor,
  },
});
