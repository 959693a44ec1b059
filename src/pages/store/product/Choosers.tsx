import { StyleSheet, View } from 'react-native';
import { SpecTable, useDropped } from '@/components/goods/SpecTable';
import { UnitSelector } from '@/components/goods/UnitSelector';
import { formatFloat } from '@/core/utils/numbers';
import { Button } from '@/kit/Button';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { Stepper } from '@/kit/fields/Stepper';
import { Label } from '@/kit/Label';
import { theme } from '@/kit/theme';
import type { ItemModel } from '@/models/goods/itemModel';
import { type AuxiliaryUnit, ItemDiscount } from '@/models/goods/prices';
import type { DetailLoader } from './detailLoader';
import { Section } from './parts';

interface GroupSpecChipsProps {
  title?: string;
  defaultGoodsId: number;
  goodsArray: readonly ItemModel[];
  onSpecClick: (goods: ItemModel) => void;
}

/** The goods of a group buy, one of which is picked. */
function GroupSpecChips({ title = '规格', defaultGoodsId, goodsArray, onSpecClick }: GroupSpecChipsProps) {
  return (
    <View style={styles.line}>
      <Label type="gray" size="sm" style={styles.title} text={title} />
      <View role="radiogroup" aria-label={title} style={styles.chips}>
        {goodsArray.map((goods) => (
          <ChoseItem
            key={goods.goodsId}
            text={goods.specValue.trim() || '默认'}
            checked={goods.goodsId === defaultGoodsId}
            onPress={() => onSpecClick(goods)}
          />
        ))}
      </View>
    </View>
  );
}

interface GroupUnitChipsProps {
  auxiliaryUnits: readonly AuxiliaryUnit[];
  translated: number;
  onUnitClick: (rate: number, name: string) => void;
}

/** The units in which the picked goods can be counted. */
function GroupUnitChips({ auxiliaryUnits, translated, onUnitClick }: GroupUnitChipsProps) {
  return (
    <UnitSelector
      auxiliaryUnits={auxiliaryUnits}
      translated={translated}
      onUnitClick={(_key, _id, _index, { Translated = 1 }, name) => onUnitClick(Translated, name)}
    />
  );
}

/** Picks one goods of a group buy, how much of it and in which unit. */
function GroupChooser({ data }: { data: DetailLoader }) {
  const { chosen, digits, model, buyLowerLimit: lower, buyUpperLimit: upper } = data;
  const { stock, multipleBuy, unit } = model;
  const canBuy = stock > 0 && stock >= lower;
  useDropped(chosen && !canBuy ? [chosen] : [], data.onGoodsDataChange);
  return (
    <View style={styles.group}>
      <GroupSpecChips
        defaultGoodsId={data.selectGoodsId}
        goodsArray={data.goodsArray}
        onSpecClick={data.onSpecChange}
      />
      <View style={styles.line}>
        <Label type="gray" size="sm" style={styles.title} text="数量" />
        {chosen && canBuy ? (
          <Stepper
            min={lower}
            max={upper > 0 && upper < stock ? upper : stock}
            translated={chosen.translated}
            unit={chosen.auxUnit}
            value={chosen.cartCount}
            primaryId={chosen.goodsId}
            tellsLowered
            multipleBuy={chosen.translated === 1 ? multipleBuy : 0}
            quantityDigits={digits.quantityDigits}
            onChange={data.singleStepperOnChange}
          />
        ) : (
          <Label type="gray" size="sm" text="库存不足" />
        )}
        <Label type="gray" size="sm" text={`库存：${formatFloat(stock, digits.quantityDigits)}${unit}`} />
      </View>
      {chosen?.auxiliaryUnits.length ? (
        <View style={styles.line}>
          <Label type="gray" size="sm" style={styles.title} text="单位" />
          <GroupUnitChips
            auxiliaryUnits={chosen.auxiliaryUnits}
            translated={chosen.translated}
            onUnitClick={data.onUnitChange}
          />
          <Label type="gray" size="sm" text={chosen.auxiliaryUnitsText.trim()} />
        </View>
      ) : null}
    </View>
  );
}

interface GoodsChooserProps {
  data: DetailLoader;
  addScanty: (goods: ItemModel) => void;
}

/** The goods of the product with their prices and stock: how much of which is wanted. */
export function GoodsChooser({ data, addScanty }: GoodsChooserProps) {
  const { model, pageType, isGroup, site, digits, showsChips, goodsPhase } = data;
  // Goods that are read anew stay on the screen: what has been typed there is taken over.
  if (goodsPhase === 'loading' && !data.goodsArray.length) return null;
  if (goodsPhase === 'failed') {
    return (
      <Section>
        <View style={styles.failed}>
          <Label type="gray" size="sm" text="价格和库存暂时没有加载出来" />
          <Button size="sm" title="重新加载" onPress={data.loadGoods} />
        </View>
      </Section>
    );
  }
  if (data.picksGoods) {
    return (
      <Section>
        <GroupChooser data={data} />
      </Section>
    );
  }
  const { stock, stockText, unit, defaultUnit, auxiliaryUnits, auxiliaryUnitsText, multipleBuy } = model;
  const { buyLowerLimit, buyUpperLimit } = data;
  const product = { stock, stockText, unit, defaultUnit, auxiliaryUnits, auxiliaryUnitsText, multipleBuy };
  const chooser = showsChips
    ? {
        type: 'item' as const,
        specifications: data.specifications,
        defaultGoodsId: data.selectGoodsId,
        isScanty: site.IsScanty && pageType !== ItemDiscount.SpecialPrice,
        onSpecChange: data.onSpecValueChange,
      }
    : { type: 'table' as const, isScanty: site.IsScanty && !isGroup };
  return (
    <Section title={showsChips ? undefined : '规格列表'}>
      <SpecTable
        {...product}
        zeroStockBuy={model.zeroStockBuy}
        buyLowerLimit={buyLowerLimit}
        buyUpperLimit={buyUpperLimit}
        {...digits}
        {...chooser}
        hasStock
        dataSource={data.goodsArray}
        enableLimitText={false}
        enableZeroStockBuy={site.EnableZeroStockBuy}
        enableLadderText={pageType === ItemDiscount.None || pageType === ItemDiscount.Presale}
        enablePrice={pageType !== ItemDiscount.GroupBuy}
        onDataChange={data.onGoodsDataChange}
        addScanty={addScanty}
      />
    </Section>
  );
}

const styles = StyleSheet.create({
  group: { padding: theme.cardPadding, gap: 10 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  chips: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4 },
  title: { width: 44 },
  failed: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    minHeight: 60,
    paddingHorizontal: theme.cardPadding,
  },
});
