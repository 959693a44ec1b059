import { type Data, type Done, found, reading } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { flags } from '@/core/context/flags';
import { wholesale } from '@/core/context/wholesale';
import { toldBy } from '@/core/feedback';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getNowTime } from '@/core/utils/dates';
import { Toast } from '@/kit/overlays/Toast';
import { Alipay, UnionPay } from '@/platform/wallets';
import { WeChat, type WeChatReply } from '@/platform/wechat';
import { type PayMethod, PaymentService } from '@/services/payment/payment';
import { byMiniProgram, dueOf } from './methods';
import { notPaid, type Till } from './till';

const log = (module: string, ...parts: unknown[]) => GlobalContext.dblogger.write(parts.join('>'), module);
const fail = (text: string, seconds = 2) => void Toast.error(text, seconds);

/**
 * Opens the wallet apps on the phone, and the web page of an enterprise wallet. Each method ends when the wallet has
 * answered or can't be opened.
 */
export class Wallets {
  constructor(private till: Till) {}

  /** Null: refused, and the user has seen the message. */
  private ask = <T>(load: (done: Done<T>) => void): Promise<T | null> =>
    new Promise((resolve) => this.till.ask(load, resolve, () => resolve(null)));

  /** Opens a wallet app, and shows a message if it can't be opened. */
  private async open<T>(start: () => Promise<T>, failed: string, next: (answer: T) => void, seconds = 2) {
    this.till.isInDoubt = true;
    let answer: Promise<T>;
    try {
      answer = start();
    } catch (error) {
      return fail(`请求支付异常！${toldBy(error)}`, seconds);
    }
    await answer.then(next, () => fail(failed));
  }

  onAlipay = async ({ PayId }: PayMethod): Promise<void> => {
    const { alipayAppId: appId, alipayRSAPrivate: rsaPrivate } = ApiConfig;
    if (!appId || !rsaPrivate) return fail('支付宝尚未配置，请联系管理员处理！');
    const { recordToken, record } = this.till;
    const path = await this.ask<string>((done) => PaymentService.requestAlipay(recordToken, PayId, done));
    if (path === null) return;
    const tradeNumber = record?.TradeNumber ?? '';
    const order = {
      appId,
      rsa2: true,
      rsaPrivate,
      subject: `${wholesale.coreConfig.SiteName || ApiConfig.appName}-${tradeNumber}`,
      body: `订单${tradeNumber}`,
      tradeNo: tradeNumber,
      totalAmount: dueOf(record).toFixed(2),
      timeStamp: getNowTime(),
      noticeUrl: `${ApiConfig.apiDomain}/${path}`,
    };
    await this.open(
      () => Alipay.pay(order),
      '发起支付失败！',
      ({ resultStatus, result, memo }) => {
        log('pay_alipay', resultStatus, result, memo);
        if (Number(resultStatus) === 9000) this.till.follow(true);
        else if (Number(resultStatus) !== 6001) Toast.message(memo);
      },
    );
  };

  onWxPay = async (method: PayMethod): Promise<void> => {
    if (!ApiConfig.wxAppId || !ApiConfig.wxAppSecret) return fail('微信支付尚未配置，请联系管理员处理！');
    if (!(await WeChat.isWXAppInstalled())) return fail('唤醒微信失败！疑似环境问题，请联系管理员处理！');
    const request = { recordToken: this.till.recordToken, selectId: method.PayId };
    const content = await this.ask<Data & { partnerId: string }>((done) =>
      PaymentService.requestWxPay(request, notPaid(done)),
    );
    if (content) await (byMiniProgram(method) ? this.requestWxMiniProgramPay(content) : this.requestWxPay(content));
  };

  private async requestWxPay(content: Data & { partnerId: string }) {
    const prepayId = String(content.package ?? '').replace('prepay_id=', '');
    if (!prepayId) return fail('支付参数错误，请联系管理员！', 3);
    const payment = {
      appId: ApiConfig.wxAppId,
      nonceStr: String(content.nonceStr ?? ''),
      package: 'Sign=WXPay',
      partnerId: content.partnerId,
      prepayId,
      timeStamp: Number(content.timeStamp) || 0,
      appSecret: ApiConfig.wxAppSecret,
    };
    const next = ({ code, text }: { code: string; text: string }) => {
      log('pay_wxpay', `${code}>`, text);
      if (code === '-1') fail('发起支付失败！');
      this.till.follow();
    };
    await this.open(() => WeChat.pay(payment), '发起支付失败！', next, 3);
  }

  private async requestWxMiniProgramPay({ scene, userName, pagePath }: Data) {
    if (Number(scene) !== 3) return fail('支付参数错误，请联系管理员！', 3);
    const program = { userName: String(userName ?? ''), pagePath: String(pagePath ?? ''), miniProgramType: 0 };
    await this.open(
      () => WeChat.launchMiniProgram(program),
      '发起支付失败！',
      (isUp) => isUp && this.till.follow(),
      3,
    );
  }

  /** Messages that WeChat sends without being asked. */
  heard = ({ type, errCode }: WeChatReply) => {
    // No wallet was opened from here: an earlier cashier's payment has ended late.
    if (!this.till.isInDoubt) return;
    const code = Number(errCode);
    if (type === 'PayReq.Resp') {
      if (code === 0) Toast.success('支付成功，即将跳转！', 1500, () => this.till.follow(true));
      else if (code !== -2) Toast.message('支付失败');
    } else if (type === 'LaunchMiniProgram.Resp') {
      if (code === 0) this.till.follow();
      else Toast.message('支付失败');
    }
  };

  private askCashier(payId: number, part: 'tn' | 'url') {
    const request = { recordToken: this.till.recordToken, payId, payTypeId: '-1' };
    return this.ask<string>((done) =>
      PaymentService.requestCashierPay(
        request,
        reading((content) => content?.[part], found('支付参数错误，请联系管理员！', done)),
      ),
    );
  }

  onUnionPay = async ({ PayId }: PayMethod): Promise<void> => {
    const tn = await this.askCashier(PayId, 'tn');
    if (!tn) return;
    await this.open(
      () => UnionPay.pay(tn, flags.isDebugger),
      '请求支付失败！',
      ({ upPayStatus, upPayResult }) => {
        log('pay_unionpay', upPayStatus, upPayResult);
        if (Number(upPayStatus) === 10000) this.till.follow(true);
        else Toast.message(upPayResult);
      },
    );
  };

  onTenPay = async ({ PayId }: PayMethod): Promise<void> => {
    const url = await this.askCashier(PayId, 'url');
    if (!url) return;
    let isTenPayBack = false;
    const callback = () => {
      if (isTenPayBack) return;
      isTenPayBack = true;
      this.till.follow();
    };
    this.till.isInDoubt = true;
    NavigateHelper.navigate('TransferContainer', { title: '腾讯微企付', url, callback });
  };
}
