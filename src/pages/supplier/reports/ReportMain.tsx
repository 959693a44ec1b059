import { StyleSheet, View } from 'react-native';
import { Face } from '@/components/account/Face';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getCurrentDate, getNextDate, readDate, stampDate } from '@/core/utils/dates';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { DateSelect } from '@/kit/fields/DateSelect';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Label, Run } from '@/kit/Label';
import { RefreshListView } from '@/kit/lists/RefreshListView';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { plainLines } from '@/models/office/texts';
import type { ReceivedReport } from '@/services/office/reports';
import { SupplierWorkService } from '@/services/office/work';
import { NO_TIME, openReportTimeFilter, type ReportTime } from './ReportTimeFilter';

const WEEK = '日一二三四五六';

interface RowProps {
  report: ReceivedReport;
  onPress: () => void;
}

const ReportRow = ({ report, onPress }: RowProps) => (
  <Touch onPress={onPress} style={styles.row}>
    <View style={styles.head}>
      <View>
        <Face path={report.Face} size={40} />
        {report.IsRead === 0 ? <View style={styles.dot} accessible aria-label="未读" /> : null}
      </View>
      <Label bold style={pageStyles.flex1} text={report.UserName} />
      <Label type="lightgray" size="xs" number text={stampDate(report.SubmitTime, 'yyyy-MM-dd HH:mm')} />
    </View>
    {[
      ['今日工作：', report.SubmitContent],
      ['明日计划：', report.PlanContent],
    ].map(([title, text]) => (
      <Label key={title} size="sm">
        <Run type="gray">{title}</Run>
        {plainLines(text) || '无'}
      </Label>
    ))}
  </Touch>
);

/** The daily reports that colleagues have written to the user, a day at a time. */
export default class ReportMain extends BasePage<FrameState> {
  override state: FrameState = { pageTitle: '看汇报' };
  /** Chosen in the time filter; the list goes by the day alone. */
  private time: ReportTime = NO_TIME;

  private list = this.pagedList<ReceivedReport, { signDate: string }>({
    query: { signDate: getCurrentDate() },
    load: (query, pageIndex, pageSize, answer) =>
      SupplierWorkService.getReportList({ ...query, pageIndex, pageSize }, (...reply) => {
        answer(...reply);
        if (!reply[0]) return;
        // The office's dot goes out with the newest report.
        const { rows } = reply[1];
        GlobalContext.getApprovalNewMessage(({ RecordId }) =>
          rows.some(({ Id }) => Id === RecordId) ? { RecordId } : {},
        );
      }),
  });

  override _componentDidMount() {
    this.onWake();
    this.refresh();
  }

  private show = (signDate: string) => this.list.refresh({ signDate });
  /** The user's own report shows in the office too. */
  private write = () => NavigateHelper.navigate('ReportAdd', { refresh: this.refreshAll });

  private open = (report: ReceivedReport) => {
    if (!(report.Id > 0)) return this.write();
    const refresh = () => this.alive && this.list.renew(report, 'Id');
    NavigateHelper.navigate('ReportDetail', { id: report.Id, refresh });
  };

  private filter = () =>
    openReportTimeFilter(this.time, (time) => {
      this.time = time;
    });

  private renderStep(icon: IconName, name: string, days: number) {
    const { signDate } = this.list.query;
    return (
      <Touch aria-label={name} onPress={() => this.show(getNextDate(signDate, days))} style={styles.step}>
        <Icon icon={icon} size={22} color={theme.textSecond} />
      </Touch>
    );
  }

  override _render() {
    const { signDate } = this.list.query;
    const weekday = `周${WEEK[readDate(signDate).getDay()]}`;
    return (
      <View style={pageStyles.flex1}>
        <View style={styles.days}>
          {this.renderStep('arrow_left', '前一天', -1)}
          <DateSelect type="day" currentDate={signDate} placeholder="请选择日期" onChanged={this.show} />
          <Touch aria-label={`${weekday} 时间筛选`} reach={10} onPress={this.filter}>
            <Label type="gray" text={weekday} />
          </Touch>
          {this.renderStep('arrow_right', '后一天', 1)}
        </View>
        <RefreshListView
          key={signDate}
          list={this.list}
          emptyText="这一天还没有收到汇报"
          renderItem={({ item }) => <ReportRow report={item} onPress={() => this.open(item)} />}
          contentContainerStyle={styles.list}
        />
        <FootBar>
          <Button size="lg" type="primary" title="写日报" onPress={this.write} />
        </FootBar>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  days: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    height: 52,
    backgroundColor: theme.cardColor,
  },
  step: { width: theme.touchSize, height: theme.touchSize, alignItems: 'center', justifyContent: 'center' },
  list: { paddingBottom: theme.cardGap },
  row: {
    gap: 8,
    marginHorizontal: theme.cardGap,
    marginTop: theme.cardGap,
    padding: theme.cardPadding,
    borderRadius: theme.cardRadius,
    backgroundColor: theme.cardColor,
  },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  dot: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 10,
    height: 10,
    borderWidth: 1,
    borderColor: theme.cardColor,
    borderRadius: 5,
    backgroundColor: theme.priceColor,
  },
});
