import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { EndRow, GoodsName, GoodsRow, Facts as MedicineFacts, Note } from '@/components/goods/parts';
import { Address } from '@/components/places/Address';
import { wholesale } from '@/core/context/wholesale';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { num } from '@/core/utils/read';
import { urlDecodeComponent as decoded } from '@/core/utils/text';
import { StatusBand } from '@/kit/bars/StatusBand';
import { Card } from '@/kit/Card';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Fact, Facts } from '@/kit/lists/Facts';
import { LongRows } from '@/kit/lists/LongRows';
import { pageStyles } from '@/kit/pageStyles';
import { Tag } from '@/kit/Tag';
import { Touch } from '@/kit/Touch';
import { lineAbove, sheetOnUse, theme } from '@/kit/theme';
import { decimalsOf } from '@/models/goods/prices';
import { specText } from '@/models/goods/specs';
import { RetreatKind, refundWay, retreatTone } from '@/models/returns/retreat';
import type { Retreat, RetreatDetail, RetreatItem } from '@/services/returns/documents';

/** The money and points that go back. */
export const Refund = ({ of }: { of: Pick<Retreat, 'Total' | 'Integral'> }) => (
  <Price price={toFloat(of.Total)} grade={Math.trunc(num(of.Integral))} priceDigits={2} enableZero size="xl" />
);

const count = (quantity = 0) => formatFloat(quantity, wholesale.coreConfig.QuantityDigits);

const Summary = ({ retreat }: { retreat: Retreat }) => {
  const { ReType, RefundType, Amount = 0, Quantity, Type = '' } = retreat;
  const isReturn = Number(ReType) === RetreatKind.refund;
  return (
    <Card style={styles.facts}>
      <Facts>
        {isReturn ? <Fact name="退款总金额" value={<Refund of={retreat} />} /> : null}
        <Fact name={`${Type}数量`} value={count(Quantity)} />
        {isReturn ? <Fact name="退款途径" value={refundWay(RefundType)} /> : null}
        {Number(RefundType) === 1 && Amount > 0
          ? [
              <Fact key="bank" name="银行信息" value={retreat.BankName} />,
              <Fact key="name" name="开户人姓名" value={retreat.AccountName} />,
              <Fact key="account" name="开户银行账号" value={retreat.Account} />,
            ]
          : null}
      </Facts>
    </Card>
  );
};

interface GoodsProps {
  /** Whose goods they are, or to whom they go. */
  party?: string;
  type?: string;
  items: readonly RetreatItem[];
  open: (goods: { sellerId: number; productId: number }) => void;
}

/** The goods of a return; those that come in exchange stand below their own. */
export const RetreatGoods = ({ party, type = '', items, open }: GoodsProps) => (
  <Card
    title={
      <View style={styles.party}>
        <Icon icon="ft_user" size={18} color={theme.textSecond} />
        <Label role="heading" size="lg" bold style={pageStyles.shrink} text={party} />
      </View>
    }
  >
    <LongRows
      rows={items}
      draw={(item, at) => {
        const { FKId: sellerId = 0, ProductId, BarterProductId = 0, morebatch = [] } = item;
        const isLast = at === items.length - 1;
        const hasBarter = Number(item.BarterGoodsId) > 0;
        const price = toFloat((item.Price ?? 0) - (item.QuotaDiscount ?? 0) - (item.QuotaAdjust ?? 0), 6);
        const unit = item.DefaultUnit || item.Unit || '';
        const quantity = (
          <Label type="gray" size="sm" number>
            {`${type}数量：×${count(item.Quantity)}${unit}`}
          </Label>
        );
        return (
          <View>
            {item.OddNumber ? (
              <Label type="gray" size="sm" number selectable style={styles.order} text={`订单号：${item.OddNumber}`} />
            ) : null}
            <GoodsRow
              source={getImageUrl(item.DefaultPic)}
              size={64}
              style={isLast && !hasBarter ? styles.last : null}
              onPress={() => open({ sellerId, productId: ProductId ?? 0 })}
              body={
                <>
                  <GoodsName name={item.GoodsName} tags={hasBarter ? ['退回'] : []} />
                  <Note text={specText(item.SpecValue)} />
                  <MedicineFacts
                    modelSpec={item.ModelSpec}
                    manufacturer={item.Manufacturer}
                    productionDate={item.Med_ProductionDate}
                    effectivePeriod={item.Med_EffectivePeriod}
                  />
                </>
              }
            >
              <EndRow>
                <Price
                  price={price}
                  grade={(item.SalesIntegral ?? 0) + (item.DeductionIntegral ?? 0)}
                  priceDigits={decimalsOf(price, wholesale.coreConfig.PriceDigits)}
                  unit={unit}
                />
                {morebatch.length ? null : quantity}
              </EndRow>
              {morebatch.length ? (
                <>
                  <Label type="gray" size="sm" text="申请退换数量（多批次）：" />
                  {morebatch.map(({ batch, num }) => (
                    <View key={batch} style={styles.batch}>
                      <Label size="sm" number selectable text={batch} style={pageStyles.shrink} />
                      <Label type="gray" size="sm" number text={`×${num}`} />
                    </View>
                  ))}
                </>
              ) : null}
            </GoodsRow>
            {hasBarter ? (
              <GoodsRow
                source={getImageUrl(item.BarterDefaultPic)}
                size={64}
                style={isLast ? styles.last : null}
                onPress={() => open({ sellerId, productId: BarterProductId })}
                body={<GoodsName name={item.BarterGoodsName} tags={['换入']} />}
              >
                <EndRow>
                  <Label />
                  {quantity}
                </EndRow>
              </GoodsRow>
            ) : null}
          </View>
        );
      }}
    />
  </Card>
);

