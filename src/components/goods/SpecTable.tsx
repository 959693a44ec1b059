import { type ReactNode, useMemo, useReducer, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { flags } from '@/core/context/flags';
import { formatFloat } from '@/core/utils/common';
import { Button } from '@/kit/Button';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { Stepper } from '@/kit/fields/Stepper';
import { Overlay } from '@/kit/overlays/Overlay';
import { AlbumView } from '@/kit/pictures/AlbumView';
import { sheetOnUse, tabular, theme } from '@/kit/theme';
import { priceByLadder } from '@/models/goods/item';
import { type AuxiliaryUnit, type ItemModel, ModelService } from '@/models/goods/ModelService';
import { currency } from '@/models/goods/prices';
import { saleFigures } from '@/models/goods/priceText';
import {
  chooseUnit,
  isBuyable,
  isChecked,
  isInStock,
  onChangeSpecEnable,
  pressSpecValue,
  type SpecGroup,
  type SpecValue,
} from '@/models/goods/specs';
import { Price } from './Price';
import { type Flag, isOff, isOn } from './rules';
import { UnitSelector } from './UnitSelector';

/** The product's own model is spread in: it speaks for the product while no goods is chosen. */
export interface SpecTableProps extends Partial<ItemModel> {
  /** All goods at once, or the values that lead to one. */
  type?: 'table' | 'item';
  specifictions?: SpecGroup[];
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
        images={shown.map((value) => ModelService.getImageUrl(value.MarkSrc).uri)}
        defaultIndex={Math.max(0, shown.findIndex(isChecked))}
        onWillChange={(_, to) => {
          if (shown[to].Enable !== false && !isChecked(shown[to])) choose(shown[to]);
        }}
        onClosed={() => Overlay.hide(key)}
        onRenderFooter={(at) => <Text style={styles.caption}>{shown[at]?.Value}</Text>}
      />
    </Overlay.PopView>,
  );
}

function Line({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={styles.line}>
      <Text style={styles.title}>{title}</Text>
      <View style={styles.body}>{children}</View>
    </View>
  );
}

