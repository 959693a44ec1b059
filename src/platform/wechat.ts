import { DeviceEventEmitter, NativeModules } from 'react-native';
import { visitApp } from './outsideApp';
import { refusal } from './visit';
import { payOutside } from './wallets';

/** What WeChat reports later: "SendAuth.Resp", "PayReq.Resp" and "LaunchMiniProgram.Resp", 0 being success. */
export interface WeChatReply {
  type: string;
  errCode: number | string;
  /** Of a sign-in: the code that the server exchanges, and the state that was sent along. */
  code?: string;
  state?: string;
  /** What a mini program has to say. */
  extMsg?: string;
}

export interface WeChatMessage {
  /** "text", "news" (a link), "imageUrl" or "imageFile". */
  type: string;
  title?: string;
  description: string;
  webpageUrl?: string;
  thumbImage?: string;
  imageUrl?: string;
}

export interface WeChatPayment {
  appId: string;
  partnerId: string;
  prepayId: string;
  nonceStr: string;
  timeStamp: number | string;
  package: string;
  appSecret: string;
}

export interface MiniProgram {
  userName: string;
  pagePath: string;
  /** 0 release, 1 development, 2 preview. */
  miniProgramType: number;
}

type Answer = (error: unknown, result: unknown) => void;

interface Module {
  registerApp(appId: string, universalLink: string, answer: Answer): void;
  isWXAppInstalled(answer: Answer): void;
  sendAuthRequest(scope: string, state: string, answer: Answer): void;
  sendAuthRequestWithController(scope: string, state: string, answer: Answer): void;
  shareToSession(message: WeChatMessage, answer: Answer): void;
  shareToTimeline(message: WeChatMessage, answer: Answer): void;
  pay(payment: WeChatPayment, answer: Answer): void;
  launchMiniProgram(program: MiniProgram, answer: Answer): void;
}

const RESPONSE = 'WeChat_Resp';
const REQUEST = 'WeChat_Req';
const CANCELLED = -2;
const FAILED = -1;

const reply = (answer: WeChatReply) => DeviceEventEmitter.emit(RESPONSE, answer);

/** Walks the same ways without WeChat's SDK: the user says what WeChat would have answered. */
const standIn: Module = {
  registerApp: (_appId, _link, answer) => answer(null, true),
  isWXAppInstalled: (answer) => answer(null, true),
  sendAuthRequest(_scope, state, answer) {
    answer(null, 0);
    void visitApp({ app: '微信', text: '使用微信账号登录', yes: '允许' }).then((went) =>
      reply({ type: 'SendAuth.Resp', errCode: went ? 0 : CANCELLED, code: went ? 'wechat' : '', state }),
    );
  },
  sendAuthRequestWithController: (scope, state, answer) => standIn.sendAuthRequest(scope, state, answer),
  shareToSession: (message, answer) => share('发送给朋友', message, answer),
  shareToTimeline: (message, answer) => share('发表到朋友圈', message, answer),
  pay({ prepayId }, answer) {
    const app = '微信支付';
    const paying = payOutside(app, '确认付款', prepayId);
    // It has been said that there is none: nobody waits for a payment.
    if (refusal({ app })) throw new Error(app);
    answer('', 0);
    paying.then(
      (paid) => reply({ type: 'PayReq.Resp', errCode: paid ? 0 : CANCELLED }),
      () => reply({ type: 'PayReq.Resp', errCode: FAILED }),
    );
  },
  launchMiniProgram({ pagePath }, answer) {
    const app = '微信小程序';
    void visitApp({ app, text: pagePath, yes: '完成' }).then((went) => {
      if (refusal({ app })) return answer(null, -1);
      answer(null, 0);
      reply({ type: 'LaunchMiniProgram.Resp', errCode: went ? 0 : CANCELLED, extMsg: '' });
    });
  },
};

function share(place: string, { title, description, webpageUrl }: WeChatMessage, answer: Answer): void {
  answer(null, 1);
  const text = [place, title, description, webpageUrl].filter(Boolean).join('\n');
  void visitApp({ app: '微信', text, yes: '发送' });
}

const host = (): Module => (NativeModules.WeChat as Module | undefined) ?? standIn;

const result = (send: (module: Module, answer: Answer) => void): Promise<unknown> =>
  new Promise((resolve) => send(host(), (_error, value) => resolve(value)));

const opened = async (answer: Promise<unknown>) => Number(await answer) !== -1;

const listen = (event: string) => (heard: (reply: WeChatReply) => void) => {
  const watch = DeviceEventEmitter.addListener(event, heard);
  return () => watch.remove();
};

/** The WeChat app. Sign-ins, payments and mini programs report their outcome to `onReply`. */
export const WeChat = {
  registerApp: (appId: string, universalLink: string): Promise<unknown> =>
    result((module, answer) => module.registerApp(appId, universalLink, answer)),
  isWXAppInstalled: async (): Promise<boolean> =>
    Boolean(await result((module, answer) => module.isWXAppInstalled(answer))),

  /** These four tell whether WeChat came up. */
  sendAuthRequest: (scope: string, state: string): Promise<boolean> =>
    opened(result((module, answer) => module.sendAuthRequest(scope, state, answer))),
  /** On iPhones without the WeChat app. */
  sendAuthRequestWithController: (scope: string, state: string): Promise<boolean> =>
    opened(result((module, answer) => module.sendAuthRequestWithController(scope, state, answer))),
  shareToSession: (message: WeChatMessage): Promise<boolean> =>
    opened(result((module, answer) => module.shareToSession(message, answer))),
  shareToTimeline: async (message: WeChatMessage): Promise<boolean> =>
    Boolean(await result((module, answer) => module.shareToTimeline(message, answer))),

  /** The code "-1" says that the payment could not start. */
  pay: (payment: WeChatPayment): Promise<{ text: string; code: string }> =>
    new Promise((resolve) =>
      host().pay(payment, (text, code) => resolve({ text: String(text ?? ''), code: String(code ?? '') })),
    ),
  /** Resolves when WeChat reports back, or has not come up. */
  launchMiniProgram: (program: MiniProgram): Promise<boolean> =>
    opened(result((module, answer) => module.launchMiniProgram(program, answer))),

  /** These return their own end. */
  onReply: listen(RESPONSE),
  /** A mini program opened this app. */
  onRequest: listen(REQUEST),
};
