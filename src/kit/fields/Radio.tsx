import { Children, isValidElement, type ReactNode } from 'react';
import {
  Image,
  type ImageSourcePropType,
  type StyleProp,
  StyleSheet,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { Icon } from '@/kit/Icon';
import { Label } from '@/kit/Label';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, theme } from '@/kit/theme';
import { useOwned } from './useOwned';

type Value = string | number;

interface Choice {
  value: Value;
  label: ReactNode;
  disabled: boolean;
}

export interface RadioProps {
  /** The choices as records; `options` names their fields. */
  dataOption?: readonly object[];
  options?: { id: string; value: string; disabled?: string };
  /** Without `dataOption`: elements with `value`, `disabled` and their label as children. */
  children?: ReactNode;
  selectedValue?: Value;
  onValueChange(value: Value, label: ReactNode): void;
  /** Side by side instead of one under the other. */
  isPeer?: boolean;
  innerStyle?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
  txtColor?: string;
  activeTxtColor?: string;
  noneColor?: string;
  /** Pictures in place of the marks: chosen, free, disabled. */
  onImage?: ImageSourcePropType;
  offImage?: ImageSourcePropType;
  disabledImage?: ImageSourcePropType;
  rowHeight?: number;
}

function choicesOf({ dataOption, options, children }: RadioProps): Choice[] {
  if (dataOption) {
    const { id = 'id', value = 'value', disabled = 'disabled' } = options ?? {};
    return dataOption.map((record) => ({
      value: Reflect.get(record, id),
      label: Reflect.get(record, value),
      disabled: !!Reflect.get(record, disabled),
    }));
  }
  return Children.toArray(children).flatMap((child) =>
    isValidElement<{ value: Value; disabled?: boolean; children?: ReactNode }>(child)
      ? [{ value: child.props.value, label: child.props.children, disabled: !!child.props.disabled }]
      : [],
  );
}

const isText = (label: ReactNode) => typeof label === 'string' || typeof label === 'number';

export function Radio(props: RadioProps) {
  const { selectedValue = '0', onValueChange, isPeer, innerStyle, labelStyle } = props;
  const { txtColor = theme.textColor, activeTxtColor = theme.primaryColor, noneColor = theme.textHint } = props;
  const [chosen, setChosen] = useOwned(props, selectedValue);

  return (
    <View role="radiogroup" style={isPeer && styles.row}>
      {choicesOf(props).map(({ value, label, disabled }) => {
        const on = String(value) === String(chosen);
        const picture = on ? props.onImage : disabled ? props.disabledImage : props.offImage;
        const tint = on ? theme.radioCheckedTintColor : theme.radioUncheckedTintColor;
        return (
          <Touch
            key={value}
            role="radio"
            aria-checked={on}
            disabled={disabled}
            style={[styles.choice, innerStyle]}
            onPress={() => {
              setChosen(value);
              onValueChange(value, label);
            }}
          >
            {picture ? (
              <Image source={picture} style={[styles.mark, { tintColor: tint }]} />
            ) : (
              <Icon icon={on ? 'radio_on' : 'radio'} size={20} color={tint} style={disabled && styles.off} />
            )}
            {isText(label) ? (
              <Label
                style={[styles.label, { color: disabled ? noneColor : on ? activeTxtColor : txtColor }, labelStyle]}
                text={label}
              />
            ) : (
              label
            )}
          </Touch>
        );
      })}
    </View>
  );
}

const styles = sheetOnUse(() =>
  StyleSheet.create({
    row: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 20 },
    choice: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: theme.touchSize },
    mark: { width: 20, height: 20 },
    off: { opacity: 0.5 },
    label: { flexShrink: 1 },
  }),
);
