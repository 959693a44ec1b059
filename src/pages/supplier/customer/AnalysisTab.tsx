import { useEffect, useState } from 'react';
import { FigureGrid } from '@/components/figures/FigureGrid';
import { SharePie } from '@/components/figures/SharePie';
import { TrendChart } from '@/components/figures/TrendChart';
import type { Done } from '@/core/answer';
import { latest } from '@/core/flow/latest';
import { toFloat } from '@/core/utils/common';
import { Card } from '@/kit/Card';
import { Toast } from '@/kit/overlays/Toast';
import { amountText } from '@/models/goods/prices';
import type { CustomerTotals, StatisticsPeriod, TrendPoint } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { Chooser } from './Chooser';
import type { TabProps } from './pages';

const PERIODS = ['本月', '上月', '本季', '上季', '本年', '上年'];

/** What the customer bought in a period, and how that went. */
export function AnalysisTab({ storeId, stamp }: TabProps) {
  const [date, setDate] = useState<StatisticsPeriod>(1);
  const [totals, setTotals] = useState<CustomerTotals>({});
  const [shares, setShares] = useState<{ name: string; value: number }[]>([]);
  const [trend, setTrend] = useState<TrendPoint[]>([]);
  const [guards] = useState(() => [latest(), latest(), latest()]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => {
    const query = { storeId, date };
    const taking = <T,>(at: number, take: (answer: T) => void): Done<T> =>
      guards[at]((...[ok, answer]: Parameters<Done<T>>) => (ok ? take(answer) : void Toast.error(answer, 1)));
    SupplierStoreService.getStoreStatistics(
      query,
      taking(0, (found) => found && setTotals(found)),
    );
    SupplierStoreService.getStoreProductRatio(query, taking(1, setShares));
    SupplierStoreService.getStoreOrderTrend(query, taking(2, setTrend));
    return () => {
      for (const guard of guards) guard.cancel();
    };
  }, [stamp, date]);

  const sum = toFloat(shares.reduce((all, one) => all + one.value, 0));
  return (
    <>
      <Card inside>
        <FigureGrid
          figures={[
            { name: '成交订单数', text: totals.OrderCount ?? 0 },
            { name: '交易金额', text: amountText(totals.Payables) },
          ]}
        />
      </Card>
      <Card
        title="购买产品分类比例"
        side={<Chooser items={PERIODS} chosen={date - 1} choose={(at) => setDate((at + 1) as StatisticsPeriod)} />}
      >
        <SharePie shares={shares} total={sum} caption="下单商品分类" height={300} />
      </Card>
      <Card inside>
        <FigureGrid
          figures={[
            { name: '退货单数', text: totals.ReturnOrders ?? 0 },
            { name: '退货金额', text: amountText(totals.RefundAmount) },
            { name: '应收金额', text: amountText(totals.AmountReceivable) },
          ]}
        />
      </Card>
      <Card title="历史下单趋势">
        <TrendChart
          bars
          height={260}
          steps={trend.map((point) => point.Time)}
          lines={[
            {
              ...{ name: '成交金额', isMoney: true, unit: '成交金额(万元)', suffix: '万' },
              values: trend.map((point) => toFloat((point.Payables ?? 0) / 10_000, 4)),
            },
            {
              ...{ name: '订单数量', unit: '订单数量（单）', suffix: '单' },
              values: trend.map((point) => point.OrderCount ?? 0),
            },
          ]}
        />
      </Card>
    </>
  );
}
