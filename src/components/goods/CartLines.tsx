import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat, toFloat } from '@/core/utils/numbers';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { NumberInput } from '@/kit/fields/NumberInput';
import { Stepper, type StepperProps, type StepperReport } from '@/kit/fields/Stepper';
import { Label } from '@/kit/Label';
import { Tag } from '@/kit/Tag';
import { enlarged, sheetOnUse } from '@/kit/theme';
import type { CartGoods, PickCartGoods } from '@/models/cart';
import { CartDiscount, RowStatus } from '@/models/cart/records';
import { currency } from '@/models/goods/prices';
import { specText } from '@/models/goods/specs';
import { Price } from './Price';
import {
  BuyRow,
  Facts,
  GoodsName,
  GoodsPrice,
  GoodsRow,
  isLongUnit,
  LadderTexts,
  MarketList,
  Note,
  TagRow,
  TrashButton,
} from './parts';
import { type Limits, pickLimits, stepperLimits } from './rules';
import { UnitButton } from './UnitButton';

const REASONS: Record<number, string> = {
  [RowStatus.OffShelf]: '已下架',
  [RowStatus.NoStock]: '无货',
  [RowStatus.NoPurchaseRight]: '无购买权限',
};

interface QuantityProps {
  limits: Limits;
  status?: number;
  quantity?: number;
  /** How many packages the goods stands in. */
  multiple?: number;
  auxUnit?: string;
  digits: number;
  stepper: StepperProps;
}

/** The quantity, or why there is none to choose. */
function Quantity({ limits, status = 0, quantity = 0, multiple, auxUnit = '', digits, stepper }: QuantityProps) {
  if (status === RowStatus.Package) {
    return (
      <Label type="gray" size="sm" number style={styles.count}>
        {formatFloat(quantity * (multiple || 1), digits)}
        {auxUnit}
      </Label>
    );
  }
  if (status !== RowStatus.Normal)
    return <Label type="warning" size="sm" style={styles.reason} text={REASONS[status]} />;
  return (
    <Stepper
      isHeld
      isSetTimeout
      {...stepperLimits(limits)}
      {...stepper}
      value={quantity}
      unit={auxUnit}
      quantityDigits={digits}
      minAllowZero={false}
    />
  );
}

interface SumProps {
  /** The quantity in base units. */
  base?: string;
  total?: { price: number; points: number };
}

function Sum({ base, total }: SumProps) {
  if (!base && !total) return null;
  return (
    <View style={styles.subtotal}>
      {base ? <Label type="lightgray" size="xs" number style={styles.base} text={base} /> : null}
      {total ? (
        <View style={styles.total}>
          <Label type="gray" size="sm" text="小计：" />
          <Price price={total.price} grade={total.points} size="md" tone="default" />
        </View>
      ) : null}
    </View>
  );
}

/** "[24个]" where the unit in use holds several base units. */
const inBase = (quantity: number, rate = 1, radix = 1, unit = '', digits = 0): string =>
  rate === 1 && radix === 1 ? '' : `[${formatFloat(rate * quantity, digits)}${unit}]`;

interface CartLineProps {
  priceDigits?: number;
  quantityDigits?: number;
  idx?: number;
  onClickEvent?: () => void;
  onNumChangeEvent?: (change: StepperReport) => void;
}

export interface CartProps extends Partial<CartGoods>, CartLineProps {
  type: 'cart';
  /** The goods is at a special price. */
  isOffer?: Flag;
  /** Shows the subtotal. */
  showSubtotal?: Flag;
  showParabolic?: boolean | number;
  onStepperParabolic?: StepperProps['onStepperParabolic'];
  /** False: every press is reported at once, and the owner gathers them. */
  isSetTimeout?: boolean;
  /** Lets the line be counted in another of its units. */
  onChangeUnit?: (name: string, translated: number) => void;
  children?: ReactNode;
}

/** Five digits have it, or three before the point of what is weighed: the plus button stays where it is. */
const roomFor = (digits: number): number => 64 + 10.8 * (4 + Math.max(1, digits)) * enlarged();

