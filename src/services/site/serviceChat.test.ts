import { beforeEach, expect, test, vi } from 'vitest';
import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { setFeedback } from '@/core/feedback';
import { OnlineService } from './serviceChat';

const sdk = vi.hoisted(() => {
  const call = (name: string) => vi.fn(async (...sent: unknown[]) => void sdk.calls.push([name, ...sent]));
  const sdk = { calls: [] as unknown[][], call };
  return sdk;
});
vi.mock('@/platform/serviceChat', () => ({
  qiYuChat: () => ({ sendGoodsInfo: sdk.call('qiyu'), setUserInfo: sdk.call('qiyu user') }),
  kuaiShangChat: () => ({ sendGoodsInfo: sdk.call('kuaishang'), bindUserInfo: sdk.call('kuaishang user') }),
}));
vi.mock('@/platform/qq', () => ({ Tencent: { isQQInstalled: async () => {}, chat: sdk.call('qq') } }));

const error = vi.fn();
setFeedback({ error });
const none = { qiyuyAppId: '', ksAppKey: '', ksCompId: '', serviceQQ: '' };
beforeEach(() => {
  sdk.calls.length = 0;
  error.mockReset();
});

test.each([
  [{ qiyuyAppId: 'a', ksAppKey: 'b', ksCompId: 'c', serviceQQ: '1' }, 'qiyu'],
  [{ ksAppKey: 'b', ksCompId: 'c', serviceQQ: '1' }, 'kuaishang'],
  [{ ksAppKey: 'b', serviceQQ: '1' }, 'qq'],
  [{}, undefined],
])('of the chats in %j %s is asked', async (keys, channel) => {
  Object.assign(ApiConfig, none, keys);
  OnlineService.sendProduct({ productId: 1 });
  await vi.waitFor(() => expect(sdk.calls.length + error.mock.calls.length).toBe(1));
  expect(sdk.calls[0]?.[0]).toBe(channel);
  expect(OnlineService.isInitOnlineService()).toBe(channel !== undefined);
});

test('the chat learns who asks, whatever the name holds', async () => {
  Object.assign(ApiConfig, none, { qiyuyAppId: 'a' });
  user.role = { Name: '"林溪" \\ 店' };
  OnlineService.setUserInfo();
  await vi.waitFor(() => expect(sdk.calls).toHaveLength(1));
  const { data } = sdk.calls[0][1] as { data: string };
  expect(JSON.parse(data)[0]).toEqual({ key: 'real_name', value: '"林溪" \\ 店' });
});
