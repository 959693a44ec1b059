import { expect, test } from 'vitest';
import { readField } from './orderRecord';

test('a chosen entry is shown by its text, an unknown one as it is', () => {
  const field = { FieldName: '时段', FieldType: 'radio', Items: [{ id: 2, value: '上午' }] };
  expect([readField({ ...field, ChooseValue: '2' }).value, readField({ ...field, ChooseValue: '9' }).value]).toEqual([
    '上午',
    '9',
  ]);
});
