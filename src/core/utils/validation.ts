import { feedback } from '../feedback';
import { isEmpty } from './records';
import { type Rule, type RuleName, ValidationRules } from './rules';

export { type Rule, type RuleName, ValidationRules } from './rules';

export const findRule = (name: string): Rule | undefined =>
  Object.hasOwn(ValidationRules, name) ? ValidationRules[name as RuleName] : undefined;

export const asText = (value: unknown): string => (isEmpty(value) ? '' : String(value));

function matches(name: string, value: unknown): boolean {
  const rule = findRule(name);
  if (!rule) feedback.message('哟，开发同志，正则名不正确！');
  return !!rule?.pattern.test(asText(value));
}

const validator = (name: RuleName) => (text: unknown) => matches(name, text);

export const regular = {
  /** Whether an amount may be typed like this; a trailing point is one on its way to decimals. */
  formatDecimal(text: unknown, digits = 0): boolean {
    const typed = asText(text).replace(/\.$/, '.0');
    return matches('decimal0', typed) && matches(`digits${Math.min(Math.max(digits, 0), 4)}`, typed);
  },
  isInt: (text: unknown, sign?: '+'): boolean => matches(sign === '+' ? 'int_p' : 'int', text),
  isDecimal: validator('decimal0'),
  isMobile: validator('mobile'),
  isHtml: validator('html'),
  isTel: validator('tel'),
  matchPwd: validator('pwd'),
  matchAddress: validator('address'),
  matchRealName: validator('realName'),
  matchCodeText: validator('codeText'),

  // Offered to pages still to come: no page of this app calls these.
  isEmail: validator('email'),
  isUrl: validator('url'),
  matchUserName: validator('userName'),
  matchCompanyName: validator('companyName'),
  matchOrgCode: validator('orgCode'),
  matchBusinessNo: validator('businessNo'),
  matchTaxPayerId: validator('taxPayerId'),
  matchBankAccount: validator('bankAccount'),
  matchOddNumber: validator('oddNumber'),
};

export const isMobile = regular.isMobile;
