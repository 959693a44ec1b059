import { feedback } from '@/core/feedback';
import { isEmpty } from '@/core/utils/records';
import { ValidationRules } from '@/core/utils/rules';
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

const ADDRESS = /^[\w()（）·#\-\u4e00-\u9fa5\s]+$/;
const { idCard, mobile, tel, email, userName, pwd, realName, companyName, bankAccount, address, int_p } =
  ValidationRules;

/** The rules by name, as pages and the server's own field definitions use them. */
export const validateRegExp: Record<string, RegExp> = {
  idcard: idCard.pattern,
  mobile: mobile.pattern,
  tel: tel.pattern,
  email: email.pattern,
  num: /^[+-]?\d*\.?\d+$/,
  username: userName.pattern,
  pwd: pwd.pattern,
  name: realName.pattern,
  address: ADDRESS,
  companyname: /^[\w()（）\-\u4e00-\u9fa5]+$/,
  companyaddr: ADDRESS,
  bankaccount: bankAccount.pattern,
  english: /^[A-Za-z]+$/,
  chinese: /^[\u4e00-\u9fa5]+$/,
  integer: int_p.pattern,
  letter_number: /^[A-Za-z0-9]+$/,
};

/** Explains rules that are not obvious. It is shown after the field's own message. */
const hints: Record<string, string> = {
  tel: tel.message,
  address: address.message,
  companyaddr: address.message,
  companyname: companyName.message,
  bankaccount: bankAccount.message,
};

/** Keyboards and copies leave blanks around a text, where nobody sees them, and account numbers are written in groups. */
const meant = ({ value, validate = '' }: FormField): unknown => {
  // What no rule describes may be a password, too.
  if (typeof value !== 'string' || /^(isnull)?$|pwd/.test(validate)) return value;
  return validate.includes('bankaccount') ? value.replace(/\s/g, '') : value.trim();
};

/** The rule that the field breaks. */
function brokenRule(field: FormField): string | undefined {
  const { validate = '', fixed } = field;
  const value = meant(field);
  if (fixed !== undefined && fixed !== value) return 'fixed';
  return validate.split('|').find((rule) => {
    if (rule === 'isnull') return isEmpty(value);
    return !isEmpty(value) && Object.hasOwn(validateRegExp, rule) && !validateRegExp[rule].test(String(value));
  });
}

export const forms = {
  /** Whether the field passes; shows its message when it does not. */
  validate(field: FormField): boolean {
    const rule = brokenRule(field);
    if (rule === undefined) return true;
    const error = field.error || '请输入正确的格式';
    // Some messages tell it themselves.
    const hint = error.includes('仅支持') ? '' : hints[rule];
    feedback.message([error, hint].filter(Boolean).join('，'), hints[rule] ? 3 : 1.5);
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
    Object.fromEntries(Object.entries(form).map(([name, field]) => [name, meant(field)])),

  /** Every field as an element of its name. */
  getValueXmls: (form: Form): string => toXml(forms.getValues(form) as XmlFields),
};
