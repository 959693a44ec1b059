import { ScrollView, StyleSheet, View } from 'react-native';
import { CustomerList } from '@/components/customers/customerList';
import { Block } from '@/components/figures/Block';
import { FigureGrid } from '@/components/figures/FigureGrid';
import { PeriodHead, thisPeriod } from '@/components/figures/PeriodHead';
import { RateRing } from '@/components/figures/RateRing';
import { TrendChart } from '@/components/figures/TrendChart';
import { wholesale } from '@/core/context/wholesale';
import { NavigateHelper } from '@/core/navigation/navigate';
import { toFloat } from '@/core/utils/numbers';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { pageStyles } from '@/kit/pageStyles';
import { theme } from '@/kit/theme';
import {
  type CustomerOrderReport,
  type CustomerVisitReport,
  clerkReports,
  type Period,
} from '@/services/figures/clerkReports';
import { isClerk } from '@/services/identity';

interface State extends FrameState {
  period: Period;
}

/** "2026-12-05" and "2026-12" without their year. */
const steps = (detail: readonly { Label: string }[]) => detail.map(({ Label }) => Label.slice(5));

/** How many customers ordered in a period, and how well they were visited. */
export default class SupplierRelationship extends BasePage<State> {
  override state: State = { pageTitle: '客情关系', period: thisPeriod() };
  private orders = this.askedFigures<CustomerOrderReport>((done) =>
    clerkReports.getCustomerOrderReport(this.state.period, done),
  );
  private visits = this.askedFigures<CustomerVisitReport>((done) =>
    clerkReports.getCustomerVisitReport(this.state.period, done),
  );

  override _componentDidMount() {
    this.renewRights();
    this.refresh();
  }

  private loadBlocks = () => {
    this.orders.load();
    this.visits.load();
  };

  private changePeriod = (period: Period) => this.setState({ period }, this.loadBlocks);

  private isLong = () => this.state.period.dateType > 1;

  private renderOrders(open?: () => void) {
    return (
      <Card>
        <ListRow
          title={<Label role="heading" size="lg" bold text="客户下单" />}
          icon={<Icon icon="icon_reserve" size={20} color={theme.textSecond} />}
          bottomSeparator="full"
          onPress={open}
        />
        <View style={styles.inside}>
          <Block of={this.orders} height={300}>
            {({ OrderCustomerCount: ordered = 0, GovernCustomerCount: all = 0, Detail = [] }) => (
              <>
                <FigureGrid
                  figures={[
                    { name: '下单客户数', text: ordered, onPress: open },
                    { name: '总客户数', text: all, onPress: open },
                  ]}
                />
                <RateRing rate={all > 0 ? toFloat((ordered / all) * 100) : 0} caption="客户下单率" />
                {this.isLong() ? (
                  <TrendChart
                    steps={steps(Detail)}
                    lines={[
                      { name: '下单客户数', values: Detail.map((one) => one.OrderCustomerCount ?? 0), suffix: '家' },
                    ]}
                  />
                ) : null}
              </>
            )}
          </Block>
        </View>
      </Card>
    );
  }

  private renderVisits(open?: () => void) {
    return (
      <Card>
        <ListRow
          title={<Label role="heading" size="lg" bold text="客户拜访" />}
          icon={<Icon icon="icon_cooperation" size={20} color={theme.textSecond} />}
          bottomSeparator="full"
          onPress={open}
        />
        <View style={styles.inside}>
          <Block of={this.visits} height={300}>
            {({ CustomerCount = 0, SignCount = 0, CoverRate = 0, FinishRate = 0, Detail = [] }) => (
              <>
                <FigureGrid
                  columns={2}
                  figures={[
                    { name: '拜访客户数', text: CustomerCount, onPress: open },
                    { name: '拜访次数', text: SignCount, onPress: open },
                    { name: '覆盖率', text: CoverRate, unit: '%' },
                    { name: '完成率', text: FinishRate, unit: '%' },
                  ]}
                />
                {this.isLong() ? (
                  <TrendChart
                    steps={steps(Detail)}
                    lines={[{ name: '拜访客户数', values: Detail.map((one) => one.CustomerCount ?? 0), suffix: '家' }]}
                  />
                ) : null}
              </>
            )}
          </Block>
        </View>
      </Card>
    );
  }

  override _render() {
    const openStores = () => NavigateHelper.navigate('SupplierStoreList', { pageType: CustomerList.ordered });
    const openVisits = () => NavigateHelper.navigate('SupplierVisitList', {});
    return (
      <View style={pageStyles.flex1}>
        <PeriodHead period={this.state.period} onChange={this.changePeriod} />
        <ScrollView contentContainerStyle={pageStyles.cards}>
          {this.renderOrders(wholesale.canOperate('YD_M_KH') ? openStores : undefined)}
          {this.renderVisits(wholesale.canOperate('YD_M_BF') && isClerk() ? openVisits : undefined)}
        </ScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({ inside: { padding: theme.cardPadding } });
