import { expect, it } from 'vitest';
import { setFeedback } from '@/core/feedback';
import { forms } from './forms';

it.each([
  ['isnull|mobile', '', false],
  ['mobile', '', true],
  ['mobile', '013812345678', true],
  ['mobile', '12012345678', false],
  ['|english', 'abc1', false],
  ['no_such_rule', 'x', true],
  ['num', '-3.5', true],
  ['num', '1.2.3', false],
  ['idcard', '110101199003071234', true],
  ['tel', '010-88886666-123', true],
  ['tel', '123-88886666', false],
  ['email', 'a.b-c@d-e.com', true],
  ['pwd', 'abc12', false],
  ['pwd', 'abc123 ', false],
])('rule %s takes "%s": %s', (validate, value, ok) => {
  expect(forms.validate({ validate, value })).toBe(ok);
});

it('tells the first field that fails, and only that one', () => {
  const shown: string[] = [];
  setFeedback({ message: (text) => shown.push(text), error: () => {} });
  const agree = { value: false, fixed: true, validate: 'isnull', error: '请阅读并同意服务协议' };
  expect(forms.formValidate({ agree, mobile: { value: '1', validate: 'mobile' } })).toBe(false);
  expect(shown).toEqual(['请阅读并同意服务协议']);

  const shop = { validate: 'isnull|companyname', error: '请输入正确的店铺名称' };
  for (const value of ['', '7-11 便利店']) forms.validate({ ...shop, value });
  expect(shown.slice(1)).toEqual([shop.error, `${shop.error}，仅支持中文、英文、数字、括号、下划线和横线`]);
});

it('escapes what is typed into the form before it travels', () => {
  expect(forms.getValueXmls({ item_3: { value: 'A&B' } })).toBe('<item_3>A&amp;B</item_3>');
});

it.each([
  ['isnull|chinese', '吴师傅 ', '吴师傅'],
  ['letter_number', ' PO2026 ', 'PO2026'],
  ['isnull|bankaccount', '6222 0212 0200 9998 ', '6222021202009998'],
  ['isnull', ' secret ', ' secret '],
])('takes a text with the rule %s without the blanks of a keyboard or a copy', (validate, value, meant) => {
  const form = { item_2: { value, validate } };
  expect(forms.formValidate(form)).toBe(true);
  expect(forms.getValueXmls(form)).toBe(`<item_2>${meant}</item_2>`);
});
