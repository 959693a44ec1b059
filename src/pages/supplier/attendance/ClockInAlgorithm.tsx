import type { ReactNode } from 'react';
import { ScrollView, View } from 'react-native';
import { ClockInCalendar } from '@/components/office/ClockInCalendar';
import { ClockInStatisticBlock } from '@/components/office/ClockInStatisticBlock';
import { reasonOf } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getCurrentDate } from '@/core/utils/dates';
import { getImageUrl } from '@/core/utils/images';
import type { PageProps } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Placeholder } from '@/kit/lists/Placeholder';
import { Onward } from '@/kit/Onward';
import { Toast } from '@/kit/overlays/Toast';
import { Imager } from '@/kit/pictures/Imager';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { hourOf, planned, punchKind, punchResult } from '@/models/office/punches';
import { weekdays } from '@/models/office/rules';
import type { OutPunch, PunchDay, PunchRule, PunchSlot } from '@/services/office/punching';
import { SupplierWorkService } from '@/services/office/work';
import { PeriodPage } from './PeriodPage';
import { sectionStyles as styles } from './sectionStyles';

interface State {
  clockInRule?: PunchRule | null;
  /** What was wrong on the days of the shown month. */
  monthReport: PunchDay[];
  /** Not there while another day is loading. */
  todayCheck?: PunchSlot[];
  outList: OutPunch[];
  /** Why the punches of the day are not there. */
  failure: string;
}

const open = (Id: number) => Id > 0 && NavigateHelper.navigate('ClockInDetail', { clockInId: Id });

/** The user's own punches day by day, and the report of a month. */
export default class ClockInAlgorithm extends PeriodPage<State> {
  protected override identity = 'algorithm';

  constructor(props: PageProps) {
    super(props);
    this.state = {
      pageTitle: '个人统计',
      dateTime: getCurrentDate(),
      monthReport: [],
      outList: [],
      failure: '',
    };
  }

  override refresh() {
    this.getClockInRule();
    this.turnTo(getCurrentDate(), () => {
      this.getClockInResult();
      this.loadDay();
    });
  }

  /** The punches of one day never stand under another. */
  private turnTo = (dateTime: string, then: () => void) =>
    this.setState(
      (now) => (now.dateTime === dateTime ? now : { ...now, dateTime, todayCheck: undefined, outList: [] }),
      then,
    );

  protected override show = (dateTime: string) => {
    const former = this.state.dateTime;
    this.turnTo(dateTime, () => {
      if (this.isReport) return;
      if (former.slice(0, 7) !== dateTime.slice(0, 7) || former.length === 7) this.getClockInResult();
      this.loadDay();
    });
  };

  private getClockInRule = () =>
    SupplierWorkService.getClockInRule(this.latest('rule', (ok, rule) => ok && this.setState({ clockInRule: rule })));

  private getClockInResult() {
    this.setState({ monthReport: [] });
    SupplierWorkService.getClockInResult(
      this.state.dateTime,
      this.latest('month', (ok, answer) => (ok ? this.setState({ monthReport: answer }) : Toast.outdated(answer))),
    );
  }

  private loadDay = () => {
    const { dateTime } = this.state;
    this.setState({ failure: '' });
    SupplierWorkService.getCheckInTodayRecord(
      dateTime,
      this.latest('day', (ok, slots) => {
        if (ok) this.setState({ todayCheck: slots });
        else this.setState({ failure: reasonOf(slots) || '加载失败' });
      }),
    );
    SupplierWorkService.getClockInOutList(
      dateTime,
      this.latest('outside', (ok, answer) => (ok ? this.setState({ outList: answer }) : Toast.outdated(answer))),
    );
  };

  private renderPhoto = (path?: string) => (
    <Imager source={getImageUrl(path, 100, 100)} resizeMode="cover" style={styles.photo} />
  );

