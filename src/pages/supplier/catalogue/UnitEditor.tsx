import { ScrollView, StyleSheet, View } from 'react-native';
import { SwitchBar } from '@/kit/bars/SwitchBar';
import { Card } from '@/kit/Card';
import { ChoseItem } from '@/kit/fields/ChoseItem';
import { Input } from '@/kit/fields/Input';
import { InputRow } from '@/kit/fields/InputRow';
import { NumberInput } from '@/kit/fields/NumberInput';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { ListRow } from '@/kit/lists/ListRow';
import { Toast } from '@/kit/overlays/Toast';
import { pageStyles } from '@/kit/pageStyles';
import { Touch } from '@/kit/Touch';
import { theme } from '@/kit/theme';
import {
  addUnit,
  changeUnit,
  chooseUnit,
  isTooLong,
  removeUnit,
  shortName,
  switchMulti,
  type UnitModel,
} from './units';

interface UnitEditorProps {
  model: UnitModel;
  quantityDigits: number;
  onChange: (model: UnitModel) => void;
}

const CHOICES: [which: 'least' | 'usual', title: string][] = [
  ['least', '最小销售单位'],
  ['usual', '默认销售单位'],
];

/** The units in which a product is sold. */
export function UnitEditor({ model, quantityDigits, onChange }: UnitEditorProps) {
  const { unit, multiUnit, auxiliaryUnits } = model;
  const add = () => {
    const more = addUnit(model);
    if (more) onChange(more);
    else Toast.message('最多只能设置三个辅助单位!');
  };
  const rename = (key: number, Name: string) => {
    if (isTooLong(Name)) Toast.message('辅助单位名称，长度不能超过10位！');
    onChange(changeUnit(model, key, { Name: shortName(Name) }));
  };
  const all = [{ key: 0, Name: unit || '基础单位' }, ...auxiliaryUnits];

  return (
    <ScrollView style={pageStyles.bgGray} contentContainerStyle={pageStyles.cards} keyboardShouldPersistTaps="handled">
      <Card>
        <InputRow
          title="基础单位"
          required
          value={unit}
          placeholder="请输入单位名称"
          onChangeText={(text) => onChange({ ...model, unit: text.trim() })}
        />
        <ListRow
          title="多单位"
          bottomSeparator="none"
          detail={
            <SwitchBar aria-label="多单位" value={multiUnit} onValueChange={(on) => onChange(switchMulti(model, on))} />
          }
        />
      </Card>
      {multiUnit ? (
        <>
          <Card inside title="辅助单位">
            {auxiliaryUnits.map(({ key, Name, Translated }, at) => (
              <View key={key} style={styles.unit}>
                <Input
                  aria-label={`辅助单位${at + 1}`}
                  value={Name}
                  placeholder="单位名称"
                  onChangeText={(text) => rename(key, text)}
                  style={styles.field}
                />
                <Label text="=" />
                <NumberInput
                  aria-label={`辅助单位${at + 1}的换算关系`}
                  value={Translated}
                  digits={quantityDigits}
                  placeholder="换算关系"
                  onChange={(rate) => onChange(changeUnit(model, key, { Translated: rate }))}
                  style={styles.field}
                />
                <Label text={unit} style={styles.base} />
                {at ? (
                  <Touch aria-label="删除单位" reach={9} onPress={() => onChange(removeUnit(model, key))}>
                    <Icon icon="icon_delete" size={26} color={theme.textHint} />
                  </Touch>
                ) : (
                  <Touch aria-label="添加单位" reach={9} onPress={add}>
                    <Icon icon="icon_add" size={26} color={theme.primaryColor} />
                  </Touch>
                )}
              </View>
            ))}
          </Card>
          {CHOICES.map(([which, title]) => (
            <Card inside key={which} title={title}>
              <View role="radiogroup" aria-label={title} style={pageStyles.choices}>
                {all.map(({ key, Name }, at) => (
                  <ChoseItem
                    key={key}
                    text={Name || `辅助单位${at}`}
                    checked={model[which] === key}
                    onPress={() => onChange(chooseUnit(model, which, key))}
                  />
                ))}
              </View>
            </Card>
          ))}
        </>
      ) : null}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  unit: { flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 8 },
  field: { flex: 1, minHeight: 36, paddingHorizontal: 10 },
  base: { minWidth: 24 },
});
