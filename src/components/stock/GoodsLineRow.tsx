import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Price } from '@/components/goods/Price';
import { UnitButton } from '@/components/goods/UnitButton';
import { wholesale } from '@/core/context/wholesale';
import { feedback } from '@/core/feedback';
import { formatFloat } from '@/core/utils/numbers';
import { NumberInput } from '@/kit/fields/NumberInput';
import { Label } from '@/kit/Label';
import { enlarged, sheetOnUse } from '@/kit/theme';
import { currency, decimalsOf } from '@/models/goods/prices';
import { type GoodsLine, inUnit, priceOf, unitOf } from '@/models/stock/goodsLine';
import { QuantityRow } from './QuantityRow';
import { StockGoodsRow } from './StockGoods';

interface GoodsLineRowProps {
  line: GoodsLine;
  /** Before the quantity. */
  title: string;
  /** Of a typed price. */
  priceDigits?: number;
  /** `isNew`: another quantity or unit, for which another price may hold. */
  onChange: (line: GoodsLine, isNew?: boolean) => void;
  onRemove: () => void;
  /** What the line comes to. */
  children?: ReactNode;
}

/** A goods of a document: its price, unless an order has set it, and how much of it moves. */
export function GoodsLineRow({ line, title, priceDigits = 4, onChange, onRemove, children }: GoodsLineRowProps) {
  const { PriceDigits, QuantityDigits } = wholesale.coreConfig;
  const { auxiliaryunits: units, auxSalesIntegral: points, isOrdered, buyUpperLimit } = line;
  const unit = unitOf(line);
  const price = priceOf(line);
  return (
    <StockGoodsRow pic={line.pic} name={line.name} spec={line.spec} code={line.code} onRemove={onRemove}>
      <View style={styles.row}>
        {isOrdered ? (
          <Price
            price={price}
            grade={points * unit.Translated}
            diGrade={line.diGrade * unit.Translated}
            priceDigits={decimalsOf(price, PriceDigits)}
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
              digits={priceDigits}
              maxLength={10}
              onChange={(typed) => onChange({ ...line, auxPrice: typed ?? 0 })}
              // Only another price than the one that stood there counts as typed.
              onDone={(typed, former) => typed !== former && onChange({ ...line, isTyped: typed !== null })}
              style={styles.price}
            />
            <Label type="gray" size="sm" text={`/${unit.Name}`} />
            {points > 0 ? <Label type="gray" size="xs" number text={`+${points}积分`} /> : null}
          </>
        )}
      </View>
      <QuantityRow
        title={title}
        primaryId={line.orderItemId || line.id}
        value={line.count}
        max={buyUpperLimit}
        isDefaultStock={!isOrdered}
        translated={unit.Translated}
        unit={unit.Name}
        onChange={({ value }) => onChange({ ...line, count: value }, true)}
      >
        {units.length > 1 ? (
          <UnitButton
            units={units}
            unit={line.baseUnit}
            auxUnit={unit.Name}
            translated={unit.Translated}
            onChangeUnit={(name) => {
              onChange(inUnit(line, name), true);
              // A typed price or quantity may have been meant for this unit, or not.
              feedback.message(`单位发生变化，请注意${line.isOrdered ? '数量' : '价格'}`);
            }}
          />
        ) : null}
      </QuantityRow>
      {isOrdered ? (
        <Label
          type="gray"
          size="sm"
          number
          text={`可退货数量：${formatFloat(buyUpperLimit / unit.Translated, QuantityDigits, 0, 'floor')}${unit.Name}`}
        />
      ) : null}
      {children}
    </StockGoodsRow>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 6, minHeight: 34, marginTop: 4 },
    price: { width: 90 * enlarged() },
  }),
);
