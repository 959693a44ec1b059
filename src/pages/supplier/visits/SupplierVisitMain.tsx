import { StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { VisitBody } from '@/components/customers/VisitBody';
import { reasonOf } from '@/core/answer';
import { wholesale } from '@/core/context/wholesale';
import { afterPress } from '@/core/flow/afterPress';
import { ListStatus } from '@/core/flow/pagedList';
import { NavigateHelper } from '@/core/navigation/navigate';
import { present } from '@/core/utils/clock';
import { formatDate } from '@/core/utils/dates';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { ClerkService } from '@/services/customers/clerk';
import type { Visit } from '@/services/customers/visits';
import { isClerk } from '@/services/identity';
import { type DayStripProps, VisitDayStrip } from './VisitDayStrip';

interface State extends FrameState {
  monthCounts: DayStripProps['monthCounts'];
}

const two = (value: number) => String(value).padStart(2, '0');
const thisMonth = () => formatDate(present(), 'yyyy-MM');

/** What a clerk has visited, by month or day. */
export default class SupplierVisitMain extends BasePage<State> {
  private params = this.getNavigationParams<'SupplierVisitMain'>();
  private clerkId = Number(this.params.clerkId) || 0;
  /** The current month, as of the last time that a new day began. */
  private month = thisMonth();
  private list = this.pagedList<Visit, string>({
    query: this.params.dateTime || this.month,
    load: (signDate, pageIndex, pageSize, done) =>
      ClerkService.getSignBookList({ clerkId: this.clerkId, signDate, pageIndex, pageSize }, done),
  });

  override state: State = {
    pageTitle: this.clerkId > 0 ? '拜访记录' : '我的拜访',
    menuRightIcon: wholesale.canOperate('YD_M_BF') && isClerk() ? 'add' : undefined,
    monthCounts: [],
  };

  override _componentDidMount() {
    this.onNewDay(() => {
      const isCurrent = this.list.query === this.month;
      // What could not be read is asked for again.
      if (this.month === thisMonth() && this.list.state.refreshStatus !== ListStatus.failed) return;
      this.month = thisMonth();
      const [year, month] = this.month.split('-').map(Number);
      if (isCurrent) this.choose(year, month, 0);
    });
    this.onWake();
    this.refresh();
  }

  override refresh() {
    this.list.refresh();
    this.loadCounts();
  }

  private loadCounts() {
    const [year, month] = this.list.query.split('-').map(Number);
    ClerkService.getVisitMonthReport(
      { clerkId: this.clerkId, year, month },
      this.latest('counts', (ok, answer) => {
        if (ok) this.setState({ monthCounts: answer });
        else Toast.outdated(reasonOf(answer));
      }),
    );
  }

  override onRightPress() {
    NavigateHelper.navigate('SupplierVisitAdd', { refresh: this.refresh });
  }

  private choose = (year: number, month: number, day: number) => {
    const isOther = !this.list.query.startsWith(`${year}-${two(month)}`);
    this.list.refresh([year, two(month), ...(day > 0 ? [two(day)] : [])].join('-'));
    if (isOther) this.setState({ monthCounts: [] });
    afterPress(() => this.loadCounts());
  };

  private renderRow = ({ item: visit }: { item: Visit }) => (
    <Card inside style={pageStyles.listCard}>
      {visit.StoreName ? <Label bold text={visit.StoreName} /> : null}
      <Label
        type="gray"
        size="sm"
        style={styles.place}
        text={[visit.Province, visit.City, visit.Area, visit.Address].filter(Boolean).join('')}
      />
      <VisitBody visit={visit} />
    </Card>
  );

  override _render() {
    const [year, month, day = 0] = this.list.query.split('-').map(Number);
    const { rows, refreshStatus } = this.list.state;
    const customers = new Set(rows.map((visit) => visit.StoreId ?? 0).filter((id) => id > 0));
    const isKnown = rows.length > 0 || refreshStatus === ListStatus.empty;
    // Rows that are not loaded yet may be of further customers.
    const count = `拜访${customers.size}家${this.list.isComplete ? '' : '以上'}`;
    return (
      <View style={pageStyles.flex1}>
        <VisitDayStrip
          year={year}
          month={month}
          day={day}
          monthCounts={this.state.monthCounts}
          dateChange={this.choose}
        />
        <CustomerLine name={this.params.clerkName} />
        <Label type="gray" size="sm" number style={styles.count} text={isKnown ? count : ' '} />
        <RefreshListView
          list={this.list}
          emptyText={day ? '这一天还没有拜访记录' : '这个月还没有拜访记录'}
          renderItem={this.renderRow}
          style={pageStyles.flex1}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  count: { paddingHorizontal: theme.cardPadding + theme.cardGap, paddingVertical: 8 },
  place: { marginTop: 2, marginBottom: 8 },
});
