import { NativeModules } from 'react-native';
import { visitApp } from './outsideApp';

export interface QQMessage {
  /** "text", "news" (a link) or "image". */
  type: string;
  title?: string;
  description: string;
  webpageUrl?: string;
  imageUrl?: string;
  /** Where the picture lies. */
  imageType?: 'local' | 'remote';
}

/** The QQ app; everything rejects when it cannot be done. */
interface Module {
  registerAppId(appId: string): Promise<unknown>;
  isQQInstalled(): Promise<unknown>;
  shareToQQ(message: QQMessage): Promise<unknown>;
  shareToQzone(message: QQMessage): Promise<unknown>;
  /** Opens a chat with that number. */
  chat(number: string): Promise<unknown>;
}

async function visit(lines: (string | undefined)[], yes: string): Promise<void> {
  const went = await visitApp({ app: 'QQ', text: lines.filter(Boolean).join('\n'), yes });
  if (!went) throw new Error('cancelled');
}

const share =
  (place: string) =>
  ({ title, description, webpageUrl }: QQMessage) =>
    visit([place, title, description, webpageUrl], '发送');

const standIn: Module = {
  registerAppId: async () => {},
  isQQInstalled: async () => {},
  shareToQQ: share('发送给好友'),
  shareToQzone: share('发表到QQ空间'),
  chat: async (number) => void (await visitApp({ app: 'QQ', text: `与 ${number} 的会话`, yes: '结束会话' })),
};

const host = (): Module => (NativeModules.Tencent as Module | undefined) ?? standIn;

export const Tencent: Module = {
  registerAppId: (appId) => host().registerAppId(appId),
  isQQInstalled: () => host().isQQInstalled(),
  shareToQQ: (message) => host().shareToQQ(message),
  shareToQzone: (message) => host().shareToQzone(message),
  chat: (number) => host().chat(number),
};
