import { expect, it } from 'vitest';
import { choiceOf } from './orderFields';

it.each([
  ['select', '1', '0'],
  ['checkbox', '2', '1'],
  ['radio', '1', '1'],
  ['radio', '3', '2'],
  ['select', '0', '0'],
])('reads what a %s has written, also where a label is the key of another choice: %s', (FieldType, value, key) => {
  const field = { Id: 1, FieldName: '层数', FieldType, Items: { 0: '1', 1: '2', 2: '3' } };
  expect(choiceOf(field, value)?.[0]).toBe(key);
});
