import { expect, it, vi } from 'vitest';
import { NO_REPLY_TEXT } from '@/core/answer';
import { callOptional, HttpUtils } from '@/core/http/http';
import { toItemModel } from '@/models/goods/item';
import { loadItemMarkets } from './itemMarkets';

vi.mock('@/core/http/http', async (original) => ({ ...(await original<object>()), callOptional: vi.fn() }));

it.each([
  { lost: 'early', ms: 2000, asked: 2 },
  { lost: 'after a timeout', ms: HttpUtils.timeOut, asked: 1 },
])('asks for offers $asked times if the reply is lost $lost', async ({ ms, asked }) => {
  vi.useFakeTimers();
  const ask = vi.mocked(callOptional);
  ask.mockReset().mockImplementation((_api, _fields, done) => void setTimeout(() => done?.(false, NO_REPLY_TEXT), ms));
  loadItemMarkets([toItemModel('product', { ProductId: 1 })], { userId: 101, quantityDigits: 0 }, () => {});
  await vi.advanceTimersByTimeAsync(3 * ms);
  expect(ask).toHaveBeenCalledTimes(asked);
  vi.useRealTimers();
});
