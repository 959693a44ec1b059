import { ScrollView, StyleSheet, View } from 'react-native';
import { Block } from '@/components/figures/Block';
import { PeriodSwitch, thisPeriod } from '@/components/figures/PeriodHead';
import { TrendChart } from '@/components/figures/TrendChart';
import { BalanceHead } from '@/components/payment/BalanceHead';
import { NavigateHelper } from '@/core/navigation/navigate';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { FitLabel } from '@/kit/FitLabel';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { ClerkService } from '@/services/customers/clerk';
import type { CommissionReport, Period, Point } from '@/services/figures/clerkReports';
import { clerkIn } from './clerk';

interface Curves {
  SalesRoyalty?: Point[];
  ManageRoyalty?: Point[];
}

/** A change in percent; without anything to compare with, a dash. */
function Ratio({ name, value }: { name: string; value?: number | string }) {
  const change = num(value);
  const type = change > 0 ? 'danger' : 'success';
  return (
    <View style={styles.ratio}>
      <View style={styles.change}>
        {change ? (
          <Icon
            icon={change > 0 ? 'up' : 'down'}
            size={18}
            color={change > 0 ? theme.priceColor : theme.successColor}
          />
        ) : null}
        <FitLabel type={value ? type : 'gray'} number text={value ? `${change > 0 ? '+' : ''}${value}%` : '--'} />
      </View>
      <Label type="gray" size="sm" text={name} />
    </View>
  );
}

/** What a clerk has earned, and how that went. */
export default class AchievementRoyalty extends BasePage<FrameState & Period> {
  private params = this.getNavigationParams<'AchievementRoyalty'>();
  private clerkId = clerkIn(this.params);

  private report = this.askedFigures<CommissionReport>((done) => ClerkService.getPerformanceReport(this.clerkId, done));
  private curves = this.askedFigures<Curves>((done) => {
    const { dateType, dateTime } = this.state;
    ClerkService.getPerformanceCurve({ clerkId: this.clerkId, dateType, dateTime }, done);
  });

  override state: FrameState & Period = { pageTitle: '业绩提成', menuRightText: '明细', ...thisPeriod() };

  override _componentDidMount() {
    this.onNewDay(this.report.load);
    this.refresh();
  }

  override onRightPress() {
    this.toDetails();
  }

  private toDetails = () => NavigateHelper.navigate('AchievementRoyaltyDetail', this.params);

  private timeChange = (period: Period) => this.setState(period, this.curves.load);

  private renderAmount = (name: string, amount?: number) => (
    <Touch key={name} role="link" onPress={this.toDetails} style={styles.figure}>
      <Figure text={amountText(num(amount))} />
      <Label type="gray" size="sm" text={name} />
    </Touch>
  );

  private renderReport = (report: CommissionReport) => (
    <>
      <View style={styles.row}>
        {this.renderAmount('销售提成', report.SalesAmount)}
        {this.renderAmount('管理提成', report.ManagementAmount)}
        {this.renderAmount('未结算提成', report.UnSettleAmount)}
      </View>
      <View style={[styles.row, styles.below]}>
        {this.renderAmount('本月销量', report.CurrentMonthSalesAmount)}
        <Ratio name="同比" value={report.Sale_Year_Ratio} />
        <Ratio name="环比" value={report.Sale_Month_Ratio} />
      </View>
      <View style={[styles.row, styles.below]}>
        {this.renderAmount('本月提成', report.CurrentMonthPercentage)}
        <Ratio name="同比" value={report.Percentage_Year_Ratio} />
        <Ratio name="环比" value={report.Percentage_Month_Ratio} />
      </View>
    </>
  );

  private renderCurves = ({ SalesRoyalty = [], ManageRoyalty = [] }: Curves) => (
    <TrendChart
      steps={(ManageRoyalty.length ? ManageRoyalty : SalesRoyalty).map((one) => one.Label)}
      lines={[
        { name: '销售提成', isMoney: true, values: SalesRoyalty.map((one) => num(one.count)) },
        { name: '管理提成', isMoney: true, values: ManageRoyalty.map((one) => num(one.count)) },
      ]}
    />
  );

  override _render() {
    const { content } = this.report;
    return (
      <View style={pageStyles.flex1}>
        <Touch role="link" onPress={this.toDetails}>
          <BalanceHead
            title={`${this.params.clerkName ?? ''} 累计提成`.trim()}
            text={content ? amountText(num(content.TotalAmount)) : '-'}
          />
        </Touch>
        <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
          <UnderHead>
            <Card>
              <Block of={this.report}>{this.renderReport}</Block>
            </Card>
          </UnderHead>
          <Card title="提成曲线" side={<PeriodSwitch noDay period={this.state} onChange={this.timeChange} />}>
            <Block of={this.curves}>{this.renderCurves}</Block>
          </Card>
        </ScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', marginHorizontal: theme.cardPadding, paddingVertical: 12 },
  below: lineAbove,
  figure: { flex: 1, minWidth: 0, alignItems: 'center', gap: 2 },
  ratio: { flex: 1, minWidth: 0, alignItems: 'center', gap: 2 },
  change: { flexDirection: 'row', alignItems: 'center', maxWidth: '100%', minHeight: 26, paddingHorizontal: 2 },
});
