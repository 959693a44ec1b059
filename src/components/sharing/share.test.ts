import { NativeModules } from 'react-native';
import { beforeEach, expect, test, vi } from 'vitest';
import { ApiConfig } from '@/core/config/apiConfig';
import { setFeedback } from '@/core/feedback';
import { type Shared, share } from './share';

type Answer = (error: unknown, result: unknown) => void;

/** What the messengers were handed, and what the user was told. */
const sent: object[] = [];
const told: string[] = [];
let weChatSays: unknown;

beforeEach(() => {
  sent.length = 0;
  told.length = 0;
  weChatSays = 1;
  setFeedback({ error: (text) => void told.push(text), message: (text) => void told.push(text) });
  Object.assign(ApiConfig, { wxAppId: 'wx', qqAppId: 'qq' });
  const send = (message: object, answer: Answer) => {
    sent.push(message);
    answer(null, weChatSays);
  };
  Object.assign(NativeModules, {
    WeChat: { isWXAppInstalled: (answer: Answer) => answer(null, true), shareToSession: send, shareToTimeline: send },
    Tencent: { isQQInstalled: async () => {}, shareToQQ: async (message: object) => void sent.push(message) },
  });
});

const link = 'https://m.example.com/#/detail?pid=1';

test.each<[what: string, shared: Shared, weChat: object, qq: object]>([
  [
    'a page with its picture',
    { type: 'news', title: '乌龙茶', description: '整箱', imageUrl: 'https://i/1.png', linkUrl: link },
    { type: 'news', title: '乌龙茶', description: '整箱', webpageUrl: link, thumbImage: 'https://i/1.png' },
    {
      type: 'news',
      title: '乌龙茶',
      description: '整箱',
      webpageUrl: link,
      imageUrl: 'https://i/1.png',
      imageType: 'remote',
    },
  ],
  [
    'a picture of this phone',
    { type: 'news', imageUrl: 'file:///1.jpg', imageType: 'local' },
    { type: 'imageFile', description: '分享内容', imageUrl: 'file:///1.jpg' },
    { type: 'image', description: '分享内容', imageUrl: 'file:///1.jpg', imageType: 'local' },
  ],
  ['a text', { description: '你好' }, { type: 'text', description: '你好' }, { type: 'text', description: '你好' }],
])('hands both messengers %s', async (_, shared, weChat, qq) => {
  await share.wx(shared);
  await share.qq(shared);
  expect(sent).toEqual([weChat, qq]);
  expect(told).toEqual([]);
});

test('says why nothing could be shared', async () => {
  weChatSays = -1;
  await share.wx({});
  weChatSays = 0;
  await share.wx_zone({});
  expect(told).toEqual(Array(2).fill('很抱歉，疑似无法唤醒微信程序，请联系客服处理！'));
  vi.spyOn(NativeModules.Tencent, 'isQQInstalled').mockRejectedValue(new Error());
  await share.qq({});
  ApiConfig.wxAppId = '';
  await share.wx({});
  expect(told.slice(2)).toEqual([
    '您还没有安装手机QQ，请确保安装后重试！',
    '很抱歉，当前应用还未配置微信分享，请联系客服处理！',
  ]);
  expect(sent).toHaveLength(2);
});