/** Number, time and reason of a document. */
export const RetreatFacts = ({ retreat }: { retreat: Retreat }) => {
  const { Type = '', OddNumber, AddTime, Reason = '', Remark } = retreat;
  return (
    <Card style={styles.facts}>
      <Facts>
        <Fact name={`${Type || '退货'}单号`} value={OddNumber} />
        <Fact name="申请时间" value={AddTime} />
        <Fact wide name={`${Type}原因`} value={Remark ? `${Reason}（${Remark}）` : Reason} />
      </Facts>
    </Card>
  );
};

/** Where the goods go, and with whom. */
export const RetreatParcels = ({ parcels }: { parcels: RetreatDetail['RetreatLogistics'] }) =>
  parcels.length ? (
    <Card>
      {parcels.map(({ Id, LogisticsName = '', OddNumber, TakeAddress, IsTaken }, at) => (
        <View key={Id || at} style={[styles.parcel, at > 0 && styles.line]}>
          <Tag tone={Number(IsTaken) === 1 ? 'accent' : 'link'} text={Number(IsTaken) === 1 ? '卖家' : '买家'} />
          <Address
            hasLocIcon={false}
            name={LogisticsName}
            mobile={decoded(OddNumber)}
            detail={TakeAddress}
            style={pageStyles.shrink}
          />
        </View>
      ))}
    </Card>
  ) : null;

/** What has happened to a document; the last step stands out. */
export function RetreatHistory({ log }: { log: RetreatDetail['RetreatLog'] }) {
  const [isOpen, setOpen] = useState(true);
  return (
    <Card>
      <Touch aria-expanded={isOpen} onPress={() => setOpen(!isOpen)} style={styles.history}>
        <Label role="heading" size="lg" bold text="流程历史" />
        <Icon icon={isOpen ? 'up-line' : 'down-line'} size={18} color={theme.textHint} />
      </Touch>
      {isOpen ? (
        <View style={styles.steps}>
          {log.map(({ ProcInfo = '', Descs, Operator = '', ProcTime }, at) => {
            const isLast = at === log.length - 1;
            return (
              <View key={at} style={styles.step}>
                <View style={styles.rail}>
                  <View style={[styles.dot, isLast && styles.newest]} />
                  {isLast ? null : <View style={styles.thread} />}
                </View>
                <View style={[styles.grow, !isLast && styles.apart]}>
                  <View style={[pageStyles.line, styles.said]}>
                    <Tag tone="gray" text={ProcInfo} />
                    <Label size="sm" style={pageStyles.shrink} text={decoded(Descs)} />
                  </View>
                  <View style={styles.who}>
                    <Label type="gray" size="xs" style={styles.grow} text={`操作人：${Operator}`} />
                    <Label type="gray" size="xs" number text={ProcTime} />
                  </View>
                </View>
              </View>
            );
          })}
        </View>
      ) : null}
    </Card>
  );
}

interface RetreatRecordProps extends Pick<GoodsProps, 'open'> {
  record: RetreatDetail;
  /** Above the goods. */
  children?: ReactNode;
}

/** A return, exchange or repair as both sides read it. */
export const RetreatRecord = ({ record, children, open }: RetreatRecordProps) => {
  const { Retreat: retreat, RetreatItem: items, RetreatLogistics: parcels, RetreatLog: log } = record;
  return (
    <>
      <Summary retreat={retreat} />
      {children}
      <RetreatGoods items={items} open={open} party={retreat.to_name} type={retreat.Type} />
      <RetreatFacts retreat={retreat} />
      <RetreatParcels parcels={parcels} />
      <RetreatHistory log={log} />
    </>
  );
};

export const RetreatBand = ({ retreat }: { retreat: Retreat }) => (
  <StatusBand tone={retreatTone(retreat.Status)} text={retreat.RetreatStatus ?? ''} />
);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    facts: { paddingTop: theme.cardPadding },
    party: { flexDirection: 'row', alignItems: 'center', gap: 6, flexShrink: 1 },
    grow: { flex: 1, minWidth: 0 },
    order: { paddingHorizontal: theme.cardPadding, paddingTop: 4 },
    last: { borderBottomWidth: 0 },
    batch: { flexDirection: 'row', justifyContent: 'space-between', gap: 8, marginTop: 2 },
    parcel: { flexDirection: 'row', alignItems: 'center', paddingLeft: theme.cardPadding },
    line: lineAbove,
    history: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      minHeight: theme.headingHeight,
      paddingHorizontal: theme.cardPadding,
    },
    steps: { paddingHorizontal: theme.cardPadding, paddingBottom: theme.cardPadding },
    step: { flexDirection: 'row', gap: 10 },
    rail: { width: 12, alignItems: 'center', paddingTop: 3 },
    dot: { width: 8, height: 8, marginVertical: 2, borderRadius: 4, backgroundColor: theme.textDisabled },
    newest: { width: 12, height: 12, marginVertical: 0, borderRadius: 6, backgroundColor: theme.primaryColor },
    thread: { flex: 1, width: 1, marginBottom: -4, backgroundColor: theme.hairlineColor },
    apart: { paddingBottom: 14 },
    said: { alignItems: 'flex-start' },
    who: { flexDirection: 'row', gap: 8, marginTop: 4 },
  }),
);
