import type { ReactElement } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { NO_REPLY_TEXT } from '@/core/answer';
import { feedback } from '@/core/feedback';
import { allLayers } from './layers';
import { Toast } from './Toast';

vi.mock('@/platform/svg', () => ({ default: () => null, Path: () => null }));

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.runAllTimers();
  vi.useRealTimers();
});

const shown = () => allLayers().map(({ element }) => (element as ReactElement<{ text: string }>).props.text);

test.each([
  [undefined, 1500],
  [3, 3000],
  [1500, 1500],
  [0.2, 500],
  [10, 500],
  ['3', 1500],
])('a toast with the time %s stays %i ms', (time, ms) => {
  const closed = vi.fn();
  Toast.success('成功', time as number, closed);
  vi.advanceTimersByTime(ms - 1);
  expect(shown()).toEqual(['成功']);
  vi.advanceTimersByTime(1);
  expect(shown()).toEqual([]);
  expect(closed).toHaveBeenCalledExactlyOnceWith({});
});

test('a new toast takes the place of the last one, and both report their end', () => {
  const ends: string[] = [];
  Toast.message('一', 1, () => ends.push('一'));
  feedback.error('', 2, () => ends.push('二'));
  expect(shown()).toEqual(['未设置提示内容']);
  vi.advanceTimersByTime(1000);
  expect([shown().length, ends]).toEqual([1, ['一']]);
  vi.advanceTimersByTime(1000);
  expect([shown().length, ends]).toEqual([0, ['一', '二']]);
});

test('a held toast is covered by none', () => {
  const ends: string[] = [];
  feedback.hold('登录已失效', 2, () => ends.push('held'));
  Toast.message('加载失败', 1, () => ends.push('other'));
  expect(shown()).toEqual(['登录已失效']);
  vi.advanceTimersByTime(2000);
  expect([shown(), ends]).toEqual([[], ['other', 'held']]);
  Toast.message('你好');
  expect(shown()).toEqual(['你好']);
});

test('a refusal that has been told leaves its message in place', () => {
  const closed = vi.fn();
  Toast.message('登录已失效', 2);
  Toast.message('', 1, closed);
  expect(shown()).toEqual(['登录已失效']);
  vi.advanceTimersByTime(1000);
  expect(closed).toHaveBeenCalledOnce();
});

test('that a page could not be read again neither covers what was said of a write nor passes for it', () => {
  Toast.error('暂未收到处理结果', 2);
  Toast.outdated(NO_REPLY_TEXT);
  Toast.outdated(NO_REPLY_TEXT);
  expect(shown()).toEqual(['暂未收到处理结果']);
  vi.advanceTimersByTime(2000);
  expect(shown()).toEqual(['网络繁忙，内容未能更新']);
  vi.advanceTimersByTime(2001);
  expect(shown()).toEqual([]);
});
