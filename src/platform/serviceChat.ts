import { NativeModules } from 'react-native';
import { visitApp } from './outsideApp';

export interface ChatSource {
  sourceTitle: string;
  sourceUrl: string;
  sourceCustomInfo: string;
}

/** The product that a customer asks about. */
export interface ChatProduct {
  commodityInfoTitle?: string;
  commodityInfoDesc?: string;
  pictureUrl?: string;
  commodityInfoUrl?: string;
  note?: string;
  show?: boolean;
}

export interface ChatWindow {
  sessionTitle: string;
  source: ChatSource;
  commodityInfo?: ChatProduct;
  groupId?: number;
  staffId?: number;
  robotId?: number;
  robotFirst?: boolean;
  faqTemplateId?: number;
  vipLevel?: number;
  showQuitQueue?: boolean;
  showCloseSessionEntry?: boolean;
}

interface QiYuModule {
  registerAppId(appKey: string, appName: string): Promise<unknown>;
  /** `data` is the JSON text of what the service's staff sees of the user. */
  setUserInfo(user: { userId: string; data: string }): Promise<unknown>;
  sendGoodsInfo(window: ChatWindow): Promise<unknown>;
  openServiceWindow(window: ChatWindow): Promise<unknown>;
  logout(): void;
}

export interface KuaiShangUser {
  userId: string;
  userName: string;
  addTime: string;
  lastLoginTime: string;
  sex: string;
  birthday: string;
  phone: string;
  address: string;
}

export interface KuaiShangProduct extends KuaiShangUser {
  productId: string;
  productName: string;
  productNum: string;
  productPrice: string;
  productPhoto: string;
  productLinks: string;
  productAttrs: { name: string; value: string }[];
}

interface KuaiShangModule {
  registerAppKey(appKey: string, companyId: string): Promise<unknown>;
  bindUserInfo(user: KuaiShangUser): Promise<unknown>;
  sendGoodsInfo(product: KuaiShangProduct): Promise<unknown>;
  openServiceWindow(): Promise<unknown>;
  logout(): void;
}

const nothing = async () => {};
const open = (...lines: (string | undefined)[]) =>
  visitApp({ app: '在线客服', text: lines.filter(Boolean).join('\n') || '客服已接入', yes: '结束会话' });

const qiYu: QiYuModule = {
  registerAppId: nothing,
  setUserInfo: nothing,
  sendGoodsInfo: ({ sessionTitle, commodityInfo }) => open(sessionTitle, commodityInfo?.commodityInfoTitle),
  openServiceWindow: ({ sessionTitle, commodityInfo }) => open(sessionTitle, commodityInfo?.commodityInfoTitle),
  logout: () => {},
};

const kuaiShang: KuaiShangModule = {
  registerAppKey: nothing,
  bindUserInfo: nothing,
  sendGoodsInfo: ({ productName }) => open(productName),
  openServiceWindow: () => open(),
  logout: () => {},
};

/** The two customer-service chats that a tenant may use; a chat that fails rejects. */
export const qiYuChat = (): QiYuModule => (NativeModules.QiYu as QiYuModule | undefined) ?? qiYu;
export const kuaiShangChat = (): KuaiShangModule =>
  (NativeModules.KuaiShang as KuaiShangModule | undefined) ?? kuaiShang;
