import { type ReactNode, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { askToRemove } from '@/components/goods/askToRemove';
import { Price } from '@/components/goods/Price';
import { Facts, GoodsName, GoodsRow, Note, TrashButton } from '@/components/goods/parts';
import { UnitButton } from '@/components/goods/UnitButton';
import { feedback } from '@/core/feedback';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { NumberInput } from '@/kit/fields/NumberInput';
import { Stepper } from '@/kit/fields/Stepper';
import { TextArea } from '@/kit/fields/TextArea';
import { Label } from '@/kit/Label';
import { still } from '@/kit/still';
import { enlarged, sheetOnUse } from '@/kit/theme';
import { currency } from '@/models/goods/prices';
import { specText } from '@/models/goods/specs';
import { amountsOf, lineName, type OrderGoods, takenOut, withPrice, withQuantity } from '@/models/orders/goodsLines';

interface ModifyLineProps {
  line: OrderGoods;
  digits: { priceDigits: number; quantityDigits: number };
  /** Takes a function, as one press may cause two changes: the second one starts from the first. */
  change: (step: <T extends OrderGoods>(now: T) => T) => void;
  onRemark: (text: string) => void;
  /** Of an order that staff write: at any price, and no more than there is. */
  isSales?: boolean;
  /** What else can be said of the goods, above its sum. */
  children?: ReactNode;
}

interface RemarkFieldProps {
  value?: string;
  onChangeText: (text: string) => void;
}

export const RemarkField = still(({ value = '', onChangeText }: RemarkFieldProps) => (
  <TextArea
    autoExpanding
    maxLength={100}
    placeholder="商品备注信息（100字以内）"
    value={value}
    onChangeText={onChangeText}
  />
));

/** A goods of an order that is being changed. */
export function ModifyLine({ line, digits, change, onRemark, isSales, children }: ModifyLineProps) {
  const { isGift, auxPrice = 0, auxPricePre = auxPrice, auxUnit, auxRate = 1, unit, defaultUnit } = line;
  const { auxSalesIntegral: points = 0, auxDeductionIntegral: deduction = 0 } = line;
  const { money, discount, points: allPoints } = amountsOf(line);

  // What an order holds already is promised, whatever else there is.
  const isLimited = isSales && !line.orderItemId;
  const isGiven = isGift === 1 || !!line.giftTypeText;
  const former = useRef(auxPrice);

  const onBindGoodsPriceChange = (price: number | null) => change((now) => withPrice(now, price));
  // An emptied price keeps the former one.
  const onPriceDone = (price: number | null) => {
    if (price === null) onBindGoodsPriceChange(Number(former.current) || 0);
    else former.current = price;
  };
  const onNumChangeEvent = (count: number) => change((now) => withQuantity(now, count));
  const switchUnit = (name: string, rate: number) => {
    change((now) => ({ ...withQuantity(now, now.auxQty ?? 0, rate), auxUnit: name }));
    feedback.message('单位发生变化，请注意价格');
  };
  const name = lineName(line);
  const spec = specText(line.specValue);

  return (
    <GoodsRow
      source={line.imageSource}
      style={styles.row}
      corner={<TrashButton onPress={() => askToRemove(name, spec, () => change(takenOut))} />}
      body={
        <>
          <GoodsName name={name} />
          <Note text={spec} />
          <Facts {...line} />
        </>
      }
      foot={
        <View style={styles.remark}>
          <RemarkField value={line.buyRemark} onChangeText={onRemark} />
        </View>
      }
    >
      {isGiven ? null : (
        <View style={styles.line}>
          {Number(auxPricePre) > 0 || isSales ? (
            <>
              <Label type="danger" size="sm" bold text={currency()} />
              <NumberInput
                size="sm"
                isPrice
                aria-label="单价"
                value={auxPrice}
                digits={4}
                maxLength={10}
                onChange={onBindGoodsPriceChange}
                onDone={onPriceDone}
                style={styles.price}
              />
            </>
          ) : null}
          {points > 0 ? (
            <Label type="gray" size="xs" number>
              +{points}积分
            </Label>
          ) : null}
          {deduction > 0 ? (
            <Label type="gray" size="xs" number>
              用{deduction}积分抵扣
            </Label>
          ) : null}
        </View>
      )}
      <View style={styles.line}>
        <Label type="gray" size="xs" number text="数量：" />
        <Stepper
          primaryId={line.goodsId}
          value={line.auxQty}
          min={0}
          max={isLimited ? Math.max(0, line.stock ?? 0) : 0}
          isDefaultStock={!isLimited}
          minAllowZero={false}
          translated={auxRate}
          unit={auxUnit}
          quantityDigits={digits.quantityDigits}
          onChange={({ value }) => onNumChangeEvent(value)}
        />
        <UnitButton
          unit={unit}
          auxUnit={auxUnit}
          translated={auxRate}
          units={(line.auxiliaryUnits ?? []).map(({ name, translated }) => ({ Name: name, Translated: translated }))}
          onChangeUnit={switchUnit}
        />
        {defaultUnit && defaultUnit !== auxUnit ? (
          <Label type="gray" size="xs" number text={`(1${auxUnit}=${auxRate}${defaultUnit})`} />
        ) : null}
      </View>
      {children}
      <View style={styles.line}>
        <Label type="gray" size="xs" number style={styles.grow}>
          库存：{formatFloat(line.stock ?? 0, digits.quantityDigits)}
          {defaultUnit || unit}
        </Label>
        <Label type="gray" size="xs" number>
          优惠：{formatFloat(discount, 2)}
        </Label>
        <View style={styles.sum}>
          <Label type="gray" size="xs" number text="小计：" />
          <Price enableZero price={toFloat(money - discount)} grade={toFloat(allPoints, 0)} size="md" tone="default" />
        </View>
      </View>
    </GoodsRow>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { borderBottomWidth: 0 },
    line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6, minHeight: 34, marginTop: 4 },
    price: { flexGrow: 1, flexBasis: 110 * enlarged(), maxWidth: 180 * enlarged() },
    grow: { flexGrow: 1 },
    sum: { flexDirection: 'row', alignItems: 'center', columnGap: 6, maxWidth: '100%' },
    remark: { marginTop: 8 },
  }),
);
