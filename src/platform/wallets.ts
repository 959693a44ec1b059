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

const alipay: AlipayModule = {
  async pay({ subject, totalAmount }) {
    const went = await visitApp({ app: '支付宝', text: `${subject}\n¥${totalAmount}`, yes: '立即支付' });
    return { resultStatus: went ? 9000 : 6001, result: '', memo: went ? '' : '支付已取消' };
  },
};

const unionPay: UnionPayModule = {
  async pay(tradeNumber) {
    const went = await visitApp({ app: '云闪付', text: tradeNumber, yes: '立即支付' });
    return { upPayStatus: went ? 10000 : -1, upPayResult: went ? '' : '支付已取消' };
  },
};

/** The wallets beside WeChat; a wallet that does not open rejects. */
export const Alipay: AlipayModule = {
  pay: (order) => ((NativeModules.Alipay as AlipayModule | undefined) ?? alipay).pay(order),
};

export const UnionPay: UnionPayModule = {
  pay: (number, debug) => ((NativeModules.UnionPay as UnionPayModule | undefined) ?? unionPay).pay(number, debug),
};
