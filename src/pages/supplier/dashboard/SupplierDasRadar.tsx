import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { Block } from '@/components/figures/Block';
import { FigureGrid } from '@/components/figures/FigureGrid';
import { TrendChart } from '@/components/figures/TrendChart';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { BasePage, type FrameState } from '@/frame/BasePage';
import { Card } from '@/kit/Card';
import { SwitchBtn } from '@/kit/fields/SwitchBtn';
import type { IconName } from '@/kit/iconTable';
import { Placeholder } from '@/kit/lists/Placeholder';
import { pageStyles } from '@/kit/pageStyles';
import { DasService, type Overall } from '@/services/figures/das';
import { timedAnswers } from './timedAnswers';

const PERIODS = ['day', 'week', 'month', 'year'] as const;
const RANGES = [7, 15, 30] as const;
const periodNames = ['今日', '本周', '本月', '本年'];
const rangeNames = RANGES.map((days) => `近${days}天`);

const tiles: Record<keyof Overall, { name: string; icon: IconName }> = {
  customers: { name: '客户数', icon: 'user-3-line' },
  orders: { name: '订单数量', icon: 'bill-line' },
  payables: { name: '订单金额', icon: 'currency-cny-line' },
  visit_customers: { name: '访客数量', icon: 'group-line' },
  visit_pages: { name: '浏览页面数', icon: 'document-line' },
  visit_views: { name: '浏览次数（PV）', icon: 'eye-line' },
};

/** In the order in which the server lists them; what it tells beyond these is left out. */
const toFigures = (overall: Overall) =>
  Object.entries(overall).flatMap(([field, value]) => {
    const tile = Object.hasOwn(tiles, field) ? tiles[field as keyof Overall] : undefined;
    const number = toFloat(value);
    return tile ? [{ ...tile, text: field === 'payables' ? formatFloat(number, 2) : Math.round(number) }] : [];
  });

interface State extends FrameState {
  period: number;
  customerRange: number;
  orderRange: number;
}

/** The business at one glance. */
export default class SupplierDasRadar extends BasePage<State> {
  private overall = timedAnswers(DasService.getOverall, this.redraw);
  private customers = timedAnswers(DasService.getCustomerOverall, this.redraw);
  private orders = timedAnswers(DasService.getOrderOverall, this.redraw);
  private all = [this.overall, this.customers, this.orders];

  override state: State = { pageTitle: '老板雷达', period: 0, customerRange: 0, orderRange: 0 };

  override _componentDidMount() {
    this.onNewDay(() => {
      for (const figures of this.all) figures.clear();
      this.refresh();
    });
    this.onWake();
    this.refresh();
  }

  override refresh() {
    const { period, customerRange, orderRange } = this.state;
    for (const figures of this.all) figures.expire();
    this.overall.load(PERIODS[period]);
    this.customers.load(RANGES[customerRange]);
    this.orders.load(RANGES[orderRange]);
  }

  private card(title: string, names: string[], at: number, turn: (at: number) => void, children: ReactNode) {
    return (
      <Card title={title} inside side={<SwitchBtn array={names} activeIndex={at} onSwitch={turn} />}>
        {children}
      </Card>
    );
  }

  override _render() {
    const { period, customerRange, orderRange } = this.state;
    const type = PERIODS[period];
    const [customerDays, orderDays] = [RANGES[customerRange], RANGES[orderRange]];
    return (
      <ScrollView contentContainerStyle={pageStyles.cards}>
        {this.card(
          '数据总览',
          periodNames,
          period,
          (at) => {
            this.setState({ period: at });
            this.overall.load(PERIODS[at]);
          },
          <Block of={this.overall.of(type)} again={() => this.overall.load(type)} height={170}>
            {(overall) => {
              const figures = toFigures(overall);
              return figures.length ? (
                <FigureGrid figures={figures} columns={3} />
              ) : (
                <Placeholder text="暂无统计数据" />
              );
            }}
          </Block>,
        )}
        {this.card(
          '新增客户数',
          rangeNames,
          customerRange,
          (at) => {
            this.setState({ customerRange: at });
            this.customers.load(RANGES[at]);
          },
          <Block of={this.customers.of(customerDays)} again={() => this.customers.load(customerDays)}>
            {({ legend, customers }) => (
              <TrendChart steps={legend} lines={[{ name: '新增客户数', values: customers, suffix: '家' }]} />
            )}
          </Block>,
        )}
        {this.card(
          '订单量&交易金额',
          rangeNames,
          orderRange,
          (at) => {
            this.setState({ orderRange: at });
            this.orders.load(RANGES[at]);
          },
          <Block of={this.orders.of(orderDays)} again={() => this.orders.load(orderDays)}>
            {({ legend = [], payables = [], orders = [] }) => (
              <TrendChart
                steps={legend}
                lines={[
                  { name: '销售额', values: payables, isMoney: true, unit: '销售额(元)' },
                  { name: '订单数', values: orders, unit: '订单量(条)' },
                ]}
              />
            )}
          </Block>,
        )}
      </ScrollView>
    );
  }
}
