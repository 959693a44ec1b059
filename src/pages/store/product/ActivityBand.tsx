import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { CountDownTimer } from '@/kit/bars/CountDownTimer';
import { Label } from '@/kit/Label';
import { sheetOnUse, theme } from '@/kit/theme';
import { ItemDiscount } from '@/models/goods/prices';
import type { DetailLoader } from './detailLoader';

const NAMES = { [ItemDiscount.GroupBuy]: '距拼团', [ItemDiscount.Presale]: '距预售' };

/** An activity's price, the one that it takes the place of, and how long it lasts. */
export function ActivityBand({ data }: { data: DetailLoader }) {
  const { pageType, model, digits, isGroup, downTime, groupStatus } = data;
  // A special price is known once the ordinary one has become the former.
  if (pageType === ItemDiscount.None || !model.tipDisabled) return null;
  const { showMinPrice, showMaxPrice, tipMinPrice, tipMaxPrice, showUnit, defaultUnit, unit } = model;
  const common = { priceDigits: digits.priceDigits, tone: 'white' as const };
  const now = { ...common, unit: showUnit, size: 'xxl' as const };
  const formerUnit = defaultUnit !== unit ? defaultUnit : '';
  const former = { ...common, unit: formerUnit, size: 'sm' as const, disabled: true };
  const rest = isGroup ? `${NAMES[pageType as 1 | 2]}${groupStatus === 1 ? '开始还有' : '结束还剩'}` : '距特价结束还剩';
  return (
    <View style={[styles.band, styles[pageType]]}>
      <View style={styles.prices}>
        <View style={styles.row}>
          <Price {...now} price={showMinPrice} grade={model.showMinIntegral} />
          {showMaxPrice > 0 && showMaxPrice !== showMinPrice ? (
            <Price {...now} isMax price={showMaxPrice} grade={model.showMaxIntegral} />
          ) : null}
        </View>
        <View style={styles.row}>
          {model.tipTitle ? <Label type="white" size="xs" text={model.tipTitle} /> : null}
          {tipMinPrice > 0 ? <Price {...former} price={tipMinPrice} grade={model.tipMinIntegral} /> : null}
          {tipMaxPrice > 0 && tipMaxPrice !== tipMinPrice ? (
            <Price {...former} isMax price={tipMaxPrice} grade={model.tipMaxIntegral} />
          ) : null}
        </View>
      </View>
      {downTime > 0 ? (
        <View style={styles.time}>
          <Label type="white" size="xs" text={rest} />
          <CountDownTimer type="single" millisUntilFinished={downTime} refreshData={data.setTicks} />
        </View>
      ) : null}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    band: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 12,
      minHeight: 60,
      paddingHorizontal: theme.cardPadding + theme.cardGap,
      paddingVertical: 8,
    },
    // The activities' colours, dark enough for the white texts.
    [ItemDiscount.None]: {},
    [ItemDiscount.GroupBuy]: { backgroundColor: theme.groupBuyColor },
    [ItemDiscount.Presale]: { backgroundColor: theme.successColor },
    [ItemDiscount.SpecialPrice]: { backgroundColor: theme.primaryColor },
    prices: { flex: 1, gap: 2 },
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', columnGap: 4 },
    time: { alignItems: 'flex-end', gap: 4 },
  }),
);
