import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { Facts, GoodsName, GoodsRow, Note, TrashButton } from '@/components/goods/parts';
import { UnitButton } from '@/components/goods/UnitButton';
import { feedback } from '@/core/feedback';
import { formatFloat, toFloat } from '@/core/utils/common';
import { Input } from '@/kit/fields/Input';
import { Stepper } from '@/kit/fields/Stepper';
import { sheetOnUse, tabular, theme } from '@/kit/theme';
import { currency } from '@/models/goods/prices';
import { amountsOf, type OrderGoods, setQuantity, specText, typePrice } from './goodsLines';

interface ModifyLineProps {
  line: OrderGoods;
  digits: { priceDigits: number; quantityDigits: number };
  /** The line has been changed in place. */
  changed: () => void;
  onRemove: () => void;
  remark: ReactNode;
}

/** A goods of an order that is being changed. */
export function ModifyLine({ line, digits, changed, onRemove, remark }: ModifyLineProps) {
  const { isGift, auxPrice = 0, auxPricePre = auxPrice, auxUnit, auxRate = 1, unit, defaultUnit } = line;
  const { auxSalesIntegral: points = 0, auxDeductionIntegral: deduction = 0 } = line;
  const { money, discount, points: allPoints } = amountsOf(line);

  const onBindGoodsPriceChange = (text: string) => {
    typePrice(line, text);
    changed();
  };
  const onNumChageEvent = (count: number) => {
    setQuantity(line, count);
    changed();
  };
  const switchUnit = (name: string, rate: number) => {
    line.auxUnit = name;
    setQuantity(line, line.auxQty ?? 0, rate);
    feedback.message('单位发生变化，请注意价格');
    changed();
  };

  return (
    <GoodsRow
      source={line.imageSource}
      style={styles.row}
      corner={<TrashButton onPress={onRemove} />}
      body={
        <>
          <GoodsName name={`${isGift === 1 ? '[赠品]' : ''}${line.productName ?? ''}`} />
          <Note text={specText(line.specValue)} />
          <Facts {...line} />
        </>
      }
      foot={<View style={styles.remark}>{remark}</View>}
    >
      {isGift === 1 ? null : (
        <View style={styles.line}>
          {Number(auxPricePre) > 0 ? (
            <>
              <Text style={styles.sign}>{currency()}</Text>
              <Input
                size="sm"
                aria-label="单价"
                value={String(auxPrice)}
                inputMode="decimal"
                maxLength={10}
                selectTextOnFocus
                onChangeText={onBindGoodsPriceChange}
                style={styles.price}
              />
            </>
          ) : null}
          {points > 0 ? <Text style={styles.text}>+{points}积分</Text> : null}
          {deduction > 0 ? <Text style={styles.text}>用{deduction}积分抵扣</Text> : null}
        </View>
      )}
      <View style={styles.line}>
        <Text style={styles.text}>数量：</Text>
        <Stepper
          primaryId={line.goodsId}
          value={line.auxQty}
          min={0}
          max={0}
          minAllowZero={false}
          translated={auxRate}
          unit={auxUnit}
          quantityDigits={digits.quantityDigits}
          onChange={({ value }) => onNumChageEvent(value)}
        />
        <UnitButton
          unit={unit}
          auxUnit={auxUnit}
          translated={auxRate}
          units={(line.auxiliaryUnits ?? []).map(({ name, translated }) => ({ Name: name, Translated: translated }))}
          onChangeUnit={switchUnit}
        />
        {defaultUnit && defaultUnit !== auxUnit ? (
          <Text style={styles.text}>{`(1${auxUnit}=${auxRate}${defaultUnit})`}</Text>
        ) : null}
      </View>
      <View style={styles.line}>
        <Text style={[styles.text, styles.grow]}>库存：{formatFloat(line.stock ?? 0, digits.quantityDigits)}</Text>
        <Text style={styles.text}>优惠：{formatFloat(discount, 2)}</Text>
        <Text style={styles.text}>小计：</Text>
        <Price enableZero price={toFloat(money - discount)} grade={toFloat(allPoints, 0)} priceStyle={styles.sum} />
      </View>
    </GoodsRow>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { borderBottomWidth: 0 },
    line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, minHeight: 34, marginTop: 4 },
    sign: { color: theme.priceColor, fontSize: 13, fontWeight: '600' },
    price: { width: 90, color: theme.priceColor, fontSize: 16, fontWeight: '600', ...tabular },
    text: { color: theme.textSecond, fontSize: 12, ...tabular },
    grow: { flexGrow: 1 },
    sum: { color: theme.textColor, fontSize: 14 },
    remark: { marginTop: 8 },
  }),
);