/** Chooses among the goods of a product, how much of them and in which unit. */
export function SpecTable(props: SpecTableProps) {
  const { type = 'table', specifictions: groups = NONE, dataSource = NONE, defaultGoodsId = 0 } = props;
  const { priceDigits = 2, quantityDigits = 0, multipleBuy = 0, onDataChange, onSpecChange, addScanty } = props;
  const keyOf = (goods: ItemModel) => props.goodsKey || goods.goodsKey;
  const enableZeroStockBuy = isOn(props.enableZeroStockBuy);
  const hasStock = !isOff(props.hasStock);
  const [, redraw] = useReducer((count: number) => count + 1, 0);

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
  const setCount = (goods: ItemModel, count: number) => {
    goods.cartCount = count;
    if (goods !== product) priceByLadder(goods, count);
    report(goods);
  };
  const setUnit = (goods: ItemModel, unit: AuxiliaryUnit) => {
    chooseUnit(goods, unit, { enableZeroStockBuy, priceDigits, quantityDigits });
    report(goods);
  };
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
          min={goods.buyLowerLimit}
          max={goods.buyUpperLimit}
          translated={goods.translated}
          unit={goods.auxUnit}
          value={goods.cartCount}
          quantityDigits={quantityDigits}
          multipleBuy={multipleBuy > 0 && goods.translated === 1 ? multipleBuy : 0}
          primaryId={goods.goodsId}
          onChange={({ value }) => setCount(goods, value)}
        />
      );
    }
    return isOn(props.isScanty) && flags.isLogin ? (
      <Button size="sm" isline type="secondary" title="缺货登记" onPress={() => addScanty?.(goods)} />
    ) : (
      <Text style={styles.soldOut}>库存不足</Text>
    );
  };
  const units = (goods: ItemModel, showTrans: boolean) => (
    <UnitSelector
      auxiliaryUnits={goods.auxiliaryUnits}
      unit={goods.defaultUnit}
      translated={goods.translated}
      showTrans={showTrans}
      goodsId={goods.goodsId}
      onUnitClick={(_key, _id, _index, unit) => setUnit(goods, unit)}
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
                          img={picture ? ModelService.getImageUrl(value.ImagePath, 100, 100) : undefined}
                          checked={isChecked(value)}
                          disabled={value.Enable === false}
                          onPress={() => press(group, value)}
                        />
                      );
                    })}
                  </View>
                  {isPicture ? (
                    <Text
                      role="link"
                      style={styles.link}
                      onPress={() => showSpecAlbum(group.SpecValue, (value) => press(group, value))}
                    >
                      查看大图
                    </Text>
                  ) : null}
                </Line>
              );
            })
          : null}
        <Line title="数量">
          <View style={styles.quantity}>
            {buying(goods)}
            {canBuy && hasStock ? <Text style={styles.note}>库存：{goods.stockText}</Text> : null}
          </View>
        </Line>
        {canBuy && goods.auxiliaryUnits?.length ? (
          <Line title="单位">
            {units(goods, false)}
            {goods.auxiliaryUnitsText ? <Text style={styles.note}>{goods.auxiliaryUnitsText.trim()}</Text> : null}
          </Line>
        ) : null}
        {goods.buyLimitText && !isOff(props.enableLimitText) ? (
          <Line title="起订量">
            <Text style={styles.text}>{goods.buyLimitText}</Text>
          </Line>
        ) : null}
        {ladder(goods) ? (
          <Line title="阶梯价">
            <Text style={styles.text}>{ladder(goods)}</Text>
          </Line>
        ) : null}
      </View>
    );
  }

  const hasPrice = !isOff(props.enablePrice);
  return (
    <View style={styles.frame}>
      <View style={styles.head}>
        <Text style={[styles.headText, styles.spec]}>规格</Text>
        {hasPrice ? <Text style={[styles.headText, styles.price]}>价格</Text> : null}
        {hasStock ? <Text style={[styles.headText, styles.stock]}>库存</Text> : null}
        <Text style={[styles.headText, styles.action]}>数量</Text>
      </View>
      {dataSource.length ? null : <Text style={styles.none}>货品未上架</Text>}
      {dataSource.map((goods) => (
        <View key={goods.goodsId} style={styles.goods}>
          <View style={styles.row}>
            <View style={styles.spec}>
              <Text style={styles.text}>
                {goods.discountMark ? <Text style={styles.mark}>{goods.discountMark} </Text> : null}
                {goods.specValue.trim() || '默认'}
              </Text>
            </View>
            {hasPrice ? (
              <View style={styles.price}>
                <Price
                  type="vertical"
                  {...saleFigures(goods, goods.salesPrice, goods.salesIntegral, goods.deductPrice)}
                  priceDigits={priceDigits}
                />
                {goods.discountMark === '特价' ? (
                  <Text style={styles.former}>{`${currency()}${formatFloat(goods.sourcePrice, priceDigits)}`}</Text>
                ) : null}
              </View>
            ) : null}
            {hasStock ? <Text style={[styles.note, styles.stock]}>{goods.stockText}</Text> : null}
            <View style={styles.action}>{buying(goods)}</View>
          </View>
          {enableZeroStockBuy || isInStock(goods) ? units(goods, true) : null}
          {ladder(goods) ? <Text style={styles.note}>{ladder(goods)}</Text> : null}
        </View>
      ))}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    frame: { paddingHorizontal: theme.cardPadding },
    album: { alignItems: 'stretch' },
    caption: { padding: 20, color: theme.textInverse, fontSize: theme.labelFontSizeMD, textAlign: 'center' },
    // one goods at a time
    line: { flexDirection: 'row', paddingVertical: 6 },
    title: { width: 56, color: theme.textSecond, fontSize: theme.labelFontSizeSM, lineHeight: 30 },
    body: { flex: 1, justifyContent: 'center', minHeight: 30 },
    chips: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4, marginVertical: -4 },
    link: { alignSelf: 'flex-start', color: theme.linkColor, fontSize: theme.labelFontSizeSM, lineHeight: 32 },
    quantity: { flexDirection: 'row', alignItems: 'center', gap: 12 },
    text: { color: theme.textColor, fontSize: theme.labelFontSizeSM, lineHeight: 20 },
    note: { color: theme.textSecond, fontSize: 12, lineHeight: 18, ...tabular },
    soldOut: { color: theme.textHint, fontSize: theme.labelFontSizeSM },
    // all goods at once
    head: {
      flexDirection: 'row',
      paddingVertical: 8,
      borderBottomWidth: theme.hairline,
      borderColor: theme.hairlineColor,
    },
    headText: { color: theme.textHint, fontSize: 12 },
    goods: { paddingVertical: 10, gap: 4, borderBottomWidth: theme.hairline, borderColor: theme.hairlineColor },
    row: { flexDirection: 'row', alignItems: 'center' },
    spec: { flex: 1, paddingRight: 8 },
    price: { width: 84, alignItems: 'flex-start' },
    stock: { width: 64 },
    action: { width: 96, alignItems: 'flex-end', textAlign: 'right' },
    mark: { color: theme.priceColor, fontSize: 12 },
    former: { color: theme.textHint, fontSize: 12, textDecorationLine: 'line-through', ...tabular },
    none: { paddingVertical: 24, color: theme.textHint, fontSize: theme.labelFontSizeSM, textAlign: 'center' },
  }),
);