  private renderRule({ GroupId = 0, GroupName, Week, WorkTime, OffWorkTime, ...at }: PunchRule): ReactNode {
    const where = [at.LocationTitle, at.Address].filter(Boolean).join('|');
    return (
      <Card>
        <Touch
          style={styles.row}
          onPress={() =>
            NavigateHelper.navigate('ClockInRuleAdd', { ruleId: GroupId, refresh: () => this.getClockInRule() })
          }
        >
          <View style={styles.texts}>
            <Label size="lg" bold text={GroupName} />
            <Label
              type="gray"
              size="sm"
              number
              text={`打卡时间：${weekdays(Week)}|${hourOf(WorkTime)} - ${hourOf(OffWorkTime)}`}
            />
            <Label type="gray" size="sm" text={`打卡地点：${where}`} />
          </View>
          <Onward />
        </Touch>
      </Card>
    );
  }

  private renderSlot = (slot: PunchSlot, at: number): ReactNode => {
    const kind = punchKind(slot.OpenCheckinDataType);
    const result = punchResult(slot);
    return (
      <Touch key={slot.Id || at} style={[styles.row, at > 0 && styles.line]} onPress={() => open(slot.Id)}>
        <Icon icon={kind === '下班' ? 'sunset-line' : 'sunrise-line'} size={28} color={theme.textSecond} />
        <View style={styles.texts}>
          <Label size="lg" bold number text={hourOf(slot.SchCheckinTime)} />
          {result?.isNormal ? (
            <Label type="gray" size="sm" number text={`${kind}打卡（${result.time}）`} />
          ) : (
            <Label type="warning" size="sm" text={`${kind} ${result?.text || '未打卡'}`} />
          )}
        </View>
        {slot.Id > 0 && !result?.isNormal ? (
          <Touch role="link" reach={12} onPress={() => NavigateHelper.navigate('SupplementApply')}>
            <Label type="link" size="sm" text="异常处理" />
          </Touch>
        ) : null}
        {slot.Id > 0 ? this.renderPhoto(slot.PhotoURL) : null}
      </Touch>
    );
  };

  private renderDay(): ReactNode {
    const { clockInRule, dateTime, todayCheck, outList, failure } = this.state;
    // The rule tells the hours of today alone.
    const slots = todayCheck && dateTime === getCurrentDate() ? planned(todayCheck, clockInRule) : todayCheck;
    return (
      <>
        {clockInRule && Number(clockInRule.Id) > 0 ? this.renderRule(clockInRule) : null}
        <Card>
          {failure ? (
            <Placeholder state="failed" text={failure} again={this.loadDay} />
          ) : !slots ? (
            <Placeholder state="loading" shape="rows" />
          ) : slots.length ? (
            slots.map(this.renderSlot)
          ) : (
            <Placeholder text="当天不用打卡" />
          )}
        </Card>
        {outList.length ? (
          <Card title="外出打卡">
            {outList.map(({ Id, CheckinTime, LocationTitle = '', LocationDetail = '', PhotoURL }, at) => (
              <Touch key={Id || at} style={styles.row} onPress={() => open(Id)}>
                <Icon icon="walk-line" size={28} color={theme.textSecond} />
                <View style={styles.texts}>
                  <Label size="lg" bold number text={hourOf(CheckinTime)} />
                  <Label type="gray" size="sm" text={`${LocationTitle}(${LocationDetail})`} />
                </View>
                {this.renderPhoto(PhotoURL)}
              </Touch>
            ))}
          </Card>
        ) : null}
      </>
    );
  }

  override _render() {
    const { dateTime, monthReport } = this.state;
    return (
      <ScrollView contentContainerStyle={styles.page}>
        <ClockInCalendar
          date={dateTime}
          dayCounts={monthReport}
          dateChange={this.show}
          clickReport={this.isReport ? undefined : this.onClickReport}
        />
        {this.isReport ? <ClockInStatisticBlock type="ownMonth" dateTime={dateTime} /> : this.renderDay()}
      </ScrollView>
    );
  }
}
