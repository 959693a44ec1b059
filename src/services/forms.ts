import { feedback } from '@/core/feedback';
import { toXml, type XmlFields } from '@/core/utils/xml';

/** One input of a form. */
export interface FormField {
  value?: unknown;
  /** Rule names joined by "|"; "isnull" means that the value is required. */
  validate?: string;
  /** The value must equal this: an agreement that has to be ticked. */
  fixed?: unknown;
  /** Shown when the field fails. */
  error?: string;
}

export type Form = Record<string, FormField>;

const MOBILE = '1[3-9]\\d{9}';
const ADDRESS = /^[\w()（）·#\-\u4e00-\u9fa5\s]+$/;

/** The rules by name, as pages and the server's own field definitions use them. */
export const validateRegExp: Record<string, RegExp> = {
  idcard: /^[1-9](\d{14}|\d{17})$/,
  mobile: new RegExp(`^0?${MOBILE}$`),
  tel: new RegExp(`^(((0?|\\+)\\d{2,3}-)?(0\\d{2,3}-)?\\d{7,8}(-\\d{3,})?|${MOBILE})$`),
  email: /^\w+([-.]\w+)*@[A-Za-z0-9]+([.-][A-Za-z0-9]+)*\.[A-Za-z0-9]+$/,
  num: /^[+-]?\d*\.?\d+$/,
  username: /^[\w\-\u4e00-\u9fa5]+$/,
  pwd: /^[A-Za-z0-9][\w.]{5,19}$/,
  name: /^[\w\-\u4e00-\u9fa5 ]+$/,
  address: ADDRESS,
  companyname: /^[\w()（）\-\u4e00-\u9fa5]+$/,
  companyaddr: ADDRESS,
  bankaccount: /^\d{8,30}$/,
  english: /^[A-Za-z]+$/,
  chinese: /^[\u4e00-\u9fa5]+$/,
  integer: /^[1-9]\d*$/,
  letter_number: /^[A-Za-z0-9]+$/,
};

const isEmpty = (value: unknown) => value === undefined || value === null || value === '';

function passes({ value, validate, fixed }: FormField): boolean {
  if (fixed !== undefined && fixed !== value) return false;
  return (validate ?? '').split('|').every((rule) => {
    if (rule === 'isnull') return !isEmpty(value);
    return isEmpty(value) || !Object.hasOwn(validateRegExp, rule) || validateRegExp[rule].test(String(value));
  });
}

export const forms = {
  validateRegExp,

  /** Whether the field passes; shows its message when it does not. */
  validate(field: FormField): boolean {
    if (passes(field)) return true;
    feedback.message(field.error || '请输入正确的格式', 1.5);
    return false;
  },

  /** Checks the fields in order and stops at the first that fails. */
  formValidate: (form: Form): boolean => Object.values(form).every(forms.validate),

  compare(a: FormField, b: FormField): boolean {
    if (a.value === b.value) return true;
    feedback.message('两次输入不一致', 1.5);
    return false;
  },

  getValues: (form: Form): Record<string, unknown> =>
    Object.fromEntries(Object.entries(form).map(([name, field]) => [name, field.value])),

  /** Every field as an element of its name. */
  getValueXmls: (form: Form): string => toXml(forms.getValues(form) as XmlFields),
};
