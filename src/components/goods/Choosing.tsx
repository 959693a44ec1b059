import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { formatFloat } from '@/core/utils/numbers';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { ChosenFrame } from '@/kit/fields/ChosenFrame';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse } from '@/kit/theme';
import type { ItemModel } from '@/models/goods/itemModel';
import { EndRow, GoodsName, GoodsPrice, GoodsRow, Note, TagRow, TrashButton, tagsOf } from './parts';

export interface BarCodeProps
  extends Pick<Partial<ItemModel>, 'imageSource' | 'productName' | 'saleMode' | 'isDeduction'> {
  type: 'barCode';
  /** The ends of the price range; no upper one for a product with one price. */
  showMinPrice?: number;
  showMinIntegral?: number;
  showMinDeductPrice?: number;
  showMaxPrice?: number;
  showMaxIntegral?: number;
  showMaxDeductPrice?: number;
  showUnit?: string;
  isFrom?: boolean;
  isShowPrice?: Flag;
  enableZero?: boolean | number;
  priceDigits?: number;
  children?: ReactNode;
}

/** A product at the head of a sheet. */
export function BarCode(props: BarCodeProps) {
  const { showMinPrice, showMaxPrice = 0, showUnit: unit, saleMode, isDeduction, enableZero, priceDigits } = props;
  const terms = { saleMode, isDeduction, enableZero, priceDigits, unit };
  return (
    <GoodsRow source={props.imageSource} body={<GoodsName name={props.productName} />}>
      {isOff(props.isShowPrice) ? null : (
        <View style={styles.range}>
          <GoodsPrice
            {...terms}
            price={showMinPrice}
            points={props.showMinIntegral}
            deduction={props.showMinDeductPrice}
            isFrom={props.isFrom}
          />
          {showMaxPrice > 0 && showMaxPrice !== showMinPrice ? (
            <GoodsPrice
              {...terms}
              isMax
              price={showMaxPrice}
              points={props.showMaxIntegral}
              deduction={props.showMaxDeductPrice}
            />
          ) : null}
        </View>
      )}
      {props.children}
    </GoodsRow>
  );
}

export interface ScantyProps extends Pick<Partial<ItemModel>, 'imageSource' | 'productName' | 'specValue'> {
  type: 'scanty';
  id?: number;
  show?: Flag;
  hasTrash?: Flag;
  onClickEvent?: () => void;
  onRemove?: (id?: number) => void;
  children?: ReactNode;
}

/** A goods that is asked for while it is out of stock. */
export function Scanty({ id, show, hasTrash, onRemove, ...goods }: ScantyProps) {
  if (!isOn(show)) return null;
  return (
    <GoodsRow
      source={goods.imageSource}
      onPress={goods.onClickEvent}
      corner={isOn(hasTrash) ? <TrashButton onPress={() => onRemove?.(id)} /> : null}
      body={
        <>
          <GoodsName name={goods.productName} even />
          <Note text={goods.specValue?.trim()} />
        </>
      }
    >
      {goods.children}
    </GoodsRow>
  );
}

export interface ChooseProps extends Partial<ItemModel> {
  type: 'choose';
  /** The row can be chosen, and is. */
  optional?: Flag;
  isChosen?: Flag;
  isFrom?: boolean;
  isShowPrice?: Flag;
  isShowStock?: Flag;
  priceText?: string;
  /** What the price buys one of. */
  priceUnit?: string;
  priceDigits?: number;
  quantityDigits?: number;
  enableMultiUnit?: Flag;
  /** The stock in all units. */
  equalStockText?: string;
  onClickEvent?: () => void;
}

/** A row of a chooser, or of a plain list of products. */
export function Choose(props: ChooseProps) {
  const { tags, stock = 0, unit = '', equalStockText, priceDigits, quantityDigits = 0, onClickEvent } = props;
  const optional = isOn(props.optional);
  const chosen = optional && isOn(props.isChosen);
  const labels = tagsOf(tags);
  const row = (
    <Touch
      onPress={() => onClickEvent?.()}
      disabled={!onClickEvent}
      role={optional ? 'checkbox' : 'button'}
      aria-checked={optional ? chosen : undefined}
    >
      <GoodsRow
        source={props.imageSource}
        body={
          <>
            <GoodsName name={props.productName} />
            {labels.length ? <TagRow>{labels}</TagRow> : null}
            {optional ? <Note text={props.specValue?.trim()} /> : null}
            <EndRow>
              {!optional || !isOff(props.isShowPrice) ? (
                <GoodsPrice
                  saleMode={props.saleMode}
                  isDeduction={props.isDeduction}
                  price={props.salesPrice}
                  points={props.salesIntegral}
                  deduction={props.deductPrice}
                  diGrade={props.deductIntegral}
                  priceText={props.priceText}
                  unit={props.priceUnit}
                  isFrom={props.isFrom}
                  priceDigits={priceDigits}
                />
              ) : (
                <Label />
              )}
              {isOff(props.isShowStock) ? null : (
                <Note text={`库存：${formatFloat(Math.max(0, stock), quantityDigits)}${unit}`} />
              )}
            </EndRow>
            {!optional && isOn(props.enableMultiUnit) && equalStockText ? (
              <Note text={`换算：${equalStockText}`} />
            ) : null}
          </>
        }
      />
    </Touch>
  );
  return optional ? <ChosenFrame chosen={chosen}>{row}</ChosenFrame> : row;
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    range: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 2, marginTop: 4 },
  }),
);
