import { ScrollView, StyleSheet, View } from 'react-native';
import { Block } from '@/components/figures/Block';
import { PeriodSwitch, thisPeriod } from '@/components/figures/PeriodHead';
import { TrendChart } from '@/components/figures/TrendChart';
import { BalanceHead } from '@/components/payment/BalanceHead';
import { FuncSec, type MenuEntry } from '@/components/site/FuncSec';
import { reading } from '@/core/answer';
import { user } from '@/core/context/account';
import { NavigateHelper } from '@/core/navigation/navigate';
import { toInt } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { UnderHead } from '@/kit/bars/UnderHead';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { lineAbove, theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import { DistributionService, type DistributorFigures } from '@/services/distribution/distribution';
import type { Period } from '@/services/figures/clerkReports';
import { amountIn, isInPoints, withdrawable } from './amounts';

type NewCustomers = { AuditTime: string; DistributorCount?: number }[];

const menu = (): MenuEntry[] => [
  { title: '下级客户', icon: 'icon_subdistribution', link: 'DistributionSubCustomer' },
  { title: '分销订单', icon: 'icon_distributionorder', link: 'DistributionOrderList' },
  { title: '分销佣金', icon: 'icon_commission', link: 'DistributionCommission', linkParameter: {} },
  { title: '我的排名', icon: 'icon_ranking', link: 'DistributionRank' },
  { title: '分享商城', icon: 'icon_sharemall', link: 'SupplierMall' },
  user.isStore()
    ? { title: '分享商品', icon: 'icon_product', link: 'ProductList', linkParameter: { showCategory: true } }
    : { title: '分享商品', icon: 'icon_product', link: 'SupplierProductList' },
  user.isStore()
    ? { title: '分享活动', icon: 'icon_activity', link: 'Promotions', linkParameter: {} }
    : { title: '分享活动', icon: 'icon_activity', link: 'PromotionList', linkParameter: {} },
  { title: '分享名片', icon: 'icon_card', link: 'ShareCard' },
];

/** The referral scheme's home: what was earned, who was won, and what can be shared. */
export default class DistributionMain extends BasePage<FrameState & Period> {
  private statistics = this.askedFigures<DistributorFigures>((done) =>
    DistributionService.getDistributionStatistics(reading((figures) => figures ?? {}, done)),
  );
  private report = this.askedFigures<NewCustomers>((done) => {
    const { dateType, dateTime } = this.state;
    DistributionService.getDistributorAddCustomerReport({ dateType, dateTime }, done);
  });

  override state: FrameState & Period = { pageTitle: '分销中心', ...thisPeriod() };

  override _componentDidMount() {
    this.onNewDay(this.statistics.load);
    this.keepFresh();
    this.refresh();
  }

  private timeChange = (period: Period) => this.setState(period, this.report.load);

  private toCommissions = () => NavigateHelper.navigate('DistributionCommission', {});

  private renderHead() {
    const { content } = this.statistics;
    const inPoints = isInPoints(content);
    const cashAmount = withdrawable(content);
    const hasButton = content && (!inPoints || user.isStore());
    const text = inPoints ? cashAmount : amountText(cashAmount);
    return (
      <BalanceHead title={inPoints ? '可提现积分' : '可提现金额'} text={content ? text : '-'}>
        {hasButton ? (
          <Button
            type="secondary"
            title="一键提现"
            onPress={() =>
              NavigateHelper.navigate('DistributionCashApply', {
                commissionMode: inPoints ? 1 : 0,
                cashAmount,
                refresh: this.statistics.load,
              })
            }
          />
        ) : null}
      </BalanceHead>
    );
  }

  private renderFigures = (figures: DistributorFigures) => {
    const inPoints = isInPoints(figures);
    const rows: [name: string, text: string | number, press?: () => void][][] = [
      [
        ['累计佣金', amountIn(inPoints, figures.CumulativeCommission), this.toCommissions],
        ['待结算佣金', amountIn(inPoints, figures.UnSettlementCommission), this.toCommissions],
      ],
      [
        ['客户总数', toInt(figures.AllDistributor)],
        ['本月新增客户数', toInt(figures.MonthDistributor)],
        ['本月佣金', amountIn(inPoints, figures.MonthCommission), this.toCommissions],
      ],
    ];
    return rows.map((row, at) => (
      <View key={row[0][0]} style={[styles.row, at > 0 && styles.below]}>
        {row.map(([name, text, press]) => (
          <Touch key={name} role={press ? 'link' : 'none'} disabled={!press} onPress={press} style={styles.figure}>
            <Figure text={text} />
            <Label type="gray" size="sm" align="center" text={name} />
          </Touch>
        ))}
      </View>
    ));
  };

  override _render() {
    return (
      <View style={pageStyles.flex1}>
        {this.renderHead()}
        <ScrollView style={pageStyles.flex1} contentContainerStyle={pageStyles.cards}>
          <UnderHead>
            <Card>
              <Block of={this.statistics} height={140}>
                {this.renderFigures}
              </Block>
            </Card>
          </UnderHead>
          <FuncSec columns={4} itemSource={menu()} />
          <Card title="新增客户" side={<PeriodSwitch noDay period={this.state} onChange={this.timeChange} />}>
            <Block of={this.report}>
              {(rows) => (
                <TrendChart
                  steps={rows.map((row) => row.AuditTime)}
                  lines={[{ name: '新增客户数', values: rows.map((row) => num(row.DistributorCount)) }]}
                />
              )}
            </Block>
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
});
