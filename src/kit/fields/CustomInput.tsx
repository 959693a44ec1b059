import { useState } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { regular } from '@/core/utils/validation';
import { Toast } from '@/kit/overlays/Toast';
import { theme } from '@/kit/theme';
import { Input } from './Input';

type Rule = [obeys: (text: string) => boolean, message: string];

const digits = (count: number): Rule => [
  (text) => regular.formatDecimal(text, count),
  count ? `请输入正确的数值，支持${count}位小数` : '请输入正确的数值，不支持小数位',
];
const decimal: Rule = [regular.isDecimal, '请输入正确的数值，如1、2.1'];

const rules: Record<string, Rule | undefined> = {
  int: [(text) => regular.isInt(text), '请输入整数'],
  'int+': [(text) => regular.isInt(text, '+'), '请输入正整数'],
  pwd: [regular.matchPwd, '请输入6-20位密码，仅字母、数字和下划线'],
  codetext: [regular.matchCodeText, '请输入正确的条码，仅字母、数字和下划线'],
  mobile: [regular.isMobile, '请输入正确的手机号码'],
  digits: decimal,
  decimal,
  digits0: digits(0),
  digits1: digits(1),
  digits2: digits(2),
  digits3: digits(3),
  digits4: digits(4),
};

const errorColours = {
  danger: { background: '#f2dede', border: '#dca7a7' },
  warning: { background: '#fcf8e3', border: '#f5e79e' },
  success: { background: '#dff0d8', border: '#b2dba1' },
};

export interface CustomInputProps {
  /** The rule's name; a name that is not known accepts every text. */
  express?: string;
  /** When the rule counts: with every edit or when the field is left. */
  expressType?: 'change' | 'blur';
  errorType?: 'border' | 'background';
  errorColor?: keyof typeof errorColours;
  enableMessage?: boolean | number;
  value?: string | number | null;
  placeholder?: string;
  style?: StyleProp<TextStyle>;
  onInputCompleted?: (text: string) => void;
  onInputBlur?: (text: string) => void;
}

/** An owner that keeps numbers hands back 5 for "5.": what is being typed stays. */
const sameValue = (own: string, typed: string) => own === typed || (typed !== '' && Number(own) === Number(typed));

/** An input that says at once when its text breaks a rule. */
export function CustomInput(props: CustomInputProps) {
  const { express = 'none', expressType = 'change', errorType = 'border', errorColor = 'danger' } = props;
  const { enableMessage = true, placeholder, style, onInputCompleted, onInputBlur } = props;
  const own = String(props.value ?? '');
  const [held, setHeld] = useState({ props, text: own, isError: false });
  let { text } = held;
  if (held.props !== props) {
    if (own !== '' && !sameValue(own, text)) text = own;
    setHeld({ ...held, props, text });
  }

  const handle = (trigger: 'change' | 'blur', next: string) => {
    const rule = next === '' ? undefined : rules[express];
    const obeys = !rule || rule[0](next);
    if (next !== '') {
      if (trigger === 'blur' && obeys) onInputBlur?.(next);
      if (trigger !== expressType) {
        if (trigger === 'change') setHeld({ ...held, text: next });
        return;
      }
    }
    setHeld({ ...held, text: next, isError: !obeys });
    if (rule && !obeys && enableMessage) Toast.message(rule[1]);
    onInputCompleted?.(next);
  };

  const colours = errorColours[errorColor] ?? errorColours.danger;
  const wrong = held.isError ? errorType : undefined;
  return (
    <Input
      placeholder={placeholder}
      value={text}
      aria-invalid={held.isError}
      onChangeText={(next) => handle('change', next)}
      onBlur={() => handle('blur', text)}
      style={[
        style,
        {
          borderColor: wrong === 'border' ? colours.border : theme.inputBorderColor,
          backgroundColor: wrong === 'background' ? colours.background : theme.inputColor,
        },
      ]}
    />
  );
}
