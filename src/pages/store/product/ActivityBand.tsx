import { StyleSheet, Text, View } from 'react-native';
import { CountDownTimer } from '@/kit/bars/CountDownTimer';
import { sheetOnUse, theme } from '@/kit/theme';
import { ItemDiscount } from '@/models/goods/ModelService';
import type { DetailLoader } from './detailLoader';
import { UnitPrice } from './parts';

const NAMES = { [ItemDiscount.GroupBuy]: '距拼团', [ItemDiscount.Presale]: '距预售' };

/** An activity's price, the one that it takes the place of, and how long it lasts. */
export function ActivityBand({ data }: { data: DetailLoader }) {
  const { pageType, model, digits, isGroup, downTime, groupStatus } = data;
  // A special price is known once the ordinary one has become the former.
  if (pageType === ItemDiscount.None || !model.tipDisabled) return null;
  const { showMinPrice, showMaxPrice, tipMinPrice, tipMaxPrice, showUnit, defaultUnit, unit } = model;
  const common = { priceDigits: digits.priceDigits, colour: theme.textInverse };
  const now = { ...common, unit: showUnit, size: 24 };
  const formerUnit = defaultUnit !== unit ? defaultUnit : '';
  const former = { ...common, unit: formerUnit, size: 13, disabled: true };
  const rest = isGroup ? `${NAMES[pageType as 1 | 2]}${groupStatus === 1 ? '开始还有' : '结束还剩'}` : '距特价结束还剩';
  return (
    <View style={[styles.band, styles[pageType]]}>
      <View style={styles.prices}>
        <View style={styles.row}>
          <UnitPrice {...now} price={showMinPrice} grade={model.showMinIntegral} />
          {showMaxPrice > 0 && showMaxPrice !== showMinPrice ? (
            <UnitPrice {...now} isMax price={showMaxPrice} grade={model.showMaxIntegral} />
          ) : null}
        </View>
        <View style={styles.row}>
          {model.tipTitle ? <Text style={styles.text}>{model.tipTitle}</Text> : null}
          {tipMinPrice > 0 ? <UnitPrice {...former} price={tipMinPrice} grade={model.tipMinIntegral} /> : null}
          {tipMaxPrice > 0 && tipMaxPrice !== tipMinPrice ? (
            <UnitPrice {...former} isMax price={tipMaxPrice} grade={model.tipMaxIntegral} />
          ) : null}
        </View>
      </View>
      {downTime > 0 ? (
        <View style={styles.time}>
          <Text style={styles.text}>{rest}</Text>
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
    text: { color: theme.textInverse, fontSize: 12, lineHeight: 18 },
    time: { alignItems: 'flex-end', gap: 4 },
  }),
);
