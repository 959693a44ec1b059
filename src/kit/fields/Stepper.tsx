import { Component, createRef } from 'react';
import {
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
import { flags } from '@/core/context/flags';
import { toFloat } from '@/core/utils/common';
import { statusBarHeight } from '@/core/utils/device';
import { Icon } from '@/kit/Icon';
import { Toast } from '@/kit/overlays/Toast';
import { Touch } from '@/kit/Touch';
import { sheetOnUse, tabular, theme } from '@/kit/theme';
import {
  type Change,
  confirmQuantity,
  keepQuantity,
  type QuantityRules,
  quantityBounds,
  settleQuantity,
  stepQuantity,
  typeQuantity,
} from './stepperRules';

export interface StepperReport {
  value: number;
  /** Absent in event-only mode. */
  primaryId?: number;
  idx?: number;
}

export interface StepperProps {
  value?: number;
  defaultValue?: number;
  min?: number;
  max?: number;
  isDefaultStock?: boolean;
  translated?: number;
  multipleBuy?: number;
  quantityDigits?: number;
  isLimitInputType?: boolean | number;
  minAllowZero?: boolean | number;
  unit?: string;
  /** Presses are only reported; the owner decides what becomes of the quantity. */
  onlyEvent?: boolean;
  /** Reports wait for 800 ms of quiet. */
  isSetTimeout?: boolean;
  /** Corrections of the owner's own quantity are reported too. */
  isInitTest?: boolean;
  onChange?: (report: StepperReport) => void;
  /** Tells the goods apart: a row that a list uses again for other goods starts afresh. */
  primaryId?: number;
  idx?: number;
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

interface State {
  from: StepperProps;
  quantity: number;
  /** The text in the field while it is edited. */
  typed: string | null;
  /** A change of the user waits for its report. */
  pending: boolean;
  /** The last correction of an owner's quantity, so that each is reported once. */
  corrected: string;
}

const QUIET = 800;
const HOLD = 400;
const REPEAT = 110;

const rulesOf = (props: StepperProps): QuantityRules => ({
  min: props.min ?? 0,
  max: props.max ?? 0,
  isDefaultStock: props.isDefaultStock ?? true,
  translated: props.translated || 1,
  multipleBuy: props.multipleBuy ?? 0,
  quantityDigits: props.quantityDigits ?? 0,
  isLimitInputType: !!props.isLimitInputType,
  minAllowZero: props.minAllowZero !== false && props.minAllowZero !== 0,
});

const ownersQuantity = (props: StepperProps): number => props.value || props.defaultValue || 0;

function settled(props: StepperProps, quantity: number): State {
  const { value, corrected } = props.onlyEvent
    ? { value: toFloat(quantity, props.quantityDigits ?? 0), corrected: false }
    : settleQuantity(quantity, rulesOf(props));
  return {
    from: props,
    quantity: value,
    typed: null,
    pending: false,
    corrected: corrected ? `${quantity} ${value}` : '',
  };
}

/** The purchase quantity: minus, a field to type in, plus. */
export class Stepper extends Component<StepperProps, State> {
  override state: State = settled(this.props, ownersQuantity(this.props));
  private field = createRef<TextInput>();
  private plus = createRef<View>();
  private repeat?: ReturnType<typeof setInterval>;
  private report?: { value: number; timer?: ReturnType<typeof setTimeout> };

  static getDerivedStateFromProps(props: StepperProps, state: State): Partial<State> | null {
    if (props === state.from) return null;
    const quantity = toFloat(ownersQuantity(props), props.quantityDigits ?? 0);
    const sameGoods = props.primaryId === state.from.primaryId && !props.onlyEvent;
    // The owner's former number must not overwrite what the user is changing.
    if (sameGoods && (state.pending || state.typed !== null)) return { from: props };
    return settled(props, quantity);
  }

  override componentDidMount() {
    this.reportCorrection('');
  }

  override componentDidUpdate(before: StepperProps, was: State) {
    if (before.primaryId !== this.props.primaryId) {
      this.stopRepeat();
      this.deliver(before);
    }
    this.reportCorrection(was.corrected);
  }

  override componentWillUnmount() {
    // A report on its way is still delivered.
    this.stopRepeat();
  }

  private reportCorrection(former: string) {
    const { corrected, quantity } = this.state;
    if (this.props.isInitTest && corrected && corrected !== former) this.tell(this.props, quantity);
  }

  private tell({ onChange, onlyEvent, primaryId = 0, idx = 0 }: StepperProps, value: number) {
    onChange?.(onlyEvent ? { value } : { value, primaryId, idx });
  }

  private deliver(to: StepperProps) {
    const { report } = this;
    if (!report) return;
    clearTimeout(report.timer);
    this.report = undefined;
    this.tell(to, report.value);
  }

  /** Reports once the user has come to rest; every new change takes the place of the one before it. */
  private schedule(value: number) {
    clearTimeout(this.report?.timer);
    const wait = this.props.isSetTimeout ? QUIET : this.repeat ? REPEAT * 2 : 0;
    const send = () => {
      if (this.report && this.props.onlyEvent) this.report.value = this.state.quantity;
      this.setState({ pending: false });
      this.deliver(this.props);
    };
    this.report = { value, timer: wait ? setTimeout(send, wait) : undefined };
    if (!wait) send();
  }

  private mayChange(): boolean {
    if (!flags.isLogin) Toast.message('请先登录，再进行此操作！', 1);
    return flags.isLogin;
  }

  private take({ value, message }: Change, flies: boolean): boolean {
    if (message) Toast.message(message, 1);
    if (value === undefined) return false;
    this.setState({ quantity: value, typed: null, pending: true, corrected: '' });
    this.schedule(value);
    if (flies) this.fly();
    return true;
  }

  private fly() {
    const { showParabolic, onStepperParabolic } = this.props;
    if (!onStepperParabolic || showParabolic === false || showParabolic === 0) return;
    this.plus.current?.measureInWindow((x, y, width, height) => {
      const cart = ApiConfig.getCarPoint();
      onStepperParabolic(x + Math.floor(width / 2), y - height - statusBarHeight(), cart.x, cart.y);
    });
  }

  private step(way: 'add' | 'sub', held = false): boolean {
    if (!this.mayChange()) return false;
    if (this.props.onlyEvent) {
      this.schedule(this.state.quantity);
      return false;
    }
    const change = stepQuantity(this.state.quantity, way, rulesOf(this.props), this.props.unit || '件');
    return this.take(change, way === 'add' && !held);
  }

  private press(way: 'add' | 'sub') {
    const { typed } = this.state;
    this.field.current?.blur();
    if (typed === null) {
      this.step(way);
      return;
    }
    if (!this.mayChange()) return;
    const change = way === 'add' ? confirmQuantity(typed, rulesOf(this.props), this.props.unit || '件') : {};
    if (!this.take(change, true)) this.setState({ typed: null });
  }

  private hold(way: 'add' | 'sub') {
    if (this.state.typed !== null || this.props.onlyEvent) {
      this.press(way);
      return;
    }
    this.stopRepeat();
    this.repeat = setInterval(() => {
      if (!this.step(way, true)) this.stopRepeat();
    }, REPEAT);
  }

  private stopRepeat = () => {
    clearInterval(this.repeat);
    this.repeat = undefined;
  };

  private focus = () => {
    if (this.props.onlyEvent) {
      this.field.current?.blur();
      Keyboard.dismiss();
      this.tell(this.props, this.state.quantity);
    } else if (!this.mayChange()) {
      this.field.current?.blur();
    } else if (this.state.typed === null) {
      this.setState({ typed: String(this.state.quantity) });
    }
  };

  private type = (text: string) => {
    if (!this.mayChange()) return;
    this.setState(({ typed, quantity }) => ({
      typed: typeQuantity(text, typed ?? String(quantity), rulesOf(this.props)),
    }));
  };

  private button(way: 'add' | 'sub', off = false) {
    const editing = this.state.typed !== null;
    const adds = way === 'add';
    const [icon, label] = adds
      ? editing
        ? ['check', '确定数量']
        : ['add', '增加数量']
      : editing
        ? ['icon_close', '取消修改']
        : ['minus', '减少数量'];
    return (
      <Touch
        ref={adds ? this.plus : undefined}
        aria-label={label}
        disabled={off || this.props.disabled}
        reach={{ top: 8, bottom: 8, left: adds ? 4 : 12, right: adds ? 12 : 4 }}
        delayLongPress={HOLD}
        onPress={() => this.press(way)}
        onLongPress={() => this.hold(way)}
        onPressOut={this.stopRepeat}
        style={[styles.button, adds && styles.plus, off && !this.props.disabled && styles.off]}
      >
        <Icon icon={icon} size={16} color={adds ? theme.textInverse : theme.stepperBtnTextColor} />
      </Touch>
    );
  }

  override render() {
    const { disabled, hidesZero, showSeparator = true, style, valueStyle, onLayout, unit, quantityDigits } = this.props;
    const { quantity, typed } = this.state;
    const rules = rulesOf(this.props);
    const { low, high } = quantityBounds(rules);
    const text = typed ?? String(quantity);
    const line = showSeparator && theme.stepperBorderWidth > 0 ? <View style={styles.separator} /> : null;
    if (hidesZero && quantity === 0 && typed === null) {
      return (
        <View style={[styles.stepper, disabled && styles.off, style]} onLayout={onLayout}>
          {this.button('add')}
        </View>
      );
    }
    return (
      <View
        style={[styles.stepper, disabled && styles.off, style]}
        pointerEvents={disabled ? 'none' : 'auto'}
        onLayout={onLayout}
      >
        {this.button('sub', keepQuantity(quantity, rules).atMin)}
        {line}
        <TextInput
          ref={this.field}
          role="spinbutton"
          aria-label="数量"
          aria-valuenow={quantity}
          aria-valuemin={rules.minAllowZero ? 0 : low}
          aria-valuemax={high === Number.MAX_SAFE_INTEGER ? undefined : high}
          aria-valuetext={`${text}${unit || '件'}`}
          value={text}
          editable={!disabled}
          inputMode={quantityDigits ? 'decimal' : 'numeric'}
          showSoftInputOnFocus={!this.props.onlyEvent}
          selectTextOnFocus
          onFocus={this.focus}
          onChangeText={this.type}
          style={[styles.value, { width: widthOf(text) }, typed !== null && styles.typed, valueStyle]}
        />
        {line}
        {this.button('add')}
      </View>
    );
  }
}

/** Long quantities get the room that they need. */
const widthOf = (text: string): number =>
  Math.max(theme.stepperValueMinWidth, text.length * 9 + 2 * theme.stepperValuePaddingHorizontal);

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
    plus: { backgroundColor: theme.primaryColor },
    off: { opacity: theme.stepperDisabledOpacity },
    separator: { alignSelf: 'stretch', width: theme.stepperBorderWidth, backgroundColor: theme.stepperBorderColor },
    value: {
      height: 28,
      padding: 0,
      paddingHorizontal: theme.stepperValuePaddingHorizontal,
      textAlign: 'center',
      color: theme.stepperTextColor,
      fontSize: theme.stepperFontSize,
      fontWeight: '600',
      outlineWidth: 0,
      outlineStyle: 'solid',
      ...tabular,
    },
    typed: { backgroundColor: theme.fieldColor, borderRadius: 4 },
  }),
);
