import { Fragment, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { GlobalContext } from '@/core/GlobalContext';
import { askLogin } from '@/core/navigation/navigate';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { Stepper, type StepperProps, type StepperReport } from '@/kit/fields/Stepper';
import { Label } from '@/kit/Label';
import { Tag } from '@/kit/Tag';
import { enlarged, lineBelow, sheetOnUse, theme } from '@/kit/theme';
import type { ItemModel } from '@/models/goods/itemModel';
import { ItemDiscount } from '@/models/goods/prices';
import { Price } from './Price';
import {
  BuyRow,
  Facts,
  GoodsName,
  GoodsPicture,
  GoodsPrice,
  isLongUnit,
  Note,
  TagRow,
  TrashButton,
  tagsOf,
} from './parts';
import { activityTags, isInStock, isLowestPrice, stepperLimits } from './rules';
import { Tap } from './Tap';
import { UnitButton } from './UnitButton';

type Item = Omit<ItemModel, 'zeroStockBuy' | 'cartCount'>;

/** An item of a list, spread into the card, and what its owner decides. */
export interface ProductProps extends Partial<Item> {
  /** A row, a cell of two columns or one of three. */
  show?: 'line' | 'view' | 'three';
  /** The width that the whole list has. */
  viewWidth?: number;
  priceDigits?: number;
  quantityDigits?: number;
  cartCount?: number;
  zeroStockBuy?: Flag;
  /** Goods out of stock may be asked for. */
  isScanty?: Flag;
  enableZero?: Flag;
  enableStepper?: Flag;
  enableMark?: Flag;
  /** The page's own design: the stepper stands under the price, and no stock. */
  isDecorate?: Flag;
  showParabolic?: boolean | number;
  /** Tells the card's stepper apart within the list. */
  keys?: string | number;
  idx?: number;
  onItemClick?: () => void;
  onChangeNumber?: (change: StepperReport) => void;
  onChangeUnit?: (name: string, translated: number) => void;
  addScanty?: () => void;
  onStepperParabolic?: StepperProps['onStepperParabolic'];
}

/** What a layout shows beyond the common. */
export interface Shown {
  picture: boolean;
  bigPicture?: boolean;
  soldOut?: boolean;
  noCoupon?: boolean;
  /** Tags of promotions and of the least quantity. */
  ladders: boolean;
  limit: boolean;
  packageSpec: boolean;
  barCode?: boolean;
  price: boolean;
  /** Who is not logged in sees no prices. */
  asksLogin?: boolean;
  /** Beside the package spec. */
  stock?: ReactNode;
  /** The stock is pressed for more: it stands outside of what opens the goods. */
  stockOpens?: boolean;
  /** Further facts, above the price: a row ends with what is done with it. */
  facts?: readonly string[];
  /** Under the price. */
  below?: ReactNode;
  unitAlways?: boolean;
  /** Its dates also while it is out of stock. */
  datesAlways?: boolean;
  onRemove?: () => void;
}

/** The unit in use, where there are others to change to. */
function Units({ item, always }: { item: ProductProps; always?: boolean }) {
  const { isSingle, unit, auxiliaryUnits: units = [], translated, showStepper } = item;
  if (isSingle !== 1 || units.length < 2 || !isInStock(item) || !(always || showStepper !== false)) return null;
  return (
    <UnitButton
      units={units}
      unit={unit}
      auxUnit={item.auxUnit || unit}
      translated={translated}
      onChangeUnit={item.onChangeUnit}
    />
  );
}

function Buying({ item }: { item: ProductProps }) {
  if (!isInStock(item)) {
    if (item.discountType === ItemDiscount.GroupBuy || item.discountType === ItemDiscount.Presale) return null;
    return isOn(item.isScanty) && GlobalContext.flags.isLogin ? (
      <Button size="sm" type="secondary" title="缺货登记" onPress={item.addScanty} />
    ) : (
      <Label type="lightgray" size="sm" text="库存不足" />
    );
  }
  if (isOff(item.enableStepper)) return null;
  if (item.showStepper === false) return <View style={styles.noStepper} />;
  const single = item.isSingle === 1;
  return (
    <Stepper
      key={item.keys}
      {...stepperLimits(item)}
      hidesZero
      isHeld
      value={item.cartCount ?? 0}
      unit={isOn(item.isDecorate) ? item.unit : item.auxUnit}
      quantityDigits={item.quantityDigits ?? 0}
      primaryId={item.goodsId || item.productId}
      idx={item.idx}
      onlyEvent={!single}
      isSetTimeout={single}
      showParabolic={item.showParabolic}
      onStepperParabolic={item.onStepperParabolic}
      onChange={item.onChangeNumber}
    />
  );
}

/** A product of a list as a row or a cell. */
export function ProductCard({ item, shown }: { item: ProductProps; shown: Shown }) {
  const { show = 'line', viewWidth, priceDigits = 2, market, displayTags, buyLowerLimit = 0, onItemClick } = item;
  const { names, ladders } = activityTags(market);
  const marks = isOff(item.enableMark) ? [] : names;
  const columns = { line: 1, view: 2, three: 3 }[show] ?? 1;
  const isRow = columns === 1;
  const width = viewWidth ? viewWidth / columns : (`${100 / columns}%` as const);

  const tags = [
    ...(shown.ladders ? ladders.map(({ name, info }) => <Tag key={`${name}${info}`} head={name} text={info} />) : []),
    // What stands before the name is not said twice.
    ...tagsOf(displayTags?.filter((tag) => !marks.includes(String(tag.TagName)))),
    shown.limit && buyLowerLimit > 0 ? (
      <Tag key="limit" tone="gray" text={`${buyLowerLimit}${item.unit ?? ''}起订`} />
    ) : null,
  ].filter(Boolean);
  const stock = shown.stockOpens ? null : shown.stock;
  // The long code comes last: it is what a narrow line may lose.
  const notes = [shown.packageSpec && item.packageSpec, stock, shown.barCode && item.barCode].filter(Boolean);
  // A third of a phone's width has no room for it beside the price.
  const unit = columns === 3 ? undefined : item.auxUnit || item.unit;
  // Neither has half of what the categories leave: unit and stepper have a line each.
  const isTight = columns === 3 || Number(width) < 147 + 13 * enlarged() * (unit ?? '').length;
  const breaks = isTight || isLongUnit(unit);
  const price = shown.asksLogin ? (
    <Label type="link" size="sm" role="link" onPress={askLogin} text="请登录后查看价格" />
  ) : (
    <>
      <GoodsPrice
        saleMode={item.saleMode}
        isDeduction={item.isDeduction}
        price={item.salesPrice}
        points={item.salesIntegral}
        deduction={item.deductPrice}
        enableZero={item.enableZero ?? undefined}
        priceDigits={priceDigits}
        unit={unit}
        isFrom={isLowestPrice(item, item.cartCount)}
      />
      {names.includes('特价') ? <Price disabled price={item.sourcePrice} priceDigits={priceDigits} /> : null}
    </>
  );

  return (
    <View style={[isRow ? styles.row : styles.cell, isRow && !shown.bigPicture && styles.besideColumn, { width }]}>
      <View style={isRow ? [styles.rowInside, !shown.bigPicture && styles.narrow] : styles.cellInside}>
        {shown.picture ? (
          <GoodsPicture
            source={item.imageSource}
            size={isRow ? (shown.bigPicture ? 100 : 72) : undefined}
            soldOut={shown.soldOut}
            onPress={onItemClick}
          />
        ) : null}
        <View style={isRow ? styles.details : styles.cellDetails}>
          <View style={styles.head}>
            <Tap onPress={onItemClick} style={styles.body}>
              <GoodsName name={item.productName} tags={marks} noCoupon={shown.noCoupon} even={!isRow} />
              {notes.length ? (
                <Note text={notes.map((note, i) => [i > 0 ? ' · ' : '', <Fragment key={i}>{note}</Fragment>])} />
              ) : null}
              {shown.facts?.map((fact) => (
                <Note key={fact} text={fact} />
              ))}
              {tags.length ? <TagRow>{tags}</TagRow> : null}
              <Facts {...item} noDates={!shown.datesAlways && !isInStock(item)} />
            </Tap>
            {shown.onRemove ? <TrashButton onPress={shown.onRemove} /> : null}
          </View>
          {shown.stockOpens ? <Note text={shown.stock} /> : null}
          <BuyRow
            price={shown.price ? price : unit ? <Label type="gray" size="sm" text={`/${unit}`} /> : null}
            style={isRow ? null : styles.atFoot}
            unit={<Units item={item} always={shown.unitAlways} />}
            breaks={breaks}
          >
            <View style={[(isRow || breaks) && styles.room, breaks && !isTight && styles.wideRoom]}>
              <Buying item={item} />
            </View>
          </BuyRow>
          {shown.below}
        </View>
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { backgroundColor: theme.cardColor, paddingLeft: theme.cardPadding },
    rowInside: {
      ...lineBelow,
      flexDirection: 'row',
      gap: 10,
      paddingVertical: theme.cardPadding,
      paddingRight: theme.cardPadding,
    },
    // Beside the categories, the usual name keeps its one line.
    besideColumn: { paddingLeft: 10 },
    narrow: { gap: 8, paddingRight: 10 },
    details: { flex: 1, minWidth: 0 },
    head: { flexDirection: 'row', gap: 8 },
    body: { flex: 1, minWidth: 0 },
    cell: { padding: theme.cardGap / 2 },
    cellInside: { flex: 1, borderRadius: theme.cardRadius, backgroundColor: theme.cardColor },
    cellDetails: { flex: 1, padding: 8 },
    // All cells of a row alike, whatever their price.
    atFoot: { flexDirection: 'column', flexWrap: 'nowrap', alignItems: 'stretch', marginTop: 'auto', paddingTop: 4 },
    // Room for the whole stepper, so that nothing moves when the first one is taken.
    room: {
      minWidth: theme.stepperValueMinWidth + 2 * theme.stepperButtonWidth,
      flexDirection: 'row',
      justifyContent: 'flex-end',
    },
    // Five digits have it.
    wideRoom: { minWidth: 118 * enlarged() },
    noStepper: { height: theme.stepperButtonHeight },
  }),
);
