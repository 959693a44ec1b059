import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import type { ImageSource } from '@/core/utils/images';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { Label } from '@/kit/Label';
import { sheetOnUse } from '@/kit/theme';
import type { ItemModel } from '@/models/goods/itemModel';
import { Price, type PriceProps } from './Price';
import {
  EndRow,
  Facts,
  type GoodsFacts,
  GoodsName,
  GoodsRow,
  type Ladder,
  LadderLine,
  type Market,
  MarketList,
  Note,
  TrashButton,
} from './parts';

interface Quantity {
  quantity?: number;
  unit?: string;
  /** Quantity and unit in use, and how many base units that unit holds. */
  auxQty?: number;
  auxUnit?: string;
  auxRate?: number;
  quantityDigits?: number;
}

/** A box that was not delivered whole is counted in pieces. */
const isBroken = ({ auxQty, quantityDigits }: Quantity) => toFloat(auxQty, quantityDigits) !== toFloat(auxQty, 6);

/** Beside the count of pieces the price says that it is for a box. */
const boxOf = (of: Quantity) => (isBroken(of) ? of.auxUnit : undefined);

/** "2箱 (24个)" */
function inUse(of: Quantity): string {
  const { quantity, unit, auxQty, auxUnit, quantityDigits: digits } = of;
  // Where nobody tells the pieces, "5.53".
  if (isBroken(of))
    return quantity === undefined ? `${toFloat(auxQty)}` : `${formatFloat(quantity, digits)}${unit ?? ''}`;
  const base = auxUnit === unit ? '' : ` (${formatFloat(quantity, digits)}${unit ?? ''})`;
  return `${formatFloat(auxQty, digits)}${auxUnit ?? ''}${base}`;
}

/** "24个 (1箱=12个)" */
function inBase({ quantity, unit = '', auxUnit, auxRate = 1, quantityDigits }: Quantity): string {
  const rate = auxRate === 1 ? '' : ` (1${auxUnit ?? ''}=${auxRate}${unit})`;
  return `${formatFloat(quantity, quantityDigits)}${unit}${rate}`;
}

const Count = ({ text }: { text: string }) => <Label type="gray" size="sm" number style={styles.count} text={text} />;

interface Activities {
  /** Shows the activities and the price's steps under the goods. */
  isOrder?: Flag;
  market?: readonly Market[];
  ladder?: Ladder | readonly Ladder[] | null;
}

const ActivityList = ({ isOrder, market, ladder }: Activities) =>
  isOn(isOrder) ? (
    <>
      <MarketList market={market} />
      <LadderLine ladder={ladder} />
    </>
  ) : null;

export interface OrderItemProps extends Omit<Partial<ItemModel>, 'market'>, Activities {
  type: 'orderItem';
  showImage?: Flag;
  isShowPrice?: Flag;
  /** The price of a base unit in place of that of the unit in use. */
  showBasePrice?: Flag;
  enableZero?: boolean | number;
  priceDigits?: number;
  quantityDigits?: number;
  onItemClick?: () => void;
  children?: ReactNode;
}

interface LineProps
  extends Quantity,
    GoodsFacts,
    Pick<PriceProps, 'diPrice' | 'diGrade' | 'enableZero' | 'priceDigits'> {
  pic?: ImageSource;
  name?: string;
  spec?: string;
  auxPrice?: number;
  auxSalesIntegral?: number;
  /** What the price is for, where it isn't the unit in use. */
  priceUnit?: string;
  showImage?: Flag;
  hasPrice?: Flag;
  hasNum?: Flag;
  hasTrash?: Flag;
  style?: StyleProp<ViewStyle>;
  onClickEvent?: () => void;
  onClickRemove?: () => void;
  children?: ReactNode;
}

function Line({ item, count, children }: { item: LineProps; count: string; children: ReactNode }) {
  return (
    <GoodsRow
      source={item.pic}
      picture={!isOff(item.showImage)}
      onPress={item.onClickEvent}
      style={item.style}
      corner={isOn(item.hasTrash) ? <TrashButton onPress={item.onClickRemove} /> : null}
      body={
        <>
          <GoodsName name={item.name} />
          <Note text={item.spec?.trim()} />
          <Facts {...item} />
        </>
      }
    >
      <EndRow onPress={item.onClickEvent}>
        {isOff(item.hasPrice) ? (
          <Label />
        ) : (
          <Price
            type={item.priceUnit ? 'horizontal' : 'vertical'}
            unit={item.priceUnit}
            price={item.auxPrice}
            grade={item.auxSalesIntegral}
            diPrice={item.diPrice}
            diGrade={item.diGrade}
            enableZero={item.enableZero}
            priceDigits={item.priceDigits}
            style={item.priceUnit ? null : styles.price}
          />
        )}
        {isOff(item.hasNum) ? null : <Count text={count} />}
      </EndRow>
      {children}
    </GoodsRow>
  );
}

/** A goods line inside an order of a list. */
export function OrderItem(props: OrderItemProps) {
  const { showImage, isShowPrice, enableZero, priceDigits = 2, quantityDigits = 0, onItemClick } = props;
  const base = isOn(props.showBasePrice);
  const { modelSpec, manufacturer, productionDate, effectivePeriod } = props;
  const item: LineProps = {
    modelSpec,
    manufacturer,
    productionDate,
    effectivePeriod,
    enableZero,
    priceDigits,
    showImage,
    pic: props.imageSource,
    name: props.productName,
    spec: props.specValue,
    auxPrice: base ? props.salesPrice : props.auxPrice,
    auxSalesIntegral: base ? props.salesIntegral : props.auxSalesIntegral,
    priceUnit: base ? props.unit : boxOf({ ...props, quantityDigits }),
    diPrice: props.deductPrice,
    diGrade: props.deductIntegral,
    hasPrice: isShowPrice,
    onClickEvent: onItemClick,
  };
  return (
    <Line item={item} count={`×${inUse({ ...props, quantityDigits })}`}>
      {props.children}
      <ActivityList {...props} />
    </Line>
  );
}

export interface OrderProps extends LineProps, Activities {
  type: 'order';
}

/** A row of an order's goods. */
export const Order = (props: OrderProps) => (
  <Line item={{ ...props, priceUnit: boxOf(props) }} count={`x${inUse(props)}`}>
    <ActivityList {...props} />
    {props.children}
  </Line>
);

export interface RetreatProps extends LineProps {
  type: 'retreat';
}

/** A row of a return. */
export const Retreat = (props: RetreatProps) => (
  <Line item={props} count={`×${inBase(props)}`}>
    {props.children}
  </Line>
);

const styles = sheetOnUse(() =>
  StyleSheet.create({ price: { alignItems: 'flex-start' }, count: { maxWidth: '100%' } }),
);
