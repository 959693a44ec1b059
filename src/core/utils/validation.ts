import { feedback } from '../feedback';
import { StorageUtils } from '../storage/storage';
import { isEmpty } from './records';
import { type Rule, type RuleName, ValidationRules } from './rules';
import { format } from './text';

export { type Rule, type RuleName, ValidationRules } from './rules';

const findRule = (name: string): Rule | undefined =>
  Object.hasOwn(ValidationRules, name) ? ValidationRules[name as RuleName] : undefined;

const asText = (value: unknown): string => (isEmpty(value) ? '' : String(value));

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
  isEmail: validator('email'),
  isUrl: validator('url'),
  isHtml: validator('html'),
  isTel: validator('tel'),
  matchPwd: validator('pwd'),
  matchAddress: validator('address'),
  matchUserName: validator('userName'),
  matchRealName: validator('realName'),
  matchCompanyName: validator('companyName'),
  matchOrgCode: validator('orgCode'),
  matchBusinessNo: validator('businessNo'),
  matchTaxPayerId: validator('taxPayerId'),
  matchBankAccount: validator('bankAccount'),
  matchCodeText: validator('codeText'),
  matchOddNumber: validator('oddNumber'),
};

export const isMobile = regular.isMobile;

export interface Field {
  title?: string;
  value?: unknown;
  /** What the step "fixed" doesn't accept. */
  fix?: unknown;
  /** The steps, separated by "|": "require", "fixed", "int+" or the name of a rule in lower case. */
  express?: string;
}

export interface Verdict {
  success: boolean;
  message: string;
}

function runStep(step: string, { title = '内容', value, fix = '' }: Field): Verdict | null {
  if (step === 'require') return { success: asText(value) !== '', message: format('请输入{0}', title) };
  if (step === 'fixed') {
    return { success: asText(value) !== asText(fix), message: format('{0},输入的内容不正确', title) };
  }
  const rule = findRule(step === 'int+' ? 'int_p' : step);
  return rule ? { success: rule.pattern.test(asText(value)), message: format(rule.message, title) } : null;
}

/** Takes a field through its steps up to the first failure, and shows that one's message unless `toast` is false. */
export function valueValidate(field: Field, toast = true): Verdict {
  let verdict: Verdict = { success: true, message: '' };
  for (const step of (field.express ?? '').split('|')) {
    verdict = runStep(step.toLowerCase(), field) ?? verdict;
    if (!verdict.success) break;
  }
  if (!verdict.success && toast) feedback.message(verdict.message);
  return verdict;
}

export const formValidate = (fields: Record<string, Field | null | undefined>): boolean =>
  Object.values(fields).every((field) => !field || valueValidate(field).success);

export function compareValidate(a: Field, b: Field, mode?: 0 | 1): boolean {
  if (a.value === b.value) return true;
  feedback.message(mode === 1 ? format('{0}与{1}，输入内容不一致', a.title, b.title) : '两次输入不一致');
  return false;
}

/** Tells the user when the kept picture code has expired. */
export function validateImageCode(_code?: string, _token?: string, key = 'pic_verify_code'): void {
  void StorageUtils.getItemAsync(key)
    .catch(() => null)
    .then((kept) => isEmpty(kept) && feedback.message('图片验证码已过期'));
}
