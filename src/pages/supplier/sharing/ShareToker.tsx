import { ScrollView, StyleSheet, View } from 'react-native';
import { Block, type Loaded, toBlock } from '@/components/figures/Block';
import { RateRing } from '@/components/figures/RateRing';
import { TrendChart } from '@/components/figures/TrendChart';
import { type PeriodKind, SwitchTimeChoose } from '@/components/office/SwitchTimeChoose';
import { FuncSec, type MenuEntry } from '@/components/orders/FuncSec';
import { user } from '@/core/context/account';
import { stampToTime } from '@/core/utils/dates';
import { toFloat, toInt } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState, type PageProps } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { DistributionService, type ExpansionGoal } from '@/services/distribution/distribution';

type Totals = { ExpandCount?: number; CurMonthExpandCount?: number };
type NewCustomers = { Label: string; CustomCount?: number }[];

interface State extends FrameState {
  totals: Loaded<Totals>;
  goal: Loaded<ExpansionGoal>;
  report: Loaded<NewCustomers>;
  dateType: 2 | 3 | 4;
  dateTime: string;
}

const KINDS: Partial<Record<PeriodKind, 3 | 4>> = { quarter: 3, year: 4 };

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
export default class ShareToker extends BasePage<State> {
  /** Only sales clerks have goals. */
  private hasGoal = num(user.manager.DutyType) === 1;

  constructor(props: PageProps) {
    super(props);
    const dateTime = stampToTime(Date.now(), 'yyyy-MM');
    this.state = { pageTitle: '分享拓客', totals: {}, goal: {}, report: {}, dateType: 2, dateTime };
  }

  override _componentDidMount() {
    this.loadTotals();
    this.loadPeriod();
  }

  private loadTotals = () => {
    this.setState({ totals: {} });
    DistributionService.getCustomerStatistics(
      this.latest('totals', (ok, totals) =>
        toBlock<Totals>((block) => this.setState({ totals: block }))(
          ...(ok ? ([true, totals ?? {}] as const) : ([false, totals] as const)),
        ),
      ),
    );
  };

  private loadPeriod = () => {
    if (this.hasGoal) this.loadGoal();
    this.loadReport();
  };

  private loadGoal = () => {
    const { dateType, dateTime } = this.state;
    this.setState({ goal: {} });
    const done = toBlock<ExpansionGoal>((goal) => this.setState({ goal }));
    DistributionService.getCompletionRatio({ dateType, dateTime }, this.latest('goal', done));
  };

  private loadReport = () => {
    const { dateType, dateTime } = this.state;
    this.setState({ report: {} });
    const done = toBlock<NewCustomers>((report) => this.setState({ report }));
    DistributionService.getAddCustomerReport({ dateType, dateTime }, this.latest('report', done));
  };

  private timeChange = (kind: PeriodKind, dateTime: string) =>
    this.setState({ dateType: KINDS[kind] ?? 2, dateTime }, this.loadPeriod);

  override _render() {
    const { totals, goal, report, dateTime } = this.state;
    return (
      <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
        <Card>
          <Block of={totals} again={this.loadTotals} height={78}>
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
        <Card
          title="新增客户"
          side={<SwitchTimeChoose type="month" noDay beginTime={dateTime} onChanged={this.timeChange} />}
        >
          {this.hasGoal ? (
            <Block of={goal} again={this.loadGoal} height={248}>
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
          <Block of={report} again={this.loadReport}>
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
