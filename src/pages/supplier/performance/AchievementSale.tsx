import { ScrollView, StyleSheet, View } from 'react-native';
import { CustomerLine } from '@/components/customers/CustomerLine';
import { type AskedBlock, Block, type Loaded } from '@/components/figures/Block';
import { daysOf, PeriodHead, thisPeriod } from '@/components/figures/PeriodHead';
import { RateRing } from '@/components/figures/RateRing';
import { SharePie } from '@/components/figures/SharePie';
import { TrendChart } from '@/components/figures/TrendChart';
import { reading } from '@/core/answer';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { SwitchBtn } from '@/kit/fields/SwitchBtn';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { ClerkService } from '@/services/customers/clerk';
import type { Period, Point, SalesGoal, SalesReport } from '@/services/figures/clerkReports';
import { clerkIn } from './clerk';

interface State extends FrameState, Period {
  /** 0 counts orders, 1 adds up their amounts. */
  reportType: number;
  curveType: number;
  /** A place in `GROUPS`. */
  orderType: number;
}

const MEASURES = ['订单数量', '销售金额'];
const GROUPS = ['订单来源', '订单类型', '支付方式'];

const groupsOf = ({ OrderSource, OrderType, PaymentType }: SalesReport, orderType: number) =>
  [
    OrderSource?.map((one) => ({ name: one.SourceName, value: num(one.SourceCount) })),
    OrderType?.map((one) => ({ name: one.TypeName, value: num(one.TypeCount) })),
    PaymentType?.map((one) => ({ name: one.PaymentName, value: num(one.PaymentCount) })),
  ][orderType] ?? [];

/** What a clerk has sold and collected in a period, measured by the goals. */
export default class AchievementSale extends BasePage<State> {
  private params = this.getNavigationParams<'AchievementSale'>();
  private clerkId = clerkIn(this.params);

  private goal = this.askedFigures<SalesGoal>((done) =>
    ClerkService.getPerformanceGoalReport(
      this.query,
      reading(([goal = {}]) => goal, done),
    ),
  );
  private report: AskedBlock<SalesReport> = this.askedFigures<SalesReport>(
    (done) => ClerkService.getAchievementReport({ ...this.query, type: this.state.reportType === 1 ? 2 : 1 }, done),
    () => {
      const { content, fault } = this.report;
      if (content || !this.received.content) this.received = { content, fault };
      this.redraw();
    },
  );
  /** The same report, for what does not depend on `reportType`: it stays until the next one has come. */
  private received: Loaded<SalesReport> = {};
  private curve = this.askedFigures<Point[]>((done) =>
    ClerkService.getAchievementCurve({ ...this.query, type: this.state.curveType === 1 ? 2 : 1 }, done),
  );

  override state: State = {
    pageTitle: '销售业绩',
    ...thisPeriod(),
    reportType: 0,
    curveType: 0,
    orderType: 0,
  };

  private initialize = () => {
    this.goal.load();
    this.initReportData();
    this.curve.load();
  };

  private get query() {
    const { dateType, dateTime } = this.state;
    return { clerkId: this.clerkId, dateType, dateTime };
  }

  private initReportData = () => {
    this.setState({ orderType: 0 });
    this.report.load();
  };

  private timeChange = (period: Period) => {
    this.received = {};
    this.setState(period, this.initialize);
  };

  private renderGoal = (goal: SalesGoal) => (
    <View style={styles.goals}>
      {(
        [
          ['销售目标', goal.Goal, '销售完成率', goal.SalesCompletionRate],
          ['回款目标', goal.BackMoneyGoal, '回款完成率', goal.BackMoneyCompletionRate],
        ] as const
      ).map(([name, amount, caption, rate]) => (
        <View key={name} style={styles.goal}>
          <Figure text={amountText(num(amount))} />
          <Label type="gray" size="sm" text={name} />
          <View style={styles.ring}>
            <RateRing rate={num(rate)} caption={caption} />
          </View>
        </View>
      ))}
    </View>
  );

  private renderSpread = (report: SalesReport) => {
    const { reportType, orderType } = this.state;
    const total = num(report.OrderCount);
    return (
      <>
        <View style={styles.groups}>
          <SwitchBtn array={GROUPS} activeIndex={orderType} onSwitch={(next) => this.setState({ orderType: next })} />
        </View>
        <SharePie
          shares={groupsOf(report, orderType)}
          total={reportType === 1 ? amountText(total) : total}
          caption={reportType === 1 ? '订单总额' : '订单总数'}
        />
      </>
    );
  };

  private renderChannels = ({ ReceivedAmount = [], ReceivedCount }: SalesReport) => (
    <SharePie
      percent
      shares={ReceivedAmount.map((one) => ({ name: one.PaymentName, value: num(one.PayablesCount) }))}
      total={amountText(num(ReceivedCount))}
      caption="回款金额"
    />
  );

  private renderCurve = (points: Point[]) => {
    const isMoney = this.state.curveType === 1;
    return (
      <TrendChart
        steps={points.map((one) => one.Label)}
        lines={[{ name: MEASURES[isMoney ? 1 : 0], isMoney, values: points.map((one) => num(one.count)) }]}
      />
    );
  };

  private renderMeasure = (field: 'reportType' | 'curveType', load: () => void) => (
    <SwitchBtn
      array={MEASURES}
      activeIndex={this.state[field]}
      onSwitch={(next) => this.setState({ [field]: next } as Pick<State, typeof field>, load)}
    />
  );

  override _render() {
    const { dateType, dateTime } = this.state;
    const hasSteps = dateType !== 1;
    return (
      <View style={pageStyles.flex1}>
        <CustomerLine name={this.params.clerkName} />
        <PeriodHead period={{ dateType, dateTime }} onChange={this.timeChange} />
        <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
          {hasSteps ? (
            <Card title="目标完成率">
              <Block of={this.goal}>{this.renderGoal}</Block>
            </Card>
          ) : null}
          <Card title="业绩分布" side={this.renderMeasure('reportType', this.initReportData)}>
            <Block of={this.report} again={this.initReportData} height={300}>
              {this.renderSpread}
            </Block>
          </Card>
          {hasSteps ? (
            <Card title="业绩曲线" side={this.renderMeasure('curveType', this.curve.load)}>
              <Block of={this.curve}>{this.renderCurve}</Block>
            </Card>
          ) : null}
          <Card
            title="回款渠道"
            more="回款明细"
            onMore={() =>
              NavigateHelper.navigate('AchievementReturnDetail', {
                ...this.params,
                ...daysOf({ dateType, dateTime }),
              })
            }
          >
            <Block of={this.received} again={this.initReportData} height={260}>
              {this.renderChannels}
            </Block>
          </Card>
        </ScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  goals: { flexDirection: 'row', paddingHorizontal: theme.cardPadding },
  goal: { flex: 1, minWidth: 0, alignItems: 'center' },
  ring: { alignSelf: 'stretch' },
  groups: { flexDirection: 'row', justifyContent: 'flex-end', paddingHorizontal: theme.cardPadding },
});
