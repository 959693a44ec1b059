import { expect, test, vi } from 'vitest';
import { setFeedback } from '../feedback';
import {
  ConvertUtils,
  compareDateTime,
  compareValidate,
  contains,
  deepClone,
  extendClone,
  factorial,
  formValidate,
  getFirstDayOfSeason,
  getFirstDayOfWeek,
  getValue,
  hasNotch,
  stringBuilder,
  valueValidate,
} from './offered';

const shown = vi.fn();
setFeedback({ message: shown, error: shown });

test('numbers by the rules of their own', () => {
  expect([ConvertUtils.toInt(7.9), ConvertUtils.toInt('-7.9'), ConvertUtils.toInt('', 3)]).toEqual([7, -7, 3]);
  expect([ConvertUtils.toFloat(1.005, 0), ConvertUtils.toFloat('x', 2, 1), ConvertUtils.toFloat(null)]).toEqual([
    1.01,
    0,
    '',
  ]);
  expect([ConvertUtils.formatPrice(12.345, 2), ConvertUtils.formatPrice(12), ConvertUtils.formatPrice('x', 2)]).toEqual(
    ['12.35', '12', ''],
  );
});

test('distances of dates', () => {
  const [a, b] = ['2024-03-05 00:00:00', '2024/03/06 12:00:00'];
  expect([ConvertUtils.daysDistance(a, b), ConvertUtils.daysDistance(b, a)]).toEqual([1, 1]);
  expect([ConvertUtils.halfdaysDistance(a, b), ConvertUtils.hoursDistance(b, a)]).toEqual(['1.5', -36]);
});

test('thumbnail addresses', () => {
  expect(ConvertUtils.thumbImage('/a.b/c.jpg', 200, 100)).toBe('/a.b/c_200X100.jpg');
  expect(ConvertUtils.thumbImage('/c.jpg', 200, 100, true)).toBe(
    '/c.jpg?x-oss-process=image/resize,m_lfit,h_100,w_200',
  );
  expect(ConvertUtils.thumbImage('/c.jpg', 200)).toBe('/c.jpg');
});

test('an attribute comes from the nearest control that has it', () => {
  const event = { _targetInst: { memoizedProps: {}, return: { memoizedProps: { name: 'n' } } } };
  expect(ConvertUtils.getAttributeValue(event, 'name')).toBe('n');
  expect(ConvertUtils.getAttributeValue(event, 'other', 1)).toBe(1);
  expect(ConvertUtils.getAttributeValue(undefined, 'name', 1)).toBe(1);
});

test('the first day of a period', () => {
  const sunday = new Date(2024, 2, 3);
  expect(getFirstDayOfWeek(sunday)).toBe('2024-02-26');
  expect(sunday.getDate()).toBe(26);
  expect(getFirstDayOfSeason(new Date(2024, 11, 31))).toBe('2024-10-01');
  expect(compareDateTime('2024-03-05 08:00', '2024/03/05 08:01')).toBe(true);
});

test('a text builder', () => {
  const builder = stringBuilder('a').append('').append('b').appendFormat('{0}', 1).appendFormat('x').append(',,');
  expect(builder.remove('b').getString('|', true)).toBe('a|1|');
});

test('a value is found in any letter case', () => {
  const record = { name: 'a', Count: 0, none: null };
  expect([getValue(record, 'NAME'), getValue(record, 'Count', 5), getValue(record, 'count', 5)]).toEqual(['a', 0, 0]);
  expect([getValue(record, 'None', 5), getValue(record, 'x'), getValue('text', 'x')]).toEqual([5, '', 'text']);
});

test('lists', () => {
  expect([contains([1, 2], '2'), contains(['Ab'], 'aB'), contains(['Ab'], 'aB', 1)]).toEqual([true, false, true]);
  expect(factorial(['a', ['b', 'c']], ['1', '2'])).toEqual([
    ['a', '1'],
    ['a', '2'],
    ['b', 'c', '1'],
    ['b', 'c', '2'],
  ]);
});

test('copies', () => {
  const shared = { deep: { n: 1 }, list: [{ n: 1 }] };
  const source: Record<string, unknown> = { a: shared, b: shared, at: new Date(0) };
  source.self = source;
  const copy = deepClone(source) as typeof source & { a: typeof shared };
  expect([copy.a === copy.b, copy.self === copy, copy.a === shared, copy.a.deep === shared.deep]).toEqual([
    true,
    true,
    false,
    false,
  ]);
  expect([copy.a.list === shared.list, copy.a.list[0] === shared.list[0], copy.at]).toEqual([false, true, source.at]);
  const full = extendClone(shared);
  expect(full).toEqual(shared);
  expect(full.list[0]).not.toBe(shared.list[0]);
});

test('the first failing step tells the user what is wrong', () => {
  const field = { title: '手机号', express: 'require|mobile' };
  expect(valueValidate({ ...field, value: '' }, false).message).toBe('请输入手机号');
  expect(shown).not.toHaveBeenCalled();
  expect(valueValidate({ ...field, value: 1234567 })).toEqual({ success: false, message: '输入的手机号码,格式不正确' });
  expect(valueValidate({ value: '?', express: 'userName' })).toEqual({ success: true, message: '' });

  shown.mockClear();
  expect(formValidate({ a: field, none: null, b: { express: 'require' } })).toBe(false);
  expect(compareValidate({ title: 'A', value: 1 }, { title: 'B', value: 2 }, 1)).toBe(false);
  expect(shown.mock.calls.map(([text]) => text)).toEqual(['请输入手机号', 'A与B，输入内容不一致']);
});

test.each([
  ['ios', 375, 812, true],
  ['ios', 896, 414, true],
  ['ios', 393, 852, true],
  ['ios', 375, 667, false],
  ['ios', 768, 1024, false],
  ['android', 375, 812, false],
])('%s at %s x %s has a notch: %s', (os, width, height, notch) => expect(hasNotch(os, width, height)).toBe(notch));
