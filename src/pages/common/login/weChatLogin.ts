import { Linking } from 'react-native';
import { type Done, reasonOf } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { BuildSettings } from '@/core/config/build';
import { isIos } from '@/core/utils/device';
import { Toast } from '@/kit/overlays/Toast';
import { WeChat, type WeChatReply } from '@/platform/wechat';
import { LoginService, type WeChatRecord } from '@/services/account/account';

const SCOPE = 'snsapi_userinfo';
const STATE = 'tessaly_login';

const openDownload = () => void Linking.openURL(BuildSettings.weChatDownload).catch(() => {});

/** Opens WeChat for the user's consent; false when that can't be had, which the user has been told. */
export async function askWeChat(): Promise<boolean> {
  if (!ApiConfig.wxAppId) {
    Toast.error('很抱歉，当前应用还未配置微信登录，请联系客服处理！', 2);
    return false;
  }
  const installed = await WeChat.isWXAppInstalled();
  if (!installed && !isIos) {
    Toast.error('您还没有安装手机微信，请确保安装后重试！', 2, openDownload);
    return false;
  }
  const send = installed ? WeChat.sendAuthRequest : WeChat.sendAuthRequestWithController;
  if (await send(SCOPE, STATE)) return true;
  Toast.error('很抱歉，疑似无法唤醒微信程序，请联系客服处理！', 2);
  return false;
}

export const isAnswer = (reply: WeChatReply): boolean => reply.type === 'SendAuth.Resp' && reply.state === STATE;

/** Whether the user agreed in WeChat; says so when not. */
export function consented({ errCode }: WeChatReply): boolean {
  const code = Number(errCode);
  if (code === -4) Toast.message('拒绝授权');
  else if (code === -2) Toast.message('取消授权');
  else if (code !== 0) Toast.error('授权失败');
  return code === 0;
}

/** The store accounts of the WeChat user who gave this code, or what is needed to bind one. */
export function accountsOf(code: string, done: Done<{ accounts: { Token: string }[]; unbound?: WeChatRecord }>): void {
  LoginService.getAccessToken(code, (exchanged, pass) => {
    if (!exchanged || !pass?.access_token) {
      return done(false, (exchanged && pass?.errmsg) || '登录失败，请重试');
    }
    LoginService.getUserInfo(pass.access_token, pass.openid ?? '', (known, person) => {
      if (!known) return done(false, person);
      LoginService.wxLogin(person, (ok, found) =>
        ok ? done(true, found) : done(false, reasonOf(found) || '微信登录失败，请联系客服处理'),
      );
    });
  });
}
