import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AlertSelected } from './AlertSelected';
import { allLayers } from './layers';

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test('the action sheet hands back one choice, and none once its page has gone', () => {
  const chosen = vi.fn();
  const sheet = new AlertSelected({});
  sheet.show('导航', [], '', chosen);
  expect(allLayers()).toHaveLength(0);
  sheet.show('导航', ['高德地图', '浏览器'], '', chosen);
  sheet.choose(1);
  sheet.choose(0);
  vi.advanceTimersByTime(200);
  expect(chosen).toHaveBeenCalledExactlyOnceWith(1);
  // A choice may lead to the next question.
  sheet.show('路线', ['驾车', '步行'], '', chosen);
  expect(allLayers()).toHaveLength(1);

  const left = new AlertSelected({});
  left.show('导航', ['高德地图'], '', chosen);
  left.choose(0);
  left.componentWillUnmount();
  vi.runAllTimers();
  expect(chosen).toHaveBeenCalledTimes(1);
});
