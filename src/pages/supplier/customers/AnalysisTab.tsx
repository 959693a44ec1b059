import { useState } from 'react';
import { Block, useAsked } from '@/components/figures/Block';
import { FigureGrid, type NamedFigure } from '@/components/figures/FigureGrid';
import { type Share, SharePie } from '@/components/figures/SharePie';
import { TrendChart } from '@/components/figures/TrendChart';
import { reading } from '@/core/answer';
import { toFloat } from '@/core/utils/numbers';
import { Card } from '@/kit/Card';
import { amountText } from '@/models/goods/prices';
import type { CustomerTotals, StatisticsPeriod, TrendPoint } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { Chooser } from './Chooser';
import type { TabProps } from './pages';

const PERIODS = ['本月', '上月', '本季', '上季', '本年', '上年'];

/** What the customer bought in a period, and how that went. */
export function AnalysisTab({ storeId, stamp }: TabProps) {
  const [date, setDate] = useState<StatisticsPeriod>(1);
  const query = { storeId, date };
  const totals = useAsked<CustomerTotals>(
    (done) =>
      SupplierStoreService.getStoreStatistics(
        query,
        reading((found) => found ?? {}, done),
      ),
    date,
    stamp,
  );
  const shares = useAsked<Share[]>((done) => SupplierStoreService.getStoreProductRatio(query, done), date, stamp);
  const trend = useAsked<TrendPoint[]>((done) => SupplierStoreService.getStoreOrderTrend(query, done), date, stamp);

  const figures = (of: (found: CustomerTotals) => NamedFigure[]) => (
    <Card inside>
      <Block of={totals} height={60}>
        {(found) => <FigureGrid figures={of(found)} />}
      </Block>
    </Card>
  );
  return (
    <>
      {figures(({ OrderCount = 0, Payables }) => [
        { name: '成交订单数', text: OrderCount },
        { name: '交易金额', text: amountText(Payables) },
      ])}
      <Card
        title="购买产品分类比例"
        side={<Chooser items={PERIODS} chosen={date - 1} choose={(at) => setDate((at + 1) as StatisticsPeriod)} />}
      >
        <Block of={shares} height={300}>
          {(all) => (
            <SharePie
              shares={all}
              total={amountText(all.reduce((sum, one) => sum + one.value, 0))}
              caption="下单商品分类"
              height={300}
            />
          )}
        </Block>
      </Card>
      {figures(({ ReturnOrders = 0, RefundAmount, AmountReceivable }) => [
        { name: '退货单数', text: ReturnOrders },
        { name: '退货金额', text: amountText(RefundAmount) },
        { name: '应收金额', text: amountText(AmountReceivable) },
      ])}
      <Card title="历史下单趋势">
        <Block of={trend} height={260}>
          {(all) => (
            <TrendChart
              bars
              zooms
              height={260}
              steps={all.map((point) => point.Time)}
              lines={[
                {
                  name: '成交金额',
                  isMoney: true,
                  unit: '成交金额(万元)',
                  suffix: '万',
                  values: all.map((point) => toFloat((point.Payables ?? 0) / 10_000, 4)),
                },
                {
                  name: '订单数量',
                  unit: '订单数量（单）',
                  suffix: '单',
                  values: all.map((point) => point.OrderCount ?? 0),
                },
              ]}
            />
          )}
        </Block>
      </Card>
    </>
  );
}
