import { NativeModules } from 'react-native';
import { visitApp } from './outsideApp';

export interface AlipayOrder {
  appId: string;
  rsa2: boolean;
  rsaPrivate: string;
  subject: string;
  body: string;
  tradeNo: string;
  totalAmount: number | string;
  timeStamp: string;
  noticeUrl: string;
}

/** Status 9000: paid, 6001: the user left the wallet. */
export interface AlipayResult {
  resultStatus: number | string;
  result: string;
  memo: string;
}

/** Status 10000: paid. */
export interface UnionPayResult {
  upPayStatus: number | string;
  upPayResult: string;
}

interface AlipayModule {
  pay(order: AlipayOrder): Promise<AlipayResult>;
}

interface UnionPayModule {
  pay(tradeNumber: string, debug: boolean): Promise<UnionPayResult>;
}

/**
 * Stands in for a wallet whose SDK this build does not carry. It reports the payment to the address that the server
 * gave for it, as the wallet's own server would; true when the user has paid.
 */
export async function payOutside(app: string, text: string, notice: string): Promise<boolean> {
  if (!(await visitApp({ app, text, yes: '立即支付' }))) return false;
  if (/^https?:/.test(notice)) await fetch(notice);
  return true;
}

const alipay: AlipayModule = {
  async pay({ subject, totalAmount, noticeUrl }) {
    const paid = await payOutside('支付宝', `${subject}\n¥${totalAmount}`, noticeUrl);
    return { resultStatus: paid ? 9000 : 6001, result: '', memo: paid ? '' : '支付已取消' };
  },
};

const unionPay: UnionPayModule = {
  async pay(tradeNumber) {
    const paid = await payOutside('云闪付', '确认付款', tradeNumber);
    return { upPayStatus: paid ? 10000 : -1, upPayResult: paid ? '' : '支付已取消' };
  },
};

/** The wallets beside WeChat; a wallet that does not open rejects. */
export const Alipay: AlipayModule = {
  pay: (order) => ((NativeModules.Alipay as AlipayModule | undefined) ?? alipay).pay(order),
};

export const UnionPay: UnionPayModule = {
  pay: (number, debug) => ((NativeModules.UnionPay as UnionPayModule | undefined) ?? unionPay).pay(number, debug),
};
