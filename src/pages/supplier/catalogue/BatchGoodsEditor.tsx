import { useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { SteppedPrice } from '@/components/goods/SteppedPrice';
import { regular } from '@/core/utils/validation';
import { Button } from '@/kit/Button';
import { SegmentedView } from '@/kit/bars/SegmentedView';
import { Card } from '@/kit/Card';
import { InputRow, NumberRow } from '@/kit/fields/InputRow';
import { openScanner } from '@/kit/fields/Scanner';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { LongRows } from '@/kit/lists/LongRows';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import { typedCode } from '@/models/goods/barCode';
import { isOpen, type PriceStep, withPoints } from '@/models/goods/priceSteps';
import { ScrollView } from '@/platform/scroll';
import { type EditedGoods, withBarCode } from './specGoods';

interface BatchGoodsEditorProps {
  goods: readonly EditedGoods[];
  /** The ladder for all variants: they get it with the press of its button. */
  common: CommonLadder;
  /** What one piece is called: ladders have its prices. */
  unit: string;
  priceDigits: number;
  quantityDigits: number;
  onChange: (goods: EditedGoods[]) => void;
}

export interface CommonLadder {
  steps: PriceStep[];
  /** A price has been written there that the variants have not got. */
  isPending: boolean;
}

const ScanButton = ({ onScan }: { onScan: (code: string) => void }) => (
  <Touch aria-label="扫码" reach={10} onPress={() => openScanner(onScan)}>
    <Icon icon="scan" size={20} color={theme.textColor} />
  </Touch>
);

const isUntouched = (steps: PriceStep[]) => steps.every((step) => isOpen(step) && step.Price === '');

const keyOf = ({ GoodsKey }: EditedGoods) => GoodsKey;

/** The bar codes and prices of all variants, one by one or all at once. */
export function BatchGoodsEditor({
  goods,
  common,
  unit,
  priceDigits,
  quantityDigits,
  onChange,
}: BatchGoodsEditorProps) {
  const [price, setPrice] = useState<number | null>(null);
  /** The variants when the common bar code was entered. */
  const before = useRef(goods);
  // Typing draws only its own row again. The handlers of the others are older and must not use their `goods`.
  const latest = useRef(goods);
  latest.current = goods;
  const setAll = (part: Partial<EditedGoods>) => onChange(goods.map((one) => ({ ...one, ...part })));
  const set = (at: number, part: Partial<EditedGoods>) => {
    const next = latest.current.map((one, i) => (i === at ? { ...one, ...part } : one));
    latest.current = next;
    onChange(next);
  };
  const applyLadder = () => {
    const { steps } = common;
    if (isUntouched(steps)) return Toast.message('请先输入单价');
    common.isPending = false;
    onChange(goods.map((one) => ({ ...one, PriceRule: withPoints(steps, one.PriceRule) })));
  };
  const ladder = { priceDigits, quantityDigits };
  const each = unit ? <Label type="gray" size="sm" text={`每${unit}`} /> : null;
  const body = { style: pageStyles.bgGray, contentContainerStyle: pageStyles.cards };

  return (
    <SegmentedView>
      <SegmentedView.Sheet title="商品条码">
        <ScrollView {...body} keyboardShouldPersistTaps="handled">
          <Card>
            <InputRow
              title="批量设置"
              isLast
              placeholder="请输入统一条码"
              onFocus={() => {
                before.current = goods;
              }}
              onChangeText={(code) => onChange(withBarCode(goods, code, { barCode: '', goods: before.current }))}
              side={<ScanButton onScan={(BarCode) => setAll({ BarCode })} />}
            />
          </Card>
          <Card>
            <LongRows
              rows={goods}
              keyOf={keyOf}
              draw={(one, at) => (
                <InputRow
                  title={one.GoodsText}
                  isLast={at === goods.length - 1}
                  value={one.BarCode}
                  placeholder="请输入商品条码"
                  onChangeText={(BarCode) => set(at, { BarCode })}
                  side={<ScanButton onScan={(BarCode) => set(at, { BarCode })} />}
                />
              )}
            />
          </Card>
        </ScrollView>
      </SegmentedView.Sheet>
      <SegmentedView.Sheet title="阶梯销售价">
        <ScrollView {...body} keyboardShouldPersistTaps="handled">
          <Card inside title="批量设置" side={each}>
            <SteppedPrice
              {...ladder}
              sources={common.steps}
              onChanged={(steps) => {
                common.isPending = steps.some((step) => step.Price !== '');
              }}
            />
            <Button type="secondary" title="应用全部规格" style={styles.apply} onPress={applyLadder} />
          </Card>
          <LongRows
            rows={goods}
            keyOf={keyOf}
            draw={(one, at) => (
              <Card inside title={one.GoodsText} side={each}>
                <SteppedPrice {...ladder} sources={one.PriceRule} onChanged={(PriceRule) => set(at, { PriceRule })} />
              </Card>
            )}
          />
        </ScrollView>
      </SegmentedView.Sheet>
      <SegmentedView.Sheet title="市场价">
        <ScrollView {...body} keyboardShouldPersistTaps="handled">
          <Card>
            <NumberRow
              title="批量设置"
              isLast
              digits={priceDigits}
              placeholder="请输入市场价"
              side={each}
              value={price}
              onDone={(Price) => {
                setPrice(Price);
                // Emptied, it leaves each variant its own.
                if (Price !== null) setAll({ Price });
              }}
            />
          </Card>
          <Card>
            <LongRows
              rows={goods}
              keyOf={keyOf}
              draw={(one, at) => (
                <NumberRow
                  title={one.GoodsText}
                  isLast={at === goods.length - 1}
                  value={one.Price}
                  digits={priceDigits}
                  placeholder="请输入市场价"
                  onChange={(Price) => set(at, { Price })}
                />
              )}
            />
          </Card>
        </ScrollView>
      </SegmentedView.Sheet>
    </SegmentedView>
  );
}

/** What is wrong with the variants, as the user reads it. */
export function batchFault(goods: readonly EditedGoods[], common: CommonLadder): string {
  if (common.isPending) return '请先点击“应用全部规格”，或清空批量设置的价格';
  for (const { GoodsText, BarCode, PriceRule } of goods) {
    if (BarCode && !regular.matchCodeText(typedCode(BarCode)))
      return `${GoodsText} 设置的条码不正确！仅字母、数字和下划线`;
    const open = PriceRule.find(({ Price }) => Price === '' || Price === null || Price === undefined);
    if (open) {
      const range = isOpen(open) ? `${open.MinQuantity}及以上` : `${open.MinQuantity}-${open.MaxQuantity}`;
      return `${GoodsText} ${range} 设置的销售价格不正确！`;
    }
  }
  return '';
}

const styles = StyleSheet.create({ apply: { marginTop: 12 } });
