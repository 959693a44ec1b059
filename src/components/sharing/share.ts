import { ApiConfig } from '@/core/config/apiConfig';
import { feedback } from '@/core/feedback';
import { copyText } from '@/platform/clipboard';
import { type QQMessage, Tencent } from '@/platform/qq';
import { WeChat, type WeChatMessage } from '@/platform/wechat';

/** What is shared: a web page when there is a link, else a picture, else a text. */
export interface Shared {
  /** The kind of message when neither a link nor a picture decides it. */
  type?: string;
  title?: string;
  description?: string;
  imageUrl?: string;
  /** "local": the picture is a file of this device. */
  imageType?: 'local' | 'remote';
  linkUrl?: string;
}

const titled = ({ title }: Shared) => (title ? { title } : {});

function weChatMessage(shared: Shared, words = '分享内容'): WeChatMessage {
  const { type = 'text', description, imageUrl = '', imageType, linkUrl } = shared;
  const message = { type, description: description || words, ...titled(shared) };
  if (linkUrl) return { ...message, type: 'news', webpageUrl: linkUrl, thumbImage: imageUrl };
  if (imageUrl) return { ...message, type: imageType === 'local' ? 'imageFile' : 'imageUrl', imageUrl };
  return message;
}

function qqMessage(shared: Shared): QQMessage {
  const { type = 'text', description, imageUrl = '', imageType = 'remote', linkUrl } = shared;
  const message = { type, description: description || '分享内容', ...titled(shared) };
  if (linkUrl) return { ...message, type: 'news', webpageUrl: linkUrl, imageUrl, imageType };
  if (imageUrl) return { ...message, type: 'image', imageUrl, imageType };
  return message;
}

const fail = (text: string) => feedback.error(text, 2);

/** Makes this app known to both messengers, where the tenant has an account with them. */
export function registerMessengers(): void {
  const { wxAppId, universalLink, qqAppId } = ApiConfig;
  if (wxAppId && universalLink) WeChat.registerApp(wxAppId, universalLink).catch(() => {});
  if (qqAppId) Tencent.registerAppId(qqAppId).catch(() => {});
}

async function toWeChat(send: () => Promise<boolean>): Promise<void> {
  if (!ApiConfig.wxAppId) return fail('很抱歉，当前应用还未配置微信分享，请联系客服处理！');
  if (!(await WeChat.isWXAppInstalled())) return fail('您还没有安装手机微信，请确保安装后重试！');
  if (!(await send())) fail('很抱歉，疑似无法唤醒微信程序，请联系客服处理！');
}

async function toQQ(send: () => Promise<unknown>, failure: string): Promise<void> {
  if (!ApiConfig.qqAppId) return fail('很抱歉，当前应用还未配置QQ分享，请联系客服处理！');
  try {
    await Tencent.isQQInstalled();
  } catch {
    return fail('您还没有安装手机QQ，请确保安装后重试！');
  }
  await send().catch(() => fail(failure));
}

async function copyLink({ linkUrl }: Shared): Promise<void> {
  if (linkUrl) feedback.message((await copyText(linkUrl)) ? '复制成功' : '复制失败', 2);
}

const MOMENTS = '第一次分享到朋友圈，有点紧张，忘记了写内容！';

/** The ways out of the app. Each says what goes wrong; a share that went well says nothing. */
export const share = {
  wx: (shared: Shared) => toWeChat(() => WeChat.shareToSession(weChatMessage(shared))),
  wx_zone: (shared: Shared) => toWeChat(() => WeChat.shareToTimeline(weChatMessage(shared, MOMENTS))),
  qq: (shared: Shared) => toQQ(() => Tencent.shareToQQ(qqMessage(shared)), '很抱歉，分享QQ好友失败，请联系客服处理！'),
  qq_zone: (shared: Shared) =>
    toQQ(() => Tencent.shareToQzone(qqMessage(shared)), '很抱歉，分享到QQ空间失败，请联系客服处理！'),
  link: copyLink,
};
