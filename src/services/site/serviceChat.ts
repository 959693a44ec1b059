import { ApiConfig } from '@/core/config/apiConfig';
import { user } from '@/core/context/account';
import { feedback } from '@/core/feedback';
import { text } from '@/core/utils/read';
import { Tencent } from '@/platform/qq';
import {
  type ChatProduct,
  type ChatSource,
  type ChatWindow,
  type KuaiShangUser,
  kuaiShangChat,
  qiYuChat,
} from '@/platform/serviceChat';

/** What a customer can ask about: the model of a product page with its share link. */
export interface ChatProductModel {
  productId: number;
  productName?: string;
  viceTitle?: string;
  defaultPic?: string;
  shareUrl?: string;
  showMinPrice?: number | string;
  /** The heading of a group has `isTitle` 1. */
  paramMap?: { name: string; value?: string; isTitle?: number }[];
}

type Channel = 'QiYu' | 'KuaiShang' | 'QQ' | '';

/** The one chat that the tenant has set up. */
function channel(): Channel {
  if (ApiConfig.qiyuyAppId) return 'QiYu';
  if (ApiConfig.ksAppKey && ApiConfig.ksCompId) return 'KuaiShang';
  return ApiConfig.serviceQQ ? 'QQ' : '';
}

const NO_CHAT = '客服暂时无法连接，请稍后再试';

/** Runs a call of a chat's SDK; a failure is shown where there are words for it. */
export async function attempt(run: () => unknown, failure?: string): Promise<void> {
  try {
    await run();
  } catch {
    if (failure) feedback.error(failure, 2);
  }
}

const noChannel = () => feedback.error('很抱歉，当前应用还未配置在线客服，请联系客服处理', 2);

const chatSource = (): ChatSource => ({
  sourceTitle: `${ApiConfig.appName}首页`,
  sourceUrl: ApiConfig.h5Domain,
  sourceCustomInfo: '商城首页',
});

const pictureOf = ({ defaultPic }: ChatProductModel) => (defaultPic ? ApiConfig.imgDomain + defaultPic : '');

/** Who is asking, as the chat shows it to the service's staff. */
export function qiYuUser(): { userId: string; data: string } {
  const { role, manager } = user;
  const data = [
    { key: 'real_name', value: text(role.Name) },
    { key: 'mobile_phone', hidden: false, value: text(manager.UserName) },
    { index: 0, key: 'account', label: '账号', value: text(manager.UserName) },
    { index: 5, key: 'reg_date', label: '注册日期', value: text(role.AddTime) },
    { index: 6, key: 'last_login', label: '上次登录时间', value: text(manager.LastLoginTime) },
  ];
  return { userId: String(user.fkId), data: JSON.stringify(data) };
}

const setQiYuUser = () => attempt(() => qiYuChat().setUserInfo(qiYuUser()), NO_CHAT);

function kuaiShangUser(): KuaiShangUser {
  const { role, manager } = user;
  return {
    userId: String(user.fkId),
    userName: text(role.Name),
    addTime: text(role.AddTime),
    lastLoginTime: text(manager.LastLoginTime),
    sex: '',
    birthday: '',
    phone: text(role.Tel),
    address: text(role.Address),
  };
}

const setKSUser = () => attempt(() => kuaiShangChat().bindUserInfo(kuaiShangUser()), NO_CHAT);

/** A window of the chat that opens with the product asked about. */
export const qiYuWindow = (source: ChatSource, commodityInfo: ChatProduct): ChatWindow => ({
  source,
  commodityInfo,
  sessionTitle: ApiConfig.appName,
  groupId: 0,
  staffId: 0,
  robotId: 0,
  robotFirst: false,
  faqTemplateId: 0,
  vipLevel: 0,
  showQuitQueue: true,
  showCloseSessionEntry: true,
});

const sendProductToQiYu = (product: ChatProductModel): Promise<void> =>
  attempt(() =>
    qiYuChat().sendGoodsInfo(
      qiYuWindow(chatSource(), {
        commodityInfoTitle: product.productName,
        commodityInfoDesc: product.viceTitle,
        pictureUrl: pictureOf(product),
        commodityInfoUrl: product.shareUrl || ApiConfig.h5Domain,
      }),
    ),
  );

function sendProductToKS(product: ChatProductModel): Promise<void> {
  const { Province, City, Area, Address } = user.role;
  const card = {
    ...kuaiShangUser(),
    phone: text(user.manager.UserName),
    address: [Province, City, Area, Address].map(text).join(''),
    productId: String(product.productId),
    productName: product.productName ?? '',
    productNum: '0',
    productPrice: String(product.showMinPrice || 0),
    productPhoto: pictureOf(product),
    productLinks: product.shareUrl || ApiConfig.h5Domain,
    productAttrs: (product.paramMap ?? [])
      .filter(({ isTitle }) => isTitle !== 1)
      .map(({ name, value = '' }) => ({ name, value })),
  };
  return attempt(() => kuaiShangChat().sendGoodsInfo(card), NO_CHAT);
}

async function openQQChat(): Promise<void> {
  try {
    await Tencent.isQQInstalled();
  } catch {
    return feedback.message('您还没有安装手机QQ，请确保安装后重试！', 2);
  }
  await attempt(() => Tencent.chat(ApiConfig.serviceQQ), '很抱歉，打开QQ聊天失败，请稍后再试！');
}

/** The mall's online customer service: the chat that the tenant has set up, if any. */
export const OnlineService = {
  isInitOnlineService: (): boolean => channel() !== '',

  registerOnlineService(): void {
    const { qiyuyAppId, appName, ksAppKey, ksCompId } = ApiConfig;
    if (channel() === 'QiYu') void attempt(() => qiYuChat().registerAppId(qiyuyAppId, appName));
    if (channel() === 'KuaiShang') void attempt(() => kuaiShangChat().registerAppKey(ksAppKey, ksCompId));
  },

  logoutOnlineService(): void {
    if (channel() === 'QiYu') void attempt(() => qiYuChat().logout());
    if (channel() === 'KuaiShang') void attempt(() => kuaiShangChat().logout());
  },

  /** Tells the chat who is asking. */
  setUserInfo(): void {
    if (channel() === 'QiYu') void setQiYuUser();
    if (channel() === 'KuaiShang') void setKSUser();
  },

  openOnlineService(): void {
    const open = {
      QiYu: () =>
        attempt(() => qiYuChat().openServiceWindow({ sessionTitle: ApiConfig.appName, source: chatSource() })),
      KuaiShang: () => attempt(() => kuaiShangChat().openServiceWindow()),
      QQ: openQQChat,
      '': noChannel,
    };
    open[channel()]();
  },

  /** Opens the chat with a product, where the chat can show one. */
  sendProduct(product: ChatProductModel): void {
    const send = {
      QiYu: () => sendProductToQiYu(product),
      KuaiShang: () => sendProductToKS(product),
      QQ: openQQChat,
      '': noChannel,
    };
    send[channel()]();
  },
};
