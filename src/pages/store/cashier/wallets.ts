import type { Data } from '@/core/answer';
import { ApiConfig } from '@/core/config/apiConfig';
import { flags } from '@/core/context/flags';
import { GlobalContext } from '@/core/GlobalContext';
import { NavigateHelper } from '@/core/navigation/navigate';
import { getNowTime } from '@/core/utils/dates';
import { Toast } from '@/kit/overlays/Toast';
import { Alipay, UnionPay } from '@/platform/wallets';
import { WeChat, type WeChatReply } from '@/platform/wechat';
import { PaymentService } from '@/services/payment/payment';
import { byMiniProgram, dueOf } from './methods';
import type { Till } from './till';

const log = (module: string, ...parts: unknown[]) => GlobalContext.dblogger.write(parts.join('>'), module);
const fail = (text: string, seconds = 2) => void Toast.error(text, seconds);

/** Hands payments over to the wallets on the phone, and to the page of an enterprise wallet. */
export class Wallets {
  constructor(private till: Till) {}

  private request() {
    const { recordToken, state } = this.till;
    return { recordToken, payId: state.selected?.PayId ?? 0 };
  }

  /** Opens a wallet; one that does not come up says so. */
  private open<T>(start: () => Promise<T>, failed: string, next: (answer: T) => void, seconds = 2) {
    this.till.doubt();
    try {
      start().then(next, () => fail(failed));
    } catch (error) {
      fail(`请求支付异常！${error instanceof Error ? error.message : error}`, seconds);
    }
  }

  onAlipay = () => {
    const { alipayAppId: appId, alipayRSAPrivate: rsaPrivate } = ApiConfig;
    if (!appId || !rsaPrivate) return fail('支付宝尚未配置，请联系管理员处理！');
    const { siteName, state } = this.till;
    const { recordToken, payId } = this.request();
    const tradeNumber = state.record?.TradeNumber ?? '';
    const totalAmount = dueOf(state.record).toFixed(2);
    this.till.askServer<string>(
      (done) => PaymentService.requestAlipay(recordToken, payId, done),
      (path) => {
        const order = {
          appId,
          rsa2: true,
          rsaPrivate,
          subject: `${siteName || ApiConfig.appName}-${tradeNumber}`,
          body: `订单${tradeNumber}`,
          tradeNo: tradeNumber,
          totalAmount,
          timeStamp: getNowTime(),
          noticeUrl: `${ApiConfig.apiDomain}/${path}`,
        };
        this.open(
          () => Alipay.pay(order),
          '发起支付失败！',
          ({ resultStatus, result, memo }) => {
            log('pay_alipay', resultStatus, result, memo);
            if (Number(resultStatus) === 9000) this.till.follow(true);
            else if (Number(resultStatus) !== 6001) Toast.message(memo);
          },
        );
      },
    );
  };

  onWxPay = async () => {
    if (!ApiConfig.wxAppId || !ApiConfig.wxAppSecret) return fail('微信支付尚未配置，请联系管理员处理！');
    const { recordToken, payId: selectId } = this.request();
    const { selected } = this.till.state;
    if (!(await WeChat.isWXAppInstalled())) return fail('唤醒微信失败！疑似环境问题，请联系管理员处理！');
    this.till.askServer<Data & { partnerId: string }>(
      (done) => PaymentService.requestWxPay({ recordToken, selectId }, done),
      (content) =>
        selected && byMiniProgram(selected) ? this.requestWxMiniProgramPay(content) : this.requestWxPay(content),
      '请求支付失败！',
    );
  };

  private requestWxPay(content: Data & { partnerId: string }) {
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
    this.open(() => WeChat.pay(payment), '发起支付失败！', next, 3);
  }

  private requestWxMiniProgramPay({ scene, userName, pagePath }: Data) {
    if (Number(scene) !== 3) return fail('支付参数错误，请联系管理员！', 3);
    const program = { userName: String(userName ?? ''), pagePath: String(pagePath ?? ''), miniProgramType: 0 };
    this.open(
      () => WeChat.launchMiniProgram(program),
      '发起支付失败！',
      () => this.till.follow(),
      3,
    );
  }

  /** What WeChat reports of its own accord. */
  heard = ({ type, errCode }: WeChatReply) => {
    const code = Number(errCode);
    if (type === 'PayReq.Resp') {
      if (code === 0) Toast.success('支付成功，即将跳转！', 1500, () => this.till.follow(true));
      else if (code !== -2) Toast.message('支付失败');
    } else if (type === 'LaunchMiniProgram.Resp') {
      if (code === 0) this.till.follow();
      else Toast.message('支付失败');
    }
  };

  private onCashierPay(next: (content: { tn?: string; url?: string }) => void) {
    this.till.askServer<{ tn?: string; url?: string } | null>(
      (done) => PaymentService.requestCashierPay({ ...this.request(), payTypeId: '-1' }, done),
      (content) => next(content ?? {}),
    );
  }

  onUnionPay = () =>
    this.onCashierPay(({ tn = '' }) =>
      this.open(
        () => UnionPay.pay(tn, flags.isDebugger),
        '请求支付失败！',
        ({ upPayStatus, upPayResult }) => {
          log('pay_unionpay', upPayStatus, upPayResult);
          if (Number(upPayStatus) === 10000) this.till.follow(true);
          else Toast.message(upPayResult);
        },
      ),
    );

  onTenPay = () =>
    this.onCashierPay(({ url = '' }) => {
      let isTenPayBack = false;
      const callback = () => {
        if (isTenPayBack) return;
        isTenPayBack = true;
        this.till.follow();
      };
      this.till.doubt();
      NavigateHelper.navigate('TransferContainer', { title: '腾讯微企付', url, callback });
    });
}
