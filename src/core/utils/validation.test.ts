import { expect, test } from 'vitest';
import { type RuleName, regular, ValidationRules } from './validation';

const cases: [RuleName, string[], string[]][] = [
  ['mobile', ['13812345678', '013812345678'], ['12812345678', '1381234567', '13812345678 ']],
  ['int', ['0', '-12'], ['007', '-0', '1.0']],
  ['int_p', ['10'], ['0', '-1']],
  ['pwd', ['abc_12', 'a.1234'], ['_abc12', 'abc12', 'a'.repeat(21)]],
  ['url', ['http://a-b.cn', 'https://a.cn/x?y=1#z'], ['ftp://a.cn', 'http://localhost']],
  ['companyName', ['某某（上海）有限公司', '[A]【b】-1'], ['A B', '']],
  ['businessNo', ['7', 'A1B'], ['I1B', '12', 'a1B']],
  ['taxPayerId', ['A'.repeat(15), '1'.repeat(18), '1'.repeat(20)], ['1'.repeat(16)]],
  ['tel', ['021-12345678', '+86-021-1234567-123', '12345678', '13812345678'], ['123456', '021-12345678-12']],
  ['email', ['a.b-c@d-e.com.cn'], ['a@b', 'a..b@c.cn', '@c.cn']],
  ['codeText', ['6901#×/è(1)'], ['69 01']],
  ['date', ['2024-3-5', '2024.03.05'], ['2024-03/05']],
  ['decimal0', ['12.', '0.5', '007'], ['.5', '01.5']],
  ['decimal1', ['1', '0.05', '2.00'], ['0', '0.00']],
  ['digits3', ['0', '1.234'], ['01', '1.2345', '1.']],
];
test.each(cases)('%s', (name, good, bad) => {
  const passes = (text: string) => ValidationRules[name].pattern.test(text);
  expect(good.filter((text) => !passes(text))).toEqual([]);
  expect(bad.filter(passes)).toEqual([]);
});

test('an amount while it is typed', () => {
  const accepted = (texts: unknown[], digits?: number) => texts.filter((text) => regular.formatDecimal(text, digits));
  expect(accepted(['12.', '0.5', 3.25, '3.256', '03.2', '.', '12..'], 2)).toEqual(['12.', '0.5', 3.25]);
  expect(accepted(['12.', '12.5', '12.55'], 1)).toEqual(['12.', '12.5']);
  expect(accepted(['12', '12.'])).toEqual(['12']);
});
