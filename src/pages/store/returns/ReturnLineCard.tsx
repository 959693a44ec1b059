import { StyleSheet, View } from 'react-native';
import { Goods } from '@/components/goods/Goods';
import { UnitButton } from '@/components/goods/UnitButton';
import { feedback } from '@/core/feedback';
import { getImageUrl } from '@/core/utils/images';
import { formatFloat } from '@/core/utils/numbers';
import { num, text } from '@/core/utils/read';
import { CheckBox } from '@/kit/fields/CheckBox';
import { Stepper } from '@/kit/fields/Stepper';
import { Label } from '@/kit/Label';
import { pageStyles } from '@/kit/pageStyles';
import { enlarged, lineBelow, sheetOnUse, theme } from '@/kit/theme';
import { decimalsOf } from '@/models/goods/prices';
import { specText } from '@/models/goods/specs';
import { type Digits, type ReturnLine, setBatch, setUnit } from './application';

interface ReturnLineCardProps {
  line: ReturnLine;
  digits: Digits;
  onChange: (line: ReturnLine) => void;
}

/** A goods of the order, and how much of it goes back. */
export function ReturnLineCard({ line, digits, onChange }: ReturnLineCardProps) {
  const { priceDigits, quantityDigits } = digits;
  const { max_quantity: max, auxiliaryunits: units, translated, unitindex, morebatch } = line;
  const name = text(line.Name);
  return (
    <View style={styles.line}>
      <View style={styles.box}>
        {max > 0 ? (
          <CheckBox
            aria-label={`选择${name}`}
            checked={line.IsChecked}
            onChange={(IsChecked) => onChange({ ...line, IsChecked })}
          />
        ) : null}
      </View>
      <View style={pageStyles.flex1}>
        <Goods
          type="retreat"
          style={styles.goods}
          pic={getImageUrl(text(line.DefaultPic))}
          name={name}
          spec={specText(text(line.SpecValue))}
          auxPrice={line.pay_price}
          priceUnit={text(line.Unit)}
          auxSalesIntegral={num(line.SalesIntegral)}
          diGrade={num(line.DeductionIntegral)}
          quantity={line.Quantity}
          unit={text(line.Unit)}
          auxUnit={text(line.AuxUnit)}
          auxRate={num(line.AuxRate) || 1}
          modelSpec={text(line.ModelSpec)}
          manufacturer={text(line.Manufacturer)}
          productionDate={text(line.Med_ProductionDate)}
          effectivePeriod={text(line.Med_EffectivePeriod)}
          priceDigits={decimalsOf(line.pay_price, priceDigits)}
          quantityDigits={quantityDigits}
        />
        {morebatch ? (
          <>
            <Label type="gray" size="sm" text="申请退换数量（多批次）：" />
            {morebatch.map(({ batch, num: most, count }, at) => (
              <View key={batch} style={styles.row}>
                <Label size="sm" number style={pageStyles.flex1} text={batch} />
                <Stepper
                  isMost
                  style={styles.stepper}
                  value={count}
                  max={Math.min(most, max - line.return_quantity + count)}
                  isDefaultStock={false}
                  unit={text(line.Unit)}
                  quantityDigits={quantityDigits}
                  onChange={({ value }) => onChange(setBatch(line, at, value))}
                />
                <Label type="gray" size="sm" number text={`×${formatFloat(most, quantityDigits)}`} />
              </View>
            ))}
          </>
        ) : max > 0 ? (
          <View style={styles.row}>
            <Label type="gray" size="sm" style={styles.name} text="申请退换数量：" />
            <Stepper
              isMost
              style={styles.stepper}
              primaryId={line.Id}
              value={line.return_quantity}
              max={max}
              isDefaultStock={false}
              translated={translated}
              unit={units[unitindex]?.Name}
              quantityDigits={quantityDigits}
              onChange={({ value }) => onChange({ ...line, return_quantity: value })}
            />
            {units.length > 1 ? (
              <UnitButton
                units={units}
                unit={text(line.Unit)}
                auxUnit={units[unitindex]?.Name}
                translated={translated}
                onChangeUnit={(_, rate) => {
                  const unit = units.findIndex(({ Translated }) => Translated === rate);
                  onChange(setUnit(line, unit, quantityDigits));
                  feedback.message('单位发生变化，请注意数量');
                }}
              />
            ) : (
              <Label size="sm" text={units[unitindex]?.Name} />
            )}
          </View>
        ) : null}
        {num(line.Retreat) > 0 ? (
          <Label
            type="gray"
            size="sm"
            number
            text={`已退换货数量：${formatFloat(num(line.Retreat), quantityDigits)}${text(line.Unit)}`}
          />
        ) : null}
      </View>
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    line: { ...lineBelow, flexDirection: 'row', gap: 10, padding: theme.cardPadding },
    box: { width: 20, justifyContent: 'center' },
    goods: { padding: 0, borderBottomWidth: 0 },
    // Four digits have it: the unit would go below while somebody counts, and the button move.
    stepper: { alignSelf: 'center', minWidth: 56 + 51 * enlarged(), justifyContent: 'flex-end' },
    // What has no room beside a long quantity stands below.
    row: {
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'flex-end',
      gap: 8,
      paddingVertical: 4,
    },
    name: { flexGrow: 1 },
  }),
);
