import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { UnitButton } from '@/components/goods/UnitButton';
import { priceOf, type RetreatGoodsLine, unitOf } from '@/components/returns/goodsLine';
import { StockGoodsRow } from '@/components/stock/StockGoods';
import { wholesale } from '@/core/context/wholesale';
import { formatFloat } from '@/core/utils/numbers';
import { NumberInput } from '@/kit/fields/NumberInput';
import { Stepper } from '@/kit/fields/Stepper';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { sheetOnUse } from '@/kit/theme';
import { currency } from '@/models/goods/prices';

interface GoodsLineRowProps {
  line: RetreatGoodsLine;
  /** Before the quantity. */
  title: string;
  /** `isNew`: another quantity or unit, for which another price may hold. */
  onChange: (line: RetreatGoodsLine, isNew?: boolean) => void;
  onRemove: () => void;
}

/** A goods that staff take back: its price, unless an order has set it, and how much of it comes. */
export function GoodsLineRow({ line, title, onChange, onRemove }: GoodsLineRowProps) {
  const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
  const { auxiliaryunits: units, auxSalesIntegral: points, orderItemId, buyUpperLimit } = line;
  const unit = unitOf(line);
  return (
    <StockGoodsRow pic={line.pic} name={line.name} spec={line.spec} code={line.code} onRemove={onRemove}>
      <View style={styles.row}>
        {orderItemId ? (
          <Price
            price={priceOf(line)}
            grade={points}
            diGrade={line.diGrade}
            priceDigits={PriceDigits}
            unit={unit.Name}
          />
        ) : (
          <>
            <Label type="danger" size="sm" bold text={currency()} />
            <NumberInput
              isPrice
              size="sm"
              aria-label={`${line.name}的单价`}
              value={line.auxPrice}
              digits={4}
              maxLength={10}
              onChange={(price) => onChange({ ...line, auxPrice: price ?? 0 })}
              style={styles.price}
            />
            <Label type="gray" size="sm" text={`/${unit.Name}`} />
            {points > 0 ? <Label type="gray" size="xs" number text={`+${points}积分`} /> : null}
          </>
        )}
      </View>
      <View style={styles.row}>
        <Label type="gray" size="sm" wrap style={pageStyles.flex1} text={title} />
        <Stepper
          primaryId={line.orderItemId || line.id}
          value={line.retreateQuantity}
          max={buyUpperLimit}
          isDefaultStock={false}
          translated={unit.Translated}
          unit={unit.Name}
          quantityDigits={QuantityDigits}
          onChange={({ value }) => onChange({ ...line, retreateQuantity: value }, true)}
          style={styles.stepper}
        />
        {units.length > 1 ? (
          <UnitButton
            units={units}
            unit={line.baseUnit}
            auxUnit={unit.Name}
            translated={unit.Translated}
            onChangeUnit={(name) =>
              onChange(
                {
                  ...line,
                  unitindex: Math.max(
                    0,
                    units.findIndex(({ Name }) => Name === name),
                  ),
                },
                true,
              )
            }
          />
        ) : (
          <Label size="sm" text={unit.Name} />
        )}
      </View>
      {orderItemId ? (
        <Label
          type="gray"
          size="sm"
          number
          text={`可退货数量：${formatFloat(buyUpperLimit / unit.Translated, QuantityDigits, 0, 'floor')}${unit.Name}`}
        />
      ) : null}
    </StockGoodsRow>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6, minHeight: 34, marginTop: 4 },
    price: { width: 90 },
    stepper: { alignSelf: 'center' },
  }),
);
