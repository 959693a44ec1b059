import { expect, test } from 'vitest';
import { readField, timeUntil } from './detailOrder';

test('a chosen entry is shown by its text, an unknown one as it is', () => {
  const field = { FieldName: '时段', FieldType: 'radio', Items: [{ id: 2, value: '上午' }] };
  expect([readField({ ...field, ChooseValue: '2' }).value, readField({ ...field, ChooseValue: '9' }).value]).toEqual([
    '上午',
    '9',
  ]);
});

test.each([
  ['2026-01-05 10:00:01', 1000],
  ['2026-01-05 09:59:59', 0],
  ['请尽快支付', 0],
  [null, 0],
])('the time left until %s is %i', (moment, left) => {
  expect(timeUntil(moment, new Date(2026, 0, 5, 10).getTime())).toBe(left);
});