/** A line of the store's cart. */
export function Cart(props: CartProps) {
  const { salesPrice, salesIntegral = 0, saleMode = 0, quantity = 0, showStatus = 0, auxUnit } = props;
  const { buyLowerLimit = 0, translated_unit: unit, priceDigits, quantityDigits = 0 } = props;
  const { auxiliaryUnits = [], translated, shelved = 1, isSetTimeout = true, onChangeUnit } = props;
  const isOpen = showStatus === RowStatus.Normal;
  const choosesUnit = isOpen && onChangeUnit && auxiliaryUnits.length > 1;
  // Weighed, a quantity is longer than any number of boxes.
  const breaks = choosesUnit && (quantityDigits > 0 || isLongUnit(auxUnit));
  return (
    <GoodsRow
      size={100}
      source={props.imageUrl}
      onPress={props.onClickEvent}
      body={
        <>
          <GoodsName name={props.productName} tags={isOn(props.isOffer) ? ['特价'] : undefined} />
          <Note text={specText(props.specValue)} />
          <Facts {...props} noDates={!isOpen} />
          {buyLowerLimit > 0 ? (
            <TagRow>
              <Tag tone="gray" text={`${buyLowerLimit}${unit ?? ''}起订`} />
            </TagRow>
          ) : null}
        </>
      }
      foot={
        <>
          <MarketList market={props.market} />
          <LadderTexts ladders={props.ladders} />
        </>
      }
    >
      <BuyRow
        price={
          <GoodsPrice
            saleMode={saleMode}
            isDeduction={props.isDeduction}
            price={salesPrice}
            points={toFloat(salesIntegral, 0)}
            priceDigits={priceDigits}
            unit={auxUnit}
            // Red is for what can be bought.
            tone={props.isExpire ? 'gray' : undefined}
          />
        }
        unit={
          choosesUnit ? (
            <UnitButton
              unit={unit}
              auxUnit={auxUnit}
              translated={translated}
              onChangeUnit={onChangeUnit}
              units={auxiliaryUnits}
            />
          ) : null
        }
        breaks={breaks}
      >
        <Quantity
          limits={props}
          status={showStatus === RowStatus.Package && shelved !== 1 ? RowStatus.OffShelf : showStatus}
          quantity={quantity}
          multiple={props.multiple}
          auxUnit={auxUnit}
          digits={quantityDigits}
          stepper={{
            primaryId: props.id,
            idx: props.idx,
            isSetTimeout,
            showParabolic: props.showParabolic,
            onStepperParabolic: props.onStepperParabolic,
            onChange: props.onNumChangeEvent,
            style: breaks && [styles.room, { minWidth: roomFor(quantityDigits) }],
          }}
        />
      </BuyRow>
      {isOpen ? (
        <Sum
          base={inBase(quantity, props.translated, props.translated_radix, unit, quantityDigits)}
          total={
            isOn(props.showSubtotal) && quantity !== 1
              ? {
                  price: toFloat(props.totalMoney, 2, 0, 'ceil'),
                  points: saleMode === 0 ? 0 : toFloat(salesIntegral * quantity, 0, 0, 'floor'),
                }
              : undefined
          }
        />
      ) : null}
      {props.children}
    </GoodsRow>
  );
}

export interface PickCartProps extends Partial<PickCartGoods>, CartLineProps {
  type: 'pickcart';
  showImage?: Flag;
  /** The clerk may type a price. */
  isAdjustPrice?: Flag;
  onClickRemove?: () => void;
  onPriceChange?: (price: number) => void;
  children?: ReactNode;
}

