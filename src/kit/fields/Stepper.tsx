import { useLayoutEffect, useRef, useState } from 'react';
import {
  type FocusEvent,
  Keyboard,
  type LayoutChangeEvent,
  type StyleProp,
  StyleSheet,
  TextInput,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { ApiConfig } from '@/core/config/apiConfig';
import { statusBarHeight } from '@/core/utils/device';
import { Icon } from '@/kit/Icon';
import type { IconName } from '@/kit/iconTable';
import { Touch } from '@/kit/Touch';
import { enlarged, MOST_ENLARGED, sheetOnUse, tabular, theme } from '@/kit/theme';
import { useRedraw } from '@/kit/useRedraw';
import { selectsNumbers } from './focus';
import { leaveField, watchField } from './leave';
import { QuantityField, type QuantityOwner, type QuantityReport, rulesOf, type Way } from './quantityField';
import { keepQuantity, quantityBounds } from './stepperRules';

export type StepperReport = QuantityReport;

export interface StepperProps extends QuantityOwner {
  showParabolic?: boolean | number;
  onStepperParabolic?: (x: number, y: number, targetX: number, targetY: number) => void;
  disabled?: boolean;
  /** While nothing is chosen only the plus button shows. */
  hidesZero?: boolean;
  showSeparator?: boolean;
  style?: StyleProp<ViewStyle>;
  valueStyle?: StyleProp<TextStyle>;
  onLayout?: (event: LayoutChangeEvent) => void;
}

const HOLD = 400;

/** From the plus button to the cart. */
function fly(plus: View | null, { showParabolic, onStepperParabolic }: StepperProps): void {
  if (!onStepperParabolic || showParabolic === false || showParabolic === 0) return;
  plus?.measureInWindow((x, y, width, height) => {
    const cart = ApiConfig.getCarPoint();
    onStepperParabolic(x + Math.floor(width / 2), y - height - statusBarHeight(), cart.x, cart.y);
  });
}

/**
 * The purchase quantity: minus, a field to type in, plus. It shows its owner's `value`; `onChange` hears of every other
 * number, also of one that the rules have made, and the owner takes it over. Whatever the user presses next finds the
 * number that stands in the field.
 */
export function Stepper(props: StepperProps) {
  const { disabled, hidesZero, showSeparator = true, style, valueStyle, onLayout, unit, quantityDigits } = props;
  const redraw = useRedraw();
  const box = useRef<View>(null);
  const input = useRef<TextInput>(null);
  const plus = useRef<View>(null);
  const latest = useRef(props);
  latest.current = props;
  const [field] = useState(() => new QuantityField(redraw, () => fly(plus.current, latest.current)));
  const [open] = useState(() => ({ take: field.take, box: () => box.current, name: '数量' }));

  field.follow(props);
  useLayoutEffect(() => field.drawn());
  useLayoutEffect(() => {
    const end = watchField(open);
    return () => {
      end();
      field.release();
      field.take();
    };
  }, [field, open]);

  const { quantity, typed } = field;
  const isEditing = typed !== null;
  const leave = ({ nativeEvent }: FocusEvent) =>
    leaveField(open, (nativeEvent as { relatedTarget?: unknown }).relatedTarget);
  const press = (way: Way) => {
    field.press(way);
    input.current?.blur();
  };
  const focus = () => {
    if (field.focus()) return;
    input.current?.blur();
    Keyboard.dismiss();
  };

  const button = (way: Way, icon: IconName, label: string, off = false) => (
    <Touch
      ref={way === 'add' ? plus : undefined}
      aria-label={label}
      disabled={off || disabled}
      reach={{ top: 8, bottom: 8, left: way === 'add' ? 4 : 12, right: way === 'add' ? 12 : 4 }}
      delayLongPress={HOLD}
      onPress={() => press(way)}
      onLongPress={() => field.hold(way)}
      onPressOut={field.release}
      onBlur={leave}
      style={[styles.button, way === 'add' && styles.plus, off && !disabled && styles.off]}
    >
      <Icon icon={icon} size={16} color={way === 'add' ? theme.primaryOnTint : theme.stepperBtnTextColor} />
    </Touch>
  );

  const rules = rulesOf(props);
  const { low, high } = quantityBounds(rules);
  const text = typed ?? String(quantity);
  const line = showSeparator && theme.stepperBorderWidth > 0 ? <View style={styles.separator} /> : null;
  return (
    <View
      ref={box}
      style={[styles.stepper, disabled && styles.off, style]}
      // In a browser "auto" would take presses also where a form that is being sent takes none.
      pointerEvents={disabled ? 'none' : undefined}
      onLayout={onLayout}
    >
      {hidesZero && quantity === 0 && !isEditing ? null : (
        <>
          {isEditing
            ? button('sub', 'icon_close', '取消修改')
            : button('sub', 'minus', '减少数量', keepQuantity(quantity, rules).atMin)}
          {line}
          <View style={[styles.value, isEditing && styles.typed]}>
            <TextInput
              maxFontSizeMultiplier={MOST_ENLARGED}
              ref={input}
              role="spinbutton"
              aria-label="数量"
              aria-valuenow={quantity}
              aria-valuemin={rules.minAllowZero ? 0 : low}
              aria-valuemax={high === Number.MAX_SAFE_INTEGER ? undefined : high}
              aria-valuetext={`${text}${unit || '件'}`}
              value={text}
              editable={!disabled}
              inputMode={quantityDigits ? 'decimal' : 'numeric'}
              showSoftInputOnFocus={!props.onlyEvent}
              selectTextOnFocus={selectsNumbers}
              onFocus={focus}
              onBlur={leave}
              onChangeText={(next) => field.type(next)}
              onSubmitEditing={field.take}
              style={[styles.text, { width: widthOf(text) }, valueStyle]}
            />
          </View>
          {line}
        </>
      )}
      {isEditing ? button('add', 'check', '确定数量') : button('add', 'add', '增加数量')}
    </View>
  );
}

const DIGIT = 10.8;

/** Three digits always have room, longer quantities get what they need. */
const widthOf = (text: string): number =>
  Math.max(theme.stepperValueMinWidth, text.length * DIGIT * enlarged() + 2 * theme.stepperValuePaddingHorizontal);

const styles = sheetOnUse(() =>
  StyleSheet.create({
    stepper: {
      flexDirection: 'row',
      alignItems: 'center',
      alignSelf: 'flex-start',
      borderWidth: theme.stepperBorderWidth,
      borderColor: theme.stepperBorderColor,
      borderRadius: theme.stepperBorderRadius,
    },
    button: {
      alignItems: 'center',
      justifyContent: 'center',
      width: theme.stepperButtonWidth,
      height: theme.stepperButtonHeight,
      borderRadius: theme.stepperBorderRadius,
      backgroundColor: theme.stepperColor,
    },
    plus: { backgroundColor: theme.primaryTint },
    off: { opacity: theme.stepperDisabledOpacity },
    separator: { alignSelf: 'stretch', width: theme.stepperBorderWidth, backgroundColor: theme.stepperBorderColor },
    value: { height: theme.stepperButtonHeight, justifyContent: 'center', borderRadius: 4 },
    typed: { backgroundColor: theme.fieldColor },
    text: {
      // A finger's room above and below.
      height: theme.touchSize,
      marginVertical: (theme.stepperButtonHeight - theme.touchSize) / 2,
      padding: 0,
      paddingHorizontal: theme.stepperValuePaddingHorizontal,
      textAlign: 'center',
      color: theme.stepperTextColor,
      fontFamily: theme.fontFamily,
      fontSize: theme.stepperFontSize,
      fontWeight: '600',
      outlineWidth: 0,
      outlineStyle: 'solid',
      ...tabular,
    },
  }),
);
