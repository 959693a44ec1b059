import { type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { flags } from '@/core/context/flags';
import { onCommander } from '@/core/events';
import { getImageUrl } from '@/core/utils/images';
import { type Flag, isOff, isOn } from '@/core/utils/read';
import { Button } from '@/kit/Button';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { rulesOf } from '@/kit/fields/quantityField';
import { Stepper } from '@/kit/fields/Stepper';
import { full, settleQuantity } from '@/kit/fields/stepperRules';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { Overlay } from '@/kit/overlays/Overlay';
import { Toast } from '@/kit/overlays/Toast';
import { AlbumView } from '@/kit/pictures/AlbumView';
import { enlarged, lineAbove, sheetOnUse, theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import { priceByLadder } from '@/models/goods/item';
import type { ItemModel } from '@/models/goods/itemModel';
import { type AuxiliaryUnit, amountText, currency } from '@/models/goods/prices';
import { saleFigures } from '@/models/goods/priceText';
import {
  chooseUnit,
  isBuyable,
  isChecked,
  isStocked,
  onChangeSpecEnable,
  pressSpecValue,
  type SpecGroup,
  type SpecValue,
  sellsUnstocked,
  specText,
} from '@/models/goods/specs';
import { dropChosen, followCart, limitCount } from '@/services/cart/chosenGoods';
import { areSums, keepUp } from '@/services/cart/listCart';
import { Price } from './Price';
import { Mark } from './parts';
import { isLowestPrice } from './rules';
import { UnitSelector } from './UnitSelector';

/** The product's own model is spread in: it speaks for the product while no goods is chosen. */
export interface SpecTableProps extends Partial<ItemModel> {
  /** All goods at once, or the values that lead to one. */
  type?: 'table' | 'item';
  specifications?: SpecGroup[];
  /** The goods; what is chosen is written into them. */
  dataSource?: ItemModel[];
  defaultGoodsId?: number;
  hasStock?: Flag;
  enablePrice?: Flag;
  enableLadderText?: Flag;
  enableLimitText?: Flag;
  enableZeroStockBuy?: Flag;
  /** Goods out of stock may be asked for. */
  isScanty?: Flag;
  priceDigits?: number;
  quantityDigits?: number;
  onSpecChange?: (goodsKey: string, groups: SpecGroup[], goodsId: number) => void;
  onDataChange?: (goodsKey: string, index: number, goodsList: ItemModel[]) => void;
  addScanty?: (goods: ItemModel) => void;
}

const NONE: never[] = [];
const BLANK = { stock: 0, buyLowerLimit: 0, buyUpperLimit: 0, translated: 1, cartCount: 0 };

/** Shows the large pictures of a group's values; turning the pages chooses along. */
function showSpecAlbum(values: readonly SpecValue[], choose: (value: SpecValue) => void): void {
  const shown = values.filter((value) => value.MarkSrc);
  if (!shown.length) return;
  const key = Overlay.show(
    <Overlay.PopView overlayOpacity={1} containerStyle={styles.album}>
      <AlbumView
        images={shown.map((value) => getImageUrl(value.MarkSrc).uri)}
        defaultIndex={Math.max(0, shown.findIndex(isChecked))}
        onWillChange={(_, to) => {
          if (shown[to].Enable !== false && !isChecked(shown[to])) choose(shown[to]);
        }}
        onClosed={() => Overlay.hide(key)}
        onRenderFooter={(at) => <Label type="white" align="center" style={styles.caption} text={shown[at]?.Value} />}
      />
    </Overlay.PopView>,
  );
}

function Line({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.line}>
      <Label type="gray" size="sm" style={styles.title} text={title} />
      <View style={styles.body}>{children}</View>
    </View>
  );
}

const VariantName = ({ goods }: { goods: ItemModel }) => (
  <Label size="sm">
    {goods.discountMark ? <Mark text={goods.discountMark} /> : null}
    {specText(goods.specValue) || '默认'}
  </Label>
);

/** It has a line to itself: beside the figures it would break every few letters. */
const isLong = ({ specValue }: ItemModel) => specText(specValue).length > 12;

/** All that a row shows: goods are written into. */
const looksOf = (goods: ItemModel, site: unknown[]) => {
  const plain = Object.values(goods).filter((value) => typeof value !== 'object');
  return JSON.stringify([plain, goods.auxiliaryUnits, goods.translatedPrices, site]);
};

/** Goods that have run out have no field any more: what was typed there would be ordered unseen. */
export function useDropped(soldOut: readonly ItemModel[], report: (goods: ItemModel) => void): void {
  useLayoutEffect(() => {
    const gone = soldOut.filter(dropChosen);
    if (!gone.length) return;
    Toast.message(`${gone.map(({ specValue }) => specText(specValue)).join('、')}库存不足`);
    report(gone[0]);
  });
}

/** Chooses among the goods of a product, how much of them and in which unit. */
export function SpecTable(props: SpecTableProps) {
  const { type = 'table', specifications: groups = NONE, dataSource = NONE, defaultGoodsId = 0 } = props;
  const { priceDigits = 2, quantityDigits = 0, multipleBuy = 0, onDataChange, onSpecChange, addScanty } = props;
  const keyOf = (goods: ItemModel) => props.goodsKey || goods.goodsKey;
  const enableZeroStockBuy = isOn(props.enableZeroStockBuy);
  const hasStock = !isOff(props.hasStock);
  const redraw = useRedraw();

  const [chosen, setChosen] = useState({ from: defaultGoodsId, goodsId: defaultGoodsId });
  if (chosen.from !== defaultGoodsId) setChosen({ from: defaultGoodsId, goodsId: defaultGoodsId });
  useMemo(() => onChangeSpecEnable(groups), [groups]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it lasts until a goods is chosen
  const product = useMemo(() => ({ ...BLANK, ...props, goodsId: 0 }) as ItemModel, [chosen.goodsId, dataSource]);

  const report = (goods: ItemModel) => {
    redraw();
    const index = dataSource.indexOf(goods);
    if (index >= 0) onDataChange?.(keyOf(goods), index, dataSource);
  };
  const follow = () => {
    if (followCart(dataSource)) report(dataSource[0]);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: what else is drawn changes nothing in the cart
  useLayoutEffect(() => {
    follow();
    keepUp(areSums(dataSource));
    return onCommander(([name]) => name === 'refresh_product_number' && follow());
  }, [dataSource]);
  useDropped(
    dataSource.filter((goods) => !isBuyable(goods, enableZeroStockBuy)),
    report,
  );
  const setCount = (goods: ItemModel, count: number, isLimit = false) => {
    if (isLimit) limitCount(goods, count);
    else goods.cartCount = count;
    if (goods !== product) priceByLadder(goods, count);
    report(goods);
  };
  const limits = (goods: ItemModel) => ({
    min: goods.buyLowerLimit,
    max: goods.buyUpperLimit,
    translated: goods.translated,
    quantityDigits,
    multipleBuy: multipleBuy > 0 && goods.translated === 1 ? multipleBuy : 0,
  });
  useLayoutEffect(() => {
    if (type === 'item') return;
    // Rows that nobody has scrolled to yet have no field that would keep their quantities within the limits.
    for (const goods of dataSource.filter((each) => isBuyable(each, enableZeroStockBuy))) {
      const count = settleQuantity(goods.cartCount, rulesOf(limits(goods)));
      if (count !== goods.cartCount) setCount(goods, count, true);
    }
  });
  const setUnit = (goods: ItemModel, unit: AuxiliaryUnit) => {
    const { cartCount } = goods;
    chooseUnit(goods, unit, { enableZeroStockBuy, priceDigits, quantityDigits });
    if (goods.cartCount < cartCount) Toast.message(full(goods.cartCount, goods.auxUnit));
    report(goods);
  };
  // A row that has not been drawn anew calls these as they are now.
  const latest = useRef({ setCount, setUnit, addScanty });
  latest.current = { setCount, setUnit, addScanty };
  const press = (group: SpecGroup, value: SpecValue) => {
    const goodsId = pressSpecValue(groups, group, value, dataSource);
    redraw();
    if (goodsId === undefined) return;
    setChosen({ from: defaultGoodsId, goodsId });
    onSpecChange?.(props.goodsKey ?? '', groups, goodsId);
  };

  const buying = (goods: ItemModel) => {
    if (isBuyable(goods, enableZeroStockBuy)) {
      return (
        <Stepper
          {...limits(goods)}
          unit={goods.auxUnit}
          value={goods.cartCount}
          primaryId={goods.goodsId}
          tellsLowered
          onChange={({ value, isLimit }) => latest.current.setCount(goods, value, isLimit)}
        />
      );
    }
    return isOn(props.isScanty) && flags.isLogin ? (
      <Button size="sm" type="secondary" title="缺货登记" onPress={() => latest.current.addScanty?.(goods)} />
    ) : (
      <Label type="lightgray" size="sm" text="库存不足" />
    );
  };
  const units = (goods: ItemModel, showTrans: boolean) => (
    <UnitSelector
      auxiliaryUnits={goods.auxiliaryUnits}
      unit={goods.defaultUnit}
      translated={goods.translated}
      showTrans={showTrans}
      goodsId={goods.goodsId}
      onUnitClick={(_key, _id, _index, unit) => latest.current.setUnit(goods, unit)}
    />
  );
  const ladder = (goods: ItemModel) => (isOff(props.enableLadderText) ? '' : goods.ladderText?.trim());

  if (type === 'item') {
    const goods = dataSource.find((each) => each.goodsId === chosen.goodsId) ?? product;
    const canBuy = isBuyable(goods, enableZeroStockBuy);
    return (
      <View style={styles.frame}>
        {groups.some((group) => Number(group.SpecId) > 0)
          ? groups.map((group) => {
              const isPicture = group.ShowType === '图片';
              return (
                <Line key={`${group.SpecId} ${group.SpecName}`} title={group.SpecName ?? ''}>
                  <View role="radiogroup" aria-label={group.SpecName} style={styles.chips}>
                    {group.SpecValue.map((value) => {
                      const picture = isPicture && value.ImagePath;
                      return (
                        <ChoseItem
                          key={`${value.Value} ${value.GoodsIds}`}
                          aria-label={value.Value}
                          text={picture ? undefined : value.Value}
                          img={picture ? getImageUrl(value.ImagePath, 100, 100) : undefined}
                          checked={isChecked(value)}
                          disabled={value.Enable === false}
                          onPress={() => press(group, value)}
                        />
                      );
                    })}
                  </View>
                  {isPicture ? (
                    <Label
                      type="link"
                      size="sm"
                      role="link"
                      style={styles.link}
                      onPress={() => showSpecAlbum(group.SpecValue, (value) => press(group, value))}
                      text="查看大图"
                    />
                  ) : null}
                </Line>
              );
            })
          : null}
        <Line title="数量">
          <View style={styles.quantity}>
            {buying(goods)}
            {canBuy && hasStock ? (
              <Label type="gray" size="xs" number>
                库存：{goods.stockText}
              </Label>
            ) : null}
          </View>
        </Line>
        {canBuy && goods.auxiliaryUnits?.length ? (
          <Line title="单位">
            {units(goods, false)}
            {goods.auxiliaryUnitsText ? (
              <Label type="gray" size="xs" number text={goods.auxiliaryUnitsText.trim()} />
            ) : null}
          </Line>
        ) : null}
        {goods.buyLimitText && !isOff(props.enableLimitText) ? (
          <Line title="起订量">
            <Label size="sm" text={goods.buyLimitText} />
          </Line>
        ) : null}
        {ladder(goods) ? (
          <Line title="阶梯价">
            <Label size="sm" text={ladder(goods)} />
          </Line>
        ) : null}
      </View>
    );
  }

  const hasPrice = !isOff(props.enablePrice);
  const { isScanty, enableLadderText } = props;
  const digits = [priceDigits, quantityDigits, multipleBuy];
  const site = [
    hasPrice,
    hasStock,
    isScanty,
    enableLadderText,
    enableZeroStockBuy,
    ...digits,
    flags.isLogin,
    currency(),
  ];
  return (
    <View style={styles.frame}>
      <View style={styles.head}>
        <Label type="lightgray" size="xs" style={styles.spec} text="规格" />
        {hasPrice ? <Label type="lightgray" size="xs" style={styles.price} text="价格" /> : null}
        {hasStock ? <Label type="lightgray" size="xs" style={styles.stock} text="库存" /> : null}
        <Label type="lightgray" size="xs" align="right" style={styles.action} text="数量" />
      </View>
      {dataSource.length ? null : (
        <Label type="lightgray" size="sm" align="center" style={styles.none} text="货品未上架" />
      )}
      <LongRows
        rows={dataSource}
        keyOf={({ goodsId }) => goodsId}
        mark={(goods) => looksOf(goods, site)}
        draw={(goods) => (
          <View style={styles.goods}>
            {isLong(goods) ? <VariantName goods={goods} /> : null}
            <View style={styles.row}>
              <View style={styles.spec}>{isLong(goods) ? null : <VariantName goods={goods} />}</View>
              {hasPrice ? (
                <View style={styles.price}>
                  <Price
                    {...saleFigures(goods, goods.salesPrice, goods.salesIntegral, goods.deductPrice)}
                    priceDigits={priceDigits}
                    isFrom={isLowestPrice(goods, goods.cartCount)}
                    style={styles.figures}
                  />
                  {goods.discountMark === '特价' ? (
                    <Label type="lightgray" size="xs" number struck text={amountText(goods.sourcePrice, priceDigits)} />
                  ) : null}
                </View>
              ) : null}
              {hasStock ? <Label type="gray" size="xs" number style={styles.stock} text={goods.stockText} /> : null}
              <View style={styles.action}>{buying(goods)}</View>
            </View>
            {sellsUnstocked(goods, enableZeroStockBuy) || isStocked(goods) ? units(goods, true) : null}
            {ladder(goods) ? <Label type="gray" size="xs" number text={ladder(goods)} /> : null}
          </View>
        )}
      />
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    frame: { paddingHorizontal: theme.cardPadding },
    album: { alignItems: 'stretch' },
    caption: { padding: 20 },
    // one goods at a time
    line: { flexDirection: 'row', paddingVertical: 6 },
    title: { width: 56, lineHeight: 30 },
    body: { flex: 1, justifyContent: 'center', minHeight: 30 },
    chips: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4, marginVertical: -4 },
    link: { alignSelf: 'flex-start', lineHeight: 32 },
    quantity: { flexDirection: 'row', alignItems: 'center', gap: 12 },
    // all goods at once
    head: {
      flexDirection: 'row',
      paddingVertical: 8,
    },
    goods: { ...lineAbove, paddingVertical: 10, gap: 4 },
    // A long quantity has the next line where letters are large.
    row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
    spec: { flex: 1, minWidth: 48 * enlarged(), paddingRight: 8 },
    // Large letters need more; its row breaks then.
    price: { minWidth: 84, maxWidth: 84 * enlarged(), paddingRight: 6, alignItems: 'flex-start' },
    figures: { flexWrap: 'wrap' },
    stock: { width: 64 },
    action: { minWidth: 96, marginLeft: 'auto', alignItems: 'flex-end', textAlign: 'right' },
    none: { paddingVertical: 24 },
  }),
);
