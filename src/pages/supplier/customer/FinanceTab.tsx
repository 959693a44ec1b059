import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { latest } from '@/core/flow/latest';
import { formatFloat } from '@/core/utils/common';
import { Card } from '@/kit/Card';
import { Figure } from '@/kit/Figure';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { Toast } from '@/kit/overlays/Toast';
import { sheetOnUse, theme } from '@/kit/theme';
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

/** What the customer has with the supplier, and what is open between them. */
export function FinanceTab({ storeId, stamp }: TabProps) {
  const [assets, setAssets] = useState<CustomerAssets>({});
  const [onlineType, setType] = useState<1 | 2>(1);
  const [only] = useState(latest);
  const pages = useNumberedPages<Dealing>((paging, done) =>
    SupplierStoreService.getStoreDealingList({ storeId, onlineType, ...paging }, done),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => {
    SupplierStoreService.getStoreAssetList(
      storeId,
      only((ok: boolean, found: CustomerAssets | string | undefined) => {
        if (!ok) Toast.error(String(found), 1);
        else if (found) setAssets(found as CustomerAssets);
      }),
    );
    return only.cancel;
  }, [stamp]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp and the kind say when
  useEffect(() => {
    pages.clear();
    pages.load();
  }, [stamp, onlineType]);

  const rate = Math.max(0, assets.AccrualRate ?? 0);
  const figures: [value: string | number, name: string, unit?: string][] = [
    [assets.AvailableIntegral ?? 0, '可用积分'],
    [amountText(assets.AvailableRecharge), '可用预存款'],
    [assets.AvailableCoupon ?? 0, '优惠券', '张'],
    [amountText(assets.CreditQuota), '授信可用额度'],
    [formatFloat(rate), '逾期利率', '%'],
    [amountText(assets.CreditRepayment), '授信应还款'],
  ];
  return (
    <>
      <Card title="资产信息">
        <View style={styles.figures}>
          {figures.map(([value, name, unit]) => (
            <View key={name} style={styles.figure}>
              <Figure size="lg" text={value} unit={unit} />
              <Label type="gray" size="sm" text={name} />
            </View>
          ))}
        </View>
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
                <Label type="accent" size="xs" number text={(pages.page - 1) * 20 + at + 1} />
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

const styles = sheetOnUse(() =>
  StyleSheet.create({
    figures: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12, paddingBottom: theme.cardPadding },
    figure: { width: '33.3%', alignItems: 'center', gap: 2 },
    number: { flexDirection: 'row', alignItems: 'center', padding: theme.cardPadding, paddingBottom: 10 },
    count: {
      minWidth: 24,
      height: 24,
      marginRight: 8,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 12,
      backgroundColor: theme.primaryTint,
    },
  }),
);
