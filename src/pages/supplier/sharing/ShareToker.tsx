import { ScrollView, StyleSheet, View } from 'react-native';
import { Block } from '@/components/figures/Block';
import { PeriodSwitch, thisPeriod } from '@/components/figures/PeriodHead';
import { RateRing } from '@/components/figures/RateRing';
import { TrendChart } from '@/components/figures/TrendChart';
import { FuncSec, type MenuEntry } from '@/components/site/FuncSec';
import { reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { toFloat, toInt } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { DistributionService, type ExpansionGoal } from '@/services/distribution/distribution';
import type { Period } from '@/services/figures/clerkReports';

type Totals = { ExpandCount?: number; CurMonthExpandCount?: number };
type NewCustomers = { Label: string; CustomCount?: number }[];

const MENU: MenuEntry[] = [
  { title: '分享商城', icon: 'icon_mall', link: 'SupplierMall' },
  { title: '分享商品', icon: 'icon_goods', link: 'SupplierProductList' },
  { title: '分享活动', icon: 'icon_promotion', link: 'PromotionList', linkParameter: {} },
  { title: '分享名片', icon: 'icon_customer', link: 'ShareCard' },
];

const Tiles = ({ tiles }: { tiles: [name: string, count: unknown][] }) => (
  <View style={styles.tiles}>
    {tiles.map(([name, count]) => (
      <View key={name} style={styles.tile}>
        <Figure text={toInt(count)} />
        <Label type="gray" size="sm" text={name} />
      </View>
    ))}
  </View>
);

/** Whom the member of staff has won, and what can be shared to win more. */
export default class ShareToker extends BasePage<FrameState & Period> {
  private totals = this.askedFigures<Totals>((done) =>
    DistributionService.getCustomerStatistics(reading((totals) => totals ?? {}, done)),
  );
  /** Only sales clerks have goals. */
  private goal =
    num(user.manager.DutyType) === 1
      ? this.askedFigures<ExpansionGoal>((done) => DistributionService.getCompletionRatio(this.period(), done))
      : undefined;
  private report = this.askedFigures<NewCustomers>((done) =>
    DistributionService.getAddCustomerReport(this.period(), done),
  );

  override state: FrameState & Period = { pageTitle: '分享拓客', ...thisPeriod() };

  override _componentDidMount() {
    this.onNewDay(this.totals.load);
    this.keepFresh();
    this.refresh();
  }

  private period() {
    const { dateType, dateTime } = this.state;
    return { dateType, dateTime };
  }

  private loadPeriod = () => {
    this.goal?.load();
    this.report.load();
  };

  private timeChange = (period: Period) => this.setState(period, this.loadPeriod);

  override _render() {
    return (
      <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
        <Card>
          <Block of={this.totals} height={78}>
            {({ ExpandCount, CurMonthExpandCount }) => (
              <Tiles
                tiles={[
                  ['拓客总数', ExpandCount],
                  ['本月拓客数', CurMonthExpandCount],
                ]}
              />
            )}
          </Block>
        </Card>
        <FuncSec columns={4} itemSource={MENU} />
        <Card title="新增客户" side={<PeriodSwitch noDay period={this.state} onChange={this.timeChange} />}>
          {this.goal ? (
            <Block of={this.goal} height={248}>
              {({ ExpandCompletionRatio, NewExpandCount, GoalExpandCount }) => (
                <>
                  <Tiles
                    tiles={[
                      ['新增客户数', NewExpandCount],
                      ['目标拓客数', GoalExpandCount],
                    ]}
                  />
                  <RateRing rate={toFloat(ExpandCompletionRatio)} caption="拓客完成率" />
                </>
              )}
            </Block>
          ) : null}
          <Block of={this.report}>
            {(rows) => (
              <TrendChart
                steps={rows.map((row) => (row.Label ?? '').slice(5))}
                lines={[{ name: '新增客户数', values: rows.map((row) => num(row.CustomCount)) }]}
              />
            )}
          </Block>
        </Card>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  tiles: { flexDirection: 'row', paddingVertical: 14 },
  tile: { flex: 1, alignItems: 'center', gap: 2 },
});
