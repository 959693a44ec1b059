import type { ReactNode } from 'react';
import { RefreshControl, ScrollView, StyleSheet, View } from 'react-native';
import { PunchSlots } from '@/components/office/PunchSlots';
import type { Command } from '@/core/events';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Badge } from '@/kit/Badge';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label, Run } from '@/kit/Label';
import { PullFrame } from '@/kit/lists/PullFrame';
import { Head } from '@/kit/lists/parts';
import { Onward } from '@/kit/Onward';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { UNSET_SLOTS } from '@/models/office/punches';
import { plainLines } from '@/models/office/texts';
import type { PunchSlot } from '@/services/office/punching';
import type { TodayReport } from '@/services/office/reports';
import { SupplierWorkService } from '@/services/office/work';
import { SupplierTabHeader } from './SupplierTabHeader';

interface State extends FrameState {
  refreshing: boolean;
  todayCheck?: PunchSlot[];
  /** null: there is none yet. */
  todayDaily?: Pick<TodayReport, 'SubmitContent' | 'PlanContent'> | null;
  dailyNewMessage: boolean;
  approvalNewMessage: boolean;
}

/** The office tab: today's punches, today's report, and the way to approvals. */
export default class SupplierWorkMain extends BasePage<State> {
  override state: State = {
    showTitleBar: false,
    statusBarColor: theme.cardColor,
    statusBarStyle: 'dark-content',
    refreshing: false,
    dailyNewMessage: false,
    approvalNewMessage: false,
  };

  override _componentDidMount() {
    this.onNewDay(() => {
      this.forget();
      this.refresh();
    });
    this.keepFresh();
    this.refresh();
  }

  private forget = () => this.setState({ todayCheck: undefined, todayDaily: undefined });

  /** On a shared phone the punches and the report of another never stand here as one's own. */
  override account_login_refresh() {
    this.forget();
  }

  override parseCommander([command, told]: Command) {
    if (command === 'global_clockin_add') {
      // A punch may end after its page has been left. Until it has been read it doesn't stand there as still to be made.
      this.setState({ todayCheck: undefined });
      this.refresh();
    } else if (command === 'global_report_add') {
      this.setState({ todayDaily: told });
    } else if (command === 'office_has_newmessage') {
      this.setState({ dailyNewMessage: told.dailyNew, approvalNewMessage: told.approvalNew });
    }
  }

  override refresh() {
    GlobalContext.getApprovalNewMessage();
    this.getTodayCheckIn();
    this.getTodayDaily();
  }

  private getTodayCheckIn() {
    SupplierWorkService.getOpenPunches(
      this.latest('slots', (ok, slots) => {
        this.setState({ refreshing: false });
        if (ok) this.setState({ todayCheck: slots.length ? slots : UNSET_SLOTS });
      }),
    );
  }

  private getTodayDaily = () =>
    SupplierWorkService.getReportTodayRecord(
      this.latest('report', (ok, report) => ok && this.setState({ todayDaily: report ?? null })),
    );

  private onScrollRefresh = () => {
    this.setState({ refreshing: true });
    this.refresh();
  };

  private toClockInMain = (routeName: 'ClockIn' | 'Algorithm') => NavigateHelper.navigate('ClockInMain', { routeName });

  private renderMore(isNew: boolean, name: string, open: () => void): ReactNode {
    return (
      <Touch role="link" aria-label={isNew ? `更多${name}，有新的` : `更多${name}`} style={styles.more} onPress={open}>
        {isNew ? <Badge type="dot" /> : null}
        <Label type="gray" size="sm" text="更多" />
        <Onward />
      </Touch>
    );
  }

  private openReports = (route: 'ReportMain' | 'ReportAdd') =>
    NavigateHelper.navigate(route, { refresh: () => this.getTodayDaily() });

  private renderReport(): ReactNode {
    const { todayDaily } = this.state;
    return (
      <Touch style={styles.report} onPress={() => this.openReports('ReportAdd')}>
        {todayDaily ? (
          <>
            <Label numberOfLines={3} text={`今日工作：${plainLines(todayDaily.SubmitContent)}`} />
            <Label type="gray" numberOfLines={3} text={`明日计划：${plainLines(todayDaily.PlanContent)}`} />
          </>
        ) : (
          <Label type="gray">
            {todayDaily === null ? '今日还未提交日报，' : null}
            <Run type="link">立即填写</Run>
          </Label>
        )}
      </Touch>
    );
  }

  override _render() {
    const { refreshing, todayCheck, dailyNewMessage, approvalNewMessage } = this.state;
    const toApprovals = () => NavigateHelper.navigate('ApprovalMain');
    return (
      <View style={pageStyles.flex1}>
        <SupplierTabHeader />
        <PullFrame onPull={this.onScrollRefresh}>
          <ScrollView
            style={pageStyles.flex1}
            contentContainerStyle={pageStyles.cards}
            refreshControl={<RefreshControl refreshing={false} onRefresh={this.onScrollRefresh} />}
          >
            <Head reloading={refreshing} />
            <Card title="打卡" side={this.renderMore(false, '打卡', () => this.toClockInMain('Algorithm'))}>
              <View style={styles.slots}>
                <PunchSlots slots={todayCheck} onPress={() => this.toClockInMain('ClockIn')} />
              </View>
            </Card>
            <Card title="汇报" side={this.renderMore(dailyNewMessage, '汇报', () => this.openReports('ReportMain'))}>
              {this.renderReport()}
            </Card>
            <Card title="审批" side={this.renderMore(approvalNewMessage, '审批', toApprovals)}>
              <Touch style={styles.approvals} aria-label="新增审批" onPress={toApprovals}>
                <Icon icon="add-circle-line" size={26} color={theme.textColor} />
                <Label type="gray" size="sm" text="请假、报销、出差等申请" />
              </Touch>
            </Card>
          </ScrollView>
        </PullFrame>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  slots: { paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardPadding },
  more: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    height: theme.touchSize,
    marginVertical: -6,
  },
  report: { gap: 6, minHeight: theme.touchSize, paddingHorizontal: theme.cardPadding, paddingBottom: 12 },
  approvals: { alignItems: 'center', justifyContent: 'center', gap: 6, minHeight: 90, paddingBottom: 12 },
});
