import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Block, useAsked } from '@/components/figures/Block';
import { FigureGrid, type NamedFigure } from '@/components/figures/FigureGrid';
import { reading } from '@/core/answer';
import { formatFloat } from '@/core/utils/numbers';
import { Card } from '@/kit/Card';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { theme } from '@/kit/theme';
import { amountText } from '@/models/goods/prices';
import type { DealingRow, ErpDealingRow } from '@/services/account/profile';
import type { CustomerAssets } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { Chooser } from './Chooser';
import { PageRows, type TabProps, useNumberedPages } from './pages';

const KINDS = ['线上', '线下'];
const TYPES: Record<number, string> = { 1: '预存款', 2: '退款单' };

type Dealing = DealingRow & ErpDealingRow;

function factsOf(row: Dealing, isOnline: boolean): [name: string, value: unknown][] {
  const money = (amount?: number) => formatFloat(amount);
  if (!isOnline) {
    return [
      ['总额(元)：', money(row.TotalMoney)],
      ['未结算(元)：', money(row.NoCompleteTotal)],
      ['类型：', row.billType],
      ['时间：', row.BillDate],
    ];
  }
  return [
    ['应收(元)：', money(row.Amount0)],
    ['预收(元)：', money(row.Amount1)],
    ['应付(元)：', money(row.Amount2)],
    ['类型：', TYPES[row.Type ?? 0] ?? '订单'],
  ];
}

const figuresOf = (assets: CustomerAssets): NamedFigure[] => [
  { name: '可用积分', text: assets.AvailableIntegral ?? 0 },
  { name: '可用预存款', text: amountText(assets.AvailableRecharge) },
  { name: '优惠券', text: assets.AvailableCoupon ?? 0, unit: '张' },
  { name: '授信可用额度', text: amountText(assets.CreditQuota) },
  { name: '逾期利率', text: formatFloat(Math.max(0, assets.AccrualRate ?? 0)), unit: '%' },
  { name: '授信应还款', text: amountText(assets.CreditRepayment) },
];

/** What the customer has with the supplier, and what is open between them. */
export function FinanceTab({ storeId, stamp }: TabProps) {
  const assets = useAsked<CustomerAssets>(
    (done) =>
      SupplierStoreService.getStoreAssetList(
        storeId,
        reading((found) => found ?? {}, done),
      ),
    storeId,
    stamp,
  );
  const [onlineType, setType] = useState<1 | 2>(1);
  const pages = useNumberedPages<Dealing>((paging, done) =>
    SupplierStoreService.getStoreDealingList({ storeId, onlineType, ...paging }, done),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp and the kind say when
  useEffect(() => {
    pages.clear();
    pages.load();
  }, [stamp, onlineType]);

  return (
    <>
      <Card title="资产信息">
        <Block of={assets} height={110}>
          {(found) => <FigureGrid columns={3} size="lg" figures={figuresOf(found)} />}
        </Block>
      </Card>
      <Card
        title="往来对账"
        side={<Chooser items={KINDS} chosen={onlineType - 1} choose={(at) => setType(at ? 2 : 1)} />}
      />
      <PageRows
        pages={pages}
        emptyText="暂无往来记录"
        renderRow={(row, at) => (
          <Card key={at}>
            <View style={styles.number}>
              <View style={styles.count}>
                <Label type="gray" size="xs" number text={(pages.page - 1) * 20 + at + 1} />
              </View>
              <Label type="gray" size="sm" text={onlineType === 1 ? '单据编号：' : '订单编号：'} />
              <Label type="link" number text={onlineType === 1 ? row.OddNumber : row.BillCode} />
            </View>
            <Facts>
              {factsOf(row, onlineType === 1).map(([name, value]) => (
                <Fact key={name} name={name} value={value as string} />
              ))}
            </Facts>
          </Card>
        )}
      />
    </>
  );
}

const styles = StyleSheet.create({
  number: { flexDirection: 'row', alignItems: 'center', padding: theme.cardPadding, paddingBottom: 10 },
  count: {
    minWidth: 24,
    height: 24,
    marginRight: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: theme.groundColor,
  },
});