/** The price that a clerk agrees with the customer; one that the owner refuses goes back to the line's. */
function PriceField({ line }: { line: PickCartProps }) {
  const { SalesPrice = 0, OriginalPrice = 0, SaleMode = 0, IsDeduction, SalesIntegral = 0, priceDigits } = line;
  const [typed, setTyped] = useState<number | null>();
  const price = typed === undefined ? SalesPrice : typed;
  const leave = () => {
    setTyped(undefined);
    // An emptied field keeps the former price.
    if (typed !== undefined && typed !== null) line.onPriceChange?.(typed);
  };
  return (
    <View style={styles.price}>
      <Label type="danger" size="sm" bold text={currency()} />
      <NumberInput
        size="sm"
        isPrice
        aria-label="单价"
        value={price}
        digits={4}
        maxLength={10}
        // The line's own price is none that was typed.
        onChange={(next) => setTyped(next === SalesPrice ? undefined : next)}
        onDone={leave}
        style={[styles.field, { width: (16 + 9.5 * Math.max(6, String(price ?? '').length)) * enlarged() }]}
      />
      {line.AuxUnit ? <Label type="gray" size="sm" text={`/${line.AuxUnit}`} /> : null}
      {OriginalPrice > 0 && OriginalPrice !== price ? (
        <Price disabled price={OriginalPrice} priceDigits={priceDigits} style={styles.former} />
      ) : null}
      {!IsDeduction && SaleMode !== 0 && SalesIntegral > 0 ? (
        <Label type="danger" size="xs">
          +{SalesIntegral}积分
        </Label>
      ) : null}
    </View>
  );
}

/** A line of the cart that a clerk fills for a customer. */
export function PickCart(props: PickCartProps) {
  const { DiscountType, SaleMode = 0, SalesIntegral = 0, AuxQty = 0, AuxRate, Multiple, showStatus = 0 } = props;
  const { DefaultPic, EditionInfo, priceDigits, quantityDigits = 0 } = props;
  const packed = DiscountType === CartDiscount.Package;
  const isOffer = DiscountType === CartDiscount.SpecialPrice;
  const isOpen = showStatus === RowStatus.Normal;
  const typed = isOn(props.isAdjustPrice) && isOpen && !packed && !isOffer && SaleMode !== 1;
  return (
    <GoodsRow
      source={getImageUrl(DefaultPic)}
      picture={!isOff(props.showImage)}
      onPress={props.onClickEvent}
      corner={packed ? null : <TrashButton onPress={props.onClickRemove} />}
      body={
        <>
          <GoodsName name={props.ProductName} tags={isOffer ? ['特价'] : undefined} />
          <Note text={specText(props.SpecValue)} />
          <Facts modelSpec={EditionInfo?.ModelSpec} manufacturer={EditionInfo?.Manufacturer} />
        </>
      }
      foot={
        <>
          <MarketList market={props.market} />
          <LadderTexts ladders={props.ladders} />
        </>
      }
    >
      <BuyRow
        price={
          typed ? (
            <PriceField line={props} />
          ) : (
            <GoodsPrice
              saleMode={SaleMode}
              isDeduction={props.IsDeduction}
              price={props.SalesPrice}
              points={toFloat(SalesIntegral, 0)}
              priceDigits={priceDigits}
              unit={props.AuxUnit}
            />
          )
        }
      >
        <Quantity
          limits={pickLimits(props)}
          status={isOpen && packed ? RowStatus.Package : showStatus}
          quantity={AuxQty}
          multiple={Multiple}
          auxUnit={props.AuxUnit}
          digits={quantityDigits}
          stepper={{ primaryId: props.Id, idx: props.idx, onChange: props.onNumChangeEvent }}
        />
      </BuyRow>
      {isOpen && !packed ? (
        <Sum
          base={inBase(AuxQty, AuxRate, props.Radix, props.Unit, quantityDigits)}
          total={
            AuxQty !== 1
              ? {
                  price: toFloat(((props.TotalPrice ?? 0) - (props.discountMoney ?? 0)) * (Multiple || 1)),
                  points: SaleMode === 0 ? 0 : toFloat((props.TotalIntegral ?? 0) * (Multiple || 1), 0),
                }
              : undefined
          }
        />
      ) : null}
      {props.children}
    </GoodsRow>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    price: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 1, minHeight: 28 },
    base: { marginRight: 6 },
    count: { lineHeight: 28 },
    room: { justifyContent: 'flex-end' },
    reason: { lineHeight: 28 },
    subtotal: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'flex-end',
      columnGap: 2,
      minHeight: 22,
    },
    total: { flexDirection: 'row', alignItems: 'center', columnGap: 2, maxWidth: '100%' },
    field: { minHeight: 28, marginHorizontal: 2, paddingVertical: 0, paddingHorizontal: 6 },
    former: { marginLeft: 3 },
  }),
);
